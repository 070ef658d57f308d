import { useEffect, useRef } from 'react';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Message } from '../../core/ui/Message.tsx';
import type { LeagueNote } from './useLeagueActions.ts';
import './league.css';

/** What became of the last step. The list below can be long: it comes into view by itself. */
export function LeagueNoteLine({ note }: { note: LeagueNote }) {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (note) place.current?.scrollIntoView({ block: 'nearest' });
  }, [note]);
  return (
    <div ref={place} className="lp-bar">
      {note.ok ? (
        <p className="set-note ok" role="status">
          {note.text}
        </p>
      ) : (
        <Message>{note.text}</Message>
      )}
      {note.link && (
        <>
          <code className="lp-link">{note.link}</code>
          <CopyButton text={note.link} />
        </>
      )}
    </div>
  );
}
