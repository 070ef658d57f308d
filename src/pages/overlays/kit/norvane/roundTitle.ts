import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';

/** "Round 3 · Ring"; without a round the other name alone. */
export function roundTitle(
  round: Pick<ScheduleRound, 'round' | 'name'> | null,
  fallbackName: string,
): string {
  const name = (round?.name ?? fallbackName).trim();
  return [round ? `Round ${round.round}` : '', name].filter(Boolean).join(' · ');
}
