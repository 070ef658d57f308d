/*
 * Supplies the sample values that belong to one car, all worked out from its place in the list.
 * Nothing is random, so the same place gives the same values on each call, and modules that use
 * the same index agree with each other.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { withMissing } from './withMissing.ts';

const coDrivers = ['Mira Holtcamp', 'Evan Castellane', 'Sora Minegishi', 'Ruben Taskova', 'Ines Valmorra'];
const countries = ['IT', 'SE', 'AR', 'DE', 'GB', 'US', 'JP', 'FR', 'BR', 'ES'];

/** For the car in that place of the list. */
export const sampleCoDriver = (index: number) => coDrivers[index % coDrivers.length] ?? '';
export const sampleCountry = (index: number) => countries[index % countries.length] ?? '';
/**
 * The box time stays below the lane time for each index: at most 13 against at least 33.8 seconds.
 */
export const samplePitTimes = (index: number) => ({
  lane: 33.8 + (index % 5) * 0.4,
  box: 11.2 + (index % 4) * 0.6,
});

/**
 * Returns a new list of the same car objects, so callers can still find a car by identity.
 */
export function byPosition(cars: readonly StandingsCar[] = []): StandingsCar[] {
  return cars.toSorted((a, b) => a.position - b.position);
}

export function sampleCarFields(car: StandingsCar, index: number): StandingsCar {
  // A car without a lap counts as being on lap 12, which gives 11 completed laps.
  const lap = car.lap > 0 ? car.lap : 12;
  const { lane, box } = samplePitTimes(index);
  return withMissing(car, {
    lapsCompleted: Math.max(0, lap - 1),
    lastPitLaneSec: lane,
    lastPitBoxSec: box,
    pitCycleDelta: (index % 3) - 1,
    pitRoadDelta: (index % 5) - 2,
    stintFalloffSec: 0.18 + (index % 4) * 0.07,
    stintCleanLaps: 5 + (index % 5),
    bestLapNum: Math.max(1, lap - 2 - (index % 4)),
    teamDrivers: [car.driverName, sampleCoDriver(index)],
    country: sampleCountry(index),
  });
}
