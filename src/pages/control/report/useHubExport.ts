import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { saveFile } from '../../core/storage/saveFile.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { showToast } from '../../core/ui/toasts.ts';
import { hubCsv, hubFileName, hubResultRows } from './hubRows.ts';

/** Saves the finish of a race for the league's own tools, and says what became of it. */
export function useHubExport() {
  const t = useTranslate();
  const excluded = useSceneValue((config) => config.excludedEntities);

  async function exportReport(frozen: FrozenReport): Promise<void> {
    const { rows } = hubResultRows(frozen, excluded);
    if (rows.length === 0) return showToast({ text: t('control.hubExport.empty'), isWarning: true });
    const live = await getBridge()
      .leagueLiveGetStatus?.()
      .catch(() => null);
    const event = live && 'leagueName' in live ? live : null;
    const league = event?.leagueName || currentThemeState().brand.leagueName || frozen.seriesName;
    const file = hubFileName(
      [league, event?.eventLabel || frozen.trackName, sessionLabel(frozen)],
      new Date(),
    );
    saveFile(file, new Blob([hubCsv(rows)], { type: 'text/csv' }));
    showToast({ text: t('control.hubExport.started', { file, n: rows.length }) });
  }

  return {
    exportReport,
    /** Reads how the session finished first. */
    async exportFrozen(subSessionId: number, sessionNum: number): Promise<void> {
      const frozen =
        subSessionId > 0
          ? await getBridge()
              .getFrozenReport?.(subSessionId, sessionNum)
              .catch(() => null)
          : null;
      if (frozen) return exportReport(frozen);
      showToast({ text: t('control.hubExport.noRace'), isWarning: true });
    },
  };
}

/** Only the results of the event that runs are there to name it. */
function sessionLabel({ subSessionId, sessionNum }: FrozenReport): string | undefined {
  const client = getOverlayHubClient();
  if (client.lastPayload('session')?.subSessionId !== subSessionId) return undefined;
  const results = client.lastPayload('results')?.sessionResults;
  return results?.find((result) => result.sessionNum === sessionNum)?.label;
}
