import type { ScheduleRound } from '../domain/scene/leagueSchedule.ts';

/** The round of the season that a session at this track belongs to: the first one still to come, else the last. */
export function roundForTrack(rounds: readonly ScheduleRound[], trackId: number): ScheduleRound | null {
  if (trackId <= 0) return null;
  const here = rounds.filter((round) => round.trackId === trackId);
  return here.find((round) => !round.completed) ?? here.at(-1) ?? null;
}
