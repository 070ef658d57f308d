/*
 * Feeds rows of lap positions and clock times to `stepSectorTiming` and reads the lists left in
 * the timer. Lines crossed between two samples are timed in proportion to the distance. A sector
 * needs an unbroken run from its entry to its end, so most cases break that run in one way and
 * check which times survive.
 */
import { expect, test } from 'vitest';
import { type SectorTimer, stepSectorTiming } from './sectorTiming.ts';

const starts = [0, 0.3, 0.7];

/**
 * The first sample only sets the timer up; its sector has no entry time and stays without a time.
 */
function drive(samples: [pct: number, time: number][]): SectorTimer | undefined {
  return samples.reduce<SectorTimer | undefined>(
    (timer, [pct, time]) => stepSectorTiming(timer, pct, time, starts),
    undefined,
  );
}

test('times each sector from line to line, between the ticks', () => {
  // A tenth of a lap takes 10 seconds, so sectors of 0.3, 0.4 and 0.3 take 30, 40 and 30.
  const samples = Array.from({ length: 21 }, (_, i): [number, number] => [(0.2 + i * 0.1) % 1, i * 10]);
  const timer = drive(samples);
  expect(timer?.times).toEqual([30, 40, 30]);
});

test('sector times are those of one lap: the last one stands until the next has a time', () => {
  const lap = (i: number): [number, number] => [(i * 0.1) % 1, i * 10];
  const timesAt = (steps: number) => drive(Array.from({ length: steps + 1 }, (_, i) => lap(i)))?.times;
  expect(timesAt(22), 'in the first sector').toEqual([30, 40, 30]);
  expect(timesAt(24), 'in the second').toEqual([30, null, null]);
  expect(timesAt(28), 'in the third').toEqual([30, 40, null]);
});

test('a lap keeps its sectors while the car rolls back after a spin, and none from before it was somewhere else', () => {
  const opening: [number, number][] = [0.9, 0.05, 0.2, 0.35, 0.5].map((pct, i) => [pct, i * 10]);
  const timesAfter = (...samples: [number, number][]) => drive([...opening, ...samples])?.times;
  const [first] = timesAfter() ?? [];
  expect(first).toBeGreaterThan(0);
  const home: [number, number][] = [
    [0.65, 60],
    [0.75, 70],
    [0.9, 80],
    [0.05, 90],
  ];
  // Rolling back 0.02 clears the entry time, which costs the middle sector, but not the times
  // already in `running`.
  expect(timesAfter([0.48, 50], ...home), 'rolled back').toEqual([first, null, expect.any(Number)]);
  // The clock stands at 40, which counts as unseen and empties all the lists.
  expect(timesAfter([0.5, 40], ...home), 'not seen for some laps').toEqual([null, null, expect.any(Number)]);
});

test('the lap on which a car was out of sight has no sectors, a tow leaves the last one its own', () => {
  const lap = Array.from({ length: 24 }, (_, i): [number, number] => [(i * 0.1) % 1, i * 10]);
  const after = (pct: number, time: number) => drive([...lap, [pct, time]]);
  // The jump from 0.3 to 0.9 drops the running lap only; `lap` was closed at 200 seconds.
  expect(after(0.9, 240)?.lap, 'towed').toEqual([30, 40, 30]);
  const nothing = [null, null, null];
  expect(after(0.9, 230), 'out of sight').toMatchObject({ lap: nothing, times: nothing });
});

test('records no time for a sector that was not driven whole', () => {
  expect(
    drive([
      [0.2, 0],
      [0.35, 1],
    ])?.times,
    'joined in the sector',
  ).toEqual([null, null, null]);
  expect(
    drive([
      [0.25, 0],
      [0.31, 1],
      [0.5, 2],
      [0.1, 3],
      [0.3, 4],
    ])?.times,
    'towed',
  ).toEqual([null, null, null]);
  // Without the repeated sample the middle sector would run from 0.833 to 3.5; the standing clock
  // clears its entry.
  expect(
    drive([
      [0.25, 0],
      [0.31, 1],
      [0.31, 1],
      [0.5, 2],
      [0.69, 3],
      [0.71, 4],
    ])?.times,
    'clock stood',
  ).toEqual([null, null, null]);
});

test('times a sector through a moment in which the sectors are unknown, also at the line', () => {
  let timer: SectorTimer | undefined;
  for (let i = 0; i <= 20; i++) {
    // The skipped tick is the one at the line. The timer keeps 0.9 at 70 seconds, so the next
    // sample, 0.1 at 90, still puts the crossing at 80.
    timer = stepSectorTiming(timer, (0.2 + i * 0.1) % 1, i * 10, i === 8 ? [] : starts);
  }
  expect(timer?.times).toEqual([30, 40, 30]);
});

test('a short last sector that was jumped over takes no time from the sector before', () => {
  const shortLast = [0, 0.3, 0.95];
  let timer = stepSectorTiming(undefined, 0.25, 0, shortLast);
  for (const [i, pct] of [0.35, 0.5, 0.65, 0.8, 0.94, 0.02].entries()) {
    timer = stepSectorTiming(timer, pct, i + 1, shortLast);
  }
  // At the line the timer is still in sector 1, not 2, so the 5.25 seconds since 0.3 are credited
  // to neither.
  expect(timer.times).toEqual([null, null, null]);
});
