/*
 * Checks what the value cell of a tower row reads, and which rule wins when several apply.
 * towerCell asks in a fixed order: out, on pit road, finished, and only then the mode of the row.
 * The cases put two of these on one car to hold that order.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { RowDataMode } from '#common/domain/scene/ovalPylon/section.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type TowerCellLook, type TowerCellOptions, towerCell } from './towerCell.ts';

const leader = simCar(0, { lapsCompleted: 10, lapDistPct: 0.5 });
/**
 * A tenth of a lap behind the leader on the same lap, so the gap is given in seconds. With 7 laps
 * instead of 10 it becomes '+3L'.
 */
const follower: Partial<StandingsCar> = {
  lapsCompleted: 10,
  lapDistPct: 0.4,
  gapToLeaderSec: 2.345,
  intervalSec: 1.5,
  team: ' Blue ',
  pitRoadDelta: 2,
};

function cellOf(patch: Partial<StandingsCar>, mode: RowDataMode, options: TowerCellOptions & TowerCellLook) {
  const car = simCar(1, patch);
  // The same object serves as look and as options, so a row of the table can mix fields of both.
  return towerCell(car, rowGaps(car, [leader, car], 'field', false), mode, options, options);
}

// biome-ignore format: one cell a line
test.each<[RowDataMode, Partial<StandingsCar>, TowerCellOptions & TowerCellLook, string]>([
  ['auto', {}, {}, '+2.345'],
  ['gap', { lapsCompleted: 7 }, {}, '+3L'],
  ['interval', {}, { gapDecimals: 1 }, '+1.5'],
  ['gap', {}, { preGreen: true }, ''],
  ['auto', {}, { pitRoadActive: true }, '+2'],
  ['auto', { onPitRoad: true }, {}, 'PIT'],
  ['auto', { onPitRoad: true }, { pitCells: false, gapDecimals: 1 }, '+2.3'],
  ['team', {}, {}, 'BLUE'],
  ['team', { carFlag: 'dsq', onPitRoad: true }, { outText: 'DQ' }, 'DQ'],
  ['positionsGained', {}, { gained: -3 }, '▼3'],
  ['fuel', {}, { fuel: { pct: null, band: 'ok', showPct: false } }, ''],
])('in the mode %s a car with %j under %j reads "%s"', (mode, car, options, text) => {
  expect(cellOf({ ...follower, ...car }, mode, options)).toEqual({ kind: 'text', text });
});

// Only the lastLap branch sets isStruck. On pit road the cell returns 'PIT' before the mode is
// looked at, so a deleted lap strikes nothing there.
test('a last lap that was deleted is struck through, and no other value is', () => {
  const car = { ...follower, lastLapTimeSec: 80, bestLapTimeSec: 81, lastLapDeleted: true } as const;
  const struck = [
    cellOf(car, 'lastLap', {}),
    cellOf(car, 'bestLap', {}),
    cellOf({ ...car, onPitRoad: true }, 'lastLap', {}),
  ];
  expect(struck.map((cell) => 'isStruck' in cell && cell.isStruck)).toEqual([true, false, false]);
});

test('a finished car keeps its margin whatever the row shows', () => {
  const finish = {
    status: 'finished',
    lapsDown: 0,
    gapToWinnerSec: 4.2,
    intervalSec: 1,
    classIntervalSec: 1,
    source: '',
  } as const;
  const car = { finish, onPitRoad: true };
  // A car that is home skips the pit cell although onPitRoad is set, and its margin keeps three
  // decimals although one is asked for.
  expect(cellOf(car, 'team', { gapDecimals: 1 })).toEqual({ kind: 'text', text: '+4.200' });
  // Without margins the cell is empty; it does not fall back to the team.
  expect(cellOf(car, 'team', { finishMargins: false })).toEqual({ kind: 'text', text: '' });
  // The winner is home, this car still races.
  const running = { ...car, finish: { ...finish, status: 'running' } } as const;
  // This car is not home yet, so being on pit road still comes before the result.
  expect(cellOf(running, 'team', {})).toEqual({ kind: 'text', text: 'PIT' });
  // Off pit road, the finish entry alone is enough to show the laps down in place of the fuel bar.
  const behind = { finish: { ...finish, status: 'running', lapsDown: 3 } } as const;
  const fuel = { pct: 90, band: 'ok', showPct: false };
  expect(cellOf(behind, 'fuel', { fuel })).toEqual({ kind: 'text', text: '+3L' });
});
