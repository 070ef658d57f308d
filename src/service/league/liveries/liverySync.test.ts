import { hash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { decodeTga } from '../images/tga.ts';
import { createLiverySync, type LiverySyncOptions } from './createLiverySync.ts';
import type { LiveryReply, LiveryRequest } from './leagueLiveries.ts';
import { createMockLiveries } from './mockLiveries.ts';
import { runPaintJob } from './paintJob.ts';
import { SETTLE_MS } from './watchSession.ts';

// Runs after a failed test too, so fake timers never leak into the next one.
afterEach(() => void vi.useRealTimers());

type Body = Record<string, never> & { cars: Body[]; drivers: Body[] };

/** A league with one car of six drivers; `change` alters what it answers. */
function openLiveries(
  options: Partial<LiverySyncOptions> = {},
  change: (body: Body, request: LiveryRequest) => void = () => {},
) {
  // Everything lies below one root, so a test can look there for files that went astray.
  const root = tempFolder();
  const car = join(root, 'paint', 'gt3');
  mkdirSync(car, { recursive: true });
  let enabled = true;
  const league = createMockLiveries(() => 'gt3');
  /** Files of the league that aren't made up by it. */
  const files: Record<string, Uint8Array> = {};
  // Changes the answer in place after the league has made it; failed replies pass untouched.
  const call = vi.fn(async (request: LiveryRequest): Promise<LiveryReply> => {
    const reply = await league.call(request);
    if (reply.ok) change(reply.body as Body, request);
    return reply;
  });
  // An entry in `files` wins over the league's own file of that url. Deleting it brings the
  // league's file back, which is how tests mend a broken download.
  const fetchBytes = vi.fn(async (url: string) => files[url] ?? league.fetchBytes(url));
  const log = { info: vi.fn(), warn: vi.fn() };
  const noteOutcome = vi.fn();
  // `options` are spread last, so a test can replace any of these.
  const liveries = createLiverySync({
    enabled: () => enabled,
    async setEnabled(on) {
      enabled = on;
    },
    stateFile: join(root, 'livery-sync.json'),
    bannerFolder: join(root, 'banners'),
    onStatus() {},
    paints: () => ({ dir: join(root, 'paint'), block: null }),
    isSignedIn: () => true,
    // A list that names no other paint program lets the sync go on; null would block it.
    processNames: async () => ['explorer.exe'],
    listLeagues: async () => [{ leagueId: 'mock-league', name: 'Mock League' }],
    source: { fetchBytes, run: async (job) => runPaintJob(job) },
    broadcastLeagueId: () => null,
    overlayBanners: () => false,
    onBannersChanged() {},
    reloadTextures: () => false,
    noteSynced() {},
    call,
    log,
    noteOutcome,
    ...options,
  });
  const own = (name: string, text = `own ${name}`) => writeFileSync(join(car, name), text);
  // Names and contents together, so one comparison finds missing, additional and changed files.
  const folder = () => Object.fromEntries(readdirSync(car).map((name) => [name, read(name)]));
  const read = (name: string) => readFileSync(join(car, name), 'latin1');
  return { liveries, root, car, call, fetchBytes, files, log, noteOutcome, own, folder, read };
}

const paintsOf = (custIds: readonly number[]) => custIds.map((custId) => `car_${custId}.tga`);
/**
 * In the order in which the folder lists them, since tests compare the names as a list.
 */
const everybody = paintsOf([100_000, 100_001, 100_002, 100_003, 100_004, 100_005]);

test('each driver gets his paint with the banner on it, and only what changed is fetched again', async () => {
  const { liveries, car, own, folder, fetchBytes } = openLiveries();
  own('car_num_100000.tga');
  const { status } = await liveries.syncNow('button');
  // All six drivers get a file. The operator's car_num file of the first driver would stand beside
  // the new car_ file, so it is backed up and removed.
  expect(status.cars).toMatchObject([{ written: 6, removed: 1, backedUp: 1, backupCount: 1, problem: null }]);
  expect(Object.keys(folder())).toEqual(everybody);
  const { pixels, width } = decodeTga(readFileSync(join(car, 'car_100001.tga')));
  // The first pixel of row y, without its fourth byte. Each pixel takes 4 bytes, so row 40 begins
  // at 40 * width * 4.
  const at = (y: number) => [...pixels.subarray(y * width * 4, y * width * 4 + 3)];
  expect([at(0), at(40)]).toEqual([
    [80, 60, 160],
    [230, 30, 30],
  ]);

  fetchBytes.mockClear();
  // As programs do that copy the folder elsewhere.
  for (const name of everybody) utimesSync(join(car, name), 1_700_000_000, 1_700_000_000);
  // Only the times differ now, not the contents, and that alone must not count as a change.
  await liveries.syncNow('button');
  expect(fetchBytes).not.toHaveBeenCalled();
  rmSync(join(car, 'car_100001.tga'));
  await liveries.syncNow('button');
  // The banner is part of the painted file, so making that one file again needs both. Sorted,
  // because the order of the fetches doesn't matter.
  expect(fetchBytes.mock.calls.flat().sort()).toEqual(['mock:banner', 'mock:paint:100001']);
  expect(Object.keys(folder())).toEqual(everybody);
});

test('the operator gets his files back, also those that equal the league’s, and stays without the league’s', async () => {
  const shine = Buffer.from('a map that whole teams share');
  // The real digest of the bytes, because a file that doesn't match its hash is turned down.
  const spec = { specUrl: 'shine', specHash: hash('sha256', shine), specFormat: 'mip' };
  const { liveries, files, own, folder } = openLiveries({}, ({ drivers }, { action }) => {
    // Only the manifest carries paints. For a driver without one the assignment goes to a
    // throwaway object.
    if (action === 'packManifest') for (const { paint } of drivers) Object.assign(paint ?? {}, spec);
  });
  files.shine = shine;
  // By content these can't be told from the league's files, so only the service's records can show
  // that they were his.
  for (const custId of [100_000, 100_001, 100_002]) own(`car_spec_${custId}.mip`, String(shine));
  own('car_100000.tga');
  const before = folder();
  await liveries.syncNow('button');
  // He paints on while the league's paint is there.
  own('car_100000.tga', 'a later one');
  // Unlike car_100000.tga, this name had no file of his before the first sync.
  own('car_100001.tga', 'a new one');
  await liveries.syncNow('button');
  expect(await liveries.restore('gt3')).toMatchObject({ ok: true, status: { enabled: false, block: 'off' } });
  // For car_100000.tga his first file returns, not 'a later one'; for car_100001.tga 'a new one'
  // is the first that he had.
  const restored = { ...before, 'car_100001.tga': 'a new one' };
  expect(folder()).toEqual(restored);
  // Restoring has switched the sync off, so this run succeeds without writing a paint.
  expect(await liveries.syncNow('button')).toMatchObject({ ok: true });
  expect(folder()).toEqual(restored);

  // The later one still lies in the backups, but it isn't what was there last.
  await liveries.setEnabled(true);
  // Switching on starts a run that setEnabled doesn't wait for.
  await liveries.whenIdle();
  expect(folder()).not.toEqual(restored);
  await liveries.restore('gt3');
  expect(folder()).toEqual(restored);
});

test('without its own records the service still knows its paints from the operator’s', async () => {
  const { liveries, root, car, own, folder } = openLiveries();
  own('car_100000.tga');
  const before = folder();
  await liveries.syncNow('button');
  // Stands for a state file that is lost, while paints and backups remain.
  writeFileSync(join(root, 'livery-sync.json'), '{ damaged');
  // A second service on the first one's folders. Its own temporary root stays unused, so the
  // checks below go on using the first `folder`.
  const second = openLiveries({
    stateFile: join(root, 'livery-sync.json'),
    paints: () => ({ dir: join(root, 'paint'), block: null }),
  });
  expect((await second.liveries.getStatus()).cars).toMatchObject([{ carPath: 'gt3', backupCount: 1 }]);
  const { status } = await second.liveries.syncNow('button');
  // backedUp is 0: the league's paints on disk are recognised and not saved as the operator's. If
  // they were, a restore would bring them back as his.
  expect(status.cars).toMatchObject([{ written: 6, backedUp: 0, backupCount: 1 }]);
  await second.liveries.restore('gt3');
  expect(folder()).toEqual(before);

  // A list of our paints that can't be read is no empty one, and keeps nobody from his own files.
  await second.liveries.setEnabled(true);
  await second.liveries.whenIdle();
  // This list tells which files in the car's folder the service wrote. Without it the next sync
  // can't know whose they are, so it must stop instead of guessing.
  writeFileSync(join(root, 'paint-qor-backup', '_written', 'gt3.json'), '{ damaged');
  rmSync(join(car, 'car_100001.tga'));
  const { status: failed } = await second.liveries.syncNow('button');
  expect(failed.cars).toMatchObject([{ problem: 'SYNC_FAILED', backupCount: 1 }]);
  // Restoring has to work even though the sync has just failed on the same list.
  expect(await second.liveries.restore('gt3')).toMatchObject({ ok: true });
  expect(folder()).toEqual(before);
});

test('a broken paint makes way for the league’s basic one, and is tried again', async () => {
  const { liveries, files, read } = openLiveries();
  // Neither an image nor a match for the hash in the manifest.
  files['mock:paint:100001'] = Buffer.from('cut short');
  const { status } = await liveries.syncNow('button');
  // Still 6: the driver with the broken paint gets a file as well.
  expect(status.cars[0]).toMatchObject({ problem: 'PAINT_UNUSABLE', written: 6 });
  expect(status.cars[0]?.warnings).toEqual([
    'Mock Driver 2: the approved paint could not be used, so the no-paint rule applies.',
  ]);
  // The same bytes as the file of 100005, to whom the no-paint rule applies as well.
  expect(read('car_100001.tga')).toBe(read('car_100005.tga'));
  delete files['mock:paint:100001'];
  // Only the file that had to make do is written again; the other five are left alone.
  expect((await liveries.syncNow('button')).status.cars[0]).toMatchObject({ problem: null, written: 1 });
});

test('a banner that can’t be had leaves the paints without one until the next time', async () => {
  const { liveries, files, read } = openLiveries();
  // The bytes don't match the banner's hash, so they must not get onto a paint.
  files['mock:banner'] = Buffer.from('another file');
  expect((await liveries.syncNow('button')).status.cars[0]).toMatchObject({
    problem: 'BANNER_FAILED',
    written: 6,
  });
  const bare = read('car_100000.tga');
  delete files['mock:banner'];
  // The paints themselves haven't changed, but each file lacks the banner, so all six are made
  // again.
  expect((await liveries.syncNow('button')).status.cars[0]).toMatchObject({ problem: null, written: 6 });
  expect(read('car_100000.tga')).not.toBe(bare);
});

test('the paints of a driver who left the league go, but for one that he has changed himself', async () => {
  let left: number[] = [];
  const { liveries, own, folder } = openLiveries({}, (body, { action }) => {
    // Applied to both kinds of answer, so the list of cars and the manifest agree on who is left.
    body.drivers = body.drivers.filter(({ custId }) => !left.includes(Number(custId))) as never;
    // The hash turns into '100004,100005' once the two have left. Without a new one the car would
    // look unchanged.
    if (action === 'syncCars') Object.assign(body.cars[0] as object, { stateHash: String(left) });
  });
  await liveries.syncNow('button');
  // Replaces the league's file with one of his own before that driver leaves.
  own('car_100005.tga');
  left = [100_004, 100_005];
  // Only 100004's file goes. That of 100005 no longer matches what the service wrote, so it counts
  // as the operator's.
  expect((await liveries.syncNow('button')).status.cars[0]).toMatchObject({ removed: 1 });
  expect(Object.keys(folder())).toEqual(everybody.filter((name) => !name.includes('100004')));
});

/**
 * Without `refused`, so the league counts as one that should have answered.
 */
const refusing = (code: string) => async () => ({ ok: false as const, code });
// After the name and the options come the expected block, the error in the status and the outcome
// that is noted for usage.
test.each<[string, Partial<LiverySyncOptions>, string, string | null, string | null]>([
  ['nobody is signed in', { isSignedIn: () => false }, 'notSignedIn', null, null],
  [
    'the race is made up',
    { paints: () => ({ dir: '/', block: 'mockNoPaintDir' }) },
    'mockNoPaintDir',
    null,
    null,
  ],
  ['there is no folder', { paints: () => ({ dir: null, block: null }) }, 'noIracingFolder', null, null],
  [
    'another program paints',
    { processNames: async () => ['Trading Paints.exe'] },
    'tradingPaints',
    null,
    null,
  ],
  [
    'the programs can’t be listed',
    { processNames: async () => null },
    'tradingPaints',
    'TP_CHECK_FAILED',
    null,
  ],
  ['leagues can’t be read', { listLeagues: async () => null }, 'offline', 'LEAGUES_UNAVAILABLE', 'network'],
  ['no league answers', { call: refusing('OFFLINE') }, 'offline', 'OFFLINE', 'network'],
  ['every league fails', { call: refusing('500') }, 'error', '500', 'network'],
])('nothing is written when %s, and the status says so', async (_name, options, block, error, outcome) => {
  const { liveries, own, folder, noteOutcome } = openLiveries(options);
  own('car_100000.tga');
  // Where the status has no error of its own, the result names the block instead. lastSyncAt stays
  // null, since nothing was synced.
  expect(await liveries.syncNow('button')).toMatchObject({
    ...{ ok: false, error: error ?? block, status: { block, error, lastSyncAt: null } },
  });
  expect(Object.keys(folder())).toEqual(['car_100000.tga']);
  // Only trouble in reaching the leagues is noted as an outcome; being blocked for another reason
  // isn't.
  expect(noteOutcome.mock.calls.flat()).toEqual(outcome ? [outcome] : []);
});

test('of several leagues with the same car the one on air paints it, and a path never leads out of the folder', async () => {
  // None of the leagues in the list, so at first neither of the two is on air.
  let onAir = 'third';
  const leagues = ['mock-league', 'second'].map((leagueId) => ({ leagueId, name: leagueId }));
  const league = createMockLiveries(() => 'gt3');
  const { liveries, folder, root } = openLiveries({
    listLeagues: async () => leagues,
    broadcastLeagueId: () => onAir,
    async call(request) {
      // The made-up league is asked under its own id each time, so both leagues offer the very
      // same car.
      const reply = await league.call({ ...request, leagueId: 'mock-league' });
      const { cars = [] } = reply.ok ? (reply.body as Body) : {};
      const [car] = cars;
      // Paths that lead out of the folder or that Windows doesn't take as an ordinary folder name.
      // Their cars must vanish without a trace in the status.
      if (car) cars.push(...['../gt3', 'gt3.', 'nul'].map((carPath) => ({ ...car, carPath }) as never));
      return reply;
    },
  });
  const { status } = await liveries.syncNow('button');
  // Two leagues offer the car and none is on air, so nobody paints it.
  expect(status.cars).toMatchObject([{ carPath: 'gt3', problem: 'otherLeague', written: 0 }]);
  expect(folder()).toEqual({});
  onAir = 'second';
  expect((await liveries.syncNow('button')).status.cars).toMatchObject([{ leagueId: 'second', written: 6 }]);
  // A path '../gt3' that got through would show here as a folder gt3 beside paint.
  expect(readdirSync(root).sort()).toEqual(['livery-sync.json', 'paint', 'paint-qor-backup']);
});

// The first run lets one league paint; in the second that league is silent and only the other
// still offers the car.
test('while a league doesn’t answer, no other takes over the cars that it has painted', async () => {
  const leagues = ['mock-league', 'second'].map((leagueId) => ({ leagueId, name: leagueId }));
  const league = createMockLiveries(() => 'gt3');
  let silent = 'second';
  const { liveries } = openLiveries({
    listLeagues: async () => leagues,
    broadcastLeagueId: () => 'mock-league',
    call: async (request) =>
      request.leagueId === silent
        ? { ok: false, code: 'OFFLINE' }
        : league.call({ ...request, leagueId: 'mock-league' }),
  });
  const painted = async () => (await liveries.syncNow('button')).status.cars;
  expect(await painted()).toMatchObject([{ leagueId: 'mock-league', written: 6 }]);
  silent = 'mock-league';
  // 'second' is now the only one to offer the car, which would normally be enough. It is turned
  // down because the league whose paints lie there is silent.
  expect(await painted()).toMatchObject([{ problem: 'otherLeague', written: 0 }]);
});

test('paints wait until the session has loaded; who joins later gets his at once', async () => {
  // Only timeouts are faked; the file work goes on in real time, which is why whenIdle is awaited
  // after each jump.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { liveries, car, folder, log } = openLiveries();
  const tick = (custIds: number[]) =>
    liveries.onSimTick({
      connected: true,
      sessionKey: '7',
      cars: custIds.map((custId) => ({ custId, carPath: 'gt3' })),
    });
  tick([100_000]);
  // Even the button has to wait while the session is loading.
  expect(await liveries.syncNow('button')).toMatchObject({ ok: false, error: 'sessionLoading' });
  vi.advanceTimersByTime(SETTLE_MS);
  await liveries.whenIdle();
  // Only one driver is on track so far, but the run paints the whole roster.
  expect(Object.keys(folder())).toEqual(everybody);

  const syncs = () => log.info.mock.calls.filter(([line]) => line === '[liveries] sync done').length;
  tick([100_000, 100_001]);
  vi.advanceTimersByTime(SETTLE_MS);
  await liveries.whenIdle();
  // 100001 has joined, but his files are as the last sync left them, so no run is needed.
  expect(syncs()).toBe(1);
  // Now the next one to join lacks his file, which calls for a second run.
  rmSync(join(car, 'car_100002.tga'));
  tick([100_000, 100_001, 100_002]);
  vi.advanceTimersByTime(SETTLE_MS);
  await liveries.whenIdle();
  expect([syncs(), Object.keys(folder())]).toEqual([2, everybody]);
});

test('many requests during a run make one more', async () => {
  // Left open on purpose: the first run hangs on the list of programs until the test resolves it.
  const listing = Promise.withResolvers<string[]>();
  const processNames = vi.fn(() => listing.promise);
  const { liveries } = openLiveries({ processNames });
  const running = liveries.syncNow('start');
  // The requests must come when the run is already under way, otherwise they could join its start.
  await vi.waitFor(() => expect(processNames).toHaveBeenCalled());
  const requests = ['button', 'button', 'button'].map(liveries.syncNow);
  listing.resolve([]);
  await Promise.all([running, ...requests]);
  // One call for the first run and one for the single run that answers all three requests.
  expect(processNames).toHaveBeenCalledTimes(2);
});

test('pictures of cars find the banner of the league’s drivers, also while the paints are left alone', async () => {
  const onBannersChanged = vi.fn();
  let isShared = true;
  const { liveries, root, folder } = openLiveries(
    { overlayBanners: () => true, onBannersChanged },
    (body) => {
      // The league still answers but manages no car any more, which is a withdrawal and not a
      // failure.
      if (!isShared) body.cars = [];
    },
  );
  await liveries.setEnabled(false);
  await liveries.syncNow('button');
  // Switched off, the sync writes no paints but still fetches the banner for the pictures.
  expect(folder()).toEqual({});
  expect(onBannersChanged).toHaveBeenCalledTimes(1);
  const found = await liveries.overlayBanner({ carPath: 'gt3', custId: 100_000 });
  // The result is either a reason as text or the file with its hash. An empty file name would make
  // the read below fail.
  const { file = '', hash: bannerHash } = typeof found === 'string' ? {} : found;
  expect(hash('sha256', readFileSync(file))).toBe(bannerHash);
  // The roster decides first for a managed car; for a car that no league manages the answer is
  // 'no-banner', whoever drives it.
  expect(await liveries.overlayBanner({ carPath: 'gt3', custId: 5 })).toBe('not-on-roster');
  expect(await liveries.overlayBanner({ carPath: 'gt4', custId: 100_000 })).toBe('no-banner');

  // On or off: what the league withdraws isn't kept.
  for (const on of [false, true]) {
    isShared = true;
    await liveries.setEnabled(on);
    await liveries.syncNow('button');
    expect(readdirSync(join(root, 'banners'))).toHaveLength(1);
    isShared = false;
    await liveries.syncNow('button');
    expect(readdirSync(join(root, 'banners'))).toEqual([]);
    expect(await liveries.overlayBanner({ carPath: 'gt3', custId: 100_000 })).toBe('no-banner');
  }
  // The state file must not keep the names of the league's drivers.
  expect(readFileSync(join(root, 'livery-sync.json'), 'utf8')).not.toContain('Mock Driver');
});
