/*
 * Checks what the statistics beside the tower show: the text and tone of a cell, whether a column
 * has anything to say, the fuel sums behind it, and which statistic a look pops out by itself.
 * Cars come from `simCar` with a few fields patched, and most cells are read through one shared
 * `context` of a running race. Cases that need other conditions spread that context and change a
 * single part of it.
 */
import { expect, test } from 'vitest';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { fuelBand, fuelLapsLeft, fuelPercent, lapsPerTank } from './fuel.ts';
import { hasValuesIn, popoutCellText, popoutFuelCell } from './popoutCell.ts';
import { lookAutoStat, popoutStatHeading, withLookAutoStat } from './popoutStats.ts';
import { isColumnTowerLook, popoutLook } from './towerLook.ts';
import { popoutTone } from './valueTone.ts';

const leader = simCar(0, { lapsCompleted: 10, lapDistPct: 0.5 });
const context = {
  isNonRace: false,
  inClass: true,
  // The field is just the leader and the car in question, so gaps depend on these two alone.
  gapsOf: (car: StandingsCar) => rowGaps(car, [leader, car], 'field', false),
  gapDecimals: 1,
  gained: new Map([
    [1, 3],
    [2, -2],
    [3, 0],
  ]),
  fuel: { lapsPerTank: 20, warnPct: 25, criticalPct: 10 },
};
/**
 * A tenth of a lap behind the leader, so the gap reads in seconds; the row with 8 laps at 0.4 is
 * 2.1 laps behind and reads '+2L'.
 */
const onLeadLap = { lapsCompleted: 10, lapDistPct: 0.4 };

test.each<[PopoutStat, number, Partial<StandingsCar>, string, string | null]>([
  ['gained', 1, {}, '▲3', 'gain'],
  ['gained', 2, {}, '▼2', 'loss'],
  ['gained', 3, {}, '', null],
  ['best', 1, { bestLapTimeSec: 83.456 }, '1:23.456', null],
  ['gap', 0, { gapToLeaderSec: 0 }, '', null],
  ['gap', 1, { ...onLeadLap, gapToLeaderSec: 12.34 }, '+12.3', null],
  ['gap', 1, { lapsCompleted: 8, lapDistPct: 0.4, gapToLeaderSec: 180 }, '+2L', null],
  ['int', 1, { ...onLeadLap, intervalSec: 0.84 }, '+0.8', null],
  ['int', 1, { position: 999, intervalSec: 0.84 }, '', null],
  ['gap', 1, { trackLoc: 'not-in-world', gapToLeaderSec: 504 }, '', null],
  ['stops', 1, { pitStopCount: 0 }, '', null],
  ['stops', 1, { pitStopCount: 2 }, '2', null],
  ['stintLaps', 1, { lap: 12, lastPitLap: 9 }, 'L3', null],
  ['stintLaps', 1, { lap: 12 }, '', null],
  ['fuel', 1, { stintLap: 7 }, '65%', null],
  ['pitRoad', 1, { pitRoadDelta: 2 }, '+2', 'gain'],
  ['pitRoad', 1, { pitRoadDelta: -1 }, '-1', 'loss'],
  ['pitRoad', 1, { pitRoadDelta: -22, pitDeltasInClass: { road: -3, cycle: -2 } }, '-3', 'loss'],
  ['pitRoad', 1, { pitRoadDelta: 0 }, '—', null],
])('%s of car %d with %j reads "%s"', (stat, carIdx, patch, expected, tone) => {
  const text = popoutCellText(simCar(carIdx, patch), stat, context);
  // The tone is worked out from the finished text, so a change to how a cell is written can change
  // its colour too.
  expect([text, popoutTone(text, stat)]).toEqual([expected, tone]);
});

test.each<[PopoutStat, Partial<StandingsCar>]>([
  ['best', { bestLapTimeSec: 83 }],
  ['int', { gapToLeaderSec: 3 }],
  ['stops', { pitStopCount: 1 }],
  ['fuel', { stintLap: 4 }],
  ['stintLaps', { lap: 12, lastPitLap: 9 }],
  ['compound', { tyreCompound: 'S' }],
])('the column "%s" waits until one of the cars beside it has something to say', (stat, known) => {
  // The first list has one car without values, the second adds a car that has one. For 'int' that
  // value is the gap to the leader, since `hasValuesIn` doesn't look at the interval.
  expect(
    [[{}], [{}, known]].map((cars) =>
      hasValuesIn(
        stat,
        cars.map((car) => simCar(1, car)),
        { isNonRace: false, isRaceLive: true, inClass: true, tankLaps: 20 },
      ),
    ),
  ).toEqual([false, true]);
});

