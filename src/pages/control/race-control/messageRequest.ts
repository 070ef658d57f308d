import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

/** What a message of race control is about. */
export interface MessageRequest {
  readonly carNumbers: readonly string[];
  readonly lap?: number;
}

const channelName = 'qor.message-request';
const changes = listeners<void>();
/** Kept until a composer is there to take it. */
let request: MessageRequest | null = null;
let joined: BroadcastChannel | null = null;

function join(): BroadcastChannel {
  if (joined) return joined;
  joined = new BroadcastChannel(channelName);
  joined.onmessage = ({ data }: MessageEvent<MessageRequest>) => show(data);
  return joined;
}

function show(next: MessageRequest | null): void {
  request = next;
  changes.emit();
}

/** Asks for a new message about these cars, in all windows; the operator words and sends it. */
export function requestRaceControlMessage(next: MessageRequest): void {
  join().postMessage(next);
  show(next);
}

/** A new record for each request. */
export function useMessageRequest(): MessageRequest | null {
  return useSyncExternalStore(subscribe, () => request);
}

function subscribe(onChange: () => void): () => void {
  join();
  return changes.subscribe(onChange);
}

/** The composer has it now. */
export function takeMessageRequest(): void {
  show(null);
}
