/*
 * Runs the log against real files in temporary folders and reads them back. Each test builds its
 * own log, so counts, waiting lines and timers are not shared between them. Where time matters,
 * the test passes its own clock or fakes the timers.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { createLog } from './log.ts';

const messages = (file: string) =>
  readFileSync(file, 'utf8')
    .trimEnd()
    .split('\n')
    .map((line) => JSON.parse(line).msg);

test('writes one record a line, from before the file was opened too, without secrets', () => {
  const folder = join(tempFolder(), 'logs');
  const log = createLog(() => 0);
  const loop: Record<string, unknown> = {};
  // `JSON.stringify` throws on a circle, so this record keeps its level and message and loses its
  // fields.
  loop.self = loop;
  log.warn('[a] early', { token: 'abc', link: { pairingCode: 7 }, error: new Error('torn') });
  log.open({ folder });
  log.debug('below the threshold');
  log.info('[b] loop', loop);
  log.close();
  const lines = readFileSync(join(folder, 'qor-tv.log'), 'utf8').trimEnd().split('\n');
  expect(lines.map((line) => JSON.parse(line))).toEqual([
    {
      t: '1970-01-01T00:00:00.000Z',
      level: 'warn',
      msg: '[a] early',
      token: '***',
      link: { pairingCode: '***' },
      error: expect.stringContaining('torn'),
    },
    expect.objectContaining({ level: 'info', msg: '[b] loop' }),
  ]);
});

test('keeps three files of 2 MiB', () => {
  const folder = tempFolder();
  const log = createLog();
  log.open({ folder });
  // A line takes a little over 100,000 bytes, so 20 fit into 2 MiB. The 90 lines fill four files
  // and half a fifth, of which the last three stay.
  for (let i = 0; i < 90; i++) log.info(`${i} ${'x'.repeat(100_000)}`);
  log.close();
  const names = ['qor-tv.1.log', 'qor-tv.2.log', 'qor-tv.log'];
  expect(readdirSync(folder).sort()).toEqual(names);
  for (const name of names) expect(statSync(join(folder, name)).size).toBeLessThanOrEqual(2 * 1024 * 1024);
  expect(messages(join(folder, 'qor-tv.log')).at(-1)).toMatch(/^89 /);
  expect(log.recent()).toHaveLength(90);
  expect(log.recent()[0]).toHaveLength(1024);
});

test('a line that comes again and again leaves room for the others', () => {
  const folder = tempFolder();
  let now = 0;
  const log = createLog(() => now);
  log.open({ folder });
  // 611 calls: ten pass from 0 ms, and the count starts anew at 60,100 ms, which lets the ten up
  // to 61,000 ms pass.
  for (now = 0; now <= 61_000; now += 100) log.error('every tick', { error: 'same' });
  log.error('another');
  log.close();
  expect(messages(join(folder, 'qor-tv.log'))).toEqual([...Array(20).fill('every tick'), 'another']);
});

test('while its file can not be written, lines go beside it and follow later', () => {
  vi.useFakeTimers();
  const folder = tempFolder();
  const main = join(folder, 'qor-tv.log');
  // A folder in the file's place makes each attempt to open it fail.
  mkdirSync(main);
  const log = createLog();
  log.open({ folder });
  log.error('one');
  log.error('two');
  expect(messages(join(folder, 'qor-tv.fallback.log'))).toEqual(['one', 'two']);
  rmSync(main, { recursive: true });
  vi.advanceTimersByTime(5000);
  log.error('three');
  log.close();
  expect(messages(main)).toEqual(['one', 'two', 'three']);
});
