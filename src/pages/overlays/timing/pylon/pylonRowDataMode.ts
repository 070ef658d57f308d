// What the value cell of the pylon tower shows at each moment.
import { useEffect, useState } from 'react';
import type { PitCycleView } from '#common/domain/live/raceRecords.ts';
import type { OvalPylon, RowDataMode } from '#common/domain/scene/ovalPylon/section.ts';
import type { Strategy } from '#common/domain/scene/strategy.ts';

/** Outside races they have nothing to say. */
const raceModes: readonly RowDataMode[] = ['auto', 'gap', 'fuel', 'pitRoad', 'positionsGained'];

/** The operator's choice, or what stands in for it. `tankLaps`: laps a full tank lasts on this track. */
export function pylonRowDataMode(
  { rowDataMode: mode, fuelBar, pitRoadMode }: Pick<OvalPylon, 'rowDataMode' | 'fuelBar' | 'pitRoadMode'>,
  isRace: boolean,
  tankLaps: number | null,
): RowDataMode {
  if (!isRace && raceModes.includes(mode)) return 'bestLap';
  const hasFuel = fuelBar.enabled && fuelBar.mode === 'pinned' && tankLaps !== null;
  if ((mode === 'fuel' && !hasFuel) || (mode === 'pitRoad' && !pitRoadMode.enabled)) return 'gap';
  return mode;
}

/** A round of stops that the page finds closed, so many laps ago, was over long before. */
const OLD_LAPS = 2;

/** Whether a round of stops is on, or has just ended: then "auto" shows the places won on pit road. */
export function usePitRoadMode(
  cycle: PitCycleView | null | undefined,
  leaderLap: number | null,
  { enabled, holdSec }: OvalPylon['pitRoadMode'],
  { actions }: Strategy['pitCycle'],
): boolean {
  const isWanted = enabled && actions.onOpen === 'pitRoadMode';
  const closed = cycle?.state === 'closed' ? cycle.seq : null;
  const [seen, setSeen] = useState<{ closed: number | null; isOver: boolean } | null>(null);
  // The page's first look, and every end of a round that it sees.
  if (cycle && seen?.closed !== closed) {
    const lapsAgo = (leaderLap ?? 0) - (cycle.closedAtLap ?? 0);
    setSeen({ closed, isOver: seen === null && closed !== null && lapsAgo >= OLD_LAPS });
  }
  const isHeld = closed !== null && seen?.closed === closed && !seen.isOver;
  useEffect(() => {
    if (!isHeld) return;
    const end = setTimeout(() => setSeen({ closed, isOver: true }), holdSec * 1000);
    return () => clearTimeout(end);
  }, [isHeld, closed, holdSec]);
  return isWanted && (cycle?.state === 'open' || isHeld);
}
