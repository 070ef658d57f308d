// Where the track is yellow, and because of whom.
import type { LocalYellow, RaceControlBlock } from '#common/domain/live/raceRecords.ts';

type Feed = Pick<RaceControlBlock, 'localYellows'> | null | undefined;

/** Each sector once, in the order of the lap. */
export function localYellowSectors(feed: Feed): number[] {
  const sectors = feed?.localYellows.map(({ sector }) => sector).filter((sector) => sector > 0);
  return [...new Set(sectors)].sort((a, b) => a - b);
}

/** Car indexes. */
export function localYellowCars(feed: Feed): Set<number> {
  return new Set(feed?.localYellows.flatMap(({ cars }) => cars.map(({ carIdx }) => carIdx)));
}

export function localYellowAt(feed: Feed, sector: number | null | undefined): LocalYellow | null {
  return feed?.localYellows.find((yellow) => yellow.sector === sector) ?? null;
}
