/*
 * Says in one sentence where the rounds come from, with the text chosen by the state's `kind`.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { ScheduleSource } from './scheduleSource.ts';
import './scheduleTexts.ts';

export function ScheduleSourceLine({ state }: { state: ScheduleSource }) {
  const t = useTranslate();
  // Not each kind carries both values: 'league' gives season and count, 'waiting' only the season,
  // 'manual' only the count, 'yazrek' neither. Spreading false adds nothing, so absent values stay
  // absent.
  const vars = {
    ...('seasonName' in state && { season: state.seasonName }),
    ...('rounds' in state && { n: state.rounds }),
  };
  return (
    <p data-testid="schedule-source" data-state={state.kind}>
      {t(`control.leagueSchedule.source.${state.kind}`, vars)}
    </p>
  );
}
