// What changed from one record to the next, small enough to send many times a second. Works on what frames hold: records,
// lists, texts, numbers, booleans and null; a field that is undefined counts as absent.
import { isRecord } from './isRecord.ts';

type Fields = Readonly<Record<string, unknown>>;
type Items = readonly unknown[];

/** Of a record, or of a list, whose places are its keys. */
export interface Changes {
  /** New values. */
  readonly set?: Fields;
  /** Changes inside of records and lists that stay. */
  readonly in?: Readonly<Record<string, Changes>>;
  /** Fields that went. */
  readonly gone?: readonly string[];
  /** Of a list that grew or shrank at its end. */
  readonly length?: number;
  /** Of a list of cars in another order: where each stood before; -1 for a new one. */
  readonly order?: readonly number[];
}

/** Empty when both are the same. */
export function changesBetween(earlier: object, later: object): Changes {
  const [before, after] = [earlier as Fields, later as Fields];
  const set: Record<string, unknown> = {};
  const inside: Record<string, Changes> = {};
  for (const key of Object.keys(after)) {
    const value = after[key];
    if (value !== undefined) compare(before[key], value, key, set, inside);
  }
  const gone = Object.keys(before).filter((key) => before[key] !== undefined && after[key] === undefined);
  return { ...collected(set, inside), ...(gone.length > 0 && { gone }) };
}

/** The record that the changes lead to. What they don't touch stays the same object. */
export function withChanges<T>(before: T, changes: Changes): T {
  if (isEmpty(changes)) return before;
  const { set = {}, in: inside = {}, gone = [], length, order } = changes;
  const after = Array.isArray(before) ? listBefore(before, length, order) : { ...(before as object) };
  const fields = after as Record<string, unknown>;
  for (const key of gone) delete fields[key];
  for (const key of Object.keys(inside)) fields[key] = withChanges(fields[key], inside[key] as Changes);
  return Object.assign(after, set) as T;
}

function listBefore(before: Items, length = before.length, order?: readonly number[]): unknown[] {
  return order ? order.map((place) => before[place]) : before.slice(0, length);
}

function compare(
  before: unknown,
  after: unknown,
  key: string | number,
  set: Record<string, unknown>,
  inside: Record<string, Changes>,
): void {
  if (before === after) return;
  let changes: Changes | null = null;
  if (Array.isArray(after)) changes = Array.isArray(before) ? listChanges(before, after) : null;
  else if (isRecord(after)) changes = isRecord(before) ? changesBetween(before, after) : null;
  if (!changes) set[key] = after;
  else if (!isEmpty(changes)) inside[key] = changes;
}

/** Null when the list itself is shorter than what there is to say about it. */
function listChanges(before: Items, after: Items): Changes | null {
  const order = carOrder(before, after);
  const set: Record<string, unknown> = {};
  const inside: Record<string, Changes> = {};
  for (const [place, item] of after.entries()) {
    const known = before[order ? (order[place] as number) : place];
    // Lists have no gaps: undefined arrives as null.
    if (known === undefined) set[place] = item ?? null;
    else compare(known, item ?? null, place, set, inside);
  }
  if (Object.keys(set).length * 2 > after.length) return null;
  return {
    ...collected(set, inside),
    ...(order ? { order } : after.length !== before.length && { length: after.length }),
  };
}

/** Cars keep their numbers while they change places; null when each stands where it stood. */
function carOrder(before: Items, after: Items): number[] | null {
  if (after.every((item, place) => carIdxOf(item) === carIdxOf(before[place]))) return null;
  const places = new Map(before.map((item, place) => [carIdxOf(item), place]));
  if (places.has(undefined)) return null;
  return after.map((item) => places.get(carIdxOf(item)) ?? -1);
}

function carIdxOf(item: unknown): unknown {
  return isRecord(item) ? item.carIdx : undefined;
}

function collected(set: Fields, inside: Readonly<Record<string, Changes>>): Changes {
  return {
    ...(Object.keys(set).length > 0 && { set }),
    ...(Object.keys(inside).length > 0 && { in: inside }),
  };
}

function isEmpty(changes: object): boolean {
  return Object.keys(changes).length === 0;
}
