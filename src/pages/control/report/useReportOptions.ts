import type { ReportKey } from '#common/domain/bridge/reports.ts';
import { towToDnfSeconds } from '#common/domain/scene/features.ts';
import { raceControlRows } from '#common/race/incidents/raceControlRows.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { useNameIn } from '../../core/drivers/useDriverCode.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useAirNumbers } from '../../core/live/useAirNumbers.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { useIncidentLog } from '../incidents/incidentTimeline.ts';
import type { ReportOptions } from './generateRaceReport.ts';
import { raceControlLines } from './raceControlLines.ts';

/** How the operator wants a report to be written. */
export function useReportOptions(): (session: ReportKey) => ReportOptions {
  const t = useTranslate();
  const language = useLanguage();
  const { rows } = useIncidentLog();
  const gapDecimals = useSceneValue((config) => config.gapIntervalDecimals);
  const towToDnfSec = useSceneValue(towToDnfSeconds);
  const imperial = useSceneValue((config) => config.units === 'imperial');
  const nameOf = useNameIn(useSceneValue((config) => config.nameFormat));
  const withAirNumbers = useAirNumbers();
  const told = (rows: readonly IncidentRow[]) =>
    withAirNumbers(rows).map((row) => ({ ...row, driverName: nameOf(row.driverName) }));
  return (session) => ({
    t,
    language,
    gapDecimals,
    towToDnfSec,
    imperial,
    nameOf,
    withAirNumbers,
    raceControlLog(kept = []) {
      const key = incidentKeyOf(session);
      const isListed = rows.some((row) => row.sessionKey === key);
      return raceControlLines(told(isListed ? raceControlRows(rows, key) : kept), t);
    },
  });
}

/** What the list of incidents calls the session. Away from the simulator's own service only the one that runs is reported. */
function incidentKeyOf(session: ReportKey): string {
  const live = getOverlayHubClient().lastPayload('session');
  const key = historySessionKey(session);
  return (live && historySessionKey(live) === key && sessionKey(live)) || key;
}
