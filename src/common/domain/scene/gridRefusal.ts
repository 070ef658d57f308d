import type { SessionPayload } from '../live/payloads.ts';
import type { GridReady } from '../live/simState.ts';
import type { SceneConfig } from './sceneConfig.ts';
import { resolveGridSourcePick } from './sourcePicks.ts';

export interface GridRefusal {
  readonly reason: NonNullable<GridReady['reason']>;
  readonly placed: number;
  readonly field: number;
  /** By `carIdx`. */
  readonly unplaced: readonly number[];
}

type GridSession = Pick<SessionPayload, 'gridReady' | 'subSessionId' | 'sessionNum'>;

/**
 * Why the starting grid can't be shown now, or null when it can: the simulator has placed all cars that are shown, or
 * the places come from a finished session.
 */
export function gridRefusal(
  { grid }: Pick<SceneConfig, 'grid'>,
  { gridReady, subSessionId, sessionNum }: GridSession,
): GridRefusal | null {
  if (!gridReady || gridReady.ready) return null;
  if (resolveGridSourcePick(grid.sourcePick, subSessionId, sessionNum)) return null;
  const { entries, reason } = gridReady;
  const unplaced = entries.filter(({ slot }) => slot === null).map(({ carIdx }) => carIdx);
  // Only hidden cars lack a place.
  if (reason === 'partial' && unplaced.length === 0) return null;
  return {
    reason: reason ?? 'noGrid',
    placed: entries.length - unplaced.length,
    field: entries.length,
    unplaced,
  };
}

/** "Show anyway" leaves out the cars without a place; without any places there is nothing to show. */
export function mayForceGrid({ reason }: Pick<GridRefusal, 'reason'>): boolean {
  return reason === 'partial';
}
