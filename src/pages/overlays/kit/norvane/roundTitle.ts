import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { Translate } from '#common/lib/translateType.ts';

/** "Round 3 · Ring"; without a round the other name alone. */
export function roundTitle(
  round: Pick<ScheduleRound, 'round' | 'name'> | null,
  fallbackName: string,
  t: Translate,
): string {
  const name = (round?.name ?? fallbackName).trim();
  return [round ? t('overlay.norvane.round', { n: round.round }) : '', name].filter(Boolean).join(' · ');
}
