/*
 * Checks how a starting grid is derived from an earlier session, and which source counts when none
 * is picked. `heatInvertFor` decides whether and how far a result is reversed; `buildPickedGrid`
 * applies that, matches the rows to live cars and fills in places and qualifying times. One test
 * passes the outcome on to `buildGridField`, to see that the places in class survive up to the
 * boxes. The last test covers `gridSourceStatus`, which judges live cars alone.
 */
import { expect, test } from 'vitest';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { resultRow } from '../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { buildGridField } from '../../overlays/timing/grid/gridField.ts';
import { buildPickedGrid } from './buildPickedGrid.ts';
import { heatInvertFor } from './heatInvertFor.ts';
import { gridSourceStatus } from './useGridSource.ts';

const session = (
  sessionNum: number,
  kind: SessionResult['kind'],
  label: string,
  rows = [resultRow(1), resultRow(2), resultRow(3), resultRow(4)],
): SessionResult => ({ sessionNum, kind, label, current: false, rows });
const auto = { heat: 'auto', feature: 'auto' } as const;

test('a heat sets the grid of the feature, qualifying that of the first heats only', () => {
  const results = [
    session(0, 'qualifying', 'QUALIFY'),
    session(1, 'race', 'heat  race 1'),
    session(2, 'race', 'FEATURE'),
  ];
  // The cast turns the array into a tuple, so that the three names aren't possibly undefined.
  const [qualifying, heat, feature] = results as [SessionResult, SessionResult, SessionResult];
  const invert = { heat: 4, feature: 'all' } as const;
  expect(heatInvertFor(heat, results, invert, true)).toEqual({ kind: 'feature', places: 'all' });
  // With 'auto' the answer is still an object, with `places` null: the session sets the grid of
  // the feature, but no reversal is laid down.
  expect(heatInvertFor(heat, results, auto, true)).toEqual({ kind: 'feature', places: null });
  expect(heatInvertFor(feature, results, invert, true)).toBeNull();
  // The list holds qualifying alone, so no heat has followed it yet. With the full list, as in the
  // last check, heat 1 comes later and the answer is null.
  expect(heatInvertFor(qualifying, [qualifying], invert, true)).toEqual({ kind: 'heat', places: 4 });
  expect(heatInvertFor(qualifying, [qualifying], invert, false)).toBeNull();
  expect(heatInvertFor(qualifying, results, invert, true)).toBeNull();
});

test('drivers of the picked session take their places, wherever they are now', () => {
  // Member 101 appears twice: the first row finds live car 1 although its old index was 5, and the
  // third is dropped because car 1 has its place by then. Index 2 now belongs to somebody else, so
  // member 777 can't keep it.
  const rows = [
    resultRow(1, { carIdx: 5, custId: 101 }),
    resultRow(2, { carIdx: 0, custId: 100 }),
    resultRow(3, { carIdx: 1, custId: 101 }),
    resultRow(4, { carIdx: 2, custId: 777, driverName: 'Gone, slot taken' }),
    resultRow(5, { carIdx: 8, custId: 888, driverName: 'Gone' }),
  ];
  const live = [
    simCar(0, { paceLine: 1, paceRow: 3, startPosition: 9 }),
    simCar(1, { bestQualLapTimeSec: 59 }),
    simCar(2),
    simCar(3),
  ];
  const results = [session(1, 'qualifying', 'QUALIFY', rows)];
  const options = { invert: auto, heatEvent: false };
  const grid = buildPickedGrid(live, 1, results, options);
  expect(grid?.label).toBe('QUALIFY');
  // Member 777 gets 1000 plus the two cars built so far, 1002. Index 8 is free, so member 888
  // keeps it. Both are unclassified with 999, while live cars keep their present position. Start
  // positions run on without a gap for the dropped row.
  expect(grid?.cars.map(({ carIdx, position, startPosition }) => [carIdx, position, startPosition])).toEqual([
    [1, 2, 1],
    [0, 1, 2],
    [1002, 999, 3],
    [8, 999, 4],
  ]);
  expect(grid?.cars[1]).toMatchObject({ paceLine: null, paceRow: null });
  expect(grid?.cars[2]).toMatchObject({ driverName: 'Gone, slot taken', trackLoc: 'not-in-world' });
  // No session has the number 4, so there is no grid at all.
  expect(buildPickedGrid(live, 4, results, options)).toBeNull();
});

test('the places in class are those of the picked session, whoever leads or hasn’t started by now', () => {
  const rows = [1, 2].map((place) => resultRow(place, { carIdx: place, custId: 100 + place }));
  // Car 9 leads now but has no result, so it is left out and takes no place in class. Car 1 is
  // marked as off the grid and third in class, both of which the picked grid overwrites.
  const live = [
    simCar(9, { custId: 109, position: 1, classPosition: 1 }),
    simCar(1, { custId: 101, position: 3, classPosition: 3, offGrid: true }),
    simCar(2, { custId: 102, position: 2, classPosition: 2 }),
  ];
  const results = [session(1, 'qualifying', 'QUALIFY', rows)];
  const grid = buildPickedGrid(live, 1, results, { invert: auto, heatEvent: false });
  const { cars, boxPosOf } = buildGridField(grid?.cars ?? [], false);
  expect(cars.map((car) => [car.carIdx, boxPosOf(car)])).toEqual([
    [1, 1],
    [2, 2],
  ]);
});

test('a heat is turned round for the feature; its drivers keep the times with which they qualified', () => {
  // The place follows from the position in the list; null stands for a driver without a lap.
  const timed = (secs: (number | null)[]) =>
    secs.map((bestLapTimeSec, index) => resultRow(index + 1, { bestLapTimeSec }));
  const results = [
    session(0, 'qualifying', 'QUALIFY 1', timed([70, 71, 72])),
    session(1, 'qualifying', 'QUALIFY 2', timed([60, 61, null])),
    session(2, 'race', 'HEAT 1', timed([58, 58, 58])),
    session(3, 'qualifying', 'QUALIFY 3', timed([50, 50, 50])),
  ];
  const live = [simCar(0, { bestQualLapTimeSec: 59.5 }), simCar(1), simCar(2)];
  // `feature: 2` swaps the first two of the heat and leaves the third where he is: 0, 1, 2 becomes
  // 1, 0, 2.
  const options = { invert: { heat: 0, feature: 2 }, heatEvent: true };
  const grid = buildPickedGrid(live, 2, results, options);
  // Times come from session 1, the last qualifying before heat 1. Car 1 gets its 61; car 0 keeps
  // the live 59.5 rather than 60; car 2 has none there, and neither the 72 of session 0 nor the 50
  // of session 3 steps in.
  expect(grid?.cars.map((car) => [car.carIdx, car.bestQualLapTimeSec])).toEqual([
    [1, 61],
    [0, 59.5],
    [2, null],
  ]);
});

test('without a pick the best known order counts', () => {
  const cars = [simCar(0), simCar(1)];
  // The sources are tried from the best down: places in the pace line, then a start position, even
  // of a single car, then the running order. A car at 999 has no place, which leaves 'none'.
  expect(gridSourceStatus(cars.map((car, paceRow) => ({ ...car, paceRow, paceLine: 0 })))).toBe('lineup');
  expect(gridSourceStatus([...cars, simCar(2, { startPosition: 1 })])).toBe('grid');
  expect(gridSourceStatus(cars)).toBe('live');
  expect(gridSourceStatus([simCar(0, { position: 999 })])).toBe('none');
});
