import { type RefObject, useLayoutEffect, useRef } from 'react';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { HubNote } from './useDesignCardActions.ts';

/** What a page says above its cards. */
export function PageNote({ note }: { note: HubNote | null }) {
  const undo = useRef<HTMLButtonElement>(null);
  useUndoFocus(undo, note);
  if (!note) return null;
  return (
    <div
      className={`ui-banner hub-note ${note.isFailure ? 'warn' : 'note'}`}
      role={note.isFailure ? 'alert' : 'status'}
    >
      <Icon name={note.isFailure ? 'alert-triangle' : note.actions ? 'trash' : 'check'} />
      <span className="ui-banner-text">{note.text}</span>
      <NoteActions note={note} undo={undo} />
    </div>
  );
}

/** What is said below one card, also below the lowest that can be seen. */
export function CardNote({ note }: { note: HubNote }) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    box.current?.scrollIntoView({ block: 'nearest' });
  }, [note]);
  return (
    <div ref={box} className="hub-card-note" role="alert">
      {note.text}
      <span>
        <NoteActions note={note} size="s" />
      </span>
    </div>
  );
}

interface ActionsProps {
  note: HubNote;
  size?: 's';
  undo?: RefObject<HTMLButtonElement | null>;
}

function NoteActions({ note, size, undo }: ActionsProps) {
  return note.actions?.map(({ id, label, primary, run }) => (
    <Button
      key={id}
      ref={id === 'undo' ? undo : null}
      size={size}
      kind={primary ? 'primary' : id === 'undo' ? 'key' : 'quiet'}
      onClick={run}
    >
      {label}
    </Button>
  ));
}

/** The deleted card has taken the focus with it. Whoever works elsewhere on the page keeps it. */
function useUndoFocus(undo: RefObject<HTMLButtonElement | null>, note: HubNote | null): void {
  useLayoutEffect(() => {
    if (!note || !undo.current) return;
    const now = document.activeElement;
    if (!now || now === document.body || now.closest('.hub-card')) undo.current.focus();
  }, [undo, note]);
}
