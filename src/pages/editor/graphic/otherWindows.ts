// Which windows of this browser have the editors open: their unsaved work is theirs.
import { newId } from '../doc/newId.ts';

/** Of this page, until it is loaded again. */
export const windowId = newId('window');

/** A busy window answers late. */
const answerMs = 500;

let channel: BroadcastChannel | null = null;
let answers: Set<string> | null = null;

/** From now on other windows hear that this one is here. */
export function joinWindows(): void {
  if (channel) return;
  channel = new BroadcastChannel('qor.studio.windows');
  channel.onmessage = ({ data }: MessageEvent<unknown>) => {
    if (data === 'who') channel?.postMessage(windowId);
    else if (typeof data === 'string') answers?.add(data);
  };
}

/** The ids of all that are open, this one too. */
export async function openWindows(): Promise<ReadonlySet<string>> {
  joinWindows();
  answers ??= new Set([windowId]);
  const found = answers;
  channel?.postMessage('who');
  await new Promise((resolve) => setTimeout(resolve, answerMs));
  if (answers === found) answers = null;
  return found;
}
