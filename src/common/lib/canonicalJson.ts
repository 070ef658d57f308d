/** One text for all values that say the same: sorted keys, no white space, absent members left out. Hashes are made from it. */
export function canonicalJson(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalJson).join(',')}]`;
  switch (typeof value) {
    case 'string':
    case 'boolean':
    case 'number':
      return JSON.stringify(value);
    case 'object':
      return value === null ? 'null' : canonicalRecord(value as Readonly<Record<string, unknown>>);
    default:
      return 'null';
  }
}

function canonicalRecord(record: Readonly<Record<string, unknown>>): string {
  let members = '';
  // By code units: the same on every machine, whatever its language.
  for (const key of Object.keys(record).sort()) {
    const value = record[key];
    if (value !== undefined) members += `${members && ','}${JSON.stringify(key)}:${canonicalJson(value)}`;
  }
  return `{${members}}`;
}
