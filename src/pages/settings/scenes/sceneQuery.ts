// Other parts of the settings lead here to one group of the scenes, by the words that its search finds it with.
import { listeners } from '#common/lib/listeners.ts';

let pending = '';
const asked = listeners<void>();

export const onSceneQuery = asked.subscribe;

export function requestSceneQuery(query: string): void {
  pending = query;
  asked.emit();
}

/** What was asked for, once; empty for nothing. */
export function takeSceneQuery(): string {
  const query = pending;
  pending = '';
  return query;
}
