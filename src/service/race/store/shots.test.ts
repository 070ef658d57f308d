/*
 * Follows a race picture through three steps, each tested by itself: the moments that
 * detectShotMoments reports, the file that SimShotImporter picks and saves, and what encodeShot
 * makes of its bytes. The detector runs second by second, each returned state going into the next
 * step. The importer works on a real temporary folder with file times set by hand, a library that
 * checks the revision, and a clock that moves only when the importer sleeps.
 */
import { mkdirSync, truncateSync, utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { encodeShot } from './encodeShot.ts';
import { detectShotMoments, firstShotMoments } from './shotMoments.ts';
import { type SaveShot, SimShotImporter } from './simShotImporter.ts';

const finish = { status: 'finished', lapsDown: 0, gapToWinnerSec: 0, intervalSec: null } as const;
const home = simCar(0, { finish: { ...finish, classIntervalSec: null, source: '' } });
const race: SimState = { ...emptySimState(), subSessionId: 7, sessionKind: 'race', cars: [simCar(0)] };

/** Gives the moments as "moment@second". */
function watch() {
  let state = firstShotMoments;
  let sessionTime = 0;
  return (seconds: number, patch: Partial<SimState>) => {
    const found: string[] = [];
    // The end is fixed when the loop starts and sessionTime outlives the call, so runs join
    // without a gap: from second 25, run(3) covers 25, 26 and 27, and the next run begins at 28.
    for (const end = sessionTime + seconds; sessionTime < end; sessionTime++) {
      const step = detectShotMoments(state, { ...race, ...patch, sessionTime });
      state = step.state;
      found.push(...step.moments.map((moment) => `${moment}@${sessionTime}`));
    }
    return found;
  };
}

test('each moment of a race is taken once, the winner when he is in the picture', () => {
  const run = watch();
  expect(run(5, { startLight: 'none' })).toEqual([]);
  expect(run(5, { startLight: 'ready' }).concat(run(5, { startLight: 'set' }))).toEqual(['grid@5']);
  expect(run(5, { startLight: 'none' }).concat(run(5, { startLight: 'set' }))).toEqual([]);
  const flagged: Partial<SimState> = { flag: 'checkered', cars: [home] };
  expect(run(3, { ...flagged, focusedCarIdx: 4 })).toEqual(['chequered@25']);
  // The winner has been known since 25, so the two seconds after the flag are over, and he is
  // taken in the first second with the camera on him.
  expect(run(20, { ...flagged, focusedCarIdx: 0 })).toEqual(['winner@28']);

  const other = watch();
  other(5, {});
  // The camera stays on another car until the wait of eight seconds runs out: 5 + 8 = 13.
  expect(other(20, { ...flagged, focusedCarIdx: 4 })).toEqual(['chequered@5', 'winner@13']);

  const followed = watch();
  followed(5, {});
  expect(followed(20, { ...flagged, focusedCarIdx: 0 })).toEqual(['chequered@5', 'winner@7']);
});

test('a moment that had passed when the session was first seen is not taken', () => {
  const run = watch();
  const past: Partial<SimState> = { startLight: 'go', flag: 'checkered', cars: [home] };
  // The first step of a new session marks all three moments as done but reports none, so what
  // follows finds nothing left to take.
  expect(run(20, past).concat(run(5, { startLight: 'set' }), run(5, past))).toEqual([]);
});

/**
 * Local time, with months counted from 0, so 4 is May. Pictures are named in local time too, so
 * the expected name holds in any time zone.
 */
const requestedAt = new Date(2026, 4, 2, 13, 4, 5).getTime();

function importer() {
  const folder = tempFolder();
  const saves: SaveShot[] = [];
  let revision = 0;
  let conflicts = 0;
  let now = requestedAt;
  const shots = new SimShotImporter({
    store: {
      get: () => ({ ok: true, state: { revision } }),
      apply(action) {
        if (conflicts > 0) {
          conflicts -= 1;
          revision += 1;
          return { ok: false, error: 'revision_conflict' };
        }
        expect(action.expectedRevision).toBe(revision);
        saves.push(action);
        return { ok: true, itemId: 'media-1' };
      },
    },
    screenshotsDir: () => folder,
    encode: async (bytes, extension) => `${extension}:${Buffer.from(bytes)}`,
    log: { info: () => {}, warn: () => {} },
    now: () => now,
    // With the defaults of 8000 ms and a poll every 400 ms, a search that finds nothing ends after
    // 20 sleeps.
    sleep: async (ms) => {
      now += ms;
    },
  });
  const put = (name: string, secondsLater: number) => {
    const path = join(folder, name);
    // The name is the content as well, so the saved dataUrl tells which file was read.
    writeFileSync(path, name);
    utimesSync(path, requestedAt / 1000 + secondsLater, requestedAt / 1000 + secondsLater);
    return path;
  };
  const collide = (times: number) => {
    conflicts = times;
  };
  return { folder, shots, saves, put, collide };
}

test('the newest fitting picture is filed once, with its name and time', async () => {
  const { folder, shots, saves, put } = importer();
  const missing = { ok: false, error: 'shot_not_found' };
  put('old.png', -3);
  put('notes.txt', 0);
  mkdirSync(join(folder, 'folder.png'));
  // The limit is 64 * 1024 * 1024 = 67,108,864 bytes. Resizing changes the file time, so it is set
  // again below; at +5 seconds only the size keeps this file from being chosen.
  truncateSync(put('huge.bmp', 1), 70_000_000);
  utimesSync(join(folder, 'huge.bmp'), requestedAt / 1000, requestedAt / 1000 + 5);
  expect(await shots.awaitShot({ requestedAt })).toEqual(missing);
  // Both lie within the 2000 ms allowed before the request, unlike old.png at -3 seconds. The
  // newer one goes first.
  put('earlier.jpg', -1.7);
  put('Shot.PNG', -1.5);
  expect(await shots.awaitShot({ requestedAt, moment: 'winner' })).toEqual({ ok: true, itemId: 'media-1' });
  expect(saves).toEqual([
    {
      type: 'save',
      expectedRevision: 0,
      name: 'Winner shot 2026-05-02 13:04:05',
      tags: ['sim shot', 'winner'],
      dataUrl: '.png:Shot.PNG',
      origin: 'simShot',
      capturedAt: new Date(requestedAt).toISOString(),
    },
  ]);
  await shots.awaitShot({ requestedAt });
  expect(saves[1]).toMatchObject({ name: 'Sim shot 2026-05-02 13:04:05', dataUrl: '.jpg:earlier.jpg' });
  expect(await shots.awaitShot({ requestedAt })).toEqual(missing);
});

test('two shots at once become two pictures', async () => {
  const { shots, saves, put } = importer();
  put('flag.png', 0.5);
  put('winner.png', 0.6);
  // Both searches may settle on winner.png. The later one then finds it taken, gets null and polls
  // again, which leads it to flag.png. Which moment gets which file is open, hence the sorting.
  await Promise.all(
    (['chequered', 'winner'] as const).map((moment) => shots.awaitShot({ requestedAt, moment })),
  );
  expect(saves.map(({ dataUrl }) => dataUrl).sort()).toEqual(['.png:flag.png', '.png:winner.png']);
});

test('a change of the library in between is met with one more attempt', async () => {
  const { shots, saves, collide } = importer();
  collide(1);
  expect(await shots.importSample('grid')).toMatchObject({ ok: true });
  expect(saves[0]?.dataUrl).toMatch(/^data:image\/webp;base64,UklGR/);
  collide(2);
  expect(await shots.importSample()).toEqual({ ok: false, error: 'revision_conflict' });
});

/** Blue above red, with rows that need padding. */
function bitmap(width: number, height: number): Uint8Array {
  // BMP rows are filled up to a multiple of four bytes: 101 pixels take 303 bytes, so 304.
  const rowBytes = Math.ceil((width * 3) / 4) * 4;
  const bytes = Buffer.alloc(54 + rowBytes * height);
  bytes.write('BM');
  bytes.writeUInt32LE(54, 10);
  bytes.writeInt32LE(width, 18);
  bytes.writeInt32LE(height, 22);
  bytes.writeUInt16LE(24, 28);
  for (let y = 0; y < height; y++) {
    // A positive height means rows stored from the bottom up, with each pixel as blue, green, red.
    // The first half of the rows is therefore the lower half of the picture, and offset 2 makes it
    // red.
    for (let x = 0; x < width; x++) bytes[54 + y * rowBytes + x * 3 + (y < height / 2 ? 2 : 0)] = 255;
  }
  return bytes;
}

test('any picture of the simulator becomes small enough for the library', async () => {
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const;
  const create = { width: 1280, height: 720, channels: 3, background: 'white', noise } as const;
  const large = await encodeShot(await sharp({ create }).png().toBuffer(), '.png');
  expect(Buffer.from(large?.split(',')[1] ?? '', 'base64').length).toBeLessThanOrEqual(262_144);

  const small = await encodeShot(bitmap(101, 40), '.bmp');
  const { data, info } = await sharp(Buffer.from(small?.split(',')[1] ?? '', 'base64'))
    .raw()
    .toBuffer({ resolveWithObject: true });
  const pixel = (y: number) => [...data.subarray((y * info.width + 50) * 3, (y * info.width + 50) * 3 + 3)];
  expect([info.width, info.height]).toEqual([101, 40]);
  expect(pixel(5)[2]).toBeGreaterThan(200);
  expect(pixel(35)[0]).toBeGreaterThan(200);

  // The whole bitmap has 54 + 304 * 40 = 12,214 bytes. Cut at 2000, its header still promises 40
  // rows, and the result must be null, not part of a picture.
  expect(await encodeShot(bitmap(101, 40).subarray(0, 2000), '.bmp')).toBeNull();
  expect(await encodeShot(Buffer.from('no picture'), '.png')).toBeNull();
});
