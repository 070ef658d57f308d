/*
 * Takes one qualifying session through its updates: an empty table is filled, then gets unchanged,
 * barely faster and clearly faster laps, and at last a disqualified car. The table built first is
 * the starting point of these updates, and identity checks prove that it isn't replaced without
 * need.
 */
import { expect, test } from 'vitest';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { liveSessionResults } from './liveResults.ts';

const live = { isLive: true, flagged: false, sessionKind: 'qualifying', sessionNum: 1 } as const;
const order = (blocks: SessionResult[] | null) =>
  blocks?.at(-1)?.rows.map((row) => [row.carIdx, row.position]);

test('builds, updates and ranks the rows of a running session', () => {
  // Car 2 has no lap time and gets no row; car 1 with 90 s ranks before car 0 with 91 s.
  const cars = [91, 90, null].map((bestLapTimeSec, i) => simCar(i, { bestLapTimeSec }));
  const built = liveSessionResults(null, cars, live);
  expect(built).toMatchObject([{ sessionNum: 1, label: 'QUALIFYING', current: true }]);
  expect(order(built)).toEqual([
    [1, 1],
    [0, 2],
  ]);
  const warmup = { ...live, sessionKind: 'practice', warmup: true } as const;
  expect(liveSessionResults(null, cars, warmup)).toMatchObject([{ label: 'WARMUP', warmup: true }]);

  expect(liveSessionResults(built, cars, live), 'nothing new').toBe(built);
  // 0.0002 s less than the known 91 s still counts as the same lap.
  const rounding = [simCar(0, { bestLapTimeSec: 90.9998 })];
  expect(liveSessionResults(built, rounding, live)).toBe(built);
  // Car 1 isn't among the cars here, but its row stays and drops behind the 89 s.
  expect(order(liveSessionResults(built, [simCar(0, { bestLapTimeSec: 89 })], live))).toEqual([
    [0, 1],
    [1, 2],
  ]);

  const dsq =
    built?.map((block) => ({
      ...block,
      rows: block.rows.map((row) => ({ ...row, dsq: row.carIdx === 0 })),
    })) ?? [];
  // Even 80 s doesn't lift a disqualified car past the others.
  expect(order(liveSessionResults(dsq, [simCar(0, { bestLapTimeSec: 80 })], live))).toEqual([
    [1, 1],
    [0, 2],
  ]);
  for (const off of [{ isLive: false }, { flagged: true }, { sessionKind: 'race' as const }]) {
    expect(liveSessionResults(null, cars, { ...live, ...off })).toBeNull();
  }
});
