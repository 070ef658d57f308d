// The picture of a session that pages get: every car on its run, who comes to the line next, the best of each class.
import type { QualifyingBlock, ShowcallerCar, ShowcallerClass } from '#common/domain/live/raceRecords.ts';
import { mean } from '#common/lib/mean.ts';
import type { CarSample } from './carSample.ts';
import { DEFAULT_LAP_SEC } from './constants.ts';
import type { Halts } from './halts.ts';
import type { LapTracker, TrackedCar } from './lapTracker.ts';
import { rank } from './ranking.ts';
import type { TimingModel } from './timingModel.ts';

interface Callers {
  tracker: LapTracker;
  model: TimingModel;
  halts: Halts;
}

/** `samples` may hold cars that have left the frame but still have a halt to show. */
export function buildQualifyingBlock(
  callers: Callers,
  samples: readonly CarSample[],
  mode: Pick<QualifyingBlock, 'mode' | 'active'>,
): QualifyingBlock {
  const { tracker, model } = callers;
  const cars = samples
    .toSorted((a, b) => a.carIdx - b.carIdx)
    .flatMap((sample) => {
      const tracked = tracker.cars.get(sample.carIdx);
      // A car that the tracker doesn't hold gets no entry among the cars, yet its sample still
      // counts towards the classes below.
      return tracked ? [describeCar(callers, sample, tracked)] : [];
    });
  const classes = [...Map.groupBy(samples, (car) => car.classId)].sort(([a], [b]) => a - b);
  const lapSecs = new Map(classes.map(([classId]) => [classId, meanLapSec(cars, classId)]));
  // The part of the lap still to go, times the car's own best, else the mean best of its class,
  // else the default: at pct 0.75 with a best of 80 that is 20 seconds. Without a last position
  // the whole lap counts.
  const secToLine = ({ carIdx, classId, best }: ShowcallerCar) =>
    (1 - (tracker.cars.get(carIdx)?.last?.pct ?? 0)) * (best ?? lapSecs.get(classId) ?? DEFAULT_LAP_SEC);
  return {
    ...mode,
    sectors: tracker.sectors,
    cars,
    nextToLine: cars
      .filter((car) => car.phase === 'hot' && !car.halt)
      .map((car) => ({ carIdx: car.carIdx, sec: secToLine(car) }))
      .sort((a, b) => a.sec - b.sec || a.carIdx - b.carIdx)
      .map((car) => car.carIdx),
    classes: classes.map(([classId, ofClass]) => describeClass(model, classId, ofClass)),
  };
}

function describeCar(
  { model, halts }: Callers,
  { carIdx, custId, classId, key }: CarSample,
  { phase, lapStart, sector, splits }: TrackedCar,
): ShowcallerCar {
  const live = model.live.get(carIdx);
  const watch = halts.get(carIdx);
  const halt = watch?.held?.halt;
  // Only a hot lap can turn into an aborted one, and only in the picture: the tracker's phase
  // stays as it is.
  const isBrokenOff = phase === 'hot' && (live?.aborted || watch?.released);
  // Starts with blank lists as long as the tracker's splits; a car that is not on a hot lap, or
  // has a halt, is sent like this. A halt also holds back the result.
  const car: ShowcallerCar = {
    carIdx,
    custId,
    classId,
    lapStart,
    sector,
    phase: isBrokenOff ? 'aborted' : phase,
    splits: splits.map(() => null),
    states: splits.map(() => 'unset'),
    deltas: splits.map(() => null),
    onPace: null,
    best: model.bestLap.get(key)?.time ?? null,
    result: halt ? null : (model.results.get(carIdx)?.result ?? null),
    ...(halt && { halt }),
  };
  if (car.phase !== 'hot' || halt || !live) return car;
  const isTimed = model.sectors >= 2;
  // The sector being driven shows as live only while it has no state yet, and only where the lap
  // has at least two sectors.
  const states = live.states.map((state, i) =>
    isTimed && i === sector && state === 'unset' ? 'live' : state,
  );
  // The lap goes on in its own lists, and pages are told only what differs from the picture before.
  return { ...car, splits: [...splits], states, deltas: [...live.deltas], onPace: live.onPace };
}

function describeClass(model: TimingModel, classId: number, cars: readonly CarSample[]): ShowcallerClass {
  // The ranking is fastest first, so its head holds the pole; with no times in the class there is
  // no head, and both pole fields become null.
  const [pole] = rank(
    model,
    cars.filter(({ isDisqualified }) => !isDisqualified),
  );
  // Before any best is known the row is all nulls, and at least one long even with no sectors.
  return {
    classId,
    splits: model.classBest.get(classId) ?? new Array(Math.max(1, model.sectors)).fill(null),
    poleCarIdx: pole?.carIdx ?? null,
    pole: pole?.time ?? null,
  };
}

function meanLapSec(cars: readonly ShowcallerCar[], classId: number): number | undefined {
  const bests = cars.flatMap((car) => (car.classId === classId && car.best !== null ? [car.best] : []));
  // Undefined for a class without a best lap, so that the estimate of the time to the line falls
  // through to the default.
  return bests.length > 0 ? mean(bests) : undefined;
}
