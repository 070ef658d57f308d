import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

export type Entry = Pick<
  StandingsCar,
  'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'team' | 'country' | 'paintUrl'
>;

/** Finds who drives here today. Places and times, which change all the time, aren't part of it. */
export type FindEntry = (custId: number) => Entry | null;

export function useEntries(): FindEntry {
  const entries = useTopic('standings', ({ cars }) => cars.map(entryOf), equal);
  return useCallback((custId) => entries?.find((entry) => entry.custId === custId) ?? null, [entries]);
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
