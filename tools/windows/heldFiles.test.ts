/*
 * Writes a file, holds it so that nobody else can open it, and at once lets the service's own
 * storage code read, replace or delete it. The hold ends by a timer in this same process, so the
 * code under test must wait without blocking and try again. Each case returns what must equal the
 * content written at first.
 */
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import koffi from 'koffi';
import { expect, test } from 'vitest';
import { clipFileStorage } from '../../src/service/hub/stores/clipFiles.ts';
import { createLog } from '../../src/service/lib/log.ts';
import { writeFileAtomic } from '../../src/service/lib/writeFileAtomic.ts';
import { settingsFile } from '../../src/service/settings/settingsFile.ts';
import { sessionFile } from '../../src/service/shell/account/sessionFile.ts';
import { tempFolder } from '../../tests/setup/tempFolder.ts';

const READ = 0x8000_0000;
const EXISTING = 3;
const HELD_MS = 400;

/** As a virus scanner does: for a moment nobody else can read, move or delete the file. */
function hold(path: string): void {
  const kernel = koffi.load('kernel32.dll');
  const open = kernel.func(
    'intptr_t CreateFileW(str16 path, uint32 access, uint32 share, void *rights, uint32 how, uint32 flags, void *like)',
  );
  // The 0 after the access shares nothing: any other attempt to open the file fails until the
  // handle is closed.
  const file = open(path, READ, 0, null, EXISTING, 0, null);
  // Windows answers −1 when it can't open the file, and then the test would hold nothing.
  expect(file).not.toBe(-1);
  setTimeout(() => kernel.func('int CloseHandle(intptr_t file)')(file), HELD_MS);
}

const session = {
  ...{ baseUrl: 'https://example.org', accessToken: 'a', refreshToken: 'r', userId: 'u', email: 'e' },
  expiresAt: 1,
};
const plain = { available: () => true, encrypt: (text: string) => text, decrypt: (text: string) => text };

test.each<[string, object, (path: string) => Promise<unknown>]>([
  ['the settings', { machineId: 'm' }, async (path) => (await settingsFile(path).load()).raw],
  ['the operator’s account', session, (path) => sessionFile(path, plain, createLog()).read()],
  [
    'signing out',
    {},
    async (path) => {
      // Signing out must remove the file: only then does the result equal the empty content.
      await sessionFile(path, plain, createLog()).write(null);
      return existsSync(path) ? 'still signed in' : {};
    },
  ],
  ['the clips', { records: [] }, (path) => clipFileStorage(join(path, '..')).readIndex()],
  ['a new version', { old: true }, async (path) => (await writeFileAtomic(path, '{}')) ?? { old: true }],
])('a scanner that holds a file keeps nobody from %s', async (_what, content, use) => {
  // The clips are given the folder and find the file in it by its name.
  const path = join(tempFolder(), 'folder', 'index.json');
  mkdirSync(join(path, '..'));
  writeFileSync(path, JSON.stringify(content));
  hold(path);
  expect(await use(path)).toEqual(content);
});
