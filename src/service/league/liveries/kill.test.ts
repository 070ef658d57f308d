/*
 * Runs the livery sync in a process of its own, ends it abruptly while it syncs and restores, and
 * checks that a later process can still bring the car's folder back to its first state. The
 * programs are module texts built on the shared `life`, and each gets the temporary folder as its
 * last argument. Successive lives therefore share only what lies on disk: the paints with their
 * backups, the state file and the banners.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { runAndKill } from '../../../../tests/lib/runAndKill.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';

/**
 * Even, so that the last kill is followed by a restore and its check.
 */
const KILLS = 6;
/**
 * An absolute URL, so the import doesn't depend on where the text is run from; JSON.stringify
 * supplies the quotes.
 */
const moduleUrl = (name: string) => JSON.stringify(new URL(name, import.meta.url).href);

/** One life of the service, with a league of six drivers. */
const life = `
import { createLiverySync } from ${moduleUrl('./createLiverySync.ts')};
import { createMockLiveries } from ${moduleUrl('./mockLiveries.ts')};
import { runPaintJob } from ${moduleUrl('./paintJob.ts')};
const folder = process.argv.at(-1);
let approved = 3;
const league = () => createMockLiveries(() => 'gt3', { approved });
let enabled = true;
const nothing = () => {};
const liveries = createLiverySync({
  enabled: () => enabled,
  setEnabled: async (on) => { enabled = on; },
  stateFile: folder + '/profile/livery-sync.json',
  bannerFolder: folder + '/profile/banners',
  log: { info: nothing, warn: (...line) => console.error(...line) },
  onStatus: nothing,
  paints: () => ({ dir: folder + '/paint', block: null }),
  isSignedIn: () => true,
  processNames: async () => [],
  listLeagues: async () => [{ leagueId: 'mock-league', name: 'Mock League' }],
  call: (request) => league().call(request),
  source: { fetchBytes: (url) => league().fetchBytes(url), run: async (job) => runPaintJob(job) },
  broadcastLeagueId: () => null,
  overlayBanners: () => true,
  onBannersChanged: nothing, reloadTextures: () => true, noteOutcome: nothing, noteSynced: nothing,
});`;
/**
 * `approved` runs 2, 3, 4, 5, 1 and round again, so the league's answer differs from round to
 * round. Restoring switches the sync off, which is why `enabled` is set anew each time.
 */
const forever = `${life}
// A round takes about as long.
setTimeout(() => process.stdout.write('0\\n'), Math.random() * 1000);
for (let times = 1; ; times++) {
  enabled = true;
  approved = 1 + (times % 5);
  await liveries.syncNow('test');
  await liveries.restore('gt3');
}`;
/**
 * Prints 1 when the restore succeeded; the interval then keeps the process alive until it is
 * killed.
 */
const restoreOnce = `${life}
const { ok } = await liveries.restore('gt3');
process.stdout.write(Number(ok) + '\\n');
setInterval(nothing, 1000);`;

test('a service killed at any moment can still give back every file of the operator', {
  timeout: 60_000,
}, async () => {
  const folder = tempFolder();
  const car = join(folder, 'paint', 'gt3');
  mkdirSync(car, { recursive: true });
  // His own paints, one that he uses for several drivers, and files that are no paints.
  const names = ['car_100000.tga', 'car_100001.tga', 'car_num_100002.tga', 'car_spec_100004.mip'];
  for (const name of [...names, 'notes.txt', 'car_7.tga']) writeFileSync(join(car, name), `own ${name}`);
  // The same bytes as car_100000.tga: equal content must come back under both names.
  writeFileSync(join(car, 'car_100003.tga'), 'own car_100000.tga');
  const filesOfCar = () =>
    Object.fromEntries(readdirSync(car).map((name) => [name, readFileSync(join(car, name), 'latin1')]));
  // Read as latin1, each byte becomes one character, so comparing the texts compares the bytes.
  const before = filesOfCar();

  for (let kill = 1; kill <= KILLS; kill++) {
    await runAndKill(forever, folder);
    // After an odd kill the next life starts on what the last one left, so each restore faces two
    // interrupted lives.
    if (kill % 2 !== 0) continue;
    expect(await runAndKill(restoreOnce, folder)).toBe(1);
    expect(filesOfCar()).toEqual(before);
  }
});
