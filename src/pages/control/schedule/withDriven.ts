import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';

/**
 * A file may have been written before the season: `counted` rounds are over in it, too. Where the calendar has a round of
 * that number by another name and date now, the file is that of the next season, in which nothing was driven yet.
 */
export function withDriven(
  found: readonly ScheduleRound[],
  now: readonly ScheduleRound[],
  counted: ReadonlySet<number>,
): ScheduleRound[] {
  const isAnother = (one: ScheduleRound, other: ScheduleRound) =>
    one.round === other.round && wordsOf(one.name) !== wordsOf(other.name) && one.date !== other.date;
  return found.map((one) =>
    counted.has(one.round) && !now.some((other) => isAnother(one, other)) ? { ...one, completed: true } : one,
  );
}

const wordsOf = (name = '') => normalizeSearchText(name);
