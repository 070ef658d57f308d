/*
 * Checks the order, places, gaps and layout of the results as plain functions, without drawing a
 * board. Cars come from simCar with just the fields that a case depends on. The texts are compared
 * in English, and the bare import of resultsTexts.ts is there for what it does on loading.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { behindFirst } from '../../../logic/boards/boardRules.ts';
import type { BoardLoss } from './contracts.ts';
import { aheadWithHidden, bestLapBehind, classLeaders, resultsOrder } from './resultsOrder.ts';
import { resultsGapText, resultsPositionText } from './resultsText.ts';
import './resultsTexts.ts';
import { classicLayout } from './rowLayout.ts';

const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
/**
 * The fields that the cases below share; each adds its own laps and gap, and one sets the status
 * back to running.
 */
const finish = { status: 'finished', intervalSec: null, classIntervalSec: null, source: 'official' } as const;

test('cars that the operator or race control has taken out stand below all others', () => {
  const cars = [
    simCar(4, { custId: 4, position: 4 }),
    simCar(1, { custId: 1, position: 1 }),
    simCar(2, { custId: 2, position: 2, carFlag: 'dsq' }),
    simCar(3, { custId: 3, position: 3 }),
    simCar(5, { custId: 5, position: 999 }),
  ];
  // By custId. Car 1 is taken out here and car 2 by its own flag, so both ways are covered.
  const manual = new Map([[1, 'dnf' as const]]);
  const order = resultsOrder(cars, false, manual);
  // The row stands in for the number of cars ahead, so cars 3 and 4 move up to 1 and 2. Car 5 was
  // taken out by nobody, but its position of 999 still gives a dash and the last row.
  expect(
    order.map((car, index) => [
      car.custId,
      resultsPositionText(car, index, car.carFlag === 'dsq' ? 'dsq' : (manual.get(car.custId) ?? null)),
    ]),
  ).toEqual([
    [3, '1'],
    [4, '2'],
    [1, 'DNF'],
    [2, 'DSQ'],
    [5, '—'],
  ]);
});

test('hidden cars keep their places, but who was taken out of the result does not', () => {
  // The second and the fifth are hidden.
  const cars = [1, 3, 4, 6].map((position) => simCar(position, { custId: position, position }));
  // Takes the given cars out as disqualified and returns each car with its place, in the new
  // order.
  const placesWithout = (...custIds: number[]) => {
    const order = resultsOrder(cars, false, new Map(custIds.map((custId) => [custId, 'dsq'])));
    return order.map(({ custId }, row) => [custId, aheadWithHidden(order, row) + 1]);
  };
  expect(placesWithout()).toEqual([1, 3, 4, 6].map((place) => [place, place]));
  // Car 1 goes to the end and the others move up by one: 3, 4 and 6 become 2, 3 and 5. The hidden
  // cars still count, so the last row is 6 and not 4.
  expect(placesWithout(1).map(([, place]) => place)).toEqual([2, 3, 5, 6]);
});

test('a car that is out leads its class no more, though it still stands before the others', () => {
  const [out, next, last] = [1, 2, 3].map((place) => simCar(place));
  const cars = [out, next, last].filter((car) => car !== undefined);
  // The boards ask leaders.has(car), so the set has to hold the cars themselves and not their ids.
  expect([...classLeaders({ cars, lossOf: (car) => (car === out ? 'dnf' : null) })]).toEqual([next]);
});

test('by best laps, cars without one come last and have no gap', () => {
  const [slow, none, quick] = [90.5, null, 90].map((bestLapTimeSec, index) =>
    simCar(index + 1, { bestLapTimeSec }),
  ) as [ReturnType<typeof simCar>, ReturnType<typeof simCar>, ReturnType<typeof simCar>];
  const order = resultsOrder([slow, none, quick], true, new Map());
  expect(order).toEqual([quick, slow, none]);
  expect(order.map((car) => bestLapBehind(quick, car))).toEqual([0, 0.5, null]);
  const disqualified = simCar(4, { bestLapTimeSec: 89, carFlag: 'dsq' });
  // The quickest lap of all, 89, doesn't help a disqualified car: being out weighs more than the
  // time.
  expect(resultsOrder([disqualified, slow, quick], true, new Map())).toEqual([quick, slow, disqualified]);
});

test('a car that is home keeps its gap and its laps, however far the others roll on', () => {
  const winner = simCar(1, { lapsCompleted: 41 });
  const second = simCar(2, {
    lapsCompleted: 40,
    gapToLeaderSec: 97,
    finish: { ...finish, lapsDown: 0, gapToWinnerSec: 1.25 },
  });
  // The official 1.25 s counts, not the 97 s that the live gap has grown to.
  expect(behindFirst([winner, second], second, true)).toEqual({ lapsDown: 0, sec: 1.25 });
  // Without a finish the laps are compared: 41 less 39 makes 2.
  expect(behindFirst([winner], simCar(3, { lapsCompleted: 39 }), true).lapsDown).toBe(2);
  // The first one on the board counts, not whoever won before he was disqualified.
  const third = simCar(4, { finish: { ...finish, lapsDown: 0, gapToWinnerSec: 6.5 } });
  // Both gaps are to the winner, who isn't on this board, so the first one's is taken off: 6.5
  // less 1.25.
  expect(behindFirst([second, third], third, true).sec).toBe(5.25);
  const coming = simCar(5, { finish: { ...finish, status: 'running', lapsDown: 0, gapToWinnerSec: 43 } });
  // The finish still says running, so its 43 s aren't used and no seconds are given.
  expect(behindFirst([winner, coming], coming, false)).toEqual({ lapsDown: 0, sec: null });
});

// The first row has no gap even with 3 s given, laps go before seconds, and a car that is out
// shows neither.
test.each<[sec: number | null, index: number, lapsDown: number, BoardLoss | null, string]>([
  [3, 0, 0, null, '—'],
  [3.14, 1, 0, null, '+3.1'],
  [3, 1, 1, null, '+1 lap'],
  [3, 1, 2, null, '+2 laps'],
  [null, 1, 0, null, '—'],
  [1500, 1, 20, 'dnf', '—'],
  [90, 1, 1, 'tow', 'TOW'],
])('%s s behind in row %s, %s laps down, out: %s reads "%s"', (sec, index, lapsDown, loss, text) => {
  const view = { behindFirst: () => ({ sec, lapsDown }), lossOf: () => loss, gapDecimals: 1 };
  expect(resultsGapText(simCar(index), index, view, t)).toBe(text);
});

test('whole fields fit into the picture', () => {
  // All columns are on, which leaves the name the least room.
  const parts = { nameLetters: [14], classLetters: 4, division: true, lap: true, gap: true, team: true };
  // 22 and 23 lie on both sides of the step to two columns. Odd fields round up: 45 cars make 23
  // in a column.
  for (const count of [1, 10, 22, 23, 26, 45, 60, 64]) {
    const layout = classicLayout(count, parts);
    expect([layout.columns, layout.perColumn]).toEqual(count > 22 ? [2, Math.ceil(count / 2)] : [1, count]);
    // That is 814 px: 64 cars stand 32 to a column, so their pitch may be 25.4 at most.
    expect(layout.perColumn * layout.pitch).toBeLessThanOrEqual(1026 - 212);
    expect(layout.name).toBeGreaterThan(180);
  }
});
