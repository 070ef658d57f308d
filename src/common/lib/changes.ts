// What changed from one record to the next, small enough to send many times a second. Works on what frames hold: records,
// lists, texts, numbers, booleans and null; a field that is undefined counts as absent.
import { type Fields, isRecord } from './isRecord.ts';

type Items = readonly unknown[];

export interface Changes {
  /** New values. */
  set?: Record<string, unknown>;
  /** What changed in records and lists that stay. */
  in?: Record<string, Changes | ListChanges>;
  /** Fields that went. */
  gone?: string[];
}

interface ListChanges {
  /** Of cars that changed places: where each stood before; -1 for a new one. */
  order?: readonly number[];
  length?: number;
  /** A place and its new item, the next place and its item, and so on. */
  set?: unknown[];
  /** In the same way, what changed in items that stay. */
  in?: unknown[];
}

/** Empty when both are the same. Runs for every car of every frame: `for in` is several times as fast as lists of keys. */
export function changesBetween(earlier: object, later: object): Changes {
  const [before, after] = [earlier as Fields, later as Fields];
  const changes: Changes = {};
  let kept = 0;
  for (const key in before) {
    const value = after[key];
    // Every record inherits some functions, such as "constructor".
    if (value === undefined || typeof value === 'function') {
      if (fieldOf(before, key) === undefined) continue;
      changes.gone ??= [];
      changes.gone.push(key);
      continue;
    }
    kept += 1;
    const known = fieldOf(before, key);
    if (value !== known) note(changes, key, known, value);
  }
  let fields = 0;
  for (const _ in after) fields += 1;
  if (fields === kept) return changes;
  for (const key in after)
    if (after[key] !== undefined && !Object.hasOwn(before, key)) note(changes, key, undefined, after[key]);
  return changes;
}

/** Read in the loop itself, the field had the whole comparison compiled anew with every frame. */
function fieldOf(fields: Fields, key: string): unknown {
  return fields[key];
}

function note(changes: Changes, key: string, before: unknown, after: unknown): void {
  const inside = changesInside(before, after);
  if (!inside) {
    changes.set ??= {};
    changes.set[key] = after;
  } else if (!isEmpty(inside)) {
    changes.in ??= {};
    changes.in[key] = inside;
  }
}

/** Null when the new value must be told as a whole. */
function changesInside(before: unknown, after: unknown): Changes | ListChanges | null {
  if (Array.isArray(after)) return Array.isArray(before) ? listChanges(before, after) : null;
  return isRecord(after) && isRecord(before) ? changesBetween(before, after) : null;
}

function listChanges(before: Items, after: Items): ListChanges | null {
  const order = carOrder(before, after);
  const changes: ListChanges = {};
  const set: unknown[] = [];
  const within: unknown[] = [];
  for (let place = 0; place < after.length; place++) {
    const known = before[order ? (order[place] as number) : place];
    // Lists have no gaps: undefined arrives as null.
    const item = after[place] ?? null;
    if (known === item) continue;
    const inside = changesInside(known, item);
    if (!inside) set.push(place, item);
    else if (!isEmpty(inside)) within.push(place, inside);
  }
  // The list itself is shorter.
  if (set.length > after.length) return null;
  if (set.length > 0) changes.set = set;
  if (within.length > 0) changes.in = within;
  if (order) changes.order = order;
  else if (after.length !== before.length) changes.length = after.length;
  return changes;
}

/** Null when each car stands where it stood, and for lists of other things. */
function carOrder(before: Items, after: Items): number[] | null {
  if (after.every((item, place) => carIdxOf(item) === carIdxOf(before[place]))) return null;
  const places = new Map(before.map((item, place) => [carIdxOf(item), place]));
  if (places.has(undefined)) return null;
  return after.map((item) => places.get(carIdxOf(item)) ?? -1);
}

function carIdxOf(item: unknown): unknown {
  return isRecord(item) ? item.carIdx : undefined;
}

function isEmpty(changes: object): boolean {
  for (const _ in changes) return false;
  return true;
}

/** The record that the changes lead to. What they don't touch stays the same object. */
export function withChanges<T>(before: T, changes: Changes): T {
  return changed(before, changes) as T;
}

function changed(before: unknown, changes: Changes | ListChanges): unknown {
  if (isEmpty(changes)) return before;
  return Array.isArray(before)
    ? changedList(before, changes as ListChanges)
    : changedRecord(before as Fields, changes as Changes);
}

function changedRecord(before: Fields, { set, in: inside = {}, gone = [] }: Changes): Fields {
  const after: Record<string, unknown> = { ...before, ...set };
  for (const key of gone) delete after[key];
  for (const [key, changes] of Object.entries(inside)) after[key] = changed(before[key], changes);
  return after;
}

function changedList(before: Items, { order, length, set = [], in: inside = [] }: ListChanges): Items {
  const after = order ? order.map((place) => before[place]) : before.slice(0, length ?? before.length);
  for (let at = 0; at < inside.length; at += 2) {
    const place = inside[at] as number;
    after[place] = changed(after[place], inside[at + 1] as Changes | ListChanges);
  }
  for (let at = 0; at < set.length; at += 2) after[set[at] as number] = set[at + 1];
  return after;
}
