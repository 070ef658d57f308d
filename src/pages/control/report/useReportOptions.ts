import type { ReportKey } from '#common/domain/bridge/reports.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { useIncidentLog } from '../incidents/incidentTimeline.ts';
import type { ReportOptions } from './generateRaceReport.ts';

const rulings: ReadonlySet<string> = new Set(['caution', 'penalty', 'meatball', 'dsq']);

/** How the operator wants a report to be written. */
export function useReportOptions(): (session: ReportKey) => ReportOptions {
  const t = useTranslate();
  const language = useLanguage();
  const { rows } = useIncidentLog();
  const gapDecimals = useSceneValue((config) => config.gapIntervalDecimals);
  const imperial = useSceneValue((config) => config.units === 'imperial');
  const nameFormat = useSceneValue((config) => config.nameFormat);
  return (session) => ({
    t,
    language,
    gapDecimals,
    imperial,
    nameOf: (name) => formatDriverName(name, nameFormat),
    raceControlLog: () =>
      rows
        .filter(({ kind, sessionKey: key }) => rulings.has(kind) && key === historySessionKey(session))
        .reverse()
        .map(({ kind, lap, carIdx, carNumber, driverName }) => {
          const what = t(`control.incident.kind.${kind}`);
          const who = carIdx >= 0 ? `, #${carNumber} ${driverName}` : '';
          return t('control.report.raceControl.line', { lap, what: what + who });
        }),
  });
}
