import { clamp } from '../../lib/clamp.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { isWholeWithin } from '../../lib/isWholeWithin.ts';

/**
 * One setting of the scene configuration: what it is at first, which values count, how a partial write joins it.
 * Settings are declared as tables of fields, and the type follows from the table:
 *
 *   export const movers = section({
 *     style: oneOf(['classic', 'blade', 'plates']),
 *     rows: int(5, 1, 10),
 *     baseline: optional(oneOf(['start', 'restart'])),
 *   });
 *   export type Movers = ValueOf<typeof movers>;
 *
 * Forms and overlays read bounds and words from the same table: `movers.fields.rows.max`.
 */
export interface Field<T, P = unknown> {
  readonly fallback: T;
  /** Without a valid value here the record around it is not valid either: see `required`. */
  readonly required?: boolean;
  /** The valid value, or undefined when it is none and the fallback applies. Never throws, never asks the clock. */
  parse(value: unknown): T | undefined;
  /** A patch laid over what is stored, not yet checked. null clears. */
  join(stored: unknown, patch: unknown): unknown;
  /** The patch that makes one value of another: `join(from, diff(from, to))` is `to`. */
  diff(from: unknown, to: unknown): unknown;
  /** For types only, see `PatchOf`: never there. */
  readonly patch?: P;
}

export type ValueOf<F> = F extends Field<infer T> ? T : never;
export type Fields = Readonly<Record<string, Field<unknown>>>;

type OptionalKeys<F extends Fields> = {
  [K in keyof F]: undefined extends ValueOf<F[K]> ? K : never;
}[keyof F];
type Flat<T> = { [K in keyof T]: T[K] };
/** The record that a table of fields describes; optional fields are absent until they are set. */
export type RecordOf<F extends Fields> = Flat<
  { readonly [K in Exclude<keyof F, OptionalKeys<F>>]: ValueOf<F[K]> } & {
    readonly [K in OptionalKeys<F>]?: Exclude<ValueOf<F[K]>, undefined>;
  }
>;

/** What a write may hold; null clears. Only a `section` and a `map` take a part, everything else is written whole. */
export type PatchOf<F> = F extends Field<infer T, infer P> ? (unknown extends P ? T : P) | null : never;
type PartOf<F extends Fields> = { readonly [K in keyof F]?: PatchOf<F[K]> };

export interface RecordField<F extends Fields, P = RecordOf<F>> extends Field<RecordOf<F>, P> {
  readonly fields: F;
}

/** Any value made valid. */
export function read<T>(field: Field<T>, value: unknown): T {
  const parsed = field.parse(value);
  return parsed === undefined ? field.fallback : parsed;
}

/**
 * A record whose fields merge: a partial write keeps their neighbours. Sections are these, and so are the records
 * inside them that pages write in part. `settle` puts right what depends on several fields.
 */
export function section<F extends Fields>(
  fields: F,
  settle: (value: RecordOf<F>) => RecordOf<F> = (value) => value,
): RecordField<F, PartOf<F>> {
  const entries = Object.entries(fields);
  const fill = (raw: Readonly<Record<string, unknown>>): RecordOf<F> => {
    const value: Record<string, unknown> = {};
    for (const [key, field] of entries) {
      const item = read(field, raw[key]);
      if (item !== undefined) value[key] = item;
    }
    return settle(value as RecordOf<F>);
  };
  return {
    fields,
    fallback: fill({}),
    parse: (value) => (isRecord(value) ? fill(value) : undefined),
    join(stored, patch) {
      if (patch === null) return undefined;
      if (!isRecord(patch)) return stored;
      const joined: Record<string, unknown> = isRecord(stored) ? { ...stored } : {};
      for (const [key, field] of entries) {
        if (patch[key] !== undefined) joined[key] = field.join(joined[key], patch[key]);
      }
      return joined;
    },
    diff: (from, to) =>
      diffEntries(from, to, Object.keys(fields), (key) => (fields[key] as Field<unknown>).diff),
  };
}

/**
 * A record that is written whole: fields which a write leaves out go back to their fallback. It is not valid, and so
 * drops out of a list or map, without its `required` fields or when `settle` returns undefined.
 */
export function record<F extends Fields>(
  fields: F,
  settle?: (value: RecordOf<F>) => RecordOf<F> | undefined,
): RecordField<F> {
  const plain = section(fields);
  const needed = Object.entries(fields).filter(([, field]) => field.required);
  return {
    fields,
    fallback: plain.fallback,
    parse(value) {
      if (!isRecord(value)) return undefined;
      if (needed.some(([key, field]) => field.parse(value[key]) === undefined)) return undefined;
      const parsed = plain.parse(value);
      return parsed && settle ? settle(parsed) : parsed;
    },
    join: replaceRecord,
    diff: writeWhole,
  };
}

