import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import type { Grid } from '#common/domain/scene/grid.ts';
import { isHeatRaceName } from '#common/race/heats.ts';

/** How many of the first places of a result start in reverse order. */
export interface HeatInvert {
  /** The race that the result sets the grid for. */
  kind: 'heat' | 'feature';
  /** Null while the simulator's own grid decides. */
  places: number | 'all' | null;
}

type NamedSession = Pick<SessionResult, 'sessionNum' | 'kind' | 'label'>;

/**
 * Heats set the grid of the feature, qualifying that of the heats while none has been run. Null for a session whose
 * order is the grid as it stands.
 */
export function heatInvertFor(
  { sessionNum, kind, label }: NamedSession,
  sessionResults: readonly NamedSession[],
  gridInvert: Grid['invert'],
  heatEvent: boolean,
): HeatInvert | null {
  if (kind === 'race' && isHeatRaceName(label)) return invertOf('feature', gridInvert);
  if (kind !== 'qualifying' || !heatEvent) return null;
  const heatsBegan = sessionResults.some(
    (later) => later.sessionNum > sessionNum && later.kind === 'race' && isHeatRaceName(later.label),
  );
  return heatsBegan ? null : invertOf('heat', gridInvert);
}

function invertOf(kind: HeatInvert['kind'], gridInvert: Grid['invert']): HeatInvert {
  const places = gridInvert[kind];
  return { kind, places: places === 'auto' ? null : places };
}
