import { setTimeout as wait } from 'node:timers/promises';
import type { BackupBridge } from '../../../../common/domain/bridge/maintenance.ts';
import { isLayoutStorageKey } from '../../../../common/domain/layoutStorage.ts';
import type { Settings } from '../../../../common/domain/settings.ts';
import type { DesktopHost } from '../../host/desktopHost.ts';
import { readStorage } from '../../host/pageScripts.ts';
import type { BridgeServer } from '../server.ts';

/** Lets the answer reach the page first. */
const RESTART_DELAY_MS = 150;

export function registerBackup(
  bridge: BridgeServer,
  deps: {
    settings: { get(): Settings; reset(): Promise<void> };
    host: Pick<DesktopHost, 'clearCache' | 'clearStorage'>;
    saveDiagnostics(): Promise<{ saved: string } | { error: string }>;
    /** Lets the next start begin without any of the application's files. */
    wipeAtNextStart(): Promise<void>;
    /** Quits without a question, and starts again. */
    restart(): void;
  },
): void {
  async function resetToFactory() {
    await deps.settings.reset();
    await deps.host.clearStorage();
    await deps.host.clearCache();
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
    resetToFactory,
    async wipeAllData() {
      await deps.wipeAtNextStart();
      await resetToFactory();
    },
  });
}
