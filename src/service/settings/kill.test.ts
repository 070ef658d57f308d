/*
 * Starts processes that save a rising number without end, kills each at a random moment and opens
 * the settings it left. The lanes run side by side, each in a folder of its own; within a lane the
 * next process counts on from what the killed one stored. The findings are checked once all lanes
 * have ended.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { createLog } from '../lib/log.ts';
import { openSettings } from './store.ts';

const SAVES = 200;
const LANES = 4;
const NAMES = 5000;

/** Counts up without end, each number in two settings of one save, and reports every number that is on disk. */
const savesForever = `
import { openSettings } from ${JSON.stringify(new URL('./store.ts', import.meta.url).href)};
import { createLog } from ${JSON.stringify(new URL('../lib/log.ts', import.meta.url).href)};
const [settings, designs] = process.argv.slice(-2);
const secretBox = { available: () => false, encrypt: () => null, decrypt: () => null };
const store = await openSettings({ settings, designs, secretBox, log: createLog() });
for (let count = store.get().leagueId + 1; ; count++) {
  store.setLeagueId(count);
  store.setSeriesNames(Object.fromEntries(Array.from({ length: ${NAMES} }, (_, id) => [id + 1, 'round ' + count])));
  await store.flushSave();
  process.stdout.write(count + '\\n');
}`;

test('a process killed while it saves leaves the old or the new settings, whole', {
  timeout: 60_000,
}, async () => {
  const kills = await Promise.all(
    Array.from({ length: LANES }, () => killRepeatedly(tempFolder(), SAVES / LANES)),
  );
  for (const { reported, found, recovery } of kills.flat()) {
    expect(recovery).toBeNull();
    // The number is reported after its save is flushed, so a kill between the two leaves one more
    // on disk than was reported.
    expect([reported, reported + 1]).toContain(found.leagueId);
    const names = Object.values(found.seriesNames);
    // The set shrinks to one name only if all 5000 come from the same save; a mixture would make
    // the list longer.
    expect([names.length, ...new Set(names)]).toEqual([NAMES, `round ${found.leagueId}`]);
  }
});

async function killRepeatedly(folder: string, saves: number) {
  const settings = join(folder, 'settings.json');
  const designs = join(folder, 'designs');
  const kills = [];
  for (let reported = 0; reported < saves; ) {
    // The next goal is 1 to 16 above the last report, so each round gets further and the loop
    // ends: with 200 saves in 4 lanes, at 50.
    reported = await killAfter(reported + Math.ceil(Math.random() * 16), [settings, designs]);
    const secretBox = { available: () => false, encrypt: () => null, decrypt: () => null };
    const store = await openSettings({ settings, designs, secretBox, log: createLog() });
    kills.push({ reported, found: store.get(), recovery: store.recoveryNotice() });
  }
  return kills;
}

/** Ends the process at some moment after it reported the number; answers the last one that it reported. */
async function killAfter(count: number, files: string[]): Promise<number> {
  const child = spawn(process.execPath, ['--input-type=module', '-e', savesForever, ...files], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const closed = once(child, 'close');
  let output = '';
  const lastNumber = () => Number(output.trimEnd().split('\n').at(-1));
  await new Promise<void>((resolve) => {
    child.stdout.on('data', (data) => {
      output += data;
      if (lastNumber() >= count) resolve();
    });
    // A process that ends by itself before it reaches the number would otherwise leave this
    // waiting until the test times out.
    child.on('close', () => resolve());
  });
  await wait(Math.random() * 15);
  child.kill('SIGKILL');
  // "close" comes after the output has ended, so numbers still in the pipe at the kill are counted
  // too.
  await closed;
  if (output === '') throw new Error('the saving process did not start');
  return lastNumber();
}
