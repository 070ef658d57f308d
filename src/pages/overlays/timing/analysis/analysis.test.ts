/*
 * Checks the calculations behind the analysis boards without drawing anything: movers and
 * restarts, figures and their columns, lap times with pit stops, and the polling of the official
 * lap chart. Cars come from a helper and are changed just in the fields that a case is about. The
 * lap time cases share one small history, one field and one drawing box, so a change to any of
 * these moves the numbers expected in several tests.
 */
import { expect, test } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import type { LapRun, PitLogEntry, PositionHistory, RaceStats } from '#common/domain/live/raceRecords.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { lapTimePoint, lapTimeTicks, lapTimeView, lastPitTimes } from './lapTimeView.ts';
import { mergedMovers, moverLists, netsSince, restartLap } from './movers.ts';
import { lapChartRetryMs, lapChartStep } from './officialLapChart.ts';
import { placePitChips } from './pitChips.ts';
import { statColumns } from './statColumns.ts';
import { statValue } from './watchStats.ts';

test('movers: the three largest of each kind, the better placed first', () => {
  const cars = Array.from({ length: 9 }, (_, index) => simCar(index));
  // The index is the car: car 4 has won 2, car 6 has lost 5, and cars 0, 1, 3 and 5 have won 1
  // each.
  const nets = new Map([1, 1, -2, 1, 2, 1, -5, 0, 9].map((net, carIdx) => [carIdx, net]));
  // Car 8 has the largest net, 9, but its place of 999 keeps it out of the lists.
  const unplaced = cars.with(8, simCar(8, { position: 999 }));
  const told = ({ car, net }: { car: { carIdx: number }; net: number }) => [car.carIdx, net];
  const both = moverLists(unplaced, nets, 'both', true);
  // Four cars have won 1 and two rows are left after car 4, so the better placed 0 and 1 get them.
  expect(both.gained.map(told)).toEqual([
    [4, 2],
    [0, 1],
    [1, 1],
  ]);
  // Merged by the size of the move, whatever its direction. At equal size the gain of car 4 stands
  // before the loss of car 2, although car 2 is placed better.
  expect(mergedMovers(both).map(told)).toEqual([
    [6, -5],
    [4, 2],
    [2, -2],
    [0, 1],
    [1, 1],
  ]);
  expect(moverLists(unplaced, nets, 'gains', true).lost).toEqual([]);
  // From 14th it is 8 places up to 6th in class, or 5 down to 19th overall, so the last flag of
  // moverLists has to pick the place that fits the net.
  const started14th = simCar(0, { position: 19, classPosition: 6, startPosition: 14 });
  expect(moverLists([started14th], new Map([[0, 8]]), 'both', true).gained[0]).toMatchObject({
    net: 8,
    place: 6,
  });
  expect(moverLists([started14th], new Map([[0, -5]]), 'both', false).lost[0]).toMatchObject({ place: 19 });
});

const green = (laps: number): LapRun => ({ kind: 'green', laps });
const caution = (laps: number): LapRun => ({ kind: 'caution', laps });

// The lap is the last one of the last finished caution. From lap 1 the runs 5 + 3 + 4 + 2 end on
// lap 14; without the caution that still runs, 5 + 3 gives 8. Counting from lap 11, ten laps come
// before the first run, hence 13.
test.each<[string, LapRun[], number, SimFlag, number | null]>([
  ['the last caution', [green(5), caution(3), green(4), caution(2), green(1)], 1, 'green', 14],
  ['a caution that still runs is no restart', [green(5), caution(3), green(4), caution(2)], 1, 'caution', 8],
  ['nor is one under red', [green(5), caution(3)], 1, 'red', null],
  ['it has just ended', [green(5), caution(3)], 1, 'green', 8],
  ['counted from the middle of the race', [caution(3), green(2)], 11, 'green', 13],
  ['no caution', [green(5)], 1, 'green', null],
])('movers since the restart: %s', (_, lapRuns, countedFromLap, flag, lap) => {
  const stats: RaceStats = { lapsUnderCaution: 0, leadChanges: 0, leaders: [], countedFromLap, lapRuns };
  expect(restartLap(stats, flag)).toBe(lap);
});

