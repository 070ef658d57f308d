/*
 * Runs wipes in a real temporary folder while its lock is held. The calls of `wipe` build on each
 * other: without a mark nothing changes, then "settings" goes, then everything but the lock. A
 * fake key deleter records which profile it was given.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { foldersIn } from '../lib/folders.ts';
import { lockInstance } from './instanceLock.ts';
import { wipeAtNextStart, wipeIfAsked } from './wipe.ts';

test('the next start after a wipe finds nothing, and is still the only one', async () => {
  const userData = mkdtempSync(join(tmpdir(), 'qor-wipe-'));
  onTestFinished(() => rmSync(userData, { recursive: true }));
  mkdirSync(join(userData, 'events', 'old'), { recursive: true });
  for (const file of ['settings.json', 'settings.json.bak', 'roster.csv'])
    writeFileSync(join(userData, file), '{"machineId":"pc","leagueId":7}');
  const lock = await lockInstance(userData, () => {});
  // Listed after locking, so that whatever the lock puts there is part of what must stay.
  const locked = readdirSync(userData);

  const deletedKeys: string[] = [];
  const wipe = () => wipeIfAsked(foldersIn(userData), async (profile) => void deletedKeys.push(profile));
  await wipe();
  expect([readdirSync(userData), deletedKeys]).toEqual([locked, []]);

  await wipeAtNextStart(foldersIn(userData), 'settings');
  await wipe();
  // `settings.json` is still there because it is written anew, with the machine's id alone.
  const left = locked.filter((name) => name !== 'settings.json.bak');
  expect([readdirSync(userData), deletedKeys]).toEqual([left, []]);
  expect(readFileSync(join(userData, 'settings.json'), 'utf8')).toBe('{"machineId":"pc"}');

  await wipeAtNextStart(foldersIn(userData), 'everything');
  await wipe();
  expect(deletedKeys).toEqual([userData]);
  // If `locked` has no such file, nothing at all may be left.
  expect(readdirSync(userData)).toEqual(locked.filter((name) => name === 'instance.sock'));
  expect(await lockInstance(userData, () => {})).toBeNull();
  await lock?.release();
});
