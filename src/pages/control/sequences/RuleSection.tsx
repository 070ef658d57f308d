import type { ReactNode } from 'react';
import { Button } from '../../core/ui/Button.tsx';

interface Props {
  title: string;
  hint: string;
  addLabel: string;
  /** Absent while nothing can be added. */
  onAdd?: () => void;
  children: ReactNode;
}

/** Rules of one kind, with the key that adds one. */
export function RuleSection({ title, hint, addLabel, onAdd, children }: Props) {
  return (
    <section className="seq-rules" aria-label={title}>
      <div className="seq-head">
        <h3 className="ui-caption" title={hint}>
          {title}
        </h3>
        <Button kind="quiet" size="s" icon="plus" label={addLabel} disabled={!onAdd} onClick={onAdd} />
      </div>
      <ul>{children}</ul>
    </section>
  );
}
