/*
 * Checks the pure rules behind the pylon tower without drawing anything: how cars spread over
 * panes, how the tower shrinks or gives up rows, how names, gaps and class tags read, and when
 * results stand. The cars come from simCar, with just the fields overridden that a case depends
 * on. Tables carry the cases that differ only in numbers, while the chevron test feeds one memory
 * through a sequence of laps.
 */
import { describe, expect, test } from 'vitest';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { remapDisplayNumbers } from '../../../core/live/remapNumbers.ts';
import { classTags } from './classTags.ts';
import { fitPylonTower } from './fitPylonTower.ts';
import { nameLines } from './nameLines.ts';
import { pylonPanes, trimmedPanes } from './pylonPanes.ts';
import { splitLapsDown } from './pylonRowProps.ts';
import { isRaceLatched } from './raceLatch.ts';
import { pylonResultRows } from './resultRows.ts';
import { freshLapMemory, stepLapMemory } from './useLapChevrons.ts';

const field = (count: number) => Array.from({ length: count }, (_, index) => simCar(index));

test.each([
  [6, 6, []],
  [14, 10, [4]],
  // With several pages the last one is filled up with the cars before it.
  [24, 10, [10, 10]],
])('%d cars: %d always stand in the tower, the others on pages of %o rows', (count, top, pages) => {
  const panes = pylonPanes(field(count), { top: 10, page: 10 });
  expect([panes.top.length, panes.pages.map((page) => page.length)]).toEqual([top, pages]);
  // Pages may repeat cars, so the set drops the duplicates. With 24 cars the 14 others make two
  // pages of ten that share six, and still each car has to turn up, in field order.
  const shown = new Set([panes.top, ...panes.pages].flat().map((car) => car.carIdx));
  expect([...shown]).toEqual(field(count).map((car) => car.carIdx));
});

describe('the tower fits its place', () => {
  // In each case towerH plus missingRows times rowStep comes to 900, the full height. The scale
  // 0.889 is therefore 800 / 900, even where rows are gone for a while.
  const tower = {
    towerH: 900,
    missingRows: 0,
    trim: 0,
    maxTrim: 10,
    rowStep: 53,
    dockMargin: 18,
    dockNatural: null,
    budget: 800,
  };
  test.each([
    ['is made smaller', {}, { scale: 0.889, trim: 0 }],
    ['grows no larger than it is', { budget: 2000 }, { scale: 1, trim: 0 }],
    [
      'keeps its size while rows are gone for a while',
      { towerH: 370, missingRows: 10 },
      { scale: 0.889, trim: 0 },
    ],
    ['gives up rows for a card', { budget: 930, dockNatural: 120 }, { scale: 1, trim: 3 }],
    ['has the same size with a card', { dockNatural: 450 }, { scale: 0.889, trim: 9 }],
    [
      'has the same size with a card below results',
      { towerH: 476, missingRows: 8, dockNatural: 450 },
      { scale: 0.889, trim: 9 },
    ],
    [
      'does not take rows back while a card stands there',
      { towerH: 741, missingRows: 3, trim: 3, budget: 930, dockNatural: 40 },
      { scale: 1, trim: 3 },
    ],
    [
      'gets smaller when there are no rows left to give',
      { budget: 900, dockNatural: 282, maxTrim: 0 },
      { scale: 0.75, trim: 0 },
    ],
  ])('%s', (_, change, fit) => {
    // For a card of 120 within 930, the margin of 18 leaves 792: two rows less make 794, three
    // make 741, hence trim 3.
    expect(fitPylonTower({ ...tower, ...change })).toEqual(fit);
  });

  test.each([
    [24, 0, { top: 8, page: 10 }],
    [24, 8, { top: 8, page: 2 }],
    [24, 11, { top: 6, page: 1 }],
    // All stood in the upper pane: those without a row take turns in the last one.
    [8, 3, { top: 4, page: 1 }],
  ])('%d cars, %d rows less', (carCount, trim, panes) => {
    // The trim comes off the rows in use, not off the sizes. For 24 cars and 11 rows less, 18 - 11
    // leaves 7: one for the page, six on top.
    expect(trimmedPanes({ top: 8, page: 10 }, carCount, trim)).toEqual(panes);
  });
});

test('a class is named once, along all its rows', () => {
  const of = (carIdx: number, classId: number) => simCar(carIdx, { classId, className: `c${classId}` });
  const tags = classTags([of(1, 1), of(2, 1), of(3, 2)]);
  const said = tags.map(({ name, slot, rows }) => `${name} ${slot}, ${rows} rows`);
  expect(said).toEqual(['c1 0, 2 rows', 'c2 2, 1 rows']);
});

