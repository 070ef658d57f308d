import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { sharedCodes } from '#common/race/driverCodes.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { useTopic } from '../live/topicHooks.ts';

type Cars = readonly Pick<StandingsCar, 'driverName' | 'teamDrivers'>[];

/** Three letters for a driver, which nobody else in the field has. Only who writes them has to ask. */
export function useDriverCode(isAsked = true): (driverName: string) => string {
  const shared = useTopic('standings', ({ cars }) => codesOf(cars), equal, isAsked) ?? none;
  return useCallback((name) => shared[name.trim()] ?? formatDriverName(name, 'surname3'), [shared]);
}

type Codes = Readonly<Record<string, string>>;
const none: Codes = {};
const ofField = new WeakMap<Cars, Codes>();

/** Team mates count: codes would change with each change of drivers. */
function codesOf(cars: Cars): Codes {
  const known = ofField.get(cars);
  if (known) return known;
  const names = cars.flatMap(({ driverName, teamDrivers }) => [driverName, ...(teamDrivers ?? [])]);
  const codes = Object.fromEntries(sharedCodes(names));
  ofField.set(cars, codes);
  return codes;
}
