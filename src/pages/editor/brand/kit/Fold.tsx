import { type ReactNode, useId, useState } from 'react';
import { Icon } from '../../../core/ui/Icon.tsx';
import './kit.css';

interface Props {
  title: string;
  /** At the end of the line: what stands inside. */
  note?: string;
  children: ReactNode;
}

/** A line that opens what not everybody needs. */
export function Fold({ title, note, children }: Props) {
  const [isOpen, setOpen] = useState(false);
  const id = useId();
  return (
    <div className="kit-fold">
      <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <b id={id}>{title}</b>
        {note && <span>{note}</span>}
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
      </button>
      {isOpen && <section aria-labelledby={id}>{children}</section>}
    </div>
  );
}
