// The sector cells of the tower: how many a row has, and which hold the best time of their class.
import type { StandingsCar } from '#common/domain/live/payloads.ts';

export const MAX_TOWER_SECTORS = 6;

/** Times that differ by less are the same time. */
export const SAME_SECTOR_SEC = 0.0001;

export type TowerSectorState = 'none' | 'set' | 'best';

type SectorTimes = StandingsCar['sectorTimes'];
type ClassTimes = { classId: number; sectorTimes: readonly (number | null)[] };

/** Sources without sectors may send no list at all. */
export function listOrEmpty<T>(value: readonly T[] | null | undefined): readonly T[] {
  return Array.isArray(value) ? value : [];
}

export function sectorCount(cars: readonly StandingsCar[], cap = MAX_TOWER_SECTORS): number {
  return Math.min(cap, Math.max(0, ...cars.map((car) => listOrEmpty(car.sectorTimes).length)));
}

/** For `classSectorBests`; sectors count from 0. */
export function classSectorKey(classId: number, sector: number): string {
  return `${classId}:${sector}`;
}

export function classSectorBests(cars: readonly ClassTimes[]): ReadonlyMap<string, number> {
  const bests = new Map<string, number>();
  for (const { classId, sectorTimes } of cars) {
    for (const [sector, time] of listOrEmpty(sectorTimes).entries()) {
      const key = classSectorKey(classId, sector);
      if (isTime(time) && time < (bests.get(key) ?? Number.POSITIVE_INFINITY)) bests.set(key, time);
    }
  }
  return bests;
}

export function towerSectorState(
  time: SectorTimes[number] | undefined,
  classBest: number | undefined,
): TowerSectorState {
  if (!isTime(time)) return 'none';
  return classBest !== undefined && time <= classBest + SAME_SECTOR_SEC ? 'best' : 'set';
}

function isTime(time: number | null | undefined): time is number {
  return typeof time === 'number' && time > 0;
}
