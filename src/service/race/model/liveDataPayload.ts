// The "liveData" topic: what changes fastest, for the cars around the followed one.
import type { LiveCar, LiveDataPayload } from '#common/domain/live/payloads.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { sectorBestsOf } from '#common/race/sectorBests.ts';
import type { HubMeta } from '../hubMeta.ts';
import { LIVE_WINDOW_PLACES } from './constants.ts';

/**
 * Only the list of cars is cut to the window; the fastest lap and sector are sought among all cars
 * of the given state. The cause kept in the meta goes out only while the flag is "caution".
 */
export function liveDataPayload(state: SimState, meta: HubMeta): LiveDataPayload {
  const { cars, flag } = state;
  return {
    flag,
    startLight: state.startLight,
    cars: carsInWindow(cars, state.focusedCarIdx).map(liveCar),
    fastestLap: fastestLap(cars),
    fastestSector: fastestSector(cars),
    radioTransmitCarIdx: state.radioTransmitCarIdx,
    cautionCount: state.cautionCount,
    cautionCausedBy: flag === 'caution' ? meta.cautionCause : null,
  };
}

/**
 * Goes by place, not by list position, and keeps the order of the list. At the front the window is
 * just shorter: around place 2 it holds places 1 to 7.
 */
function carsInWindow(cars: readonly SimCar[], focusedCarIdx: number | null): readonly SimCar[] {
  const focused = cars.find((car) => car.carIdx === focusedCarIdx);
  // Without a followed car in the list, its first 2 * 5 + 1 = 11 cars stand in, as many as a full
  // window has.
  if (!focused) return cars.slice(0, 2 * LIVE_WINDOW_PLACES + 1);
  return cars.filter((car) => Math.abs(car.position - focused.position) <= LIVE_WINDOW_PLACES);
}

function liveCar(car: SimCar): LiveCar {
  return {
    carIdx: car.carIdx,
    position: car.position,
    classPosition: car.classPosition,
    gapToLeaderSec: car.gapToLeaderSec,
    intervalSec: car.intervalSec,
    lastLapTimeSec: car.lastLapTimeSec,
    bestLapTimeSec: car.bestLapTimeSec,
    sectorTimes: car.sectorTimes,
  };
}

function fastestLap(cars: readonly SimCar[]): LiveDataPayload['fastestLap'] {
  const fastest = fastestCar(cars);
  return fastest && { carIdx: fastest.carIdx, timeSec: fastest.bestLapTimeSec ?? 0 };
}

function fastestSector(cars: readonly SimCar[]): LiveDataPayload['fastestSector'] {
  let fastest: LiveDataPayload['fastestSector'] = null;
  // A disqualified car sets no sector best. Sector numbers are the indexes of the list, so they
  // count from 0, and on equal times the car that comes first keeps the sector.
  for (const car of cars.filter(({ carFlag }) => carFlag !== 'dsq'))
    for (const [sectorNum, timeSec] of sectorBestsOf(car).entries())
      if (isFaster(timeSec, fastest)) fastest = { carIdx: car.carIdx, sectorNum, timeSec };
  return fastest;
}

/**
 * Null and 0 both mean that there is no time; without the check for 0 such a sector would beat
 * every real one.
 */
function isFaster(timeSec: number | null, fastest: { timeSec: number } | null): timeSec is number {
  return timeSec !== null && timeSec > 0 && (fastest === null || timeSec < fastest.timeSec);
}
