// Windows of this browser tell each other which graphics they have stored.
import { listeners } from '#common/lib/listeners.ts';

export interface SavedElsewhere {
  readonly id: string;
  /** Viewers have it, too. */
  readonly isPublished: boolean;
}

const stored = listeners<SavedElsewhere>();
let channel: BroadcastChannel | null = null;

function otherWindows(): BroadcastChannel {
  if (!channel) {
    channel = new BroadcastChannel('qor.studio.saved');
    channel.onmessage = ({ data }: MessageEvent<SavedElsewhere>) => stored.emit(data);
  }
  return channel;
}

export function tellSaved(saved: SavedElsewhere): void {
  otherWindows().postMessage(saved);
}

/** Hears of graphics that another window has stored. Returns the end of it. */
export function onSavedElsewhere(listener: (saved: SavedElsewhere) => void): () => void {
  otherWindows();
  return stored.subscribe(listener);
}
