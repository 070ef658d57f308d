/*
 * Checks which profile decideProfile picks for given environment variables, on a made-up machine
 * inside a temporary folder. Test profiles must lie below a test root, away from the real profile
 * and from real accounts; packaged builds stay with the real one.
 */
import { mkdirSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { decideProfile } from './profileGuard.ts';

function machine() {
  const root = tempFolder();
  const temporaryFolder = join(root, 'tmp');
  const appDataFolder = join(root, 'home', '.config');
  const profileFolder = join(appDataFolder, 'qor-tv');
  mkdirSync(temporaryFolder);
  mkdirSync(profileFolder, { recursive: true });
  // A link inside the test root that leads to the real profile: a check of the path's text alone
  // would let it through.
  symlinkSync(profileFolder, join(temporaryFolder, 'link'));
  return {
    root,
    decide: (env: NodeJS.ProcessEnv, packaged = false) =>
      decideProfile({ packaged, env, temporaryFolder, profileFolder, appDataFolder }),
  };
}

test('a test profile has a folder of its own', () => {
  const { root, decide } = machine();
  const userData = join(root, 'tmp', 'new', 'profile');
  // The spaces around the folder must be trimmed, and a backend on the loopback address is
  // allowed.
  expect(decide({ QOR_QA_PROFILE_DIR: ` ${userData} `, QOR_BACKEND_URL: 'http://[::1]:54321' })).toEqual({
    kind: 'test',
    userData,
    sessionData: join(userData, 'session'),
  });
});

// Each row gives a folder below the machine's root and the settings that go with it. Only the
// plain "profile" is passed on as a relative path.
test.each([
  ['a relative path', 'profile', {}],
  ['the test root itself', 'tmp', {}],
  ['a folder outside the test root', 'elsewhere', {}],
  ['a way out of the test root', 'tmp/a/../../elsewhere', {}],
  ['the real profile behind a link', 'tmp/link/new', { QOR_QA_ROOT: '' }],
  ['a folder in the real profile', 'home/.config/qor-tv/test', { QOR_QA_ROOT: '.' }],
  ['a folder around the real profile', 'home', { QOR_QA_ROOT: '.' }],
  ['a test profile that reaches real accounts', 'tmp/a', { QOR_BACKEND_URL: 'https://example.org' }],
])('refuses %s', (_case, folder, { QOR_QA_ROOT, ...env }: NodeJS.ProcessEnv) => {
  const { root, decide } = machine();
  // A QOR_QA_ROOT of "." becomes the machine's root, which holds the real profile too. Those rows
  // lie inside the test root and must be refused for touching the real profile.
  const decision = decide({
    ...env,
    QOR_QA_PROFILE_DIR: folder === 'profile' ? folder : `${root}/${folder}`,
    QOR_QA_ROOT: QOR_QA_ROOT && root,
  });
  // The message has to quote the setting at fault as it was given, so the way out through ".."
  // appears unresolved.
  expect(decision).toMatchObject({
    kind: 'refused',
    message: expect.stringContaining(env.QOR_BACKEND_URL ?? folder),
  });
});

test.each([
  [{}, false, null],
  [{}, true, null],
  [{ QOR_MOCK: '1' }, true, /real profile/],
  [{ QOR_QA_PROFILE_DIR: '/tmp/x' }, true, /ignored/],
])('%j in a build that is packaged: %s keeps to the real profile', (env, packaged, warning) => {
  const decision = machine().decide(env, packaged);
  // A null warning stays null, and a pattern must match the text.
  expect(decision).toEqual({ kind: 'real', warning: warning && expect.stringMatching(warning) });
});
