// Windows of this browser tell each other which graphics they have stored.
import { listeners } from '#common/lib/listeners.ts';

const stored = listeners<string>();
let channel: BroadcastChannel | null = null;

function otherWindows(): BroadcastChannel {
  if (!channel) {
    channel = new BroadcastChannel('qor.studio.saved');
    channel.onmessage = ({ data }: MessageEvent<unknown>) => typeof data === 'string' && stored.emit(data);
  }
  return channel;
}

export function tellSaved(id: string): void {
  otherWindows().postMessage(id);
}

/** Hears the ids of graphics that another window has stored. Returns the end of it. */
export function onSavedElsewhere(listener: (id: string) => void): () => void {
  otherWindows();
  return stored.subscribe(listener);
}
