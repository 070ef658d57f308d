import type { LeaderEntry } from '../domain/live/raceRecords.ts';

/**
 * The most laps first. Drivers who share a car count together, under the name of who has led most of them. Cars of two
 * classes may have the same number.
 */
export function lapsLedByCar(leaders: readonly LeaderEntry[]): readonly LeaderEntry[] {
  const cars = Map.groupBy(
    leaders,
    // A league may give each of them a number of his own.
    ({ carIdx, carNumber, simCarNumber = carNumber, custId }) => `${carIdx} ${simCarNumber || custId}`,
  );
  if (cars.size === leaders.length) return leaders;
  return [...cars.values()]
    .flatMap(([first, ...others]) =>
      first
        ? [{ ...first, lapsLed: others.reduce((laps, other) => laps + other.lapsLed, first.lapsLed) }]
        : [],
    )
    .sort((a, b) => b.lapsLed - a.lapsLed);
}
