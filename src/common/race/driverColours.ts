// The class colours of the drivers of a championship, also of those who are in no car now.
import type { StandingsCar } from '../domain/live/payloads.ts';
import { oncePer } from '../lib/oncePer.ts';

export type DriverColours = Readonly<Record<string, string>>;

const driverColours = oncePer((cars: readonly StandingsCar[]): DriverColours => {
  const coloured = cars.filter(({ classColor }) => classColor);
  return Object.fromEntries([
    ...coloured.map(({ className, classColor }) => [classKey(className), classColor]),
    ...coloured.filter(({ custId }) => custId > 0).map(({ custId, classColor }) => [custId, classColor]),
  ]);
});

export interface Entrant {
  readonly custId: number;
  readonly carClass?: string | undefined;
}

const nobody: readonly Entrant[] = [];

/** The same where the championship has names of its own for the classes: those that its drivers race in tell which. */
export function championshipColours(
  cars: readonly StandingsCar[],
  entrants: readonly Entrant[] = nobody,
): DriverColours {
  return coloursWith(cars)(entrants);
}

/** Each row of an absent driver asks. */
const coloursWith = oncePer((cars: readonly StandingsCar[]) =>
  oncePer((entrants: readonly Entrant[]): DriverColours => {
    const colours = driverColours(cars);
    const racing = entrants.filter(({ custId, carClass }) => carClass && colours[custId]);
    const byClass = Map.groupBy(racing, ({ carClass }) => classKey(carClass));
    const renamed = [...byClass].flatMap(([key, drivers]) => {
      const [colour, ...others] = new Set(drivers.map(({ custId }) => colours[custId]));
      return colour && others.length === 0 ? [[key, colour]] : [];
    });
    return { ...Object.fromEntries(renamed), ...colours };
  }),
);

/** Undefined for classes that don't race today. */
export function driverColour(
  colours: DriverColours | null | undefined,
  { custId, carClass }: Entrant,
): string | undefined {
  // Who has handed over his car, or misses this race, is in none.
  return colours?.[custId] ?? colours?.[classKey(carClass)];
}

const classKey = (name = '') => `class ${name}`;
