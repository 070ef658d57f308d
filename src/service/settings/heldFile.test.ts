/*
 * Makes the reader of the main file fail with EBUSY while a flag is set. Loading must then reject
 * and leave both names in the folder, and take the main file once the flag is cleared.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { HeldFile } from '../lib/readAtStart.ts';
import { settingsFile } from './settingsFile.ts';

test('settings that another program holds all the time are neither damaged nor replaced', async () => {
  const folder = tempFolder();
  const path = join(folder, 'settings.json');
  // Each file holds its own path as machineId, so the last check can tell the main file from the
  // backup.
  for (const name of [path, `${path}.bak`]) writeFileSync(name, JSON.stringify({ machineId: name }));
  let isHeld = true;
  const file = settingsFile(path, async (name) => {
    if (isHeld && name === path)
      throw Object.assign(new Error('EBUSY: resource busy or locked'), { code: 'EBUSY' });
    return readFileSync(name, 'utf8');
  });
  await expect(file.load()).rejects.toThrow(HeldFile);
  expect(readdirSync(folder).sort()).toEqual(['settings.json', 'settings.json.bak']);
  isHeld = false;
  expect(await file.load()).toEqual({ raw: { machineId: path }, recovery: null });
});
