/*
 * Checks the table from cell texts through column fitting to row flashes and column order. The
 * cell cases build cars from one leader and change only what matters, so each expectation can be
 * traced to a few fields. The flash cases pass their own clock values and thread the state from
 * one step into the next, so no timers are needed.
 */
import { expect, test } from 'vitest';
import type { Translate } from '#common/lib/translateType.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { fitColumns, shareWidth } from '../../../core/ui/table/fitColumns.ts';
import { movedColumn, withColumn } from '../../../core/ui/table/useArrangement.ts';
import { type DriverCell, driverRows, type TableFacts } from './driverRows.ts';
import { type DriverColumnKey, driverTableColumns } from './driverTableColumns.ts';
import { type FlashState, noFlashes, stepFlashes } from './rowFlashes.ts';

const facts: TableFacts = {
  ...{
    t: ((key) => key.split('.').at(-1) ?? '') as Translate,
    sessionKind: 'race',
    preGreen: false,
    lapsTotal: 21,
    driverBests: [],
  },
  gapDecimals: 1,
  timeDecimals: 3,
  towToDnfSec: 300,
  isImperial: false,
  closenessSec: 1,
};
const all = driverTableColumns.map(({ key }) => key);

/**
 * On lap 21 with a stop on lap 12, which is where the expected 9 laps since the pits come from.
 */
const leader = simCar(1, {
  position: 1,
  classPosition: 1,
  startPosition: 3,
  lap: 21,
  lapsCompleted: 20,
  lapDistPct: 0.5,
  bestLapTimeSec: 90.5,
  lastLapTimeSec: 90.5,
  gapToLeaderSec: 0,
  lastPitLap: 12,
});

// Each case is a name, the fields that differ from the leader's, and the cells to look at; cells
// that aren't named are not compared.
test.each<[string, Parameters<typeof simCar>[1], Partial<Record<DriverColumnKey, DriverCell>>]>([
  ['the leader', {}, { gap: 'leader', int: '', sincePit: '9', best: { text: '1:30.500', tone: 'best' } }],
  [
    'a close chaser on his own best lap',
    { classIntervalSec: 0.4, gapToLeaderSec: 0.4, bestLapTimeSec: 91, lastLapTimeSec: 91 },
    {
      gap: '+0.4',
      int: { text: '+0.4', tone: 'close' },
      last: { text: '1:31.000', tone: 'own' },
      best: '1:31.000',
    },
  ],
  [
    'the best of a second class, counted in the field like its place',
    { classId: 9, classPosition: 1, position: 2, startPosition: 13 },
    { clpos: '1', startPos: '13', gained: { text: '▲11', tone: 'gain' } },
  ],
  ['over the line', { lap: 22, lapsCompleted: 21 }, { laps: '21' }],
  ['two laps down', { lapsCompleted: 18, gapToLeaderSec: 180 }, { gap: '+2L' }],
  [
    'never stopped, nothing known',
    { lastPitLap: null, iRating: null },
    { sincePit: '—', ir: '—', tyre: '—' },
  ],
  ['in the pits', { onPitRoad: true, pitTimeSec: 12.34, lastPitLaneSec: 30 }, { pitTime: '12.3' }],
  ['in reverse', { gear: -1, rpm: 4321.6, speedKph: 59.6 }, { gear: 'R', rpm: '4322', spd: '60' }],
])('the cells of %s', (who, change, cells) => {
  // The second car is a copy of the leader one place behind, and the case's own changes come last
  // so that they win. With startPosition 13 and position 2 it has gained 11.
  const car = simCar(2, { ...leader, carIdx: 2, position: 2, classPosition: 2, startPosition: 1, ...change });
  const row = driverRows(who === 'the leader' ? [leader] : [leader, car], all, facts).at(-1);
  expect(row?.cells).toMatchObject(cells);
});

// The entry in driverBests has the car's index and its best time of 90.5, so the cell carries the
// name in that entry.
test('a best lap that a team-mate drove has his name', () => {
  const before = { carIdx: 1, carNumber: '1', driverName: 'Ann Before', custId: 9001 };
  const best = { ...before, bestLapSec: 90.5, atLap: 4 };
  const row = driverRows([leader], ['best', 'last'], { ...facts, driverBests: [best] }).at(0);
  expect(row?.cells.best).toEqual({ text: '1:30.500', tone: 'best', by: 'Ann Before' });
});

