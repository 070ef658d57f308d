// What somebody is typing, in whichever window on whichever machine, and hasn't stored yet.
import { getOverlayHubClient } from '../live/pageClient.ts';
import { serviceNow } from '../live/serviceClock.ts';
import { randomUuid } from '../page/randomUuid.ts';

/** Stores one field. */
type Store = () => void;

/** The others answer at once, if at all. */
const ANSWER_MS = 150;
/** Until what they have stored has come back to all windows. */
const ARRIVAL_MS = 400;
/** Later the next league is up, and nobody waits any more. */
const LATE_MS = 2000;

const typing = new Set<Store>();
let lastStored: Element | null = null;
let isListening = false;

/** Until the end that it returns, `storeTyped` stores the field. */
export function addTyping(store: Store): () => void {
  typing.add(store);
  if (!isListening) storeWhenAsked();
  return () => void typing.delete(store);
}

/**
 * As if each field were left now: what is typed belongs to what is live. `isLeaving`: another league follows it for
 * certain, so nobody types on in its fields.
 */
export async function storeTyped({ isLeaving = false } = {}): Promise<void> {
  const client = getOverlayHubClient();
  const id = randomUuid();
  let isStored = storeHere(isLeaving);
  const leave = client.on('desk', ({ storing }) => {
    isStored ||= storing?.id === id && storing.isStored;
  });
  client.storeTyped({ id, ...(isLeaving && { isLeaving }) });
  await wait(ANSWER_MS);
  leave();
  if (isStored) await wait(ARRIVAL_MS);
}

function storeHere(isLeaving: boolean): boolean {
  const fields = [...typing];
  for (const store of fields) store();
  // He may have paused since it was stored for the question before.
  if (fields.length > 0) lastStored = document.activeElement;
  if (isLeaving && document.activeElement === lastStored) holdKeyboard(lastStored);
  return fields.length > 0;
}

/**
 * Who types on would write into what comes next. The field takes no letters until somebody turns to it again, and keeps
 * them from the keys of the show.
 */
function holdKeyboard(field: Element | null): void {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) || field.readOnly) return;
  const isOver = new AbortController();
  const release = () => {
    field.readOnly = false;
    isOver.abort();
  };
  field.readOnly = true;
  for (const turn of ['blur', 'pointerdown'])
    field.addEventListener(turn, release, { signal: isOver.signal });
}

/** From the first typing on for good: whoever begins to listen can't tell what was asked just now from what is long over. */
function storeWhenAsked(): void {
  isListening = true;
  const client = getOverlayHubClient();
  let known: string | undefined | null = null;
  client.on('desk', ({ storing }) => {
    const isNews = known !== null && storing?.id !== known;
    known = storing?.id;
    // It can have been asked while this window didn't listen.
    if (!storing || !isNews || serviceNow() - storing.at > LATE_MS) return;
    if (storeHere(storing.isLeaving === true)) client.storeTyped({ id: storing.id, isStored: true });
  });
}

function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
