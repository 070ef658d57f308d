import { type ReactNode, useState } from 'react';
import { Icon } from '../../../core/ui/Icon.tsx';
import './sections.css';

interface Props {
  title: string;
  /** How it stands, in a line. */
  summary?: string;
  /** Stands before the title: a switch. */
  lead?: ReactNode;
  /** Stand after it, in reach also while it is closed. */
  keys?: ReactNode;
  /** Built only while it is open. */
  body: () => ReactNode;
}

/** A card of the show as a line that opens. Its switch and keys stay in reach while it is closed. */
export function FoldedCard({ title, summary, lead, keys, body }: Props) {
  const [isOpen, setOpen] = useState(false);
  return (
    <section className={`jask-fold ${isOpen ? 'open' : ''}`} aria-label={title}>
      <div className="jask-fold-head">
        {lead}
        <button type="button" aria-expanded={isOpen} title={summary} onClick={() => setOpen(!isOpen)}>
          <span>
            <b className="ui-cut">{title}</b>
            {summary && <small className="ui-cut">{summary}</small>}
          </span>
          <Icon name={isOpen ? 'minus' : 'plus'} size={14} />
        </button>
        {keys}
      </div>
      {isOpen && <div className="jask-fold-body">{body()}</div>}
    </section>
  );
}
