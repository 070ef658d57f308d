/** Answers the record that came first, until one comes with another value in it. */
export function keepRecord<T extends object>(): (record: T) => T {
  let kept: T | null = null;
  return (record) => {
    if (!kept || !isSame(record, kept)) kept = record;
    return kept;
  };
}

function isSame<T extends object>(a: T, b: T): boolean {
  for (const key in a) if (a[key] !== b[key]) return false;
  return true;
}
