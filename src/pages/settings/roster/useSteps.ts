import { useState } from 'react';
import { messageOf } from '#common/lib/messageOf.ts';

export interface StepNote {
  readonly ok: boolean;
  readonly text: string;
  /** Takes it back, or goes on from there. */
  readonly action?: { readonly label: string; readonly onPress: () => void };
}

/** One step at a time, and what became of the last. A step that gives null has nothing to say. */
export function useSteps() {
  const [note, setNote] = useState<StepNote | null>(null);
  const [running, setRunning] = useState<string | null>(null);
  return {
    note,
    running,
    async run(
      name: string,
      step: () => Promise<StepNote | null>,
      failed: (error: string) => string,
    ): Promise<void> {
      setNote(null);
      setRunning(name);
      const outcome = await step().catch((error: unknown) => ({
        ok: false,
        text: failed(messageOf(error)),
      }));
      setNote(outcome);
      setRunning(null);
    },
  };
}
