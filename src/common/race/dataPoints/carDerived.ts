// What follows from a car's row and the rest of the field.
import { isPlaced } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { gapDecimals } from '../../domain/scene/features.ts';
import { defaultSceneConfig } from '../../domain/scene/sceneConfig.ts';
import { withOwnLaps } from '../bestLapDriver.ts';
import { carByIdx, fastestCar, fastestCarsOfClasses, raceLeader } from '../carTables.ts';
import { lapOf } from '../laps.ts';
import { isClassified, isNonRace, isNotRunning } from '../raceStates.ts';
import { inGapDecimals } from '../relativeGap.ts';
import { distanceText, rowGaps } from '../rowGaps.ts';
import { fieldSectorBests, isBestSector } from '../sectorBests.ts';
import { stopCount } from '../stopCount.ts';
import { type BindingContext, carsOf, positiveOrNull, type Reader } from './context.ts';

/**
 * These readers go into carValue's table, where both null and undefined end as no value.
 */
export const carDerivedReaders: Readonly<Record<string, Reader<StandingsCar>>> = {
  lapsDown: (car, context) => {
    const cars = carsOf(context);
    const nonRace = isNonRace(context.session?.sessionKind ?? 'unknown');
    // Laps down need a leader to count from; without one the empty result of raceLeader passes
    // through as no value.
    return raceLeader(cars) && rowGaps(car, cars, 'classes', nonRace).gapLapsDown;
  },
  lap: lapOf,
  // Qualifying makes the grid: who shows it then sees where everybody would start.
  startPosition: ({ startPosition, position }, { session }) => {
    const place = startPosition ?? (session?.sessionKind === 'qualifying' ? position : null);
    return isPlaced(place) ? place : null;
  },
  // Starting fifth and running second gives 3, and a loss is negative. A start of null or 0 gives
  // no value.
  placesGained: (car) =>
    car.startPosition && car.startPosition > 0 && isClassified(car) ? car.startPosition - car.position : null,
  // The last two entries are compared, so places 3, 5, 4 give 5 - 4 = 1, a gain. With fewer than
  // two entries there is no value.
  positionChange: ({ carIdx }, { positionHistory }) => {
    const places = positionHistory?.history?.cars[carIdx]?.pos;
    const before = places?.at(-2);
    const now = places?.at(-1);
    return typeof before === 'number' && typeof now === 'number' ? before - now : null;
  },
  relativeGap: (car, context) => {
    const focused = carByIdx(carsOf(context), context.director?.focusedCarIdx);
    const nonRace = isNonRace(context.session?.sessionKind ?? 'unknown');
    const decimals = inGapDecimals(nonRace, gapDecimals(context.session?.sceneConfig ?? defaultSceneConfig));
    // From itself to itself there is none to tell: a list around the followed car would say "+0.0" in its middle.
    if (isNotRunning(car, nonRace) || focused?.carIdx === car.carIdx) return null;
    // An empty text counts as no value, as does the lack of a followed car.
    return (focused && distanceText(focused, car, carsOf(context), decimals)) || null;
  },
  lastLapTimeSec: (car, context) => lapsOwner(car, context).lastLapTimeSec,
  bestLapTimeSec: (car, context) => lapsOwner(car, context).bestLapTimeSec,
  bestLapNum: (car, context) => lapsOwner(car, context).bestLapNum,
  // A drive to the garage is no stop that counts.
  pitStopCount: (car, { session }) => stopCount(car, isNonRace(session?.sessionKind ?? 'unknown')),
  // Without a director payload this is undefined and not false, so "not followed" is told apart
  // from "not known".
  isFocusedCar: ({ carIdx }, { director }) => director && director.focusedCarIdx === carIdx,
  isClassLeader: ({ classPosition }) => classPosition === 1,
  isFastestLapHolder: (car, context) => isHolder(car, fastestCar(carsOf(context)), context),
  isClassFastestLapHolder: (car, context) =>
    isHolder(car, fastestCarsOfClasses(carsOf(context)).get(car.classId), context),
  // The times compare exactly, as a personal best is the same number in both fields. The test for
  // more than 0 keeps two zeros from passing as a best lap.
  lastLapIsPersonalBest: (car, context) => {
    const { lastLapTimeSec: last, bestLapTimeSec: best } = lapsOwner(car, context);
    return last === null || best === null ? null : last > 0 && last === best;
  },
  secSincePlaceGained: (car, context) => secSincePlaceChange(car, 'up', context),
  secSincePlaceLost: (car, context) => secSincePlaceChange(car, 'down', context),

  // An empty list gives null instead of a count of 0.
  sectorCount: ({ sectorTimes }) => sectorTimes.length || null,
  ...sectorReaders(
    6,
    'TimeSec',
    (sector) => (car, context) => positiveOrNull(lapsOwner(car, context).sectorTimes[sector]),
  ),
  ...sectorReaders(3, 'IsFieldBest', (sector) => (car, context) => {
    // A sector without a time or without a best in the field gives null; false would claim that a
    // comparison was made.
    const time = positiveOrNull(lapsOwner(car, context).sectorTimes[sector]);
    const best = fieldSectorBests(carsOf(context))[sector] ?? null;
    return time === null || best === null ? null : isBestSector(time, best);
  }),
};

/** Lists compare cars; elsewhere the laps stand beside a driver's name. */
export function lapsOwner(car: StandingsCar, { rowCar, session }: BindingContext): StandingsCar {
  // The comparison is by object, not by carIdx: the very row that a list is showing keeps its
  // figures as they stand.
  return car === rowCar ? car : withOwnLaps(car, session);
}

/** "sector1TimeSec" and so on. */
function sectorReaders(
  count: number,
  ending: string,
  readerOf: (sector: number) => Reader<StandingsCar>,
): Record<string, Reader<StandingsCar>> {
  // Names count from 1 and indexes from 0, so the reader for index 0 answers to "sector1TimeSec".
  return Object.fromEntries(
    Array.from({ length: count }, (_, sector) => [`sector${sector + 1}${ending}`, readerOf(sector)]),
  );
}

/**
 * Null while there are no cars. With cars but no holder it is false for everybody.
 */
function isHolder(car: StandingsCar, holder: StandingsCar | null | undefined, context: BindingContext) {
  return carsOf(context).length > 0 ? holder?.carIdx === car.carIdx : null;
}

/** Whole seconds; null when the car's last change of place went the other way. */
function secSincePlaceChange(
  { carIdx }: StandingsCar,
  direction: 'up' | 'down',
  { placeChanges }: BindingContext,
): number | null {
  const change = placeChanges?.byCar.get(carIdx);
  if (!placeChanges || change?.dir !== direction) return null;
  // The clock is in milliseconds: a change at 1000 seen at 9000 gives 8. A change stamped later
  // than now gives 0 and not a negative time.
  return Math.max(0, Math.floor((placeChanges.now - change.at) / 1000));
}
