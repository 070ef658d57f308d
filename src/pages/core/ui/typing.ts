// What somebody is typing, in this window or another one, and hasn't stored yet.

/** Stores one field. */
type Store = () => void;

/** The others answer at once, if at all. */
const ANSWER_MS = 100;
/** Until what they have stored has come back to all windows. */
const ARRIVAL_MS = 400;

const typing = new Set<Store>();
let channel: BroadcastChannel | null = null;
let hasAnswer = false;

/** Until the end that it returns, `storeTyped` stores the field. */
export function addTyping(store: Store): () => void {
  otherWindows();
  typing.add(store);
  return () => void typing.delete(store);
}

/** As if each field were left now: what is typed belongs to what is live, and another league is about to follow it. */
export async function storeTyped(): Promise<void> {
  hasAnswer = storeHere();
  otherWindows().postMessage('store');
  await wait(ANSWER_MS);
  if (hasAnswer) await wait(ARRIVAL_MS);
}

function storeHere(): boolean {
  const fields = [...typing];
  for (const store of fields) store();
  return fields.length > 0;
}

function otherWindows(): BroadcastChannel {
  if (!channel) {
    const opened = new BroadcastChannel('qor.typing');
    opened.onmessage = ({ data }) => {
      if (data === 'stored') hasAnswer = true;
      else if (storeHere()) opened.postMessage('stored');
    };
    channel = opened;
  }
  return channel;
}

function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
