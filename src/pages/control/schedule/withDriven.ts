import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';

/**
 * A file may have been written before the season: `counted` rounds are over in it, too. Where the calendar has most of them
 * open now, or by another name and date, the file is that of the next season, in which nothing was driven yet. Where half of
 * them are, those to come decide.
 */
export function withDriven(
  found: readonly ScheduleRound[],
  now: readonly ScheduleRound[],
  counted: ReadonlySet<number>,
): ScheduleRound[] {
  const isAnotherNow = (one: ScheduleRound) =>
    now.some((other) => other.round === one.round && isAnother(one, other));
  const isAhead = (one: ScheduleRound) =>
    isAnotherNow(one) || now.some(({ round, completed }) => round === one.round && !completed);
  const over = found.filter(({ round }) => counted.has(round));
  const moved = over.filter(isAhead).length - over.length / 2;
  const toCome = found.filter(({ round }) => !counted.has(round));
  const isNextSeason = moved > 0 || (moved === 0 && toCome.filter(isAnotherNow).length > toCome.length / 2);
  return found.map((one) => (!isNextSeason && over.includes(one) ? { ...one, completed: true } : one));
}

const isAnother = (one: ScheduleRound, other: ScheduleRound) =>
  wordsOf(one.name) !== wordsOf(other.name) && one.date !== other.date;

const wordsOf = (name = '') => normalizeSearchText(name);
