/*
 * Runs the store against a real file in a temporary folder, opening it three times as three starts
 * would. Later saves replace only the keys they bring, and a file that lacks parts is completed
 * rather than refused, without a warning.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { defaultHubMeta } from '../../race/hubMeta.ts';
import { openLinkMetaFile } from './linkMetaFile.ts';

test('after a restart the look and the settings of the sender are there before the link is', async () => {
  const path = join(tempFolder(), 'link-meta.json');
  const warn = vi.fn();
  const { sceneConfig, theme } = defaultHubMeta;
  const shown = { ...theme, themeId: 'qor-mono' } as const;
  const file = await openLinkMetaFile(path, { warn });
  expect(file.startMeta).toEqual({});
  file.save({ theme: shown, sceneConfig });
  // It comes with every message, and is nothing to start with.
  file.save({ announcement: 'Red flag' });
  file.save({ sceneConfig: { ...sceneConfig, units: 'imperial' } });
  // The saves above only started a two-second timer. The flush writes at once and waits for it, or
  // the next opening would find no file yet.
  await file.flush();
  const { startMeta } = await openLinkMetaFile(path, { warn });
  expect(startMeta).toEqual({ theme: shown, sceneConfig: { ...sceneConfig, units: 'imperial' } });

  // Another version may have written it.
  const { theme: _, ...older } = JSON.parse(readFileSync(path, 'utf8'));
  // The theme is gone and the scene has one key left, so the leaderboard expected below can only
  // come from the defaults.
  writeFileSync(path, JSON.stringify({ ...older, sceneConfig: { units: 'imperial' } }));
  const later = await openLinkMetaFile(path, { warn });
  expect(later.startMeta.sceneConfig?.leaderboard).toEqual(sceneConfig.leaderboard);
  expect(warn).not.toHaveBeenCalled();
});