/** For the fields that a `record` can't do without: ids, kinds, addresses. */
export function required<F extends Field<unknown>>(field: F): F {
  return { ...field, required: true };
}

/** Makes a map or section that is written whole instead of merging. */
export function whole<F extends Field<unknown>>(field: F): F & { readonly patch?: ValueOf<F> } {
  const plain: F = { ...field, join: replaceRecord, diff: writeWhole };
  return plain as F & { readonly patch?: ValueOf<F> };
}

/** An absent value is cleared. */
function writeWhole(_from: unknown, to: unknown): unknown {
  return to ?? null;
}

/** Names only the entries that differ; null removes those that are gone. */
function diffEntries(
  from: unknown,
  to: unknown,
  keys: Iterable<string>,
  diffOf: (key: string) => Field<unknown>['diff'],
): unknown {
  if (!isRecord(to)) return to ?? null;
  const before = isRecord(from) ? from : {};
  const changed = [...keys].filter((key) => !Object.is(before[key], to[key]));
  return Object.fromEntries(changed.map((key) => [key, diffOf(key)(before[key], to[key])]));
}

function replaceRecord(stored: unknown, patch: unknown): unknown {
  if (patch === null) return undefined;
  return isRecord(patch) ? patch : stored;
}

type MapOf<K extends string, T> = string extends K
  ? Readonly<Record<string, T>>
  : { readonly [Key in K]?: T };

/**
 * Values by key. A patch merges key by key and null removes an entry; `keys` are the only ones allowed. An item
 * without a valid value is dropped.
 */
export function map<T, F extends Field<T>, K extends string = string>(
  of: F & Field<T>,
  {
    keys,
    max = Number.POSITIVE_INFINITY,
  }: { keys?: readonly K[] | ((key: string) => boolean); max?: number } = {},
): Field<MapOf<K, T>, MapOf<K, PatchOf<F>>> & { readonly of: F } {
  const isKey = typeof keys === 'function' ? keys : isOneOf(keys);
  return {
    of,
    fallback: {} as MapOf<K, T>,
    parse(value) {
      if (!isRecord(value)) return undefined;
      const entries = Object.entries(value)
        .filter(([key]) => isKey(key))
        .map(([key, item]) => [key, of.parse(item)] as const)
        .filter(([, item]) => item !== undefined);
      return Object.fromEntries(entries.slice(0, max)) as MapOf<K, T>;
    },
    join(stored, patch) {
      if (patch === null) return undefined;
      if (!isRecord(patch)) return stored;
      const joined = new Map(Object.entries(isRecord(stored) ? stored : {}));
      for (const [key, item] of Object.entries(patch)) {
        if (item === null) joined.delete(key);
        else if (item !== undefined) joined.set(key, of.join(joined.get(key), item));
      }
      return Object.fromEntries(joined);
    },
    diff(from, to) {
      const keys = new Set([from, to].flatMap((value) => (isRecord(value) ? Object.keys(value) : [])));
      return diffEntries(from, to, keys, () => of.diff);
    },
  };
}

function isOneOf(keys: readonly string[] | undefined): (key: string) => boolean {
  const known = keys && new Set(keys);
  return (key) => !known || known.has(key);
}

/** For maps by driver: a member id, written as a text key. */
export function isCustIdKey(key: string): boolean {
  return /^[1-9]\d*$/.test(key);
}

export interface ListOptions<T> {
  max?: number;
  /** What makes two items the same; the later one is dropped. `same` drops repeated words and numbers. */
  by?: (item: T) => unknown;
  fallback?: readonly NoInfer<T>[];
  /** An empty list means the fallback. */
  filled?: boolean;
}

/** A list, always written whole; items without a valid value are dropped. */
export function list<T, F extends Field<T>>(
  of: F & Field<T>,
  { max = Number.POSITIVE_INFINITY, by, fallback = [], filled = false }: ListOptions<T> = {},
): Field<readonly T[]> & { readonly of: F } {
  return {
    of,
    fallback,
    parse(value) {
      if (!Array.isArray(value)) return undefined;
      const seen = new Set<unknown>();
      const items: T[] = [];
      for (const raw of value) {
        const item = of.parse(raw);
        if (item === undefined || items.length >= max) continue;
        if (by && seen.has(by(item))) continue;
        if (by) seen.add(by(item));
        items.push(item);
      }
      return filled && items.length === 0 ? undefined : items;
    },
    join: (stored, patch) => (patch === null ? undefined : Array.isArray(patch) ? patch : stored),
    diff: writeWhole,
  };
}

/** For `list`: no repeats of a word or number. */
export const same = (item: unknown): unknown => item;

/** Absent until it is set; null removes it again, and so does a value that is not valid. */
export function optional<T, F extends Field<T>>(
  of: F & Field<T>,
): Field<T | undefined, PatchOf<F>> & { readonly of: F } {
  return { of, fallback: undefined, parse: (value) => of.parse(value), join: of.join, diff: of.diff };
}

