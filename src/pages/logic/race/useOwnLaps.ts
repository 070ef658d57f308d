import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { withOwnLaps } from '#common/race/bestLapDriver.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { hasBestLap } from '../tower/untimedCars.ts';

/** Gives a car the laps of its present driver; see `withOwnLaps`. Without one it has no place outside races, as in the tower. */
export function useOwnLaps(): (car: StandingsCar) => StandingsCar {
  const session = useTopic(
    'session',
    ({ sessionKind, driverBests }) => ({ sessionKind, driverBests }),
    equal,
  );
  return useCallback(
    (car) => {
      const driven = withOwnLaps(car, session);
      const hasPlace = !isNonRace(session?.sessionKind ?? 'unknown') || hasBestLap(car);
      return hasPlace ? driven : { ...driven, position: UNCLASSIFIED, classPosition: UNCLASSIFIED };
    },
    [session],
  );
}
