// Race states on demand, for those who design graphics: only the simulated race can be told what to show.
import { type CarFlag, type RacePhase, type StartLight, simFlags } from '#common/domain/enums.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { MockOverrides } from '../../sim/mock/overrides.ts';
import type { MockField } from '../../sim/types.ts';
import type { Route } from '../contracts.ts';
import { getJson, postJson, refuse, succeed } from './replies.ts';

/**
 * With a null `field` the routes still answer 200, with `available: false`, no overrides and a
 * size of 0, and changes pass without effect. Each change answers with the state read after it, so
 * the caller needs no second request.
 */
export function mockStateRoutes(field: MockField | null): Route[] {
  const state = () =>
    succeed({
      available: field !== null,
      overrides: field?.getOverrides() ?? {},
      fieldSize: field?.getFieldSize() ?? 0,
    });
  return [
    getJson('/api/editor/mock-state', state),
    postJson('/api/editor/mock-state/set', (patch) => {
      field?.setOverrides({ ...parseMockOverrides(patch) });
      return state();
    }),
    postJson('/api/editor/mock-state/clear', (value) => {
      const key = isRecord(value) ? value.key : undefined;
      // Only a string picks a single override. A body without a key, or with one of another type,
      // clears them all.
      if (typeof key === 'string') field?.clearOverride(key);
      else field?.clearAllOverrides();
      return state();
    }),
    postJson('/api/editor/mock-state/field', (value) => {
      // A body that is no record ends up as null, which `wholeNumber` turns into undefined and so
      // into the 400. A size of 20.7 is taken as 20, and 0 is accepted.
      const size = wholeNumber(isRecord(value) ? value.fieldSize : null);
      if (size === undefined) return refuse(400, 'field_size_invalid');
      field?.setFieldSize(size);
      return state();
    }),
  ];
}

type Overrides = Omit<MockOverrides, 'identities'>;
/**
 * `-?` makes each key required, so a new override doesn't compile until it has a parser here. Null
 * is left out of the results because `parseMockOverrides` deals with it for all keys.
 */
type Parsers = { readonly [K in keyof Overrides]-?: (value: unknown) => Exclude<Overrides[K], null> };

const startLights: readonly StartLight[] = ['none', 'ready', 'set', 'go'];
const racePhases: readonly RacePhase[] = ['pre', 'racing', 'checkered', 'cooldown'];
const penaltyFlags: readonly CarFlag[] = ['black', 'meatball', 'warning', 'dsq'];

/**
 * Gives back the word from the list rather than the input, which is how an unknown value gets its
 * narrow type without a cast.
 */
const oneOf =
  <T>(words: readonly T[]) =>
  (value: unknown) =>
    words.find((word) => word === value);
const flag = (value: unknown) => (typeof value === 'boolean' ? value : undefined);

const parsers: Parsers = {
  flag: oneOf(simFlags),
  startLight: oneOf(startLights),
  racePhase: oneOf(racePhases),
  overtime: oneOf(['racing', 'finished'] as const),
  fastestCarIdx: wholeNumber,
  focusedCarIdx: wholeNumber,
  paceCarIdx: wholeNumber,
  radioCarIdx: wholeNumber,
  cautionCausedByIdx: wholeNumber,
  pitCarIdx: wholeNumber,
  still: flag,
  away: flag,
  demo: flag,
  pacing: flag,
  oneToGreen: flag,
  singleClass: flag,
  countdown(value) {
    const { mode, remaining } = isRecord(value) ? value : {};
    const left = wholeNumber(remaining);
    // Half a countdown is dropped whole. `left` is compared with undefined because 0 is a valid
    // remainder.
    return (mode === 'laps' || mode === 'time') && left !== undefined ? { mode, remaining: left } : undefined;
  },
  penalty(value) {
    const { carIdx, flag: shown } = isRecord(value) ? value : {};
    const car = wholeNumber(carIdx);
    const known = oneOf(penaltyFlags)(shown);
    // Car 0 is a real index, so a plain truth test on `car` would lose its penalty.
    return car !== undefined && known ? { carIdx: car, flag: known } : undefined;
  },
  stress(value) {
    if (!isRecord(value)) return undefined;
    const keys = ['longName', 'shortName', 'bigNumber', 'nullTiming', 'noTeam', 'slowLap'] as const;
    // False is kept, as it is a boolean too. A record with no usable key gives an empty object,
    // which still counts as a value and is passed on.
    return Object.fromEntries(
      keys.flatMap((key) => (typeof value[key] === 'boolean' ? [[key, value[key]]] : [])),
    );
  },
};

/** Drops what makes no sense. A key without a value ends its override. */
export function parseMockOverrides(patch: unknown): Overrides {
  if (!isRecord(patch)) return {};
  const overrides: Record<string, unknown> = {};
  // The loop runs over the parsers, not over the patch, so keys that nobody knows never reach the
  // overrides.
  for (const [key, parse] of Object.entries<(value: unknown) => unknown>(parsers)) {
    if (!Object.hasOwn(patch, key)) continue;
    const value = parse(patch[key]);
    // Parsers answer undefined both for null and for nonsense, so the patch itself is asked which
    // it was. `flag: null` leaves the key with undefined, while `flag: 'blue'` leaves no key at
    // all.
    if (value !== undefined || patch[key] === null) overrides[key] = value;
  }
  return overrides;
}

/**
 * Has to stay a function declaration: `parsers` refers to it further up while the module loads,
 * which a `const` down here would not allow. Rounds down, so 2.9 gives 2; negative numbers, NaN,
 * Infinity and numeric strings give undefined.
 */
function wholeNumber(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) && value >= 0 ? Math.floor(value) : undefined;
}
