import type { StandingsCar } from '../domain/live/payloads.ts';

/** Null for a car that had raced before anybody counted its stops. */
export function stopCount({
  pitStopCount,
  pitStopsMissed,
}: Pick<StandingsCar, 'pitStopCount' | 'pitStopsMissed'>): number | null {
  return pitStopsMissed ? null : pitStopCount;
}
