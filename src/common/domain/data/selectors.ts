// Ways to say which car a value belongs to, as overlay documents store them.
import type { Topic } from '../live/payloads.ts';

/**
 * The `type` decides which parameters go with it. `inClass` is either true or absent, never false.
 */
export type CarSelector =
  | { type: 'focusedAhead' | 'focusedBehind'; inClass?: true }
  | { type: 'byPosition'; position: number }
  | { type: 'byClassPosition'; classId: number; position: number }
  | { type: 'byCarIdx'; carIdx: number }
  | { type: 'byCarNumber'; carNumber: string }
  | { type: PlainSelectorType };

/**
 * Types without parameters. Each type also needs an entry in `SELECTORS`, because `newSelector`
 * reads that entry without checking that it exists.
 */
type PlainSelectorType =
  | 'focused'
  | 'fastestLapHolder'
  | 'radioTransmitter'
  | 'cautionCause'
  | 'paceCar'
  | 'lastOvertaker'
  | 'lastOvertaken'
  | 'freePass'
  | 'followed'
  | 'row';

export type SelectorType = CarSelector['type'];

interface SelectorDef {
  /** What an editor writes first. */
  fresh: CarSelector;
  /** Beside the standings. */
  topics: readonly Topic[];
}

// biome-ignore format: one selector a line
const SELECTORS: readonly SelectorDef[] = [
  { fresh: { type: 'focused' }, topics: ['director'] },
  { fresh: { type: 'focusedAhead' }, topics: ['director'] },
  { fresh: { type: 'focusedBehind' }, topics: ['director'] },
  { fresh: { type: 'byPosition', position: 1 }, topics: [] },
  { fresh: { type: 'byClassPosition', classId: 0, position: 1 }, topics: [] },
  { fresh: { type: 'byCarIdx', carIdx: 0 }, topics: [] },
  { fresh: { type: 'byCarNumber', carNumber: '' }, topics: [] },
  { fresh: { type: 'fastestLapHolder' }, topics: ['liveData', 'session'] },
  { fresh: { type: 'radioTransmitter' }, topics: ['liveData'] },
  { fresh: { type: 'cautionCause' }, topics: ['liveData'] },
  { fresh: { type: 'paceCar' }, topics: ['session'] },
  { fresh: { type: 'lastOvertaker' }, topics: ['session'] },
  { fresh: { type: 'lastOvertaken' }, topics: ['session'] },
  { fresh: { type: 'freePass' }, topics: ['session', 'liveData'] },
  { fresh: { type: 'followed' }, topics: ['director'] },
  { fresh: { type: 'row' }, topics: [] },
];

export const selectorTypes: readonly SelectorType[] = SELECTORS.map((selector) => selector.fresh.type);

/**
 * Keyed by unknown so that `isSelectorType` and `topicsOfSelector` can ask about any stored value
 * without a cast.
 */
const byType = new Map<unknown, SelectorDef>(SELECTORS.map((selector) => [selector.fresh.type, selector]));

export function isSelectorType(type: unknown): type is SelectorType {
  return byType.has(type);
}

/** A selector of the type with its first parameters. */
export function newSelector(type: SelectorType): CarSelector {
  // The copy lets a caller edit its selector without changing what the next one starts with. A
  // shallow copy is enough while the parameters are plain numbers and strings.
  return { ...(byType.get(type) as SelectorDef).fresh };
}

/** What finding the car needs; a row brings its car along. */
export function topicsOfSelector(selector: { type: string }): readonly Topic[] {
  const def = byType.get(selector.type);
  // `paceCar` gives `standings` and `session`, and `byPosition` gives `standings` alone. A row has
  // to be named here: its empty list of topics would otherwise still yield `standings`. An unknown
  // type needs nothing either.
  return def && selector.type !== 'row' ? ['standings', ...def.topics] : [];
}
