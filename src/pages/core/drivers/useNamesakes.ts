import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { splitDriverName } from '#common/race/driverNames.ts';
import { useTopic } from '../live/topicHooks.ts';

type Cars = readonly Pick<StandingsCar, 'driverName'>[];

/** Whether somebody else in the field has the driver's surname. */
export function useNamesakes(): (driverName: string) => boolean {
  const shared = useTopic('standings', ({ cars }) => sharedSurnames(cars), equal) ?? none;
  return useCallback((driverName) => shared.includes(surnameOf(driverName)), [shared]);
}

const none: readonly string[] = [];
/** Each row of a list asks. */
const ofField = new WeakMap<Cars, readonly string[]>();

function sharedSurnames(cars: Cars): readonly string[] {
  const known = ofField.get(cars);
  if (known) return known;
  const drivers = Map.groupBy(new Set(cars.map(({ driverName }) => driverName.trim())), surnameOf);
  const shared = [...drivers].flatMap(([surname, { length }]) => (length > 1 ? surname : [])).sort();
  ofField.set(cars, shared);
  return shared;
}

const surnameOf = (driverName: string) => splitDriverName(driverName).core.toLowerCase();
