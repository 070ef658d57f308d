import { isRecord } from '../../lib/isRecord.ts';
import { isOverlayOn } from './features.ts';
import type { GridSourcePick } from './grid.ts';
import type { SceneConfig } from './sceneConfig.ts';
import type { SourcePick } from './sourcePick.ts';

/** The picked session's number while its subsession runs, else null. */
export function resolveSourcePick(
  pick: SourcePick | null | undefined,
  subSessionId: number | null | undefined,
): number | null {
  return pick && pick.subSessionId === subSessionId ? pick.sessionNum : null;
}

/** A grid's source counts only until the event moves on from the session in which it was picked. */
export function resolveGridSourcePick(
  pick: GridSourcePick | null | undefined,
  subSessionId: number | null | undefined,
  sessionNum: number | null | undefined,
): GridSourcePick | null {
  return pick && pick.subSessionId === subSessionId && pick.whileSessionNum === sessionNum ? pick : null;
}

/**
 * A board that is turned on again shows the live session: the pick of its last showing goes, unless the patch that
 * turns it on makes one.
 */
export function clearStaleSourcePicks(
  previous: SceneConfig,
  merged: SceneConfig,
  patch: unknown,
): SceneConfig {
  const turnedOn = (key: string) => isOverlayOn(merged, key) && !isOverlayOn(previous, key);
  const isStale = (key: 'grid' | 'results' | 'podium') =>
    merged[key].sourcePick !== null && !picksSource(patch, key) && turnedOn(key);
  const gridStarts = merged.grid.active && !previous.grid.active;
  const gridStale =
    isStale('grid') || (gridStarts && merged.grid.sourcePick !== null && !picksSource(patch, 'grid'));
  if (!gridStale && !isStale('results') && !isStale('podium')) return merged;
  return {
    ...merged,
    ...(gridStale && { grid: { ...merged.grid, sourcePick: null } }),
    ...(isStale('results') && { results: { ...merged.results, sourcePick: null } }),
    ...(isStale('podium') && { podium: { ...merged.podium, sourcePick: null } }),
  };
}

function picksSource(patch: unknown, key: string): boolean {
  const change = isRecord(patch) ? patch[key] : undefined;
  return isRecord(change) && isRecord(change.sourcePick);
}