test('a car without a place at the restart is no mover', () => {
  const cars = [simCar(0), simCar(1), simCar(2, { classPosition: 0 })];
  // The index is the lap, counted from the anchor. On lap 2 the class place is 4, and car 0 is now
  // first, which makes 3.
  const cls = [null, null, 4];
  const history: PositionHistory = {
    anchorLap: 0,
    cars: {
      0: { start: 1, pos: [], cls },
      1: { start: 1, pos: [], cls: [1] },
      2: { start: 1, pos: [], cls },
    },
  };
  // Car 1 has no entry for lap 2 and car 2 has no place now, so both are absent instead of having
  // a net of 0.
  expect([...netsSince(2, history, cars, true)]).toEqual([[0, 3]]);
});

test('a slower class has its places since a restart, too, though it is laps behind', () => {
  const quick = { start: 1, pos: [1, 1, 1, 1, 1], cls: [1, 1, 1, 1, 1] };
  // When the leader ends lap 3 this car is one lap down, so its own lap 2 counts: from 6th there
  // to 2nd now is 4. Its lap 3 would give 3.
  const slow = { start: 9, pos: [9, 9, 9, 9], cls: [4, 5, 6, 5], down: [0, 0, 1, 1] };
  const history = { anchorLap: 0, cars: { 0: quick, 1: slow } };
  const cars = [simCar(0), simCar(1, { classPosition: 2 })];
  expect([...netsSince(3, history, cars, true)]).toEqual([
    [0, 0],
    [1, 4],
  ]);
});

test('who crossed the line late at the start, and has caught up since, is still on the lap of the leader', () => {
  const leader = { start: 1, pos: [1, 1, 1, 1], cls: [1, 1, 1, 1] };
  const hunter = { start: 9, pos: [9, 7, 5, 2], cls: [9, 7, 5, 2] };
  const history = { anchorLap: 0, cars: { 0: leader, 1: hunter } };
  const cars = [simCar(0), simCar(1, { position: 2 })];
  // No laps down are recorded for it, so lap 2 is read as it stands: from 5th to 2nd.
  expect(netsSince(2, history, cars, false).get(1)).toBe(3);
});

const decimals = {
  locale: 'de-DE',
  cars: [],
  lapTimeDecimals: 3,
  gapDecimals: 1,
  isNonRace: false,
  gridRanks: new Map([[1, 4]]),
  inClass: true,
};

test('a driver without a figure has none, and the leader no gap', () => {
  // An iRating of 0 and a start of 999 both stand for no figure, and so does a net of 0.
  const leader = { car: simCar(0, { iRating: 0, startPosition: 999 }), net: 0 };
  const second = { car: simCar(1, { startPosition: 9, gapToLeaderSec: 1.24, lastLapTimeSec: 83.5 }), net: 2 };
  const facts = { ...decimals, cars: [leader.car, second.car] };
  expect(statValue('gap', leader, facts)).toBe('LEADER');
  for (const stat of ['irating', 'start', 'net', 'last', 'best'] as const) {
    expect(statValue(stat, leader, decimals), stat).toBeNull();
  }
  expect(statValue('gap', second, facts)).toBe('+1.2');
  // In the field in which its place counts.
  const others = { classId: 2, position: 3, classPosition: 1, gapToLeaderSec: 60 };
  // Third overall and 60 seconds behind, but first in its class: the same car is the leader or has
  // a gap, depending on inClass.
  const quickest = { car: simCar(2, others), net: 0 };
  const mixed = { ...facts, cars: [...facts.cars, quickest.car] };
  expect(statValue('gap', quickest, mixed)).toBe('LEADER');
  expect(statValue('gap', quickest, { ...mixed, inClass: false })).toBe('+1:00.0');
  const timed = { ...quickest, car: { ...quickest.car, bestLapTimeSec: 90 } };
  const qualifying = { ...mixed, isNonRace: true };
  // The word for the first place comes from the caller and replaces the usual one outside a race.
  expect(statValue('gap', timed, qualifying, 'POLE')).toBe('POLE');
  expect(statValue('gap', timed, { ...qualifying, inClass: false }, 'POLE')).toBe('+1:00.0');
  // Some simulators place cars before their first lap.
  expect(statValue('gap', leader, { ...facts, isNonRace: true }, 'POLE')).toBeNull();
  // All three in the same field: the class.
  const stats = (['start', 'pos', 'net'] as const).map((stat) => statValue(stat, second, decimals));
  // The start is the rank in the grid, 4, and not the start position of 9 that the car itself
  // carries.
  expect(stats).toEqual(['P4', 'P2', '+2']);
  expect(statValue('last', second, decimals)).toBe('1:23.500');
  const licensed = { car: simCar(0, { licString: 'A 4.99' }), net: 0 };
  expect(statValue('licence', licensed, decimals)).toBe('A 4,99');
});

