import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { withOwnLaps } from '#common/race/bestLapDriver.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** Gives a car the laps of its present driver; see `withOwnLaps`. */
export function useOwnLaps(): (car: StandingsCar) => StandingsCar {
  const session = useTopic(
    'session',
    ({ sessionKind, driverBests }) => ({ sessionKind, driverBests }),
    equal,
  );
  return useCallback((car) => withOwnLaps(car, session), [session]);
}
