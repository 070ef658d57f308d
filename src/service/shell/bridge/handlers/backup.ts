import { setTimeout as wait } from 'node:timers/promises';
import type { BackupBridge } from '#common/domain/bridge/maintenance.ts';
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { portableSettings } from '../../../settings/portableSettings.ts';
import type { SettingsStore } from '../../../settings/store.ts';
import { readStorage } from '../../host/pageScripts.ts';
import type { WipeScope } from '../../wipe.ts';
import type { BridgeServer } from '../server.ts';

/** Lets the answer reach the page first. */
const RESTART_DELAY_MS = 150;

export function registerBackup(
  bridge: BridgeServer,
  deps: {
    settings: Pick<SettingsStore, 'get' | 'update' | 'flushSave' | 'lastWriteError'>;
    saveDiagnostics(): Promise<{ saved: string } | { error: string }>;
    wipeAtNextStart(scope: WipeScope): Promise<void>;
    /** Quits without a question, and starts again. */
    restart(): void;
  },
): void {
  const restart = () => void wait(RESTART_DELAY_MS).then(deps.restart);
  async function wipe(scope: WipeScope) {
    await deps.wipeAtNextStart(scope);
    restart();
  }

  bridge.register<BackupBridge>({
    async exportConfig(caller) {
      const window = await caller.window();
      const stored = Object.entries(await window.evaluate(readStorage, null));
      const config = {
        _format: 'qor-tv-config-v1',
        settings: portableSettings({ ...deps.settings.get() }),
        localStorage: Object.fromEntries(stored.filter(([key]) => isLayoutStorageKey(key))),
      };
      const saved = await window.saveFile({
        suggestedName: 'qor-tv-config.json',
        extensions: ['json'],
        description: 'QOR-TV',
        data: JSON.stringify(config, null, 2),
      });
      return saved ?? {};
    },
    async restoreConfig(_caller, settings) {
      if (!isRecord(settings)) throw new Error('no settings');
      deps.settings.update(portableSettings(settings));
      await deps.settings.flushSave();
      const fault = deps.settings.lastWriteError();
      if (fault !== null) throw new Error(fault);
      restart();
    },
    saveDiagnostics: deps.saveDiagnostics,
    resetToFactory: () => wipe('settings'),
    wipeAllData: () => wipe('everything'),
  });
}
