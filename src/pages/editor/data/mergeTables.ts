// Two windows change the tables of one league: both changes stay, cell by cell. Where both have changed the same, the
// change that is made here counts.
import equal from 'fast-deep-equal';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';

type Tables = readonly CustomDataCollection[];

/** `base`: what both began from. */
export function mergeTables(base: Tables, mine: Tables, theirs: Tables): CustomDataCollection[] {
  return mergeLists(base, mine, theirs, mergeTable);
}

function mergeTable(
  base: CustomDataCollection | undefined,
  mine: CustomDataCollection,
  theirs: CustomDataCollection,
): CustomDataCollection {
  const fields = mergeLists(base?.fields ?? [], mine.fields, theirs.fields, mergeField);
  const plain = new Set(fields.flatMap(({ id, calculation }) => (calculation === undefined ? [id] : [])));
  const rows = mergeRecords(base?.rows ?? {}, mine.rows, theirs.rows, (before = {}, here, there) => {
    const cells = mergeRecords(before, here, there, (cell, own, other) => (own === cell ? other : own));
    // A field may have gone on one side while the other was filling it.
    return Object.fromEntries(Object.entries(cells).filter(([id]) => plain.has(id)));
  });
  return { ...mine, name: mine.name === base?.name ? theirs.name : mine.name, fields, rows };
}

/** A field is one thing: half a calculation and half a type would be none. */
function mergeField(
  base: CustomDataField | undefined,
  mine: CustomDataField,
  theirs: CustomDataField,
): CustomDataField {
  return equal(mine, base) ? theirs : mine;
}

type Merge<T> = (base: T | undefined, mine: T, theirs: T) => T;

/** In this window's order; what the other one has added comes last. */
function mergeLists<T extends { readonly id: string }>(
  base: readonly T[],
  mine: readonly T[],
  theirs: readonly T[],
  merge: Merge<T>,
): T[] {
  const byId = (list: readonly T[]) => Object.fromEntries(list.map((item) => [item.id, item]));
  return Object.values(mergeRecords(byId(base), byId(mine), byId(theirs), merge));
}

/** What one side has taken away goes, unless the other side has changed it. */
function mergeRecords<T>(
  base: Readonly<Record<string, T>>,
  mine: Readonly<Record<string, T>>,
  theirs: Readonly<Record<string, T>>,
  merge: Merge<T>,
): Record<string, T> {
  const merged = new Map<string, T>();
  for (const [key, own] of Object.entries(mine)) {
    if (Object.hasOwn(theirs, key)) merged.set(key, merge(base[key], own, theirs[key] as T));
    else if (!Object.hasOwn(base, key) || !equal(own, base[key])) merged.set(key, own);
  }
  for (const [key, other] of Object.entries(theirs)) {
    const isGone = Object.hasOwn(base, key) && equal(other, base[key]);
    if (!Object.hasOwn(mine, key) && !isGone) merged.set(key, other);
  }
  return Object.fromEntries(merged);
}
