/**
 * Divides the sum by the count, so an empty list gives NaN.
 */
export function mean(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0) / values.length;
}
