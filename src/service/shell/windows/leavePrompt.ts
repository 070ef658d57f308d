// Asks the operator before a window with unsaved work goes away.
import { isRecord } from '#common/lib/isRecord.ts';
import type { HostWindow, LeaveQuestion } from '../host/desktopHost.ts';
import { getGlobal } from '../host/pageScripts.ts';

/** The page's own words, which it sets before it refuses to be left. */
const PROMPT_KEY = '__qorLeavePrompt';

const PLAIN_QUESTION: LeaveQuestion = {
  title: 'Unsaved changes',
  message: 'This window has changes that are not saved.',
  detail: 'They are lost when you leave.',
  stay: 'Stay',
  leave: 'Leave',
};

/** Null when the page has set no words. */
export async function leaveQuestion(window: HostWindow): Promise<LeaveQuestion | null> {
  const words = await window.evaluate(getGlobal, PROMPT_KEY).catch(() => null);
  if (!isRecord(words)) return null;
  const set = Object.entries(words).filter(
    ([key, value]) => key in PLAIN_QUESTION && typeof value === 'string',
  );
  return { ...PLAIN_QUESTION, ...Object.fromEntries(set) };
}

/** One box a window: whoever asks while it is open gets the same answer. */
export function leavePrompt(window: HostWindow): () => Promise<'stay' | 'leave'> {
  let open: Promise<'stay' | 'leave'> | null = null;
  return () => {
    open ??= leaveQuestion(window)
      .then((question) => window.ask(question ?? PLAIN_QUESTION))
      // The page went away under the box.
      .catch(() => 'stay' as const)
      .finally(() => {
        open = null;
      });
    return open;
  };
}
