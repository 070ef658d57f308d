import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { withMissing } from '../../../overlays/custom/engine/samples/withMissing.ts';
import {
  hundredths,
  type Race,
  renumberField,
  sortedCars,
  spreadGaps,
  thousandths,
  withCars,
  withDirector,
  withLiveData,
} from './field.ts';

/** Where neither a lap nor the length of the track is known. */
const USUAL_LAP_SEC = 92;
const USUAL_SPEED_MPS = 50;
const LAP = 12;

/**
 * With what every race tells after some laps: a graphic would be designed with nothing in it before the start and in the
 * first lap. What the race tells already stays as it is.
 */
export function underWay(race: Race): Race {
  const cars = withPlaces(race);
  if (cars.length === 0) return race;
  const hasGaps = cars.some(({ gapToLeaderSec }) => gapToLeaderSec !== null);
  const isQuiet = isNonRace(race.session?.sessionKind ?? 'unknown');
  const spaced = hasGaps || isQuiet ? cars : spreadGaps(cars);
  const usual = new Map(cars.map(({ classId }) => [classId, usualLap(race, cars, classId)]));
  const lapped = spaced.map((car, index) => withLaps(car, usual.get(car.classId) ?? USUAL_LAP_SEC, index));
  const timed = hasGaps || !isQuiet ? lapped : withGapsOfLaps(lapped);
  const [first] = timed.toSorted((a, b) => (a.bestLapTimeSec ?? 0) - (b.bestLapTimeSec ?? 0));
  const focused = timed.find(({ carIdx }) => carIdx === race.director?.focusedCarIdx) ?? timed[2] ?? timed[0];
  const { carIdx = 0, bestLapTimeSec } = first ?? {};
  const fastestLap = race.liveData?.fastestLap ?? { carIdx, timeSec: bestLapTimeSec ?? USUAL_LAP_SEC };
  return withDirector(withLiveData(withCars(race, timed), { fastestLap }), {
    focusedCarIdx: focused?.carIdx ?? null,
  });
}

/** Outside races a gap is what the best lap lacks to another one. */
function withGapsOfLaps(cars: readonly StandingsCar[]): StandingsCar[] {
  const toLapOf = (car: StandingsCar, ahead: StandingsCar | undefined) =>
    ahead ? lapTimesApart(car.bestLapTimeSec ?? 0, ahead.bestLapTimeSec ?? 0) : null;
  return cars.map((car, index) => ({
    ...car,
    gapToLeaderSec: toLapOf(car, index > 0 ? cars[0] : undefined),
    intervalSec: toLapOf(car, cars[index - 1]),
    classIntervalSec: toLapOf(
      car,
      cars.slice(0, index).findLast(({ classId }) => classId === car.classId),
    ),
  }));
}

/**
 * With a car in the picture that has one ahead and one behind in its class: beside the leader every gap would be empty.
 */
export function amongRivals(race: Race): Race {
  const cars = sortedCars(race).filter(({ position }) => isPlaced(position));
  const focused = cars.find(({ carIdx }) => carIdx === race.director?.focusedCarIdx);
  const rivals = cars.filter(({ classId }) => classId === focused?.classId);
  const place = focused ? rivals.indexOf(focused) : -1;
  if (place < 0 || rivals.length < 2) return race;
  const between = Math.max(1, Math.min(place, rivals.length - 2));
  return between === place ? race : withDirector(race, { focusedCarIdx: rivals[between]?.carIdx ?? null });
}

/** Cars without a place follow in the order of the grid; in a race that runs they have retired. */
function withPlaces(race: Race): StandingsCar[] {
  const cars = sortedCars(race);
  const placed = cars.filter(({ position }) => isPlaced(position));
  if (placed.length === cars.length || (placed.length > 0 && race.session?.sessionKind === 'race'))
    return cars;
  const gridPlace = ({ startPosition }: StandingsCar) => startPosition || Number.POSITIVE_INFINITY;
  const others = cars
    .filter((car) => !placed.includes(car))
    .toSorted((a, b) => gridPlace(a) - gridPlace(b) || a.carIdx - b.carIdx);
  const all = [...placed, ...others].map((car, index) => ({ ...car, position: index + 1 }));
  const best = isNonRace(race.session?.sessionKind ?? 'unknown') ? placed[0]?.bestLapTimeSec : null;
  // Gaps between best laps are small.
  const spread = best ? spreadGaps(all, 0.04, 0.03) : spreadGaps(all);
  const behind = placed.at(-1)?.gapToLeaderSec ?? 0;
  // The gaps of those who have a time stay as they are.
  return renumberField(
    spread.map((car, index) => {
      if (index < placed.length) return placed[index] ?? car;
      const gapToLeaderSec = car.gapToLeaderSec && hundredths(behind + car.gapToLeaderSec);
      return {
        ...car,
        gapToLeaderSec,
        ...(best && { bestLapTimeSec: thousandths(best + (gapToLeaderSec ?? 0)) }),
      };
    }),
  );
}

/** As slow as the slowest of the class so far: who has no time yet stands behind those who have one. */
function usualLap({ session }: Race, cars: readonly StandingsCar[], classId: number): number {
  const timed = cars.filter(({ bestLapTimeSec }) => bestLapTimeSec);
  const ofClass = timed.filter((car) => car.classId === classId);
  const known = (ofClass.length > 0 ? ofClass : timed).map(({ bestLapTimeSec }) => bestLapTimeSec ?? 0);
  if (known.length > 0) return Math.max(...known);
  return session?.trackLengthM ? session.trackLengthM / USUAL_SPEED_MPS : USUAL_LAP_SEC;
}

function withLaps(car: StandingsCar, lapSec: number, index: number): StandingsCar {
  const best = car.bestLapTimeSec ?? car.bestQualLapTimeSec ?? thousandths(lapSec * (1 + index * 0.0007));
  const stint = { stintLap: 6, stintCount: 2, stintTimeSec: thousandths(6 * best) };
  const laps = car.lap > 0 ? {} : { lap: LAP, lapsCompleted: LAP - 1 };
  return {
    ...withMissing(car, {
      bestLapTimeSec: best,
      lastLapTimeSec: thousandths(best * (1.002 + (index % 4) * 0.0006)),
      avgLapTimeSec: thousandths(best * 1.004),
      bestQualLapTimeSec: thousandths(best * 0.996),
      sectorTimes: [0.32, 0.36, 0.32].map((share) => thousandths(best * share)),
      ...stint,
    }),
    ...laps,
  };
}
