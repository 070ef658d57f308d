import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { everyDriver, splitDriverName } from '#common/race/driverNames.ts';
import { useTopic } from '../live/topicHooks.ts';

/**
 * Whether somebody else in the field has the driver's surname. Team mates who don't drive at the moment count: names on air
 * would change as soon as a namesake leaves his car.
 */
export function useNamesakes(isAsked = true): (driverName: string) => boolean {
  const shared = useTopic('standings', ({ cars }) => sharedSurnames(cars), equal, isAsked) ?? none;
  return useCallback((driverName) => shared.includes(surnameOf(driverName)), [shared]);
}

const none: readonly string[] = [];
/** Each row of a list asks. */
const sharedSurnames = oncePer((cars: readonly StandingsCar[]) => surnamesOfSeveral(everyDriver(cars)));

/** The same for what has the field at hand. */
export function hasNamesakeIn(cars: readonly StandingsCar[], driverName: string): boolean {
  return sharedSurnames(cars).includes(surnameOf(driverName));
}

/** The same in a list of drivers who needn't be in the field, such as a championship. */
export function namesakesAmong(names: readonly string[]): (name: string) => boolean {
  const shared = surnamesOfSeveral(names);
  return (name) => shared.includes(surnameOf(name));
}

/** Among fewer drivers nobody stands out. */
const FEW = 8;

function surnamesOfSeveral(names: readonly string[]): readonly string[] {
  const drivers = new Set(names.map((name) => name.trim()));
  const people = [...Map.groupBy(drivers, surnameOf)];
  const shared = people.filter(([, { length }]) => length > 1);
  // A few surnames would stand out where most names have an initial.
  const isUsual = 2 * shared.reduce((sum, [, { length }]) => sum + length, 0) > Math.max(drivers.size, FEW);
  return (isUsual ? people : shared).map(([surname]) => surname).sort();
}

const surnameOf = (driverName: string) => splitDriverName(driverName).core.toLowerCase();
