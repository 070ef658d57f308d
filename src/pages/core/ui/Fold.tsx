import './ui.css';
import { type ReactNode, useId, useState } from 'react';
import { Icon } from './Icon.tsx';

interface Props {
  title: string;
  /** At the end of the line: what stands inside. */
  note?: ReactNode;
  /** Whether it is open at first. */
  opens?: boolean;
  className?: string;
  children: ReactNode;
}

/** A line that opens what not everybody needs. */
export function Fold({ title, note, opens = false, className = '', children }: Props) {
  const [isOpen, setOpen] = useState(opens);
  const id = useId();
  return (
    <div className={`ui-fold-line ${className}`}>
      <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <b id={id}>{title}</b>
        {note !== undefined && <span>{note}</span>}
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
      </button>
      {isOpen && <section aria-labelledby={id}>{children}</section>}
    </div>
  );
}
