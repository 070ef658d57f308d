// What windows ask of the running race.
import type { ReportBridge } from '#common/domain/bridge/reports.ts';
import type { RosterBridge } from '#common/domain/bridge/roster.ts';
import type { SimulatorBridge } from '#common/domain/bridge/simulator.ts';
import { asCounted } from '#common/league/points/countedResult.ts';
import { asText } from '../shell/bridge/arguments.ts';
import type { BridgeServer } from '../shell/bridge/server.ts';
import type { AppRuntime } from './contracts.ts';

/**
 * Handlers get the calling window first, and none of them uses it. Arguments come from windows, so
 * they are converted before the runtime or the store sees them: a `subSessionId` of "42" becomes
 * 42.
 */
export function registerRace(bridge: BridgeServer, runtime: AppRuntime): void {
  const { reportStore, settings } = runtime;
  bridge.register<SimulatorBridge>({
    getLeagueId: () => settings.get().leagueId,
    setLeagueId: (_caller, id) => runtime.setLeagueId(Number(id)),
  });
  // The runtime's two functions are handed over as they are; they take no arguments, so what a
  // window sends along has no effect.
  bridge.register<RosterBridge>({
    getOnAirDifferences: runtime.onAirDifferences,
    getOnAirChangeNotice: runtime.onAirChangeNotice,
    dismissOnAirChangeNotice: (_caller, leagueId) => runtime.dismissOnAirChangeNotice(asText(leagueId)),
  });
  // Without a store the report calls aren't registered at all. Whatever has to work in every run
  // belongs above this line.
  if (!reportStore) return;
  bridge.register<ReportBridge>({
    getFrozenReport: async (_caller, subSessionId, sessionNum) =>
      asCounted(await reportStore.get(Number(subSessionId), Number(sessionNum)), runtime.hub.meta),
    // The scope is read at each call, so after a change of league the answer comes from the new
    // one.
    getLastReport: async () =>
      asCounted(await reportStore.latest(settings.getActiveDataScope()), runtime.hub.meta),
    markReportSaved: (_caller, subSessionId, sessionNum) =>
      reportStore.markSaved(Number(subSessionId), Number(sessionNum)),
    discardReport: (_caller, subSessionId, sessionNum) =>
      reportStore.discard(Number(subSessionId), Number(sessionNum)),
  });
}
