// The best sector times of a session. They come with each car; everything that judges a sector asks here.
import type { StandingsCar } from '../domain/live/payloads.ts';
import type { SectorTone } from '../domain/live/simState.ts';
import { oncePer } from '../lib/oncePer.ts';

export type SectorTimes = StandingsCar['sectorTimes'];
type TimedCar = Pick<StandingsCar, 'sectorTimes' | 'sectorBests' | 'lastLapSectors' | 'lastLapTones'>;

/** Times that differ by less are the same time. */
export const SAME_SECTOR_SEC = 0.0001;

/** The better time of each sector; `best` itself when none is faster. */
export function fasterSectors(best: SectorTimes, times: SectorTimes): SectorTimes {
  if (!times.some((time, sector) => isFaster(time, best[sector]))) return best;
  return Array.from({ length: Math.max(best.length, times.length) }, (_, sector) => {
    const [time, before] = [times[sector] ?? null, best[sector] ?? null];
    return isFaster(time, before) ? time : before;
  });
}

/** Of one car. Samples of a race know its latest sectors only. */
export function sectorBestsOf({ sectorBests, sectorTimes }: TimedCar): SectorTimes {
  return sectorBests ?? sectorTimes;
}

/** Over all these cars; null where nobody has a time. Nothing counts of who is disqualified. */
export const fieldSectorBests = oncePer(
  (cars: readonly (TimedCar & Pick<StandingsCar, 'carFlag'>)[]): SectorTimes =>
    cars
      .filter(({ carFlag }) => carFlag !== 'dsq')
      .reduce<SectorTimes>((best, car) => fasterSectors(best, sectorBestsOf(car)), []),
);

/** By class id. */
export const classSectorBests = oncePer(
  (
    cars: readonly (TimedCar & Pick<StandingsCar, 'carFlag' | 'classId'>)[],
  ): Readonly<Record<number, SectorTimes>> =>
    Object.fromEntries(
      [...Map.groupBy(cars, (car) => car.classId)].map(([id, ofClass]) => [id, fieldSectorBests(ofClass)]),
    ),
);

export function isBestSector(time: number | null | undefined, best: number | null | undefined): boolean {
  return !!time && time > 0 && !!best && Math.abs(time - best) <= SAME_SECTOR_SEC;
}

/** The last lap keeps its colours while the next one, which may be faster, is driven. */
export function sectorTone(car: TimedCar, sector: number, field: SectorTimes): SectorTone {
  const time = car.sectorTimes[sector];
  if (!time || time <= 0) return 'none';
  const kept = car.sectorTimes === car.lastLapSectors ? car.lastLapTones?.[sector] : undefined;
  if (kept) return kept;
  if (isBestSector(time, field[sector])) return 'overall';
  return isBestSector(time, sectorBestsOf(car)[sector]) ? 'pb' : 'down';
}

function isFaster(time: number | null | undefined, best: number | null | undefined): boolean {
  return !!time && time > 0 && (!best || time < best);
}
