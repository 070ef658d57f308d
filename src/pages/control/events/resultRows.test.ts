/*
 * Checks the rows of a result as the page shows them: the gap or the laps behind the best of the
 * class, the place or status, and the order while cars are still coming home. The rows carry just
 * the fields that a case needs, and the translator gives back its key, so a DNF reads
 * "control.results.dnf".
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import { lapsDownOnRoad, resultRows, withLivePlaces } from './resultRows.ts';

const row = (classId: number, values: Partial<ResultRow>) => ({ classId, ...values }) as ResultRow;
const behind = (kind: 'qualifying' | 'race', rows: ResultRow[]) =>
  resultRows({ sessionNum: 0, label: '', current: false, kind, rows }, (key) => key).map((one) => one.behind);

test('each class has a best of its own, and gaps fit the times as they are written', () => {
  // The classes alternate: 29.9785 and 30.1224 are class 0, 31 and no time are class 1. Unrounded,
  // the gap would be 0.1439 and read +0.144; between the written times 29.979 and 30.122 it is
  // 0.143. In laps, class 0 compares 18 with 20, class 1 compares 17 with 19.
  const laps = [29.9785, 31, 30.1224, null].map((bestLapTimeSec, index) =>
    row(index % 2, { bestLapTimeSec, lapsComplete: 20 - index }),
  );
  expect(behind('qualifying', laps)).toEqual(['—', '—', '+0.143', '—']);
  expect(behind('race', laps)).toEqual(['20', '19', '18 (−2)', '17 (−2)']);
  const [first, ...others] = [29, 30, 30.5].map((bestLapTimeSec) => row(0, { bestLapTimeSec }));
  // The disqualified 29 is no reference, so 30.5 is measured to 30. Its own gap would be below
  // zero and becomes a dash.
  expect(behind('qualifying', [...others, { ...first, dsq: true } as ResultRow])).toEqual([
    '—',
    '+0.500',
    '—',
  ]);
});

test('while cars come home, they stand in the order of the tower', () => {
  const rows = [1, 2, 3].map((place) => row(0, { carIdx: place, position: place }));
  const result = { sessionNum: 0, label: '', current: true, kind: 'race' as const, rows };
  // Places are looked up by car index: car 3 takes place 2, and its row moves ahead of car 2.
  const shown = withLivePlaces(result, { 1: 1, 2: 3, 3: 2 }).rows;
  expect(shown.map(({ carIdx, position }) => [carIdx, position])).toEqual([
    [1, 1],
    [3, 2],
    [2, 3],
  ]);
});

test('who was given up in his box is out, and who left after his flag is not', () => {
  const rows = [
    { lapsDown: 0, disconnected: true },
    { lapsDown: 1, homeAtSec: 900, disconnected: true },
    { lapsDown: 1, disconnected: false },
    { lapsDown: 9, disconnected: true },
  ].map((values, index) => row(0, { carIdx: index, position: index + 1, ...values }));
  const places = (isLost?: Record<number, boolean>) =>
    resultRows({ sessionNum: 0, label: '', current: true, kind: 'race', rows }, (key) => key, isLost).map(
      ({ place }) => place,
    );
  expect(places()).toEqual(['1', '2', '3', 'control.results.dnf']);
  // An entry wins over the row itself, in both directions. Car 3 has none and stays out by what
  // its row says.
  expect(places({ 0: false, 2: true })).toEqual(['1', '2', 'control.results.dnf', 'control.results.dnf']);
});

test('whoever follows the first of his class is on the same lap before he has crossed the line, too', () => {
  // Car 1 is at 3.9 laps against 4.1, so it is on the same lap although it has completed one less.
  // Car 2 is 1.05 laps behind and one down. Car 3 would be 0.6 of a lap behind, but it is out of
  // the world and is shown one down, as its completed laps say: 4 − 3.
  const cars = [
    { lapsCompleted: 4, lapDistPct: 0.1 },
    { lapsCompleted: 3, lapDistPct: 0.9 },
    { lapsCompleted: 3, lapDistPct: 0.05 },
    { lapsCompleted: 3, lapDistPct: 0.5, trackLoc: 'not-in-world' as const },
  ].map(
    (values, index) => ({ carIdx: index, classId: 0, classPosition: index + 1, ...values }) as StandingsCar,
  );
  const rows = cars.map(({ carIdx, lapsCompleted }) => row(0, { carIdx, lapsComplete: lapsCompleted }));
  const shown = resultRows(
    { sessionNum: 0, label: '', current: true, kind: 'race', rows },
    (key) => key,
    {},
    lapsDownOnRoad(cars),
  );
  expect(shown.map((one) => one.behind)).toEqual(['4', '3', '3 (−1)', '3 (−1)']);
});
