/*
 * Takes locks on temporary profile folders within one process, where each call to lockInstance
 * stands for a start of the service. The lock helper releases what it got when the test finishes,
 * so no server outlives its test.
 */
import { renameSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { lockInstance } from './instanceLock.ts';

async function lock(folder: string, onFocus = () => {}) {
  const instance = await lockInstance(folder, onFocus);
  if (instance) onTestFinished(() => instance.release());
  return instance;
}

test('a second start brings the first to the front and gets no lock', async () => {
  const folder = tempFolder();
  const onFocus = vi.fn();
  expect(await lock(folder, onFocus)).not.toBeNull();
  expect(await lock(folder)).toBeNull();
  expect(onFocus).toHaveBeenCalledOnce();
  expect(await lock(tempFolder())).not.toBeNull();
});

test('a folder too deep for a socket is locked as well', async () => {
  // The name alone is 120 bytes, over the limit of 100, so outside Windows the socket lies in the
  // system's temporary folder instead.
  const folder = join(tempFolder(), 'deep'.repeat(30));
  expect(await lock(folder)).not.toBeNull();
  expect(await lock(folder)).toBeNull();
});

test.skipIf(process.platform === 'win32')(
  'of two starts after a killed instance one gets the profile',
  async () => {
    const folder = tempFolder();
    const socket = join(folder, 'instance.sock');
    const killed = await lockInstance(folder, () => {});
    // Closing a server deletes its socket file. Moved away before the release and back after it,
    // the file stays with nobody listening, as after a kill.
    renameSync(socket, `${socket}.left`);
    await killed?.release();
    renameSync(`${socket}.left`, socket);
    const locks = await Promise.all([lock(folder), lock(folder)]);
    expect(locks.filter((instance) => instance !== null)).toHaveLength(1);
  },
);
