/*
 * Runs quietProfile on a temporary folder and reads the Preferences file back from disk. The one
 * test takes that file through three states in order: missing, valid with the service switched on,
 * and cut off.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { quietProfile } from './quietProfile.ts';

test('a browser asks for no passwords and keeps what it has stored; a damaged profile is left to it', async () => {
  const folder = tempFolder();
  const path = join(folder, 'Default', 'Preferences');
  const stored = async () => JSON.parse(await readFile(path, 'utf8'));
  await quietProfile(folder);
  expect(await stored()).toMatchObject({ credentials_enable_service: false });
  // The name has to survive beside the new key, which a merge that replaced the whole profile
  // object would fail.
  await writeFile(path, JSON.stringify({ profile: { name: 'QOR' }, credentials_enable_service: true }));
  await quietProfile(folder);
  expect(await stored()).toMatchObject({
    profile: { name: 'QOR', password_manager_enabled: false },
    credentials_enable_service: false,
  });
  // JSON.parse throws on this before anything is written, so the bytes stay as they were.
  await writeFile(path, '{"prof');
  await expect(quietProfile(folder)).rejects.toThrow();
  expect(await readFile(path, 'utf8')).toBe('{"prof');
});
