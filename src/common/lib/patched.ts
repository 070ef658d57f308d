import equal from 'fast-deep-equal';

/** Undefined takes a field out. */
export type Patch<T> = { readonly [K in keyof T]?: T[K] | undefined };

/** The record with the fields of the patch; the very same record when that changes nothing. */
export function patched<T extends object>(record: T, patch: object): T {
  const before = record as Readonly<Record<string, unknown>>;
  const changes = Object.entries(patch).filter(([key, value]) => !equal(before[key], value));
  if (changes.length === 0) return record;
  const next = { ...before };
  for (const [key, value] of changes) {
    if (value === undefined) delete next[key];
    else next[key] = value;
  }
  return next as T;
}
