/**
 * For lists that come again and again with new items, of which something is changed that depends on `source` alone:
 * asks what that is when the source is another object, and changes all lists until then alike. Items in which nothing
 * changes stay the same objects, and so does the list.
 */
export function keepChanges<T extends object, S>(
  change: (list: T[], source: S) => T[],
): (list: T[], source: S) => T[] {
  let kept: { source: S; changes: (Partial<T> | null)[] | null } | null = null;
  return (list, source) => {
    if (kept?.source !== source) kept = { source, changes: changesOf(list, change(list, source)) };
    const { changes } = kept;
    return changes ? list.map((item, i) => (changes[i] ? { ...item, ...changes[i] } : item)) : list;
  };
}

function changesOf<T extends object>(
  before: readonly T[],
  after: readonly T[],
): (Partial<T> | null)[] | null {
  if (after === before) return null;
  const changes = before.map((item, i) => {
    const changed = after[i] ?? item;
    if (changed === item) return null;
    const fields = Object.entries(changed).filter(([key, value]) => !Object.is(value, item[key as keyof T]));
    return Object.fromEntries(fields) as Partial<T>;
  });
  return changes.some(Boolean) ? changes : null;
}
