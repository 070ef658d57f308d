import { type ReactNode, useId, useState } from 'react';
import { Icon } from '../../core/ui/Icon.tsx';
import type { IconName } from '../../core/ui/icons.ts';

interface Props {
  icon?: IconName;
  title: string;
  /** At the end of the line: how many there are. */
  note?: string;
  className?: string;
  /** Whether it is open at first. */
  opens?: boolean;
  children: ReactNode;
}

/** A line that opens what stands below it. */
export function Fold({ icon, title, note, className = '', opens = false, children }: Props) {
  const [isOpen, setOpen] = useState(opens);
  const id = useId();
  return (
    <div className={`gr-fold ${className}`}>
      <button type="button" className="ui-row" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {icon && <Icon name={icon} />}
        <span id={id} className="ui-row-text">
          {title}
        </span>
        {note && <small>{note}</small>}
        <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} />
      </button>
      {isOpen && (
        <section className="gr-body" aria-labelledby={id}>
          {children}
        </section>
      )}
    </div>
  );
}
