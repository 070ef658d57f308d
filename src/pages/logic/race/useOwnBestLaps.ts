import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { withOwnBestLap } from '#common/race/bestLapDriver.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** Gives a car the best lap of its present driver; see `withOwnBestLap`. */
export function useOwnBestLaps(): (car: StandingsCar) => StandingsCar {
  const session = useTopic(
    'session',
    ({ sessionKind, driverBests }) => ({ sessionKind, driverBests }),
    equal,
  );
  return useCallback((car) => withOwnBestLap(car, session), [session]);
}
