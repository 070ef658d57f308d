/** One record with the members of all. Throws when two have the same: one of them would be left out unseen. */
export function joinRecords<T extends object>(records: readonly (T | undefined)[]): T {
  const joined = new Map<string, unknown>();
  for (const [name, member] of records.flatMap((record) => Object.entries(record ?? {}))) {
    if (member === undefined) continue;
    if (joined.has(name)) throw new Error(`"${name}" is answered twice`);
    joined.set(name, member);
  }
  return Object.fromEntries(joined) as T;
}
