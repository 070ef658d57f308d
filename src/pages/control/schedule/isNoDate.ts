/** As the country has it. */
const dayOrMonthFirst = [
  [3, 2, 1],
  [3, 1, 2],
] as const;
const parts = [
  { pattern: /\b(\d{4})-(\d{1,2})-(\d{1,2})\b/, orders: [[1, 2, 3]] },
  // "20.30" is a time: a date ends with a point or a year.
  { pattern: /\b(\d{1,2})\.(\d{1,2})\.(\d{4})?/, orders: dayOrMonthFirst },
  { pattern: /\b(\d{1,2})\/(\d{1,2})(?:\/(\d{4}))?\b/, orders: dayOrMonthFirst },
] as const;
const LEAP_YEAR = 2024;
/** "20/21 May": a race that goes through the night. */
const twoDays = /\b(1[3-9]|[23]\d)\/(1[3-9]|[23]\d)\b(?!\/)/;
const aWord = /\p{L}{3}/u;

/** The text names a day in figures that no calendar has: "31.02.2027". Dates in words are the operator's. */
export function isNoDate(text: string): boolean {
  if (twoDays.test(text) && aWord.test(text)) return false;
  return parts.some(({ pattern, orders }) => {
    const found = pattern.exec(text);
    if (!found) return false;
    return !orders.some(([year, month, day]) =>
      isDay(Number(found[year] ?? LEAP_YEAR), Number(found[month]), Number(found[day])),
    );
  });
}

function isDay(year: number, month: number, day: number): boolean {
  const date = new Date(Date.UTC(year, month - 1, day));
  return date.getUTCMonth() === month - 1 && date.getUTCDate() === day;
}
