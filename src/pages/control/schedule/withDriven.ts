import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';

/**
 * A file may have been written before the season: `counted` rounds are over in it, too. Where the calendar has most of them
 * open now, or by another name and date, the file is that of the next season, in which nothing was driven yet.
 */
export function withDriven(
  found: readonly ScheduleRound[],
  now: readonly ScheduleRound[],
  counted: ReadonlySet<number>,
): ScheduleRound[] {
  const isAhead = (one: ScheduleRound) =>
    now.some((other) => other.round === one.round && (!other.completed || isAnother(one, other)));
  const over = found.filter(({ round }) => counted.has(round));
  const isNextSeason = over.filter(isAhead).length > over.length / 2;
  return found.map((one) => (!isNextSeason && over.includes(one) ? { ...one, completed: true } : one));
}

const isAnother = (one: ScheduleRound, other: ScheduleRound) =>
  wordsOf(one.name) !== wordsOf(other.name) && one.date !== other.date;

const wordsOf = (name = '') => normalizeSearchText(name);
