// The bounds and words of calculated fields, which the editor, the service and the validators share.
import type { CustomDataScope } from '../document/data/types.ts';

export const calcLimits = {
  /** Of one expression. */
  nodes: 64,
  depth: 8,
  /** Characters of a text value. */
  text: 512,
  decimals: 6,
  /** Laps that "previousLap" and "lapAverage" reach back. */
  memoryLaps: 10,
  minmaxValues: 8,
  /** Cars that "aggregate" and "rank" look at. */
  fieldRows: 64,
  /** Rows that "tableRank" looks at. */
  tableRows: 2000,
} as const;

/** Of all calculated fields together. */
export const calcGraphLimits = { fields: 32, nodes: 512 } as const;

export const calcUnits = ['scalar', 'count', 'seconds', 'kph', 'celsius', 'fraction'] as const;
export type CalcUnit = (typeof calcUnits)[number];

export const calcKinds = [
  'literal',
  'field',
  'lookup',
  'source',
  'math',
  'compare',
  'round',
  'if',
  'fallback',
  'text',
  'all',
  'any',
  'minmax',
  'abs',
  'aggregate',
  'rank',
  'previousLap',
  'lapAverage',
  'gap',
  'format',
  'color',
  'image',
  'tableRank',
] as const;
export type CalcKind = (typeof calcKinds)[number];

export const calcGapTargets = ['leader', 'classLeader', 'ahead', 'behind', 'teammate'] as const;

/** Whose values "rank" compares. */
export const calcAmong = ['table', 'race'] as const;

/** `decimals` is the default; `maxDecimals` 0 means that the format takes none. */
export const calcFormats = {
  lapTime: { decimals: 3, maxDecimals: 3 },
  gap: { decimals: 3, maxDecimals: 3 },
  clock: { decimals: 0, maxDecimals: 3 },
  integer: { decimals: 0, maxDecimals: 0 },
  ordinal: { decimals: 0, maxDecimals: 0 },
} as const;
export type CalcFormat = keyof typeof calcFormats;

/** Whether a calculated field in a table of scope `owner` may read tables of scope `read`. */
export function scopeCovers(owner: CustomDataScope, read: CustomDataScope): boolean {
  return read === 'broadcast' || owner === 'driver' || owner === read;
}
