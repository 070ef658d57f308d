/*
 * Runs the set-up handlers against a real settings store in a temporary folder and reads the
 * settings file straight after each awaited call. It shows that a call resolves only once its
 * change has been written.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { tempFolder } from '../../../../../tests/setup/tempFolder.ts';
import { openSettings } from '../../../settings/store.ts';
import type { BridgeServer } from '../server.ts';
import { registerSetups } from './setups.ts';

test('a set-up is on disk before the next league takes its place', async () => {
  const folder = tempFolder();
  const quiet = () => {};
  const settings = await openSettings({
    settings: join(folder, 'settings.json'),
    designs: join(folder, 'designs'),
    secretBox: { available: () => false, encrypt: () => null, decrypt: () => null },
    log: { debug: quiet, info: quiet, warn: quiet, error: quiet },
  });
  // The bridge is reduced to its register call, which copies the handlers here so that the test
  // can call them by name.
  const calls: Record<string, (caller: null, ...args: unknown[]) => unknown> = {};
  const bridge = { register: (handlers: object) => Object.assign(calls, handlers) };
  registerSetups(bridge as unknown as BridgeServer, settings);
  // Reads the file anew each time, past whatever the store holds in memory.
  const stored = () => JSON.parse(readFileSync(join(folder, 'settings.json'), 'utf8'));

  const look = { theme: defaultThemeState, sceneConfig: defaultSceneConfig, localStorage: {} };
  await calls.saveSeriesProfile?.(null, { name: 'GT3', savedAt: '', ...look, roster: { csv: 'custId\n7' } });
  // No polling on purpose: waiting here would hide a handler that resolves too early.
  expect(stored().seriesProfiles.GT3.roster).toEqual({ csv: 'custId\n7' });
  await calls.setLoadedSetup?.(null, { name: 'GT3', baseline: '', loadedAt: '' });
  expect(stored().loadedSetup.baseline).toBe('');
});
