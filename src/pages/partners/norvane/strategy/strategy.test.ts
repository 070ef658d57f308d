/*
 * Checks the arithmetic behind the pit strategy board with figures that can be followed by hand:
 * the fuel plots and the key number drawn from them, then the texts, grid lines, caption places
 * and colours of the model. Two small helpers build the stops and plots, so that a case names only
 * its laps, litres and seconds.
 */
import { expect, test } from 'vitest';
import { normaliseNorvanePitStrategy } from '#common/domain/scene/norvane/pitStrategy.ts';
import { keyNumber, nvStrategyPlot } from '#common/race/strategyPlot.ts';
import { burnText, captionPlaces, nvFacts, nvFuelGrid, nvLapTicks, nvRgb } from './strategyModel.ts';

const stop = (lap: number, litres: number, sec: number) => ({ lap, litres, sec });
/**
 * 60 laps, 100 l both at the start and as the tank's limit, 2.5 l a lap: a full tank lasts 40
 * laps.
 */
const plot = (...stops: ReturnType<typeof stop>[]) => nvStrategyPlot({ stops }, 60, 100, 100, 2.5);

test('fuel goes down lap by lap and up at each stop, within the tank', () => {
  // 30 laps burn 75 l and leave 25; the stop adds 50, and the last 30 laps use up exactly those
  // 75.
  expect(plot(stop(30, 50, 12.5))).toEqual({
    pts: [0, 30, 30, 60].map((lap, index) => [lap, [100, 25, 75, 0][index]]),
    marks: [{ lap: 30, before: 25, after: 75 }],
    stints: [30, 30],
    driven: [30, 30],
    time: 12.5,
  });
  const [late] = plot(stop(50, 500, 0)).marks;
  // The tank has been empty since lap 40, and of the 500 l only 100 fit.
  expect(late).toEqual({ lap: 50, before: 0, after: 100 });
  // Without any standing time the sum is null, not 0.
  expect(plot(stop(50, 500, 0)).time).toBeNull();
});

test('a plan that runs dry ends where the tank is empty', () => {
  expect(plot()).toMatchObject({
    pts: [
      [0, 100],
      [40, 0],
    ],
    stints: [60],
    driven: [40],
  });
  // Dry from lap 40 until the stop at 50; the 20 l then last 8 laps, so the plan ends at 58.
  const late = plot(stop(50, 20, 0));
  expect(late.pts).toEqual([
    [0, 100],
    [40, 0],
    [50, 0],
    [50, 20],
    [58, 0],
  ]);
  expect(late.driven).toEqual([40, 8]);
});

test.each([
  ['standing times where all stop equally often', [[24], [31.5], [0]], 28, 7.5],
  ['nothing with a single one', [[24], [0]], 28, null],
  ['the way through the pit lane, too, where one stops more often', [[22], [12, 14.5]], 28, 32.5],
  ['nothing as long as that way is not known', [[22], [12, 14.5]], 0, null],
])('the key number compares %s', (_, strategies, pitDeltaMaxSec, apart) => {
  const plots = strategies.map((times) => plot(...times.map((sec, index) => stop(9 + index, 1, sec))));
  // With equal stops only standing times count: 31.5 - 24 = 7.5. Otherwise each stop adds 28: 26.5
  // + 56 against 22 + 28 makes 32.5.
  expect(keyNumber({ pitDeltaMinSec: 0, pitDeltaMaxSec }, plots)).toBe(apart);
});

test('facts are ranges where the sheet has two figures', () => {
  const sheet = {
    tankL: 100,
    startFuelL: 50,
    burnMinL: 2.4,
    burnMaxL: 2.5,
    fuelSaveBurnL: 2.3,
    pitDeltaMaxSec: 24.5,
  };
  const facts = (change = {}) =>
    nvFacts(normaliseNorvanePitStrategy({ ...sheet, ...change })).map(
      ({ label, value }) => `${label} ${value}`,
    );
  // 50 l last 20.0 laps at 2.5 and 20.8 at 2.4; 100 / 2.3 is rounded down to 43 whole laps.
  expect(facts()).toEqual([
    'STARTING RANGE 20.0–20.8',
    'TANK RANGE 40.0–41.7',
    'FUEL SAVE 43',
    'PIT TRANSIT 24.5',
  ]);
  expect(facts({ startFuelL: 0, burnMinL: 0, fuelSaveBurnL: 0, pitDeltaMaxSec: 0 })).toEqual([
    'TANK RANGE 40.0',
  ]);
  expect(burnText(normaliseNorvanePitStrategy(sheet))).toBe('2.40–2.50');
});

test.each([
  [100, [0, 20, 40, 60, 80]],
  [110, [0, 20, 40, 60, 80, 100]],
  [60, [0, 10, 20, 30, 40, 50]],
  [200, [0, 50, 100, 150]],
])('a tank of %s l has lines at %j', (tank, lines) => expect(nvFuelGrid(tank)).toEqual(lines));

test.each([
  [12, [0, 5, 12]],
  [62, [0, 10, 20, 30, 40, 50, 62]],
  [200, [0, 25, 50, 75, 100, 125, 150, 175, 200]],
])('a race of %s laps names %j', (laps, ticks) => expect(nvLapTicks(laps)).toEqual(ticks));

test('captions stand beside their stops, and none on another', () => {
  const bounds = [0, 1000] as const;
  expect(captionPlaces([100, 400, 700], 170, bounds)).toEqual([100, 400, 700]);
  // All three would overlap, so they form one group around the middle of their wishes, 420.
  expect(captionPlaces([400, 420, 440], 170, bounds)).toEqual([250, 420, 590]);
  // The upper bound holds for where a caption begins: the last one stops at 1000 and pushes its
  // neighbour back to 830.
  expect(captionPlaces([100, 950, 960], 170, bounds)).toEqual([100, 830, 1000]);
});

test('colours in figures', () => {
  expect(nvRgb(' #3870E0 ')).toBe('56,112,224');
  expect(nvRgb('red')).toBe('226,51,47');
});
