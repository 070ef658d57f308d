// The sector cells of the tower: how many a row has, and which hold the best time of their class.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isBestSector } from '#common/race/sectorBests.ts';

const MAX_TOWER_SECTORS = 6;

export type TowerSectorState = 'none' | 'set' | 'best';

export function sectorCount(cars: readonly StandingsCar[], cap = MAX_TOWER_SECTORS): number {
  // Sources without sectors may send no list at all.
  return Math.min(cap, Math.max(0, ...cars.map((car) => car.sectorTimes?.length ?? 0)));
}

export function towerSectorState(
  time: number | null | undefined,
  classBest: number | null | undefined,
): TowerSectorState {
  if (!time || time <= 0) return 'none';
  return isBestSector(time, classBest) ? 'best' : 'set';
}
