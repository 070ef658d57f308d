/*
 * Calls flush directly instead of waiting for the timers, while the write of one file fails until
 * a flag is cleared.
 */
import { expect, test } from 'vitest';
import { createSaver } from './saver.ts';

const log = { debug() {}, info() {}, warn() {}, error() {} };

test('files that change together are all written before the first one takes its place', async () => {
  const saver = createSaver(log);
  const done: string[] = [];
  let isFull = true;
  const write = (file: string) => async () => {
    if (file === 'b' && isFull) throw new Error('ENOSPC');
    done.push(`write ${file}`);
    return async () => void done.push(`place ${file}`);
  };
  for (const file of ['a', 'b', 'c']) saver.save(file, write(file));
  await saver.flush();
  // splice empties the record, so the last check sees only what the second flush did: b alone,
  // since a and c are no longer pending.
  expect(done.splice(0)).toEqual(['write a', 'write c', 'place a', 'place c']);
  expect(saver.failure()).toEqual({ file: 'b', error: 'ENOSPC' });
  isFull = false;
  await saver.flush();
  expect([done, saver.failure()]).toEqual([['write b', 'place b'], null]);
});
