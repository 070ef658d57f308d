/**
 * Lets finite numbers through; NaN, infinities and numeric strings give null.
 */
export function finiteOrNull(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}
