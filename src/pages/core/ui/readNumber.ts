/** What was typed as a number, with a point or a comma, with or without its unit; null when it is none. */
export function readNumber(text: string, unit = ''): number | null {
  const bare = text.replace(unit, '').replace(/\s/g, '').replace(/^[−–]/, '-').replace(',', '.');
  const value = bare === '' ? Number.NaN : Number(bare);
  return Number.isFinite(value) ? value : null;
}

/** Steps of 0.1 would gather errors. */
export function roundTo(value: number, decimals: number): number {
  return Number(value.toFixed(decimals));
}
