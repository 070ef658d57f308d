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

/** The same for the end of a show, in the operator's language; all his pages set them. */
const END_PROMPT_KEY = '__qorEndShowPrompt';

const END_QUESTION: LeaveQuestion = {
  title: 'End the show?',
  message: 'Viewers see graphics now, and this is the last window: QOR-TV ends with it.',
  detail: 'OBS then keeps the last picture, and it stands still.',
  stay: 'Keep it running',
  leave: 'End the show',
};

/** Null when the page has set no words. */
export function leaveQuestion(window: HostWindow): Promise<LeaveQuestion | null> {
  return readQuestion(window, PROMPT_KEY, PLAIN_QUESTION);
}

async function readQuestion(window: HostWindow, key: string, plain: LeaveQuestion) {
  const words = await window.evaluate(getGlobal, key).catch(() => null);
  if (!isRecord(words)) return null;
  const set = Object.entries(words).filter(([word, value]) => word in plain && typeof value === 'string');
  return { ...plain, ...Object.fromEntries(set) };
}

/** One box a window: whoever asks while it is open gets the same answer. */
export function leavePrompt(window: HostWindow): () => Promise<'stay' | 'leave'> {
  return askOnce(window, async () => (await leaveQuestion(window)) ?? PLAIN_QUESTION);
}

/** Asks before the last window, and the service with it, leaves graphics on air that stand still. */
export function endShowPrompt(window: HostWindow): () => Promise<'stay' | 'leave'> {
  return askOnce(
    window,
    async () => (await readQuestion(window, END_PROMPT_KEY, END_QUESTION)) ?? END_QUESTION,
  );
}

function askOnce(window: HostWindow, question: () => Promise<LeaveQuestion>) {
  let open: Promise<'stay' | 'leave'> | null = null;
  return () => {
    open ??= question()
      .then(window.ask)
      // The page went away under the box.
      .catch(() => 'stay' as const)
      .finally(() => {
        open = null;
      });
    return open;
  };
}
