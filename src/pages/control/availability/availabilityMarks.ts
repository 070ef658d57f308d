// What this window remembers of the operator's dealings with graphics that don't show.
import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import type { BlockCode } from './reasons.ts';

interface Marks {
  /** Overlays that the operator has switched on here and that still wait to show. */
  readonly waiting: ReadonlySet<string>;
  /** Overlay key → the reason that the operator doesn't want to hear again. */
  readonly dismissed: ReadonlyMap<string, BlockCode>;
}

let marks: Marks = { waiting: new Set(), dismissed: new Map() };
const changes = listeners<void>();

export function setWaitingMark(key: string): void {
  if (!marks.waiting.has(key)) change({ waiting: new Set([...marks.waiting, key]) });
}

export function clearWaitingMark(key: string): void {
  if (!marks.waiting.has(key)) return;
  const waiting = new Set(marks.waiting);
  waiting.delete(key);
  change({ waiting });
}

/** Holds as long as the overlay has that reason; another one shows again. */
export function dismissReason(key: string, reason: BlockCode): void {
  change({ dismissed: new Map([...marks.dismissed, [key, reason]]) });
}

/** From now on the operator hears of it again. */
export function recallReason(key: string): void {
  if (!marks.dismissed.has(key)) return;
  const dismissed = new Map(marks.dismissed);
  dismissed.delete(key);
  change({ dismissed });
}

/** For an overlay that is switched off: its next showing begins without a past. */
export function clearMarks(key: string): void {
  clearWaitingMark(key);
  recallReason(key);
}

export function useWaitingMarks(): ReadonlySet<string> {
  return useSyncExternalStore(changes.subscribe, () => marks.waiting);
}

export function useDismissedReasons(): ReadonlyMap<string, BlockCode> {
  return useSyncExternalStore(changes.subscribe, () => marks.dismissed);
}

function change(next: Partial<Marks>): void {
  marks = { ...marks, ...next };
  changes.emit();
}
