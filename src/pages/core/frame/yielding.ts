// Cards of which an operator's own graphic leaves nothing to read make room for it: their edges would stick out around it.
import equal from 'fast-deep-equal';
import { useSyncExternalStore } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { listeners } from '#common/lib/listeners.ts';
import { yieldsToOwnGraphics } from './coverTable.ts';

type Under = Readonly<Record<string, string>>;

let yielding: Under = {};
const changes = listeners<void>();

/**
 * `unreadable`: which overlay lies over each; `drawn`: those that were looked at; `covered`: those in whose place a board or
 * an advert stands. A card that is away for a moment, or comes back together with the graphic, goes on making room.
 */
export function tellUnreadable(
  unreadable: Under,
  drawn: ReadonlySet<string>,
  covered: ReadonlySet<string>,
): void {
  const away = Object.entries(yielding).filter(
    ([key, by]) => !drawn.has(key) && (drawn.has(by) || covered.has(by)),
  );
  const found = Object.entries(unreadable).filter(
    ([key, by]) => yieldsToOwnGraphics(key) && graphicIdOfKey(by) !== null,
  );
  const next = Object.fromEntries([...away, ...found]);
  if (equal(next, yielding)) return;
  yielding = next;
  changes.emit();
}

/** The graphic that the overlay makes room for. */
export function useYieldsTo(key: string): string | null {
  return useSyncExternalStore(changes.subscribe, () => yielding[key] ?? null);
}
