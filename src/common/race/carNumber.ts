/** The form in which car numbers are compared: "007" and "7" are one car, "0" stays "0". */
export function normaliseCarNumber(carNumber: string): string {
  return carNumber
    .trim()
    .toUpperCase()
    .replace(/^0+(?=\d)/, '');
}
