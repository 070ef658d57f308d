/*
 * Makes two finished sessions out of the current cars. Each session is a reordering of the same
 * list, and a row's position and best lap follow from its place in that order.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultRow, SessionResult } from '#common/domain/live/raceRecords.ts';
import { sampleCountry } from './sampleCars.ts';

/** Practice and qualifying before the session of that number. */
export function sampleEarlierResults(cars: readonly StandingsCar[], sessionNum: number): SessionResult[] {
  const [first, second, third, ...others] = cars;
  // Qualifying differs from the given order by a swap of second and third; with fewer than three
  // cars it stays the same.
  const swapped = first && second && third ? [first, third, second, ...others] : cars;
  // The country comes from the place in the original list, so a driver has the same one in both
  // sessions.
  const rows = (order: readonly StandingsCar[], bestSec: number) =>
    order.map((car, at) => rowOf(car, { at, bestSec, country: sampleCountry(cars.indexOf(car)) }));
  return [
    {
      sessionNum: sessionNum - 2,
      label: 'PRACTICE',
      kind: 'practice',
      current: false,
      rows: rows(cars.toReversed(), 92.6),
    },
    {
      sessionNum: sessionNum - 1,
      label: 'QUALIFY',
      kind: 'qualifying',
      current: false,
      rows: rows(swapped, 91.8),
    },
  ];
}

function rowOf(
  { carIdx, custId, carNumber, driverName, classId, className, classColor }: StandingsCar,
  { at, bestSec, country }: { at: number; bestSec: number; country: string },
): ResultRow {
  // Lap times grow with position: third in qualifying has 91.8 + 2 * 0.21 = 92.22.
  return {
    position: at + 1,
    classPosition: at + 1,
    carIdx,
    ...(custId > 0 && { custId }),
    carNumber,
    driverName,
    classId,
    className,
    classColor,
    lapsComplete: 12 + (at % 4),
    bestLapTimeSec: bestSec + at * 0.21,
    dsq: false,
    disconnected: false,
    country,
  };
}
