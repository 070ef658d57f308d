import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { withMissing } from '../../../overlays/custom/engine/samples/withMissing.ts';
import {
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
  const spaced = cars.some(({ gapToLeaderSec }) => gapToLeaderSec !== null) ? cars : spreadGaps(cars);
  const lapSec = usualLap(race, cars);
  const timed = spaced.map((car, index) => withLaps(car, lapSec, index));
  const [first] = timed.toSorted((a, b) => (a.bestLapTimeSec ?? lapSec) - (b.bestLapTimeSec ?? lapSec));
  const focused = timed.find(({ carIdx }) => carIdx === race.director?.focusedCarIdx) ?? timed[2] ?? timed[0];
  const { carIdx = 0, bestLapTimeSec } = first ?? {};
  const fastestLap = race.liveData?.fastestLap ?? { carIdx, timeSec: bestLapTimeSec ?? lapSec };
  return withDirector(withLiveData(withCars(race, timed), { fastestLap }), {
    focusedCarIdx: focused?.carIdx ?? null,
  });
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
  return renumberField([...placed, ...others].map((car, index) => ({ ...car, position: index + 1 })));
}

function usualLap({ session }: Race, cars: readonly StandingsCar[]): number {
  const known = cars.flatMap(({ bestLapTimeSec, bestQualLapTimeSec }) => [
    ...(bestLapTimeSec ? [bestLapTimeSec] : []),
    ...(bestQualLapTimeSec ? [bestQualLapTimeSec] : []),
  ]);
  if (known.length > 0) return Math.min(...known);
  return session?.trackLengthM ? session.trackLengthM / USUAL_SPEED_MPS : USUAL_LAP_SEC;
}

function withLaps(car: StandingsCar, lapSec: number, index: number): StandingsCar {
  const best = car.bestLapTimeSec ?? thousandths(lapSec * (1.002 + (index % 7) * 0.0013));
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
