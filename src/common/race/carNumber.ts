/** The numbers that cars of a league carry on air, whatever the simulator calls them. */
export interface DisplayNumbers {
  /** By custId. */
  readonly byCust: Readonly<Record<number, string>>;
  /** By the simulator's number, for cars without a custId. */
  readonly bySim: Readonly<Record<string, string>>;
}

/** The form in which car numbers are compared: "007" and "7" are one car, "0" stays "0". */
export function normaliseCarNumber(carNumber: string): string {
  return carNumber
    .trim()
    .toUpperCase()
    .replace(/^0+(?=\d)/, '');
}

const numeric = new Intl.Collator('en', { numeric: true });

/** Sorts car 2 before car 10. */
export function compareCarNumbers(a: string, b: string): number {
  return numeric.compare(a, b);
}