test.each(['stops', 'fuel'] as const)('outside races "%s" has nothing to say', (stat) => {
  // Both values are present, so only `isNonRace` can empty the cells.
  const car = simCar(1, { stintLap: 4, pitStopCount: 2 });
  const moment = { isNonRace: true, isRaceLive: false, inClass: true, tankLaps: 20 };
  const outside = { ...context, isNonRace: true };
  expect([hasValuesIn(stat, [car], moment), popoutCellText(car, stat, outside)]).toEqual([false, '']);
  expect(popoutFuelCell(car, stat, outside)).toBeNull();
});

// Percentages go in steps of 5 and the band is told from the rounded figure: 15.5 of 20 laps
// leaves 4.5, which is 22.5 %, rounds to 25 and just meets the warning limit, while whole laps
// round down to 4. A stint below 0 counts as 0, and one longer than the tank ends at 0.
test.each([
  [7, 20, 65, 13, 'ok'],
  [19, 20, 5, 1, 'critical'],
  [15.5, 20, 25, 4, 'warn'],
  [-1, 20, 100, 20, 'ok'],
  [25, 20, 0, 0, 'critical'],
  [null, 20, null, null, null],
  [3, 0, null, null, null],
])('lap %s of a tank for %s laps: %s %%, %s laps left, %s', (stint, tank, percent, laps, band) => {
  const car = simCar(1, { stintLap: stint });
  const cell = popoutFuelCell(car, 'fuel', { ...context, fuel: { ...context.fuel, lapsPerTank: tank } });
  expect([fuelPercent(stint, tank), fuelLapsLeft(stint, tank), cell?.band ?? null]).toEqual([
    percent,
    laps,
    band,
  ]);
  // The fuel is known for some of these cars, yet any other statistic gets no fuel cell.
  expect(popoutFuelCell(car, 'gap', context)).toBeNull();
});

test('the critical limit is never above the warning', () => {
  // The lower of the two limits, 20, counts as critical, so 20 is critical at once, 25 is still
  // ok, and no room is left for 'warn'.
  expect([25, 20].map((percent) => fuelBand(percent, { warnPct: 20, criticalPct: 30 }))).toEqual([
    'ok',
    'critical',
  ]);
});

test('a tank lasts as long as the operator says, or as its size gives', () => {
  const byTrack = { 1: { lapsPerTank: 30, litresPerLap: 2 }, 2: { litresPerLap: 2.5 } };
  // Track 1 has both figures, and its 30 laps win over 100 / 2 = 50. Track 2 gives 100 / 2.5 = 40,
  // and track 3 has no entry.
  expect([1, 2, 3].map((track) => lapsPerTank({ tankLitres: 100, byTrack }, track))).toEqual([30, 40, null]);
  expect(lapsPerTank({ tankLitres: null, byTrack }, 2)).toBeNull();
});

test.each([
  ['kelp-road', 'card', 'pylon', false],
  ['f1-2026', 'card', 'openWheel', false],
  ['norvane', 'card', 'standard', false],
  ['road', undefined, 'road', false],
  ['road', 'imsa', 'imsa', true],
  ['ferro-signal', 'card', 'standard', true],
  ['a theme of a user', 'card', 'standard', true],
])('theme %s in style %s pops out as %s', (theme, style, look, hasColumns) => {
  // The two answers are independent: 'norvane' and 'ferro-signal' both pop out as 'standard', but
  // only the second has columns.
  expect([popoutLook(theme, style), isColumnTowerLook(theme, style)]).toEqual([look, hasColumns]);
});

test('a graphic pops out the first of its own statistics where it lacks the chosen one', () => {
  const popout = { auto: true, autoStat: { pylon: 'gap' } } as const;
  // 'gap' is allowed, though not first, so the very same object comes back.
  expect(withLookAutoStat(popout, 'pylon', ['last', 'gap'])).toBe(popout);
  // 'speed' is no statistic that can pop out and is skipped; 'last' is the first that counts.
  const changed = withLookAutoStat(popout, 'pylon', ['speed', 'last', 'stops']);
  expect(lookAutoStat(changed, 'pylon')).toBe('last');
  expect(lookAutoStat({ ...popout, auto: false }, 'pylon')).toBeNull();
  // Nothing is chosen for this look, and it is one of those that stay quiet until something is.
  expect(lookAutoStat(popout, 'openWheel')).toBeNull();
  expect(popoutStatHeading('speed', String)).toBe('SPEED');
});
