import { setTimeout as wait } from 'node:timers/promises';
import type { BackupBridge } from '#common/domain/bridge/maintenance.ts';
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import type { Settings } from '#common/domain/settings.ts';
import { readStorage } from '../../host/pageScripts.ts';
import type { WipeScope } from '../../wipe.ts';
import type { BridgeServer } from '../server.ts';

/** Lets the answer reach the page first. */
const RESTART_DELAY_MS = 150;

export function registerBackup(
  bridge: BridgeServer,
  deps: {
    settings: { get(): Settings };
    saveDiagnostics(): Promise<{ saved: string } | { error: string }>;
    wipeAtNextStart(scope: WipeScope): Promise<void>;
    /** Quits without a question, and starts again. */
    restart(): void;
  },
): void {
  async function wipe(scope: WipeScope) {
    await deps.wipeAtNextStart(scope);
    void wait(RESTART_DELAY_MS).then(deps.restart);
  }

  bridge.register<BackupBridge>({
    async exportConfig(caller) {
      const window = await caller.window();
      const { theme, sceneConfig, seriesNames, classNames, trackCorners, cleanNames } = deps.settings.get();
      const stored = Object.entries(await window.evaluate(readStorage, null));
      const config = {
        _format: 'qor-tv-config-v1',
        settings: { theme, sceneConfig, seriesNames, classNames, trackCorners, cleanNames },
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
    saveDiagnostics: deps.saveDiagnostics,
    resetToFactory: () => wipe('settings'),
    wipeAllData: () => wipe('everything'),
  });
}
