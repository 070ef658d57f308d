/*
 * Drives a recorder lap by lap and checks what viewers can put together from the files that the
 * history writer wrote. For each test, follow keeps the clock, the recorder, the files and the
 * count of writes; reading the laps back begins with the list of contents and goes on to the
 * chunks it counts. A test drives first and then writes, as each write takes in what the recorder
 * has by then.
 */
import { expect, test } from 'vitest';
import { emptySimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { LapRecorder } from '../../race/store/lapRecorder.ts';
import type { ViewerPublisher } from '../room/contracts.ts';
import { createHistoryWriter } from './createHistoryWriter.ts';
import { visibleRace } from './hiddenCars.ts';

const CARS = 60;

/** A race of which every lap is recorded, and what viewers can read of it. */
async function follow() {
  let now = 0;
  const recorder = new LapRecorder({ open: async () => [], append() {}, dispose: async () => {} }, () => now);
  let sessionNum = 0;
  // A lap's time comes with the tick in which the car is on the next one, so drive(1) completes
  // none and drive(41) leaves 40 laps.
  const drive = (lap: number) => {
    now += 1000;
    const cars = Array.from({ length: CARS }, (_, carIdx) =>
      simCar(carIdx, { carNumber: String(carIdx), lap, lastLapTimeSec: lap > 1 ? 60 + lap : null }),
    );
    recorder.onTick({ ...emptySimState(), subSessionId: 7, sessionNum, cars });
    return cars;
  };
  let cars = drive(1);
  await expect.poll(() => recorder.getSnapshotSince(null)).not.toBeNull();

  const files = new Map<string, Record<string, unknown>>();
  // Numbers of write calls, counted from 1, the failed ones included.
  const refused = new Set<number>();
  let writes = 0;
  const viewers: Pick<ViewerPublisher, 'write'> = {
    async write(name, content) {
      writes += 1;
      if (refused.has(writes)) throw new Error('refused');
      // The writer goes on changing the open list that it handed over; the copy keeps what was in
      // the file at that moment.
      files.set(name, structuredClone(content) as Record<string, unknown>);
    },
  };
  const history = createHistoryWriter(recorder);
  const contents = () => files.get('history-manifest.json') as Record<string, unknown>;
  return {
    refused,
    driveTo(from: number, to: number) {
      for (let lap = from; lap <= to; lap++) cars = drive(lap);
    },
    nextSession() {
      sessionNum += 1;
      cars = drive(1);
      return expect.poll(() => recorder.getSnapshotSince(null)).not.toBeNull();
    },
    write: (hidden: string[] = [], gone?: number) => {
      const here = cars.filter(({ carIdx }) => carIdx !== gone);
      const race = visibleRace({ ...emptySimState(), cars: here }, { drivers: hidden, classes: [] });
      return history.write(race, viewers as ViewerPublisher);
    },
    contents,
    writes: () => writes,
    /** "car/lap" of each, as a viewer puts them together. */
    laps() {
      const { generation, chunkCount, open } = contents();
      const chunks = Array.from({ length: Number(chunkCount) }, (_, index) =>
        files.get(`history-${generation}-${index}.json`),
      );
      const rows = [...chunks.flatMap((chunk) => chunk?.rows), ...(open as object[])];
      return new Set(
        (rows as { carIdx: number; lap: number }[]).map(({ carIdx, lap }) => `${carIdx}/${lap}`),
      );
    },
  };
}

test('viewers can read every lap, whatever writing failed in between', async () => {
  const race = await follow();
  // 40 laps of 60 cars are 2400 rows: four chunks of 500, and 400 that stay open.
  race.driveTo(2, 41);
  // The third of the first four chunks.
  race.refused.add(3);
  await race.write();
  expect(race.contents()).toBeUndefined();
  await race.write();
  expect(race.laps().size).toBe(40 * CARS);
  expect(race.contents()).toMatchObject({
    chunkCount: 4,
    sessionIdentity: { subSessionId: 7, sessionNum: 0 },
  });

  const before = race.writes();
  await race.write();
  expect(race.writes()).toBe(before);

  race.driveTo(42, 42);
  // The next 60 rows make 460 open ones, still short of a chunk, so the only write is the list of
  // contents, whose failure is thrown.
  race.refused.add(before + 1);
  await expect(race.write()).rejects.toThrow('refused');
  await race.write();
  expect(race.laps().size).toBe(41 * CARS);
});

test('hidden cars have no laps, not even when they have left, and another session begins from nothing', async () => {
  const race = await follow();
  race.driveTo(2, 11);
  await race.write();
  await race.write(['7']);
  expect(race.laps().size).toBe(10 * (CARS - 1));
  race.driveTo(12, 12);
  // Car 7 is no longer among the cars, but the exclusion is the same, so the writer still
  // remembers its index as hidden.
  await race.write(['7'], 7);
  expect(race.laps().size).toBe(11 * (CARS - 1));
  await race.write();
  expect(race.laps().has('7/3')).toBe(true);

  await race.nextSession();
  race.driveTo(2, 3);
  await race.write();
  expect(race.laps().size).toBe(2 * CARS);
});
