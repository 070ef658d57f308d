import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStudio } from '../StudioContext.ts';

/** By these ids the simulator knows the league and the series of the session. */
export function CurrentIds() {
  const t = useTranslate();
  const { currentLeagueId: league, currentSeriesId: series } = useStudio().setups;
  if (league <= 0 && series <= 0) return t('control.jask.setups.notInLeague');
  const none = t('control.jask.setups.noneNow');
  return t('control.jask.setups.current', {
    league: league > 0 ? league : none,
    series: series > 0 ? series : none,
  });
}
