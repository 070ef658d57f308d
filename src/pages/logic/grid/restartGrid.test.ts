/*
 * Checks how cars behind the pace car become a numbered restart grid, and when viewers get to see
 * it. The first half tests single pictures: `restartGrid` numbers the two lines and
 * `isLineupComplete` judges whether they can stand. The second half plays frames through
 * `stepRestartGrid`, which gets back its own state from the frame before, so the frames of a test
 * depend on their order. Time is passed in as plain milliseconds, so no timer has to run.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { isLineupComplete, restartGrid } from './restartGrid.ts';
import { initialRestartGrid, type RestartMoment, stepRestartGrid } from './stepRestartGrid.ts';

/** Cars by index, in rows of [inside, outside]. */
function lineUp(...rows: [inside: number | null, outside?: number][]): StandingsCar[] {
  // The place in the list is the row and the place in the pair is the line, 0 inside and 1
  // outside. A null leaves the inside empty: `[null, 2]` puts car 2 alone on the outside.
  return rows.flatMap((row, paceRow) =>
    row.flatMap((carIdx, paceLine) =>
      typeof carIdx === 'number' ? simCar(carIdx, { paceLine, paceRow }) : [],
    ),
  );
}
const slots = (cars: StandingsCar[]) => {
  const { inside, outside } = restartGrid(cars);
  return [inside, outside].map((line) => line.map(({ slot }) => slot));
};

test('the lines take turns; the rest of the longer one follows', () => {
  // Inside cars 0, 2, 4 get slots 1, 3, 5 and outside cars 1, 3 get 2, 4. In the next check the
  // outside ends after one car, so the inside goes on with 3, 4, 5 without leaving gaps.
  expect(slots(lineUp([0, 1], [2, 3], [4]))).toEqual([
    [1, 3, 5],
    [2, 4],
  ]);
  expect(slots(lineUp([0, 1], [2], [3], [4]))).toEqual([[1, 3, 4, 5], [2]]);
  expect(slots(lineUp([0], [1], [2]))).toEqual([[1, 2, 3], []]);
  // Car 9 has the same line and row as car 0, but a car on pit road isn't counted.
  const inPits = { ...simCar(9), onPitRoad: true, paceLine: 0, paceRow: 0 };
  expect(restartGrid([inPits, ...lineUp([0])]).count).toBe(1);
});

/**
 * On the road, but without a line or row in the formation yet.
 */
const waiting = (carIdx: number) => simCar(carIdx);
// The columns are the name, whether a double file is expected, the cars, and whether the line-up
// counts as complete.
test.each<[string, boolean, StandingsCar[], boolean]>([
  ['two even lines', true, lineUp([0, 1], [2, 3]), true],
  ['an outside line one car longer', true, lineUp([0, 1], [null, 2]), true],
  ['an outside line two cars longer', true, lineUp([0, 1], [null, 2], [null, 3]), false],
  ['a double file without an outside line', true, lineUp([0], [1]), false],
  ['a single file with an outside line', false, lineUp([0, 1]), false],
  ['a gap', false, [...lineUp([0]), simCar(1, { paceLine: 0, paceRow: 2 })], false],
  ['a line that begins further back', false, [simCar(1, { paceLine: 0, paceRow: 2 })], false],
  [
    'a car still to come among the last of the line',
    true,
    [...lineUp([0, 1], [2], [3], [5]), waiting(4)],
    false,
  ],
  ['a car still to come behind them', true, [...lineUp([0, 1], [2], [3], [4]), waiting(5)], true],
])('%s (double file: %s)', (_, doubleFile, cars, complete) => {
  // The cars are passed twice: as the grid they form, and as the whole field, which also shows who
  // is still to come.
  expect(isLineupComplete(restartGrid(cars), doubleFile, cars, new Set())).toBe(complete);
});

const SINGLE = 2;
const DOUBLE = 3;

/** Plays a restart: every call is one frame; tells the cars on air, row by row. */
function pacing(paceMode: number) {
  // State, mode and moment live in the closure, so each call of `pacing` starts a restart of its
  // own.
  let state = initialRestartGrid;
  let mode = paceMode;
  const moment: RestartMoment = { nowMs: 0, sessionKey: '1:2', caution: true, oneToGreen: false };
  return (
    nowMs: number,
    cars: StandingsCar[],
    change: Partial<RestartMoment> & { paceMode?: number } = {},
  ) => {
    mode = change.paceMode ?? mode;
    // A change lasts: what one frame sets holds in later frames until another sets it again.
    Object.assign(moment, change, { nowMs });
    const step = stepRestartGrid(cars, mode, state, moment);
    state = step.state;
    // With nothing on air both lines are empty and `shown` is an empty string.
    const { inside = [], outside = [] } = step.onAir?.grid ?? {};
    // Sorting by slot merges the two lines into the order of the grid.
    const shown = [...inside, ...outside].sort((a, b) => a.slot - b.slot).map(({ car }) => car.carIdx);
    return { shown: shown.join(' '), wakeAtMs: step.wakeAtMs };
  };
}

