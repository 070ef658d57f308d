/** One text for all values that say the same: sorted keys, no white space, absent members left out. Hashes are made from it. */
export function canonicalJson(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalJson).join(',')}]`;
  switch (typeof value) {
    case 'string':
    case 'boolean':
    case 'number':
      return JSON.stringify(value);
    case 'object':
      return value === null ? 'null' : canonicalRecord(value);
    default:
      return 'null';
  }
}

function canonicalRecord(record: object): string {
  const members = Object.entries(record)
    .filter(([, value]) => value !== undefined)
    // By code units: the same on every machine, whatever its language.
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([key, value]) => `${JSON.stringify(key)}:${canonicalJson(value)}`);
  return `{${members.join(',')}}`;
}
