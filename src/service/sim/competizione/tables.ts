// What Competizione's numbers stand for.
import type { SessionKind } from '#common/domain/enums.ts';

/**
 * The numbers have gaps: 1 to 3 and 5 to 8 yield undefined, so whoever looks one up needs a
 * fallback.
 */
export const sessionTypes: Readonly<Record<number, { name: string; kind: SessionKind }>> = {
  0: { name: 'PRACTICE', kind: 'practice' },
  4: { name: 'QUALIFY', kind: 'qualifying' },
  9: { name: 'SUPERPOLE', kind: 'qualifying' },
  10: { name: 'RACE', kind: 'race' },
  11: { name: 'HOTLAP', kind: 'practice' },
  12: { name: 'HOT STINT', kind: 'practice' },
  13: { name: 'HOTLAP SUPERPOLE', kind: 'qualifying' },
};

export const phases = { green: 5, overtime: 6, over: 7, results: 8 } as const;
/**
 * 0 is left out on purpose of lookups by name: `Seat.read` takes it for a car that is gone. There,
 * everything but `track` counts as pit road, `pitExit` included.
 */
export const locations = { track: 1, pitLane: 2, pitEntry: 3, pitExit: 4 } as const;

export interface CarClass {
  id: number;
  name: string;
  color: string;
}

/** Far from the numbers of other simulators, whose classes operators may have named. */
const FIRST_CLASS = 910_000;
const gt3: CarClass = { id: FIRST_CLASS, name: 'GT3', color: '#ffcc00' };
/**
 * Both ends of a range count, and a single model is written as a range from itself to itself.
 * Ranges must not overlap, since the first match wins.
 */
const otherClasses: readonly (CarClass & { models: readonly (readonly [from: number, to: number])[] })[] = [
  { id: FIRST_CLASS + 1, name: 'GT4', color: '#ff6b6b', models: [[50, 61]] },
  { id: FIRST_CLASS + 2, name: 'GT2', color: '#33ccff', models: [[80, 86]] },
  // biome-ignore format: one line a class
  { id: FIRST_CLASS + 3, name: 'CUP', color: '#53ff77', models: [[9, 9], [28, 28]] },
  // biome-ignore format: one line a class
  { id: FIRST_CLASS + 4, name: 'ST', color: '#ff9d3b', models: [[18, 18], [29, 29]] },
  { id: FIRST_CLASS + 5, name: 'CHL', color: '#ff5888', models: [[26, 26]] },
  { id: FIRST_CLASS + 6, name: 'TCX', color: '#b388ff', models: [[27, 27]] },
];

/** Of the same cars, by their crews. */
const cups = [
  ['PRO', '#ffcc00'],
  ['PRO-AM', '#33ccff'],
  ['AM', '#ff6b6b'],
  ['SILVER', '#c8d0d8'],
  ['NATIONAL', '#53ff77'],
] as const;

/**
 * Model 55 lies within 50 to 61 and gives GT4; model 30 lies in no range and falls back to GT3, as
 * does a model that is not listed yet.
 */
export function classOfModel(model: number): CarClass {
  return otherClasses.find(({ models }) => models.some(([from, to]) => model >= from && model <= to)) ?? gt3;
}

/**
 * Cup 1 gives id 910_101 and PRO-AM. An unknown cup, say 7, borrows the name and colour of PRO but
 * keeps an id of its own, 910_107.
 */
export function classOfCup(cup: number): CarClass {
  const [name, color] = cups[cup] ?? cups[0];
  return { id: FIRST_CLASS + 100 + cup, name, color };
}

/**
 * Its id, 910_099, lies between those of the model classes (up to 910_006) and those of the cups
 * (from 910_100), so it meets neither.
 */
export const onlyClass: CarClass = { id: FIRST_CLASS + 99, name: '', color: gt3.color };

/**
 * The position is the simulator's number: 1 is IT, 5 is GB. Repeated codes must stay, or all later
 * ones shift, and each piece but the last needs its trailing space.
 */
const nations =
  '- IT DE FR ES GB HU BE CH AT RU TH NL PL AR MC IE BR ZA PR SK OM GR SA NO TR KR LB AM MX SE FI DK HR CA CN PT SG ID ' +
  'US NZ AU SM AE LU KW HK CO JP AD AZ BG CU CZ EE GE IN IL JM LV LT MO MY NP NC NG GB PG PH QA RO GB RS SI TW UA VE ' +
  'GB IR BH ZW TW CL UY MG';
const codes = nations.split(' ');

/** ISO code of the nation; null for one that isn't told. */
export function countryOf(nationality: number): string | null {
  // Without the first check 0 would answer the dash that holds its position. A number past the end
  // finds undefined and becomes null as well.
  return (nationality > 0 && codes[nationality]) || null;
}
