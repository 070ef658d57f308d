/*
 * Runs the mirror on a temporary folder with a replaced `fetch`, and the writer of made-up
 * portraits on another. The first test follows one folder through two lists of drivers and
 * compares the files, the requests and the index afterwards. The portraits serve both tests as
 * photos whose hashes are known.
 */
import { hash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { demoHeadshotPng, writeDemoHeadshots } from './demoHeadshots.ts';
import { openHeadshotMirror } from './headshotMirror.ts';

const photos = [0, 1, 2].map((index) => {
  const png = demoHeadshotPng(index);
  return { png, photoHash: hash('sha256', png) };
});

test('photos of the sender come and go with its drivers, and others stay', async () => {
  const folder = tempFolder();
  const dir = join(folder, 'headshots');
  mkdirSync(dir);
  const [red, green, blue] = photos as [(typeof photos)[0], (typeof photos)[0], (typeof photos)[0]];
  // Lies in the folder before the mirror opens, so it must outlive every sync.
  writeFileSync(join(dir, `9-${red.photoHash}.png`), red.png);
  const indexFile = join(folder, 'index.json');
  // Whatever the file says, only photos in the folder may be deleted.
  writeFileSync(indexFile, JSON.stringify({ '09': `09-${red.photoHash}.png`, 9: '../index.json' }));
  const asked: string[] = [];
  const lines: string[] = [];
  const mirror = await openHeadshotMirror({
    dir,
    indexFile,
    log: { warn: (line) => void lines.push(line) },
    urlFor: (custId, photoHash) => `${custId}-${photoHash}`,
    async fetchImpl(url) {
      asked.push(String(url));
      // An unknown hash gets the red photo, so driver 10 receives bytes that don't match.
      const found = photos.find(({ photoHash }) => String(url).endsWith(photoHash));
      return new Response(new Uint8Array((found ?? red).png));
    },
  });
  onTestFinished(mirror.stop);
  const drivers = Object.fromEntries(
    [1, 2, 3, 4, 5, 6].map((custId) => [custId, { photoHash: green.photoHash }]),
  );
  mirror.sync({ ...drivers, 9: { photoHash: red.photoHash }, 10: { photoHash: 'f'.repeat(64) } });
  // The repeated list must not ask twice for what is already on its way.
  mirror.sync({ ...drivers, 9: { photoHash: red.photoHash }, 10: { photoHash: 'f'.repeat(64) } });
  await mirror.whenIdle();
  // Drivers 1 to 6 and 10, once each. Driver 9 has a photo already, and the failed one isn't tried
  // again within the minute.
  expect(asked).toHaveLength(7);
  expect(lines).toEqual(['[datalink] headshot 10 did not match its hash; discarded']);
  expect(mirror.has(6, green.photoHash)).toBe(true);

  mirror.sync({ 1: { photoHash: blue.photoHash } });
  await mirror.whenIdle();
  // Drivers 2 to 6 are gone and driver 1 has a new photo, so all the green files are deleted.
  const left = [`1-${blue.photoHash}.png`, `9-${red.photoHash}.png`];
  expect(readdirSync(dir)).toEqual(left);
  // Driver 9 is absent, as neither the false entries nor the file in the folder make it the
  // mirror's own.
  expect(JSON.parse(readFileSync(indexFile, 'utf8'))).toEqual({ 1: left[0] });
});

test('made-up drivers get portraits, unless there is no place for them', () => {
  const folder = tempFolder();
  // Portraits go by the order of the numbers: 8 gets the first and 7 the second, though 7 had no
  // profile.
  const shown = writeDemoHeadshots({ 8: { team: 'A' } }, [8, 7], folder);
  expect(shown).toEqual({
    8: { team: 'A', photoHash: photos[0]?.photoHash },
    7: { photoHash: photos[1]?.photoHash },
  });
  expect(readdirSync(folder)).toHaveLength(2);
  const file = join(folder, 'file');
  // A file where the folder should be makes writing fail; the very same profiles must then come
  // back, without hashes of photos that don't exist.
  writeFileSync(file, '');
  const profiles = { 8: {} };
  expect(writeDemoHeadshots(profiles, [8], file)).toBe(profiles);
});
