import type { StandingsCar } from '../domain/live/payloads.ts';

/** Null for a car that had raced before anybody counted its stops, and outside races: a drive to the garage is none. */
export function stopCount(
  { pitStopCount, pitStopsMissed }: Pick<StandingsCar, 'pitStopCount' | 'pitStopsMissed'>,
  isNonRace: boolean,
): number | null {
  return pitStopsMissed || isNonRace ? null : pitStopCount;
}
