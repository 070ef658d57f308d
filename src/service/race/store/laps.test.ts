/*
 * Drives the lap recorder and its log together against real files in temporary folders, with a
 * clock that moves only when a test moves it. Most recorder tests go through `start`, which turns
 * a lap number into a snapshot and feeds it to `onTick`; what was recorded is then read back
 * through `getSnapshotSince`. Reading the log is asynchronous, so a test has to wait for it before
 * it can expect rows. The last tests use the log alone, opening it again to see what the disk
 * holds.
 */
import { appendFileSync, mkdirSync, readFileSync, rmdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { MAX_LAP_ROWS } from '../steppers/constants.ts';
import { LAP_LOG_SLACK_ROWS } from './constants.ts';
import { LapLog } from './lapLog.ts';
import { LapRecorder } from './lapRecorder.ts';

const log = { warn: () => {} };
/**
 * What `drive(lap + 1)` should leave behind: `drive(4)` reports a last lap of 60.3 s, and so does
 * `row(3)`.
 */
const row = (lap: number, carIdx = 0) => ({ carIdx, lap, timeSec: 60 + lap / 10, sectors: [20, null] });

/** A service that follows a race from the given folder; each `drive` is a snapshot one second after the last. */
function start(folder: string, flatMax?: number) {
  let now = 0;
  const recorder = new LapRecorder(new LapLog(folder, log), () => now, flatMax ? { flatMax } : {});
  /** The car is on this lap; its last one took 60 s and a tenth for each lap before. */
  const drive = (lap: number, patch: Partial<SimState> = {}) => {
    now += 1000;
    const lastLapTimeSec = lap > 1 ? 60 + (lap - 1) / 10 : null;
    // The lap's time can come when the next one has its first sector.
    const cars = [simCar(0, { lap, lastLapTimeSec, sectorTimes: [21, null], lastLapSectors: [20, null] })];
    recorder.onTick({ ...emptySimState(), subSessionId: 7, sessionNum: 2, cars, ...patch });
  };
  // An empty list can also mean that the log is still being read, so wait for `isReady` first.
  const laps = () => recorder.getSnapshotSince(null)?.rows.map(({ lap }) => lap) ?? [];
  const isReady = () => expect.poll(() => recorder.getSnapshotSince(null)).not.toBeNull();
  return { recorder, drive, laps, isReady };
}

test('a restart in the middle of a race loses no lap, not even the one that ended meanwhile', async () => {
  const folder = tempFolder();
  const before = start(folder);
  // The first laps come in while the log is still being read.
  for (const lap of [1, 2, 3]) before.drive(lap);
  expect(before.recorder.getSnapshotSince(null)).toBeNull();
  await before.isReady();
  // The laps queued during the read have been replayed by now; this one goes straight to the
  // recorder.
  before.drive(4);
  before.drive(4);
  expect(before.laps()).toEqual([1, 2, 3]);
  await before.recorder.dispose();

  const after = start(folder);
  // The restored car stands on lap 4 with 60.3 s as its last time, so the 60.4 s seen on lap 5 is
  // new and counts as lap 4.
  for (const lap of [5, 5, 6]) after.drive(lap);
  await after.isReady();
  expect(after.recorder.getSnapshotSince(null)?.rows).toEqual([1, 2, 3, 4, 5].map((lap) => row(lap)));
  await after.recorder.dispose();
});

test('a lap that ends just before the session does is kept', async () => {
  const folder = tempFolder();
  let now = 0;
  const recorder = new LapRecorder(new LapLog(folder, log), () => now);
  const drive = (sessionNum: number, lap: number, lastLapTimeSec: number | null) =>
    recorder.onTick({
      ...emptySimState(),
      subSessionId: 7,
      sessionNum,
      cars: [simCar(0, { lap, lastLapTimeSec })],
    });
  drive(1, 1, null);
  await expect.poll(() => recorder.getSnapshotSince(null)).not.toBeNull();
  // Takes a fresh sample at 1000 ms, from which the next tick is only 100 ms away.
  now += 1000;
  drive(1, 1, null);
  now += 100;
  // Within `LAP_SAMPLE_MS` of the last sample a tick is merely remembered, and the finished lap
  // waits in it.
  drive(1, 2, 60);
  now += 100;
  // The change of session takes the remembered cars before the new log is opened, so the lap lands
  // in the file of session 1.
  drive(2, 1, null);
  await recorder.dispose();
  expect(readFileSync(join(folder, 'laps-7-1.ndjson'), 'utf8')).toContain('"lap":1');
});

test('replays and offline sessions leave no laps', async () => {
  const { recorder, drive, isReady, laps } = start(tempFolder());
  for (const lap of [1, 2]) drive(lap, { subSessionId: 0 });
  expect(recorder.getMeta()).toBeNull();
  drive(1);
  await isReady();
  // The car has moved on to lap 2, but a tick that isn't live returns before its cars are even
  // remembered.
  drive(2, { replay: { ...emptySimState().replay, state: 'playing' } });
  expect(laps()).toEqual([]);
});

test('a follower gets what is new, or everything when it is too far behind', async () => {
  const { recorder, drive, isReady } = start(tempFolder(), 2);
  const since = (seq: number) => {
    const { reset, rows } = recorder.getSnapshotSince(seq) ?? { reset: null, rows: [] };
    return [reset, rows.map(({ lap }) => lap)];
  };
  drive(1);
  await isReady();
  const { changeSeq = 0 } = recorder.getMeta() ?? {};
  // Four laps raise the number by four, while the ring of two holds only laps 3 and 4. A follower
  // at `changeSeq + 2` lacks just those; one at `changeSeq + 1` also lacks lap 2, which has left
  // the ring, and gets everything.
  for (const lap of [2, 3, 4, 5]) drive(lap);
  expect(recorder.getMeta()).toMatchObject({ changeSeq: changeSeq + 4, totalRows: 4 });
  expect(since(changeSeq + 4)).toEqual([false, []]);
  expect(since(changeSeq + 2)).toEqual([false, [3, 4]]);
  expect(since(changeSeq + 1)).toEqual([true, [1, 2, 3, 4]]);

  // The race is run again from nothing.
  for (const lap of [1, 2]) drive(lap, { eventEpoch: 1 });
  // The new race took a number of its own, so even the follower that had every lap is now behind
  // the ring and starts over.
  expect(since(changeSeq + 4)).toEqual([true, [1]]);
  await recorder.dispose();
});

test('what a crash left of the last line is cut off, and the next lap begins a new one', async () => {
  const folder = tempFolder();
  const path = join(folder, 'laps-7-2.ndjson');
  const first = new LapLog(folder, log);
  await first.open(7, 2);
  first.append([row(1), row(1, 4), row(2)]);
  await first.dispose();
  // Without a line break at its end, this piece would run into the next row and make that line
  // unreadable too.
  appendFileSync(path, '{"carIdx":0,"lap":3,"time');

  const second = new LapLog(folder, log);
  const [car, other] = await second.open(7, 2);
  expect([car?.laps.map(({ lap }) => lap), other?.carIdx]).toEqual([[1, 2], 4]);
  second.append([row(3)]);
  await second.dispose();
  expect(
    readFileSync(path, 'utf8')
      .trimEnd()
      .split('\n')
      .map((line) => JSON.parse(line)),
  ).toEqual([row(1), row(1, 4), row(2), row(3)]);
});

test('laps that could not be written follow with the next', async () => {
  const folder = tempFolder();
  const path = join(folder, 'laps-7-2.ndjson');
  const failure = Promise.withResolvers<void>();
  const laps = new LapLog(folder, { warn: () => failure.resolve() });
  await laps.open(7, 2);
  // A folder in the place of the file refuses every write.
  mkdirSync(path);
  laps.append([row(1)]);
  // The warning tells that the write has failed; removing the folder sooner could let it succeed.
  await failure.promise;
  rmdirSync(path);
  laps.append([row(2)]);
  const [car] = await laps.open(7, 2);
  expect(car?.laps.map(({ lap }) => lap)).toEqual([1, 2]);
});

test('a long race keeps the newest laps of each car', async () => {
  const laps = new LapLog(tempFolder(), log);
  await laps.open(7, 2);
  // One row past twice the limit plus the slack: with a limit of 100 and a slack of 10, 211 laps
  // go in and 100 come back, ending with 211.
  const count = 2 * MAX_LAP_ROWS + LAP_LOG_SLACK_ROWS + 1;
  for (let lap = 1; lap <= count; lap++) laps.append([row(lap)]);
  const [car] = await laps.open(7, 2);
  expect(car?.laps).toHaveLength(MAX_LAP_ROWS);
  expect(car?.laps.at(-1)?.lap).toBe(count);
});
