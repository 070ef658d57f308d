/*
 * Turns the events of a pulled season into the rounds of the schedule and finds the winners' names
 * to show beside them. roundWinnerLabels makes a map from season round to label, in the shape that
 * seasonSchedule takes as its winners, so the labels have to be made first. Both work on their
 * arguments alone and change none of them.
 */
import { leagueSchedule, type ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { ChampionshipEntry, ChampionshipRound } from '#common/league/points/types.ts';
import { formatEventDate } from './dates.ts';
import { isConfirmed } from './liveRoundEvents.ts';
import type { PulledEvent } from './readSeasonPull.ts';

/** The season's calendar, with the winners of the rounds that are over. */
export function seasonSchedule(
  events: readonly PulledEvent[],
  timeZone: string | undefined,
  winners: ReadonlyMap<number, string>,
): readonly ScheduleRound[] {
  const rounds = events
    .filter(({ status }) => status !== 'cancelled')
    .map((event, index) => {
      const round = event.round ?? index + 1;
      // A number that is only counted may be that of another event.
      const winner = event.round === null ? undefined : winners.get(event.round);
      return {
        round,
        date: formatEventDate(event.startsAt, timeZone),
        name: event.trackName || event.label,
        trackId: event.iracingTrackId,
        extra: winner,
        completed:
          event.status === 'confirmed' ||
          event.sessions.some(({ resultSets }) => resultSets.some(isConfirmed)),
      };
    });
  // The rounds pass through the schema of the schedule, and an empty list stands in if it yields
  // nothing.
  return leagueSchedule.fields.rounds.parse(rounds) ?? [];
}

/** Who won, by the season's round; where classes race together, the winner of each. */
export function roundWinnerLabels(
  rounds: readonly ChampionshipRound[],
  entries: readonly ChampionshipEntry[],
): Map<number, string> {
  const entered = new Map(entries.map((entry) => [entry.custId, entry]));
  // Excluded entries and those without a class don't count, so they can't turn a single-class
  // season into a multi-class one.
  const classes = new Set(
    entries.flatMap(({ excluded, carClass }) => (excluded || !carClass ? [] : [carClass])),
  );
  const nameOf = ({ custId }: { custId: number }) => entered.get(custId)?.displayName ?? '';
  const labels = new Map<number, string>();
  for (const { seasonRound, rows } of rounds) {
    // A round without a season number has no place in the calendar to show its winner.
    if (!seasonRound) continue;
    const classified = rows.filter(({ dsq }) => !dsq);
    // With two classes or more the label reads like "GT3: Ann / GT4: Ben"; otherwise it is just
    // the name of whoever has finishPos 1.
    const winners =
      classes.size > 1
        ? [...classes].flatMap((carClass) => {
            const winner = classified.find(
              ({ classPos, custId }) => classPos === 1 && entered.get(custId)?.carClass === carClass,
            );
            // A class without a winner, or whose winner has no name, is left out rather than shown
            // empty.
            return winner && nameOf(winner) ? [`${carClass}: ${nameOf(winner)}`] : [];
          })
        : [nameOf(classified.find(({ finishPos }) => finishPos === 1) ?? { custId: 0 })];
    const label = winners.filter(Boolean).join(' / ');
    // If two rounds share a number, the later label stands, but an empty one replaces nothing.
    if (label) labels.set(seasonRound, label);
  }
  return labels;
}