// The facts ask for one decimal, which would make 0.014 a plain +0.0; a qualifying has to show
// three all the same.
test('thousandths decide a qualifying', () => {
  const next = simCar(2, { ...leader, carIdx: 2, position: 2, classPosition: 2, gapToLeaderSec: 0.014 });
  const row = driverRows([leader, next], all, { ...facts, sessionKind: 'qualifying' }).at(-1);
  expect(row?.cells).toMatchObject({ gap: '+0.014' });
});

// No columns are asked for, because the place is a field of the row itself and not one of its
// cells.
test('a disqualified car and one without a place', () => {
  const cars = [{ carFlag: 'dsq' } as const, { position: 999 }, { position: 0 }].map((change) =>
    simCar(0, change),
  );
  expect(driverRows(cars, [], facts).map(({ place }) => place)).toEqual(['DSQ', '—', '']);
});

test('a narrow panel keeps who is where, and fills its width with names', () => {
  const chosen = driverTableColumns
    .filter((column) => !column.extra)
    .map((column) => ({ ...column, isName: column.key === 'driver' }));
  expect(fitColumns(chosen, null).hidden).toEqual([]);
  const keys = (width: number) => fitColumns(chosen, width).shown.map(({ key }) => key);
  // These three have no drop value, so they stay although they need 36 + 112 + 60 = 208 px.
  expect(keys(100)).toEqual(['num', 'driver', 'gap']);
  // With int the sum is 262. The next to stay would be last, and its 60 px make 322, two too many.
  expect(keys(320)).toEqual(['num', 'driver', 'gap', 'int']);
  // One px short costs one column. The three sectors share the lowest drop value here, and of
  // equals the last one goes.
  expect(keys(chosen.reduce((sum, { minWidth }) => sum + minWidth, 0) - 1)).not.toContain('s3');
  // A width set by the operator counts instead of the minimum: 36 + 300 + 60 = 396 fits into 400,
  // but not with the 54 px of int.
  expect(fitColumns(chosen, 400, { driver: 300 }).shown.map(({ key }) => key)).toEqual([
    'num',
    'driver',
    'gap',
  ]);
  // 190 is less than the 208 px of the columns that stay, so the total holds only if a width is
  // cut.
  for (const width of [190, 500, 1000]) {
    const fitted = fitColumns(chosen, width);
    const total = [...shareWidth(fitted, width).values()].reduce((sum, px) => sum + px, 0);
    expect(total).toBeLessThanOrEqual(width);
    expect(total).toBeGreaterThan(width - 40);
  }
});

test('rows light up for new incidents and places, not for resets and cars that drop out', () => {
  const cars = (incidentCount: number, position: number) => [simCar(4, { incidentCount, position })];
  const after = (before: FlashState, ...next: Parameters<typeof cars>) =>
    stepFlashes(before, cars(...next), 1000).flashes.map(({ flash }) => flash);
  // The first list only sets what later ones are compared with: 3 incidents, place 4.
  const start = stepFlashes(noFlashes, cars(3, 4), 1000);
  expect(start.flashes).toEqual([]);
  // A rise of 8 is the largest that still counts as driven.
  expect(after(start, 11, 4)).toEqual(['incident']);
  expect(after(start, 20, 4)).toEqual([]);
  expect(after(start, 3, 3)).toEqual(['pos-gained']);
  expect(after(start, 4, 5)).toEqual(['incident', 'pos-lost']);
  expect(after(start, 3, 999)).toEqual([]);
  const lit = stepFlashes(start, cars(3, 3), 1000);
  // The move lit at 1000 ends at 5000, and the place hasn't changed since.
  expect(stepFlashes(lit, cars(3, 3), 6000).flashes).toEqual([]);
});

test('columns move, and come back where they stood', () => {
  expect(movedColumn(['a', 'b', 'c'], 'b', -1)).toEqual(['b', 'a', 'c']);
  expect(movedColumn(['a', 'b'], 'b', 1)).toEqual(['a', 'b']);
  // What the table leaves out is no neighbour.
  const seen = ['a', 'd'];
  // The next column in sight is d, so a passes the unseen b and c as well.
  expect(movedColumn(['a', 'b', 'c', 'd'], 'a', 1, seen)).toEqual(['b', 'c', 'd', 'a']);
  expect(movedColumn(['a', 'b', 'c', 'd'], 'd', -1, seen)).toEqual(['d', 'a', 'b', 'c']);
  expect(withColumn(['num', 'gap'], 'driver', all)).toEqual(['num', 'driver', 'gap']);
  expect(withColumn(['num'], 'gained', all)).toEqual(['gained', 'num']);
});
