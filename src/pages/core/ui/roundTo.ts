/** Steps of 0.1 would gather errors. */
export function roundTo(value: number, decimals: number): number {
  return Number(value.toFixed(decimals));
}
