/*
 * Draws a titled box whose head asks the owner to flip `open`; it keeps no state of its own, so it
 * moves only when the owner passes the new value back.
 */
import './ui.css';
import type { ReactNode } from 'react';
import { Icon } from './Icon.tsx';

interface Props {
  title: string;
  hint?: ReactNode;
  open: boolean;
  onToggle: (open: boolean) => void;
  children: ReactNode;
}

/** A box of settings that opens on demand; closed, its content isn't there. `NestedSection` also remembers it. */
export function Disclosure({ title, hint, open, onToggle, children }: Props) {
  // Closing unmounts the children, so state held inside them is lost; the hint, too, shows only
  // while open.
  return (
    <div className={`set-nested ${open ? 'open' : ''}`}>
      <button type="button" className="set-nested-head" aria-expanded={open} onClick={() => onToggle(!open)}>
        <span className="set-nested-title">{title}</span>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} className="set-nested-chev" />
      </button>
      {open && (
        <div className="set-nested-body">
          {hint && <p className="set-field-hint">{hint}</p>}
          {children}
        </div>
      )}
    </div>
  );
}
