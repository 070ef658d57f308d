import './ui.css';
import type { ReactNode } from 'react';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';

interface Props {
  icon: IconName;
  /** What is so: "Signed in as anna@example.com". */
  fact: ReactNode;
  /** Since when, or why not. */
  note?: ReactNode;
  /** It should work, and doesn't. */
  failed?: boolean;
  /** What can be done about it: a button. */
  children?: ReactNode;
}

/** A source, or a way out of this machine, and how it stands. */
export function LinkRow({ icon, fact, note, failed = false, children }: Props) {
  return (
    <div className={`ui-link ${failed ? 'bad' : ''}`} role={failed ? 'alert' : undefined}>
      <Icon name={failed ? 'alert-triangle' : icon} />
      <span className="ui-link-words">
        <b>{fact}</b>
        {note && <small>{note}</small>}
      </span>
      {children && <span className="ui-link-end">{children}</span>}
    </div>
  );
}
