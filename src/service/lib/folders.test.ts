/*
 * Tries out profile folders on the real disk, and checks the profile's path on Linux and macOS for
 * given variables.
 */
import { readdirSync, writeFileSync } from 'node:fs';
import { join, normalize } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { prepareProfile, systemFolders } from './folders.ts';

// The empty listing shows that the probe file is gone again. The second path leads through a plain
// file, so the folder can't be created.
test('creates a profile folder, or says in a sentence why nothing can be kept there', async () => {
  const folder = tempFolder();
  const userData = join(folder, 'new', 'profile');
  expect(await prepareProfile(userData)).toBeNull();
  expect(readdirSync(userData)).toEqual([]);
  writeFileSync(join(folder, 'file'), '');
  const blocked = join(folder, 'file', 'profile');
  expect(await prepareProfile(blocked)).toBe(`the profile folder ${blocked} can't be written to (ENOTDIR).`);
});

test.each([
  ['linux', {}, '/home/ann/.config/qor-tv'],
  ['linux', { XDG_CONFIG_HOME: '/cfg' }, '/cfg/qor-tv'],
  ['darwin', {}, '/home/ann/Library/Application Support/QOR-TV'],
] as const)('on %s with %j the profile is %s', (platform, env, profile) => {
  // `normalize` gives the expected path the separators that `join` uses on the machine running the
  // test.
  expect(systemFolders(env, '/home/ann', platform).profile).toBe(normalize(profile));
});
