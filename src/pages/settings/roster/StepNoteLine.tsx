import { Message } from '../../core/ui/Message.tsx';
import type { StepNote } from './useSteps.ts';

export function StepNoteLine({ note }: { note: StepNote | null }) {
  if (!note) return null;
  return note.ok ? (
    <p className="set-note ok" role="status">
      {note.text}
    </p>
  ) : (
    <Message>{note.text}</Message>
  );
}