test('a chevron tells of the places won over the last lap, until the next is complete', () => {
  const at = (lapsCompleted: number, position: number) => [{ carIdx: 1, lapsCompleted, position }];
  let memory = freshLapMemory;
  const seen = [at(3, 5), at(3, 4), at(4, 3), at(4, 6), at(5, 6), at(6, 6)].map((cars) => {
    // The memory is carried from step to step, so the order of the laps above matters. At 4 laps
    // the car is compared with place 5, where it completed lap 3, and not with the 4 it held in
    // between.
    memory = stepLapMemory(memory, cars);
    return memory.get(1)?.change;
  });
  expect(seen).toEqual([null, null, 'up', 'up', 'down', null]);
});

test.each([
  ['VAN DER MOLEN', ['VAN DER MOLEN']],
  ['VON MÜLLER-WESTERNHAGEN', ['VON MÜLLER-', 'WESTERNHAGEN']],
  ['DE LA FUENTE HERRERO', ['DE LA FUENTE', 'HERRERO']],
  ['WOLFESCHLEGELSTEINHAUSEN', ['WOLFESCHLEGELSTEINHAUSEN']],
  ['B. SIGURÐARDÓTTIR', ['B. SIGURÐARDÓTTIR']],
  ['M. SANTISTEBAN III', ['M. SANTISTEBAN III']],
  ['M. MÜLLER-WESTERNHAGEN', ['M. MÜLLER-', 'WESTERNHAGEN']],
])('%s stands on the lines %j', (name, lines) => {
  // Of the possible cuts the one with the shortest longer line wins: VON MÜLLER-WESTERNHAGEN could
  // break 4 / 19 or 11 / 12 and takes the latter. Without a usable cut the name stays whole, even
  // beyond 16.
  expect(nameLines(name, 16)).toEqual(lines);
});

test.each([
  ['+2L', 'minus', '-2', 'L', 2],
  ['+1L', 'laps', '1', 'LAP', 1],
  ['+2L', 'laps', '2', 'LAPS', 2],
  ['+2.0', 'laps', '+2.0', '', null],
] as const)('%s in the format "%s" reads %s %s', (cell, format, text, unit, lapsDown) => {
  expect(splitLapsDown(cell, format, (count) => (count === 1 ? 'LAP' : 'LAPS'))).toEqual({
    text,
    unit,
    lapsDown,
  });
});

test('the results of a race stand once those who are shown are home', () => {
  const finish = {
    status: 'finished',
    lapsDown: 0,
    gapToWinnerSec: 0,
    intervalSec: null,
    classIntervalSec: null,
    source: 'provisional',
  } as const;
  const race = { sessionKind: 'race', racePhase: 'checkered' } as const;
  const cars = [simCar(0, { finish }), simCar(1), simCar(2)];
  // One row needs only the finished car; two rows take in a car without a finish, which holds the
  // results back.
  expect([1, 2].map((rows) => isRaceLatched(race, cars, rows))).toEqual([true, false]);
  // Cooldown settles the race by itself, though two cars have no finish.
  expect(isRaceLatched({ ...race, racePhase: 'cooldown' }, cars, 2)).toBe(true);
  const stillRaces = simCar(5, { classId: 2, classPosition: 1 });
  expect(isRaceLatched(race, [...cars, stillRaces], 1), 'the first of another class').toBe(false);
});

test('results of a stage find their cars where a league has exchanged the numbers of two', () => {
  const driver = { custId: 0, name: '', country: null };
  const top = ['7', '12'].map((carNumber, index) => ({ ...driver, carNumber, position: index + 1 }));
  // With custId 0 the car can't be found by customer, so the lookup has to go by number.
  const cars = ['7', '12'].map((carNumber, index) => ({ ...simCar(index), custId: 0, carNumber }));
  const onAir = remapDisplayNumbers({ top, cars }, { byCust: {}, bySim: { 7: '12', 12: '7' } });
  const entry = { stage: 1, endLap: 20, top: onAir.top };
  const rows = pylonResultRows({ kind: 'stage', entry }, { cars: onAir.cars, latched: [], rows: 2 });
  // The first finisher had 7 in the sim and shows 12, yet must still lead to car 0.
  expect(rows.map(({ carNumber, car }) => [carNumber, car?.carIdx])).toEqual([
    ['12', 0],
    ['7', 1],
  ]);
});
