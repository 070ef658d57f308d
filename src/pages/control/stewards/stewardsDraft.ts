import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

let draft = '';
const changes = listeners<void>();

/** What the operator writes for the crawl; it outlives the panel. */
export function useStewardsDraft(): string {
  return useSyncExternalStore(changes.subscribe, () => draft);
}

export function setStewardsDraft(text: string): void {
  draft = text;
  changes.emit();
}
