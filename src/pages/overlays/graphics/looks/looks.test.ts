/*
 * Checks the pure reckoning behind the battle charts, the Norvane driver's card and the gap texts
 * of the results, without rendering anything. The card test builds small fields out of one demo
 * car, overriding just the values that matter, and reads the card's main figure and its cells for
 * qualifying, race and practice.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { resultGapText } from '../../timing/looks/resultCells.ts';
import { closingRate, gapChartPoints, sparkPoints } from './gapCharts.ts';
import { norvaneDriverCardModel } from './norvaneCardModel.ts';

/**
 * Laps are numbered from 10 upwards, one for each gap, oldest first.
 */
const laps = (...gaps: number[]) => gaps.map((gapSec, index) => ({ lap: 10 + index, gapSec }));

test('the charts of a battle: no gap lies on the base line, large ones stay in the picture', () => {
  // The sign is dropped and the largest gap sets the scale: 0.8 lies at 3 and zero at 21, so 0.4
  // lands halfway at 12 and 0.2 at 16.5.
  expect(sparkPoints(laps(0.4, -0.2, 0.8)).map(([, y]) => y)).toEqual([12, 16.5, 3]);
  // With no gap at all there is nothing to scale by, and the line must still get real numbers.
  expect(sparkPoints(laps(0, 0)).map(([, y]) => y)).toEqual([21, 21]);
  expect(gapChartPoints(laps(-0.3, 1.5, 9)).map(({ x, y }) => [x, y])).toEqual([
    [508, 65],
    [664, 35],
    [820, 15],
  ]);
});

// The rate is the change from first to last, divided by the laps between: (1.2 - 0.7) / 2 = 0.25.
// One lap gives no rate, and neither does a gap that has changed its sign.
test.each([
  [laps(1.2, 1, 0.7), 0.25],
  [laps(1, 0.7), 0.3],
  [laps(0.7), null],
  [laps(0.7, 0.2, -0.1), null],
])('the chaser wins %j a lap', (gaps, rate) => {
  // Rounded because 1 - 0.7 isn't exactly 0.3 in floating point.
  const found = closingRate(gaps);
  expect(found === null ? null : Number(found.toFixed(3))).toBe(rate);
});

