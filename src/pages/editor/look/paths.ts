// Single settings of a configuration, by the way that leads to them.
import equal from 'fast-deep-equal';
import { isRecord } from '#common/lib/isRecord.ts';

export type Path = readonly string[];

export interface PathChange {
  readonly path: Path;
  /** None: it is taken away. */
  readonly value?: unknown;
}

/** Their entries are found by id, not by place: two windows may change two of them, and both changes stay. */
const listsById = ['stings.takeoverPresets', 'stings.designs'];

type Item = Readonly<Record<string, unknown>> & { readonly id: string };

function isListById(path: Path): boolean {
  return listsById.includes(path.join('.'));
}

function itemsOf(value: unknown): readonly Item[] {
  return Array.isArray(value)
    ? value.filter((item): item is Item => isRecord(item) && typeof item.id === 'string')
    : [];
}

/** `at`: where the value itself stands. */
export function valueAt(value: unknown, path: Path, at: Path = []): unknown {
  const [key, ...rest] = path;
  if (key === undefined) return value;
  const next = isListById(at)
    ? itemsOf(value).find(({ id }) => id === key)
    : isRecord(value) && Object.hasOwn(value, key)
      ? value[key]
      : undefined;
  return valueAt(next, rest, [...at, key]);
}

/** The value with another one at that path; undefined takes it away. What is gone can't be changed any more. */
export function setAtPath(value: unknown, path: Path, next: unknown, at: Path = []): unknown {
  const [key, ...rest] = path;
  if (key === undefined) return next;
  const inside = (item: unknown) => setAtPath(item, rest, next, [...at, key]);
  if (isListById(at)) {
    const items = itemsOf(value);
    if (!items.some(({ id }) => id === key)) {
      return rest.length > 0 || next === undefined ? value : [...items, next];
    }
    return items.map((item) => (item.id === key ? inside(item) : item)).filter((item) => item !== undefined);
  }
  const { [key]: before, ...others } = isRecord(value) ? value : {};
  const after = inside(before);
  if (after === undefined) return before === undefined ? value : others;
  return { ...(isRecord(value) ? value : {}), [key]: after };
}

/** What makes one value of the other, as small as it can be said. */
export function diffPaths(before: unknown, after: unknown, at: Path = []): readonly PathChange[] {
  if (Object.is(before, after) || equal(before, after)) return [];
  if (isListById(at)) {
    const [old, next] = [itemsOf(before), itemsOf(after)];
    const ids = new Set([...old, ...next].map(({ id }) => id));
    return [...ids].flatMap((id) => {
      const isIt = (item: Item) => item.id === id;
      return diffPaths(old.find(isIt), next.find(isIt), [...at, id]);
    });
  }
  if (!isRecord(before) || !isRecord(after)) return [{ path: at, value: after }];
  const keys = new Set([...Object.keys(before), ...Object.keys(after)]);
  return [...keys].flatMap((key) => diffPaths(before[key], after[key], [...at, key]));
}

/** What is left of the path below the other one; null when it stands elsewhere. */
export function pathBelow(path: Path, above: Path): Path | null {
  return above.every((key, index) => path[index] === key) ? path.slice(above.length) : null;
}
