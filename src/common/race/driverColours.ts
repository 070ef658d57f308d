// The class colours of the drivers of a championship, also of those who are in no car now.
import type { StandingsCar } from '../domain/live/payloads.ts';
import { oncePer } from '../lib/oncePer.ts';

export type DriverColours = Readonly<Record<string, string>>;

export const driverColours = oncePer((cars: readonly StandingsCar[]): DriverColours => {
  const coloured = cars.filter(({ classColor }) => classColor);
  return Object.fromEntries([
    ...coloured.map(({ className, classColor }) => [classKey(className), classColor]),
    ...coloured.filter(({ custId }) => custId > 0).map(({ custId, classColor }) => [custId, classColor]),
  ]);
});

/** Undefined for classes that don't race today. */
export function driverColour(
  colours: DriverColours | null | undefined,
  { custId, carClass }: { readonly custId: number; readonly carClass?: string | undefined },
): string | undefined {
  // Who has handed over his car, or misses this race, is in none.
  return colours?.[custId] ?? colours?.[classKey(carClass)];
}

const classKey = (name = '') => `class ${name}`;