/** null is a value of its own here, and the one at first unless another is given. */
export function orNull<T, F extends Field<T>>(
  of: F & Field<T>,
  fallback: T | null = null,
): Field<T | null, PatchOf<F>> & { readonly of: F } {
  return {
    of,
    fallback,
    parse: (value) => (value === null ? null : of.parse(value)),
    join: (stored, patch) => (patch === null ? null : of.join(stored, patch)),
    diff: of.diff,
  };
}

/** 0 counts although it lies outside the bounds: off, no limit, no timer. */
export function orZero<F extends Field<number>>(field: F): F {
  return { ...field, parse: (value) => (value === 0 ? 0 : field.parse(value)) };
}

const replace = (_stored: unknown, patch: unknown): unknown => patch;

/** A field of a kind of its own. `parse` returns undefined for what is not valid. */
export function field<T>(fallback: T, parse: (value: unknown) => T | undefined): Field<T> {
  return { fallback, parse, join: replace, diff: writeWhole };
}

/** For what drops out of a map or a list when it is not valid, and so has no fallback. */
export function entry<T>(parse: (value: unknown) => T | undefined): Field<T> {
  return field(undefined as never, parse);
}

/** What is no boolean is the fallback: false = on only when exactly true, true = off only when exactly false. */
export function bool(fallback: boolean): Field<boolean> {
  return field(fallback, (value) => (typeof value === 'boolean' ? value : undefined));
}

/** A switch that is stored only while it is on. */
export function whenTrue(): Field<true | undefined> {
  return field(undefined, (value) => (value === true ? true : undefined));
}

export interface WordField<W> extends Field<W> {
  readonly words: readonly W[];
}

/** One of the words (or numbers); the first is the fallback unless another is given. */
export function oneOf<const W extends string | number>(words: readonly W[], fallback?: W): WordField<W> {
  const known = new Set<unknown>(words);
  return {
    ...field(fallback ?? (words[0] as W), (value) => (known.has(value) ? (value as W) : undefined)),
    words,
  };
}

export interface NumberField extends Field<number> {
  readonly min: number;
  readonly max: number;
}

/** A whole number, rounded and held within the bounds. */
export function int(fallback: number, min: number, max: number): NumberField {
  return decimal(fallback, min, max, 0);
}

/** A number held within the bounds, rounded to `places` decimals when given. */
export function decimal(fallback: number, min: number, max: number, places?: number): NumberField {
  const unit = places === undefined ? 0 : 10 ** places;
  const round = (value: number): number => (unit ? Math.round(value * unit) / unit : value);
  const parse = (value: unknown): number | undefined =>
    typeof value === 'number' && Number.isFinite(value) ? clamp(round(value), min, max) : undefined;
  return { ...field(fallback, parse), min, max };
}

/** Counts fires, so that pages notice a repeated one. */
export function counter(): NumberField {
  return int(0, 0, Number.MAX_SAFE_INTEGER);
}

/** A member's or session's id: a whole number above 0. */
export function positiveId(): Field<number> {
  return field(0, (value) => (isWholeWithin(value, 1) ? value : undefined));
}

/** A class id; a field without classes has the single class 0. */
export function classId(): Field<number> {
  return field(0, (value) => (isWholeWithin(value, 0) ? value : undefined));
}

export interface TextField extends Field<string> {
  readonly max: number;
}

/** Text as typed, spaces at its ends included, cut at `max` characters. */
export function text(max: number, fallback = ''): TextField {
  return { ...field(fallback, (value) => (typeof value === 'string' ? cut(value, max) : undefined)), max };
}

/** Text without spaces at its ends; blank text is not valid: in a list or as `optional` it drops out. */
export function filledText(max: number): TextField {
  const parse = (value: unknown): string | undefined =>
    (typeof value === 'string' && cut(value.trim(), max).trimEnd()) || undefined;
  return { ...field('', parse), max };
}

/** An id of something that stands elsewhere, or null for none. */
export function idOrNull(): Field<string | null> {
  return orNull(filledText(MAX_ID_LENGTH));
}

/** Room for every generated id, and a stop for runaway text. */
const MAX_ID_LENGTH = 200;

const HEX_COLOUR = /^#(?:[0-9a-f]{3}|[0-9a-f]{6}|[0-9a-f]{8})$/i;

/** A "#rrggbb" colour, or "" for the look's own. */
export function colour(): Field<string> {
  return field('', (value) => (value === '' || isHexColour(value) ? value : undefined));
}

export function isHexColour(value: unknown): value is string {
  return typeof value === 'string' && HEX_COLOUR.test(value);
}

/** Never ends in half a character. */
function cut(value: string, max: number): string {
  return value.length <= max ? value : value.slice(0, max).replace(/[\uD800-\uDBFF]$/, '');
}
