/*
 * Draws the outcome of a step: nothing without a note, a status line with an optional button after
 * a success, and a Message with the text alone after a failure.
 */
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import type { StepNote } from './useSteps.ts';

export function StepNoteLine({ note }: { note: StepNote | null }) {
  if (!note) return null;
  return note.ok ? (
    <p className="set-note ok" role="status">
      {note.text}
      {note.action && (
        <>
          {' '}
          <Button size="s" onClick={note.action.onPress}>
            {note.action.label}
          </Button>
        </>
      )}
    </p>
  ) : (
    <Message>{note.text}</Message>
  );
}