test('the Norvane card has one figure for each moment', () => {
  const [first] = demoTopicPayload.standings.cars;
  if (!first) throw new Error('no car');
  const car = (over: Partial<StandingsCar>): StandingsCar => ({ ...first, bestLapFromQual: false, ...over });
  const pole = car({ carIdx: 1, position: 1, bestLapTimeSec: 87, gapToLeaderSec: 0 });
  const last = car({
    carIdx: 2,
    position: 11,
    bestLapTimeSec: 88.25,
    gapToLeaderSec: 4.5,
    startPosition: 14,
  });
  // The leader stands second on purpose: the model must not rely on the order of the field.
  const field = [last, pole];
  const heroOf = (one: StandingsCar, isQualifying: boolean) =>
    norvaneDriverCardModel(one, field, isQualifying ? 'qualifying' : 'race').hero;
  // 88.25 - 87 gives the 1.250 to pole. In the race both cars show the same 4.5 seconds, the
  // leader as his lead and the other as his deficit.
  expect([heroOf(pole, true), heroOf(last, true), heroOf(pole, false), heroOf(last, false)]).toEqual([
    { label: 'POLE POSITION', value: '1:27.000' },
    { label: 'TO POLE', value: '+1.250' },
    { label: 'LEADING BY', value: '+4.500' },
    { label: 'TO LEADER', value: '+4.500' },
  ]);
  expect(norvaneDriverCardModel(pole, field, 'qualifying', true).hero?.label).toBe('PROVISIONAL POLE');
  // Place 11 is just outside the ten, so the cell is absent while the pole is open and says MISSED
  // afterwards.
  const shootout = (isPoleOpen: boolean) =>
    norvaneDriverCardModel(last, field, 'qualifying', isPoleOpen).cells.find(
      ({ part }) => part === 'shootout',
    );
  expect([shootout(true), shootout(false)?.value]).toEqual([undefined, { text: 'MISSED' }]);
  // Who has driven fewer laps in practice isn't lapped, and one in the garage keeps his time.
  const parked = { ...last, lapsCompleted: 0, trackLoc: 'not-in-world' } as const;
  // Both cards show the gap of the parked car, since the leader's figure is taken from the second
  // one.
  const practice = [{ ...pole, lapsCompleted: 30 }, parked];
  expect(practice.map((one) => norvaneDriverCardModel(one, practice, 'practice').hero?.value)).toEqual([
    '+4.500',
    '+4.500',
  ]);
  // Another class has a pole of its own; a lapped car has laps, and one that is out nothing.
  const slower = car({ carIdx: 3, classId: 99, position: 12, bestLapTimeSec: 95, gapToLeaderSec: 208 });
  const lapped = { ...slower, finish: { status: 'finished', lapsDown: 2 } } as StandingsCar;
  const mixed = [...field, slower];
  const heroIn = (one: StandingsCar, isQualifying: boolean, isPoleOpen = false) =>
    norvaneDriverCardModel(one, mixed, isQualifying ? 'qualifying' : 'race', isPoleOpen).hero;
  expect(heroIn(slower, true)).toEqual({ label: 'CLASS POLE', value: '1:35.000' });
  expect(heroIn(slower, true, true)?.label).toBe('BEST IN CLASS');
  // This car isn't in `mixed` itself; it is measured against the quickest of its class there, 95.5
  // - 95.
  const behind = { ...slower, carIdx: 4, bestLapTimeSec: 95.5 };
  expect(heroIn(behind, true)).toEqual({ label: 'TO CLASS POLE', value: '+0.500' });
  expect(heroIn(lapped, false)).toEqual({ label: 'TO WINNER', value: '+2 LAPS' });
  expect(heroIn({ ...slower, trackLoc: 'not-in-world' }, false)).toBeNull();
  // Sends the car through `shownCars` first, because the model itself looks neither at `carFlag`
  // nor at `bestLapFromQual`.
  const published = (patch: Partial<StandingsCar>) => shownCars([{ ...last, ...patch }], 'race')[0] ?? last;
  const disqualified = norvaneDriverCardModel(published({ carFlag: 'dsq' }), field);
  expect([disqualified.pos, disqualified.hero]).toEqual([null, null]);
  // The grid cell comes first outside qualifying. From 14th to 11th is a gain of 3.
  const [grid] = norvaneDriverCardModel(last, field).cells;
  expect(grid?.value).toEqual({ text: 'P14', gain: 3 });
  const cells = norvaneDriverCardModel(published({ bestLapFromQual: true }), field).cells;
  expect(cells.map(({ part }) => part)).not.toContain('bestLap');
  // The co-driver cell is last in the model's list, hence `at(-1)`. The one who is driving is
  // among `teamDrivers` too and must not be named as his own co-driver.
  const crewOf = (...names: string[]) =>
    norvaneDriverCardModel(
      { ...last, driverName: 'Bo Li', teamDrivers: ['Bo Li', ...names] },
      field,
    ).cells.at(-1);
  expect(crewOf('Kim Ek')).toMatchObject({ label: 'CO-DRIVER', value: { name: 'Kim Ek' } });
  expect(crewOf('Kim Ek', 'Al Berg')).toMatchObject({ label: 'CO-DRIVERS', value: { text: 'Ek · Berg' } });
});

// Whole laps take precedence over seconds, and a single one is written without the S.
test.each([
  [3, 9, '+3 LAPS'],
  [1, 9, '+1 LAP'],
  [0, 62.5, '+1:02.5'],
])('%s laps and %s seconds behind', (lapsDown, gap, text) => {
  const [car] = demoTopicPayload.standings.cars;
  if (!car) throw new Error('no car');
  // The gap comes from this stub, so the demo car's own times don't decide the text.
  const view = { behindFirst: () => ({ lapsDown, sec: gap }), lossOf: () => null };
  expect(resultGapText(car, 2, view)).toBe(text);
});
