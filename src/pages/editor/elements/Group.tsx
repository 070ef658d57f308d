import { type ReactNode, useId } from 'react';
import { Icon } from '../../core/ui/Icon.tsx';

interface Props {
  title: string;
  count?: number;
  /** In place of the count: a state. */
  note?: ReactNode;
  open: boolean;
  onToggle: () => void;
  children: ReactNode;
}

/** What belongs together, under a head that folds it. */
export function Group({ title, count, note, open, onToggle, children }: Props) {
  const id = useId();
  return (
    <section className="el-group" aria-labelledby={id}>
      <button type="button" className="el-group-head" aria-expanded={open} onClick={onToggle}>
        <Icon name={open ? 'chevron-down' : 'chevron-right'} size={14} />
        <span id={id}>{title}</span>
        {note ?? <small>{count}</small>}
      </button>
      {open && children}
    </section>
  );
}