test('columns that nobody fills are left out, the others share the width', () => {
  // One value is enough to keep a column, as in "best"; "irating" has none and goes. The 360 px
  // are then split one to two between the rest.
  const values = { pos: ['P1', 'P2'], best: [null, '1:23.500'], irating: [null, null] };
  const columns = statColumns(['pos', 'irating', 'best'], (stat) => values[stat as keyof typeof values], 360);
  expect(columns).toEqual([
    { stat: 'pos', width: 120 },
    { stat: 'best', width: 240 },
  ]);
});

/**
 * Times are in hundredths of a second and the first of them belongs to lap 3. Car 0 therefore has
 * 40,000 on lap 5, its stop, and 9999 on lap 8, which has not been completed.
 */
const lapTimes: PositionHistory = {
  anchorLap: 0,
  lapTimeFromLap: 3,
  cars: {
    0: { start: 1, pos: [], cls: [], t: [9000, 9011, 40_000, 9500, 9050, 9999] },
    1: { start: 2, pos: [], cls: [], t: [null, 9100, null, null, null] },
  },
};
const field = [simCar(0, { lapsCompleted: 7 }), simCar(1, { lapsCompleted: 7 })];
/**
 * Leaves a plot from x 100 to 900 and from y 40 to 340.
 */
const box = { w: 900, h: 400, pad: { l: 100, r: 0, t: 40, b: 60 } };

test('lap times: a lap in the pits is cut off at the top and leaves the scale alone', () => {
  const view = lapTimeView(field, field, lapTimes, { fromLap: null, toLap: null, lapWindow: 20 });
  // The lap that runs has no time yet, and one lap makes no line.
  expect(view).toMatchObject({ fromLap: 3, toLap: 7, minCs: 9000, maxCs: 9500 });
  expect(view?.series.map(({ carIdx, points }) => [carIdx, points.length])).toEqual([[0, 5]]);
  if (!view) return;
  // Lap 5 is halfway from 3 to 7, so x is 100 + 400. Its time lies far above the maximum of 9500
  // and is held at the top edge.
  expect(lapTimePoint({ lap: 5, cs: 40_000 }, view, box)).toEqual({ x: 500, y: 40, isClipped: true });
  expect(lapTimePoint({ lap: 3, cs: 9000 }, view, box)).toEqual({ x: 100, y: 340, isClipped: false });
  // Quarter steps rounded to tenths: 9125 becomes 9130 and 9375 becomes 9380.
  expect(lapTimeTicks(view)).toEqual([9000, 9130, 9250, 9380, 9500]);
  // Each is another time where tenths are written.
  expect(lapTimeTicks({ minCs: 9000, maxCs: 9020 })).toEqual([9000, 9010, 9020]);
});

