import { setTimeout as wait } from 'node:timers/promises';
import type { BackupBridge } from '#common/domain/bridge/maintenance.ts';
import type { DataScopeAnswer } from '#common/domain/bridge/setups.ts';
import { defaultDataScope, isDataScopeId } from '#common/domain/dataScope.ts';
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { emptyLeagueData } from '../../../document/store/leagueChampionshipFile.ts';
import type { RosterFile } from '../../../league/roster/rosterFile.ts';
import { portableSettings } from '../../../settings/portableSettings.ts';
import type { SettingsStore } from '../../../settings/store.ts';
import { readStorage } from '../../host/pageScripts.ts';
import type { WipeScope } from '../../wipe.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

/** Lets the answer reach the page first. */
const RESTART_DELAY_MS = 150;

interface BackupDeps {
  settings: Pick<
    SettingsStore,
    'get' | 'restore' | 'getActiveDataScope' | 'getLeagueDataSlice' | 'replaceLeagueData'
  >;
  /** The driver list, which lies beside the settings. */
  roster(): Pick<RosterFile, 'readText' | 'replace'> | undefined;
  /** Puts the championships of the league in use away, and brings those of another one. */
  switchLeague(scope: string): Promise<DataScopeAnswer | undefined>;
  saveDiagnostics(): Promise<{ saved: string } | { error: string }>;
  wipeAtNextStart(scope: WipeScope): Promise<void>;
  /** Quits without a question, and starts again. */
  restart(): void;
}

export function registerBackup(bridge: BridgeServer, deps: BackupDeps): void {
  const restart = () => void wait(RESTART_DELAY_MS).then(deps.restart);
  async function wipe(scope: WipeScope) {
    await deps.wipeAtNextStart(scope);
    restart();
  }

  bridge.register<BackupBridge>({
    async exportConfig(caller) {
      const window = await caller.window();
      const stored = Object.entries(await window.evaluate(readStorage, null));
      const roster = deps.roster()?.readText();
      const config = {
        _format: 'qor-tv-config-v1',
        settings: portableSettings({ ...deps.settings.get() }),
        localStorage: Object.fromEntries(stored.filter(([key]) => isLayoutStorageKey(key))),
        ...(roster && { roster }),
      };
      const saved = await window.saveFile({
        suggestedName: 'qor-tv-config.json',
        extensions: ['json'],
        description: 'QOR-TV',
        data: JSON.stringify(config, null, 2),
      });
      return saved ?? {};
    },
    async restoreConfig(_caller, settings, roster) {
      if (!isRecord(settings)) throw new Error('no settings');
      const copy = portableSettings(settings);
      await openLeagueOf(copy, deps);
      if (roster) await deps.roster()?.replace(asText(roster));
      await deps.settings.restore(copy);
      restart();
    },
    saveDiagnostics: deps.saveDiagnostics,
    resetToFactory: () => wipe('settings'),
    wipeAllData: () => wipe('everything'),
  });
}

/** A copy has the championships of one league. They take no other's place. */
async function openLeagueOf(copy: Partial<Settings>, { settings, switchLeague }: BackupDeps): Promise<void> {
  const scope = isDataScopeId(copy.activeDataScope) ? copy.activeDataScope : defaultDataScope;
  if (!copy.championships || scope === settings.getActiveDataScope()) return;
  const { championships } = settings.getLeagueDataSlice();
  if (Object.keys(championships).length === 0) {
    // As after a reset: to put them away would delete those that the league has on disk.
    await settings.replaceLeagueData(scope, emptyLeagueData);
    return;
  }
  const answer = await switchLeague(scope);
  if (!answer?.ok) throw new Error(answer?.error);
}
