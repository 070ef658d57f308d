import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

export type Entry = Pick<
  StandingsCar,
  'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'team' | 'country' | 'paintUrl'
>;

/**
 * Finds who drives here today, also after a team-mate has taken over the car. Places and times, which change all the time,
 * aren't part of it.
 */
export type FindEntry = (custId: number) => Entry | null;

export function useEntries(): FindEntry {
  const entries = useTopic('standings', ({ cars }) => cars.map(entryOf), equal);
  const drivers = useTopic('session', ({ driverBests }) => driverBests.map(driverOf), equal);
  return useCallback(
    (custId) => {
      const entry = entries?.find((one) => one.custId === custId);
      if (entry) return entry;
      const driver = drivers?.find((one) => one.custId === custId);
      const car = driver && entries?.find(({ carIdx }) => carIdx === driver.carIdx);
      return car ? { ...car, ...driver, custId } : null;
    },
    [entries, drivers],
  );
}

function driverOf({ carIdx, custId, driverName, country }: DriverBest) {
  return { carIdx, custId, driverName, country: country ?? null };
}

function entryOf({ carIdx, custId, carNumber, driverName, team, country, paintUrl }: StandingsCar): Entry {
  return { carIdx, custId, carNumber, driverName, team, country, paintUrl };
}

/** A driver who isn't here today may stand in the championship's table. */
export function useCountries(findEntry: FindEntry): (custId: number) => string | null {
  const drivers = useTopic(
    'championship',
    ({ standings }) => standings?.drivers.map(({ custId, country }) => ({ custId, country })),
    equal,
  );
  return useCallback(
    (custId) =>
      findEntry(custId)?.country || drivers?.find((driver) => driver.custId === custId)?.country || null,
    [findEntry, drivers],
  );
}
