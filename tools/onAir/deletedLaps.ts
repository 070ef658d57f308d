// Laps that were deleted count for nothing: each text that tells of one is struck out, and no other is.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { type Lap, lapsMeant } from './lapLog.ts';
import type { ShownFact } from './shownFacts.ts';
import type { FalseText } from './whileRunning.ts';

/** One decimal is right by chance. */
const DIFFERENCE = /^[+−-]\d+[.,]\d{2,3}$/;

/**
 * Works through the facts one by one; an empty result means no strike disagrees with the log.
 * Doubtful texts pass: a time shared by a deleted lap and a counting one is accepted struck or
 * plain.
 */
export function falseDeletedLaps(
  facts: readonly ShownFact[],
  laps: readonly Lap[],
  cars: readonly StandingsCar[],
): readonly FalseText[] {
  return facts.flatMap((fact): FalseText[] => {
    const { overlay, slot, label, text, carNumber, isStruck } = fact;
    const doubt = (what: string) => [
      {
        overlay,
        kind: `deleted lap, ${overlay} ${slot} ${label}`,
        what: `"${text}" of #${carNumber} ${what}`,
      },
    ];
    if (!carNumber || !/\d/.test(text)) return [];
    const meant = lapsMeant(fact, laps, cars);
    if (isStruck) {
      const isTrue = meant.some(({ isDeleted }) => isDeleted);
      return isTrue
        ? []
        : doubt(meant.length > 0 ? 'is struck out, but counts' : 'is struck out, but no lap');
    }
    // On short laps it can be the same to a thousandth.
    const isAverage = cars.some((car) => car.carNumber === carNumber && isAverageOf(car, text));
    // `every` is true for an empty list, so the length keeps out texts that match no lap.
    if (meant.length > 0 && meant.every(({ isDeleted }) => isDeleted) && !isAverage)
      return doubt('is not struck out');
    const isBesideStruck = () =>
      facts.some((one) => one.isStruck && one.overlay === overlay && one.carNumber === carNumber);
    // A difference names no lap itself, so a struck text of the same car in the same overlay has
    // to show that a deleted lap is meant.
    return DIFFERENCE.test(text) && isToBestLap(fact, cars) && isBesideStruck()
      ? doubt('compares a deleted lap')
      : [];
  });
}

function isAverageOf({ avgLapTimeSec: average }: StandingsCar, text: string): boolean {
  // Only the end is compared, so a word may stand before the time.
  return average !== null && text.endsWith(formatLapTime(average, 3));
}

function isToBestLap({ text, carNumber }: ShownFact, cars: readonly StandingsCar[]): boolean {
  const last = cars.find((car) => car.carNumber === carNumber)?.lastLapTimeSec;
  const said = Number(text.slice(1).replace(',', '.'));
  // The best lap of any car will do, and the sign is dropped: laps 0.25 s apart match "+0.250" and
  // "-0.25" alike.
  return cars.some(
    ({ bestLapTimeSec: best }) =>
      last && best && Math.abs(lapTimesApart(last, best)).toFixed(3) === said.toFixed(3),
  );
}
