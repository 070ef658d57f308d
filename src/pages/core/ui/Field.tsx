import './ui.css';
import { type ReactNode, useId } from 'react';
import { Icon } from './Icon.tsx';

interface Props {
  label: string;
  hint?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** A row of settings: what it is at the left, how it is set at the right. */
export function Field({ label, hint, className = '', children }: Props) {
  const id = useId();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in columns.
    <div role="group" aria-labelledby={id} className={`set-field ${className}`}>
      <div className="set-field-head">
        <span id={id} className="set-field-label">
          {label}
        </span>
        {hint && <span className="set-field-hint">{hint}</span>}
      </div>
      <div className="set-field-control">{children}</div>
    </div>
  );
}

interface DisclosureProps {
  title: string;
  hint?: ReactNode;
  open: boolean;
  onToggle: (open: boolean) => void;
  children: ReactNode;
}

/** A block of settings that opens on demand; closed, its content isn't there. */
export function Disclosure({ title, hint, open, onToggle, children }: DisclosureProps) {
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