test('a grid goes on air once it has stood, not while cars still change places', () => {
  const frame = pacing(DOUBLE);
  // A complete line-up has to stand for 1500 ms. The swap at 1000 moves the end to 2500, and the
  // swap back at 2000 moves it to 3500, so 3499 is still too early.
  expect(frame(0, lineUp([0, 1], [2, 3]))).toEqual({ shown: '', wakeAtMs: 1500 });
  expect(frame(1000, lineUp([1, 0], [2, 3]))).toEqual({ shown: '', wakeAtMs: 2500 });
  expect(frame(2000, lineUp([0, 1], [2, 3])).shown).toBe('');
  expect(frame(3499, lineUp([0, 1], [2, 3])).shown).toBe('');
  expect(frame(3500, lineUp([0, 1], [2, 3]))).toEqual({ shown: '0 1 2 3', wakeAtMs: null });
});

test('with cars missing it has to stand longer, and without many of them it never settles', () => {
  const most = lineUp([0, 1], [2, 3]);
  const frame = pacing(DOUBLE);
  // One car of five is missing, so the wait is 5000 ms rather than 1500.
  expect(frame(0, [...most, waiting(4)]).wakeAtMs).toBe(5000);
  expect(frame(4999, [...most, waiting(4)]).shown).toBe('');
  expect(frame(5000, [...most, waiting(4)]).shown).toBe('0 1 2 3');
  // Four cars of seven are lined up. That is too few to settle on, so no wake-up time is given,
  // however long they stand.
  const few = pacing(DOUBLE);
  const stopping = [4, 5, 6].map((carIdx) => simCar(carIdx, { onPitRoad: true }));
  few(0, [...most, ...stopping]);
  // They are back on the road, but nobody waits for them any more.
  few(100, [...most, ...stopping.map((car) => waiting(car.carIdx))]);
  expect(few(9000, [...most, ...stopping.map((car) => waiting(car.carIdx))])).toEqual({
    shown: '',
    wakeAtMs: null,
  });
});

test('what viewers have seen changes only when cars join or the formation changes', () => {
  const frame = pacing(DOUBLE);
  // Plays two frames with the same cars, 1500 ms apart: the first starts the wait, the second ends
  // it.
  const settleAt = (nowMs: number, cars: StandingsCar[], change?: Parameters<typeof frame>[2]) => {
    frame(nowMs, cars, change);
    return frame(nowMs + 1500, cars).shown;
  };
  expect(settleAt(0, lineUp([0, 1], [2, 3]), { oneToGreen: true })).toBe('0 1 2 3');
  // The same cars in other places leave the picture as it is, even after the full wait; cars 4 and
  // 5 joining replace it.
  expect(settleAt(3000, lineUp([1, 0], [2, 3]))).toBe('0 1 2 3');
  expect(settleAt(6000, lineUp([0, 1], [2, 3], [4, 5]))).toBe('0 1 2 3 4 5');
  // One has retired: the picture stands.
  expect(frame(9000, lineUp([0, 1], [2, 3], [4])).shown).toBe('0 1 2 3 4 5');
  // The sign for the last lap has been out since 0, so its two seconds are long over and the new
  // single file needs just the usual 1500 ms.
  expect(settleAt(12_000, lineUp([0], [1], [2]), { paceMode: SINGLE })).toBe('0 1 2');
  // The end of the caution leaves the last picture standing; it goes when the next caution begins
  // without a line-up.
  expect(frame(15_000, lineUp([0], [1], [2]), { caution: false, paceMode: 4 }).shown).toBe('0 1 2');
  expect(frame(18_000, [], { caution: true }).shown).toBe('');
});

test('a single file waits two seconds from the sign for the last lap', () => {
  const frame = pacing(SINGLE);
  const cars = lineUp([0], [1], [2]);
  frame(0, cars);
  expect(frame(5000, cars).shown).toBe('0 1 2');
  // The file had been on air, but the sign takes it off until 6000 + 2000 = 8000, although the
  // cars haven't moved.
  expect(frame(6000, cars, { oneToGreen: true })).toEqual({ shown: '', wakeAtMs: 8000 });
  expect(frame(8000, cars).shown).toBe('0 1 2');
});
