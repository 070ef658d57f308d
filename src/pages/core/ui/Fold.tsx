import './ui.css';
import { type ReactNode, useId, useState } from 'react';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';

interface Props {
  icon?: IconName;
  title: string;
  /** At the end of the line: what stands inside. */
  note?: ReactNode;
  /** Whether it is open at first. */
  opens?: boolean;
  className?: string;
  children: ReactNode;
}

/** A line that opens what not everybody needs; closed again each time it is built. In a box: `Disclosure`. */
export function Fold({ icon, title, note, opens = false, className = '', children }: Props) {
  const [isOpen, setOpen] = useState(opens);
  const id = useId();
  return (
    <div className={`ui-fold-line ${className}`}>
      <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {icon && <Icon name={icon} />}
        <b id={id}>{title}</b>
        {note !== undefined && <span>{note}</span>}
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
      </button>
      {isOpen && <section aria-labelledby={id}>{children}</section>}
    </div>
  );
}
