// Builds catalogue entries from short rows: the kind of a value decides its type, format and marks.
import type { EnumKind } from './enumLabels.ts';
import type { ValueFormat } from './formats.ts';
import type { DataPoint, ValueType } from './types.ts';

type Marks = Pick<DataPoint, 'colorValued' | 'imageValued' | 'countryValued' | 'nameValued'>;

// biome-ignore format: one kind a line
const kinds = {
  text: kind('string', 'plain'),
  person: kind('string', 'plain', { nameValued: true }),
  country: kind('string', 'plain', { countryValued: true }),
  color: kind('string', 'plain', { colorValued: true }),
  image: kind('string', 'plain', { imageValued: true }),
  count: kind('number', 'integer'),
  decimal: kind('number', 'plain'),
  place: kind('number', 'ordinal'),
  percent: kind('number', 'percent'),
  speed: kind('number', 'speed'),
  temp: kind('number', 'temp'),
  wetness: kind('number', 'wetness'),
  lapTime: kind('timeSec', 'lapTime'),
  clock: kind('timeSec', 'clock'),
  gap: kind('gapSec', 'gap'),
  boolean: kind('boolean', 'boolean'),
  flag: kind('flag', 'flagLabel'),
  /** A word of a value list. */
  enum: kind('enum', 'enumLabel'),
  /** A number of a value list. */
  code: kind('number', 'enumLabel'),
};

function kind(valueType: ValueType, defaultFormatter: ValueFormat, marks: Marks = {}) {
  return { valueType, defaultFormatter, ...marks };
}

type Options = Partial<Omit<DataPoint, 'key' | 'scope' | 'valueType' | 'defaultFormatter' | keyof Marks>>;
type ListKind = 'flag' | 'enum' | 'code';

/** `is`: the kind of value. Not nullable unless it says so. */
export type PointRow = Options & { key: string } & (
    | { is: Exclude<keyof typeof kinds, ListKind> }
    | { is: ListKind; values: EnumKind }
  );

type Common = Pick<DataPoint, 'scope' | 'topic' | 'group'> & Options;

/** A point of which the compiler knows the name and the scope. */
type NamedPoint<Key extends string, Shared extends Common> = DataPoint & { key: Key } & Pick<
    Shared,
    Extract<keyof Shared, 'scope' | 'rowField'>
  >;

/** `common` holds what all rows share; a row's own fields win. */
export function definePoints<Key extends string, Shared extends Common>(
  common: Shared,
  rows: readonly (PointRow & { key: Key })[],
): NamedPoint<Key, Shared>[] {
  return rows.map(({ is, ...row }) => ({
    labelKey: `dataPoint.${common.scope}.${row.key}`,
    nullable: false,
    ...common,
    ...kinds[is],
    ...row,
  }));
}
