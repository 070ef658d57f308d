/** Of a record from outside: what they hold is not known yet. */
export type Fields = Readonly<Record<string, unknown>>;

/** A plain `{key: value}` record: not null and not a list. */
export function isRecord(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