// The window counts back from the last lap shown, and a first lap that is set overrides it. A
// range beyond the laps that were driven gives no view.
test.each([
  [{ fromLap: null, toLap: null, lapWindow: 2 }, [6, 7]],
  [{ fromLap: 4, toLap: null, lapWindow: 2 }, [4, 7]],
  [{ fromLap: null, toLap: 4, lapWindow: 2 }, [3, 4]],
  [{ fromLap: 9, toLap: 12, lapWindow: 2 }, null],
])('lap times of the laps %j', (settings, laps) => {
  const view = lapTimeView(field, field, lapTimes, settings);
  expect(view && [view.fromLap, view.toLap]).toEqual(laps);
});

test('a stop costs the laps into and out of the pits, as far as their times are known', () => {
  const view = lapTimeView(field, field, lapTimes, { fromLap: null, toLap: null, lapWindow: 20 });
  const stop = { carIdx: 0, entryLap: 5, exitLap: 5, boxSec: 8.44 } as PitLogEntry;
  if (!view) throw new Error('no view');
  // Lap 5 into the pits took 400 seconds and lap 6 out of them 95, together 495.
  expect(lastPitTimes(0, view, lapTimes, [stop])).toEqual({ stopSec: 8.44, cycleSec: 495 });
  // An unknown lap time costs the sum, but the stop itself is still told. One that began before
  // the first lap of the view is left out altogether.
  expect(lastPitTimes(0, view, lapTimes, [{ ...stop, exitLap: 9 }])?.cycleSec).toBeNull();
  expect(lastPitTimes(0, view, lapTimes, [{ ...stop, entryLap: 2 }])).toBeNull();
});

test('marks of pit stops are stacked, and stand below their point where there is no room above', () => {
  const at = (x: number, y: number) => ({ key: `${x}`, colorIndex: 0, x, y });
  const chips = placePitChips([at(500, 200), at(505, 200), at(510, 20), at(899, 200)], 'PIT', box);
  // A mark stands 30 above its point, the next one close by another 25 higher. At y 20 there is no
  // room above, so it goes 8 below.
  expect(chips.map(({ top }) => top)).toEqual([170, 145, 28, 170]);
  // Centred on x 899 it would stick out of the box, so it is pushed back until its right edge is
  // at 900.
  expect(chips[3]?.left).toBe(900 - 39);
});

// The status alone does not decide: a 400 is tried again when the answer says rate-limited, and
// given up when there is no answer. A complete chart without drivers counts as not ready.
test.each([
  [200, { ok: true, complete: true, drivers: [{}] }, 'show'],
  [200, { ok: true, complete: false, drivers: [{}] }, 'retry'],
  [200, { ok: true, complete: true, drivers: [] }, 'retry'],
  [200, { ok: false, pending: true }, 'retry'],
  [401, { ok: false, reason: 'unauthorized' }, 'stop'],
  [403, { ok: false, reason: 'no-access' }, 'stop'],
  [400, { ok: false, reason: 'rate-limited' }, 'retry'],
  [501, {}, 'stop'],
  [400, undefined, 'stop'],
  [502, undefined, 'retry'],
])('the official chart: %i %j → %s', (status, answer, step) => {
  expect(lapChartStep(status, answer).do).toBe(step);
});

test('it is asked for less and less often, and no sooner than the service wants', () => {
  // The wait doubles from 30 seconds and stops growing at 300, where the next step would be 480.
  expect([0, 1, 2, 3, 4, 5].map((attempt) => lapChartRetryMs(attempt) / 1000)).toEqual([
    30, 60, 120, 240, 300, 300,
  ]);
  // A wait that the service asks for may go beyond that limit, but a shorter one does not cut the
  // 30 seconds.
  expect(lapChartRetryMs(0, 900_000)).toBe(900_000);
  expect(lapChartRetryMs(0, 10_000)).toBe(30_000);
});
