import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { windowNews } from '../../core/windows/windowNews.ts';

/** What a message of race control is about. */
export interface MessageRequest {
  readonly carNumbers: readonly string[];
  readonly lap?: number;
}

const news = windowNews<MessageRequest>('qor.message-request');
const changes = listeners<void>();
/** Kept until a composer is there to take it. */
let request: MessageRequest | null = null;
let isHearing = false;

function show(next: MessageRequest | null): void {
  request = next;
  changes.emit();
}

/** Asks for a new message about these cars, in all windows; the operator words and sends it. */
export function requestRaceControlMessage(next: MessageRequest): void {
  news.tell(next);
  show(next);
}

/** A new record for each request. */
export function useMessageRequest(): MessageRequest | null {
  return useSyncExternalStore(subscribe, () => request);
}

function subscribe(onChange: () => void): () => void {
  // For good: the next composer of this window takes what comes while none is there.
  if (!isHearing) news.hear(show);
  isHearing = true;
  return changes.subscribe(onChange);
}

/** The composer has it now. */
export function takeMessageRequest(): void {
  show(null);
}
