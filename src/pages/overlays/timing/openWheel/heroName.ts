import { splitDriverName } from '#common/race/driverNames.ts';

/** First name and surname, as the cards write them. */
export function heroName(driverName: string): string {
  const { first, last } = splitDriverName(driverName);
  return ([first, last].filter(Boolean).join(' ') || driverName).toUpperCase();
}
