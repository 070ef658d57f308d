import equal from 'fast-deep-equal';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { sessionResultsOf } from '../../../logic/boards/podiumGroups.ts';
import { gridSessionLabel } from './gridSessionLabel.ts';

export interface GridLabels {
  /** What the grid is that of. */
  session: string | null;
  /** Null also where the league's own mark says it already. */
  series: string | null;
  track: string | null;
}

/** The names that stand in the titles. `picked`: the session that the operator has picked. */
export function useGridLabels(picked: string | null): GridLabels {
  const t = useTranslate();
  const names = useTopic('session', selectNames, equal);
  const league = useTheme().theme.brand.leagueName?.trim();
  const series = names?.seriesName?.trim();
  const sessionResults = useTopic('results', sessionResultsOf) ?? [];
  return {
    session: gridSessionLabel(names, sessionResults, t('overlay.session.qualifying'), picked),
    series: series && series !== league ? series : null,
    track: names?.trackName.trim() || null,
  };
}

function selectNames({ roundLabel, sessionNum, seriesName, trackName }: SessionPayload) {
  return { roundLabel, sessionNum, seriesName, trackName };
}
