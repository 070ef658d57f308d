/*
 * Checks which cars the tower lists and in what order: the top with the followed car, the pages of
 * a long field, the rows shared among classes and the cars without a time. Sector states and the
 * width of the name column are covered too. Most cases build a field in running order and compare
 * places, which keeps the expected lists readable.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { nameColumnWidth } from './nameColumnWidth.ts';
import { apportionRows, pageTower } from './pageTower.ts';
import { topWithFocus } from './topWithFocus.ts';
import { sectorCount, towerSectorState } from './towerSectors.ts';
import { orderUntimedLast } from './untimedCars.ts';

/**
 * The car at index 0 has place 1, so a place in the tables is one more than the index that the
 * functions take.
 */
const field = (count: number, patch: (index: number) => Partial<StandingsCar> = () => ({})) =>
  Array.from({ length: count }, (_, index) => simCar(index, patch(index)));
const places = (cars: readonly StandingsCar[]) => cars.map((car) => car.position);

test.each([
  ['nobody', 12, 5, null, [1, 2, 3, 4, 5]],
  ['a car that left', 12, 5, 40, [1, 2, 3, 4, 5]],
  ['the leader', 12, 5, 1, [1, 2, 3, 4, 5]],
  ['the last car of the top', 12, 5, 5, [1, 2, 3, 4, 5]],
  ['the first car below it', 12, 5, 6, [1, 2, 3, 6, 7]],
  ['a car far down', 20, 5, 12, [1, 2, 3, 12, 13]],
  ['the last car', 12, 5, 12, [1, 2, 3, 4, 12]],
  ['a car of a field that fits', 5, 5, 5, [1, 2, 3, 4, 5]],
])('following %s', (_who, count, rows, place, expected) => {
  // Null passes through as nobody followed. The followed car brings the next one along: P6 in five
  // rows leaves three for the top, but P12, the last car, has none behind it and leaves four. P5
  // is within the top already, so nothing moves.
  expect(places(topWithFocus(field(count), rows, place && place - 1))).toEqual(expected);
});

test('of one class, the followed car keeps the next of that class behind it', () => {
  const ofClass = field(20).filter((car) => car.position % 2 === 1);
  // Index 14 is P15, and the next car in this list is P17, since P16 is of the other class.
  expect(places(topWithFocus(ofClass, 4, 14))).toEqual([1, 3, 15, 17]);
});

test.each([
  [0, null, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10], 0, false],
  [3, null, [1, 2, 3, 24, 25, 26, 27, 28, 29, 30], 3, false],
  [5, null, [1, 2, 3, 11, 12, 13, 14, 15, 16, 17], 1, false],
  [-1, null, [1, 2, 3, 24, 25, 26, 27, 28, 29, 30], 3, false],
  [0, 20, [1, 2, 3, 18, 19, 20, 21, 22, 23, 24], 2, true],
  [1, 2, [1, 2, 3, 11, 12, 13, 14, 15, 16, 17], 1, false],
])('page %d of 30 cars, following P%s', (wanted, place, expected, page, homed) => {
  // Three fixed rows leave seven for the other 27 cars, hence four pages. The last page is filled
  // up from P24 instead of showing only P25 to P30. Pages wrap both ways, so 5 becomes 1 and -1
  // becomes 3. A followed car among the turning ones overrides the wanted page; P2 is fixed and
  // does not.
  const shown = pageTower(field(30), { maxRows: 10, topRows: 3, page: wanted }, place && place - 1, false);
  expect(places(shown.cars)).toEqual(expected);
  expect(shown).toMatchObject({ page, homed, pageCount: 4, blockSize: 7, fixedCount: 3 });
});

test('a field that fits has one page, an empty one too', () => {
  const paging = { maxRows: 10, topRows: 5, page: 3 };
  // With fewer cars than topRows, the fixed rows are the cars there are, and the wanted page 3
  // falls back to the only one.
  expect(pageTower(field(3), paging, 2, true)).toMatchObject({ fixedCount: 3, pageCount: 1, homed: false });
  expect(pageTower([], paging, null, false)).toMatchObject({
    cars: [],
    fixedCount: 0,
    pageCount: 1,
    page: 0,
  });
});

test('each class keeps its first cars and turns through the others', () => {
  // P1 to P12 in one class, P13 to P15 in another.
  const cars = field(15, (index) => ({ classId: index < 12 ? 1 : 2 }));
  const paging = { maxRows: 10, topRows: 3, page: 4 };
  // Both classes keep three cars, which leaves four rows for the nine others of the first class,
  // so three pages. Page 4 wraps to 1, which begins at P8.
  const turned = pageTower(cars, paging, null, true);
  expect(places(turned.cars)).toEqual([1, 2, 3, 8, 9, 10, 11, 13, 14, 15]);
  expect(turned).toMatchObject({ pageCount: 3, page: 1, homed: false });
  // Index 11 is P12, on the last page, which reaches back to P9 to fill its four rows.
  const homed = pageTower(cars, paging, 11, true);
  expect(places(homed.cars)).toEqual([1, 2, 3, 9, 10, 11, 12, 13, 14, 15]);
  expect(homed).toMatchObject({ page: 2, homed: true });
});

test.each([
  [[9, 0], 4, [4, 0]],
  [[7, 5, 3], 7, [3, 2, 2]],
  [[1, 1, 1], 2, [1, 1, 0]],
  [[2, 3], 9, [2, 3]],
  [[2, 3], -1, [0, 0]],
  [[], 3, []],
])('classes with %j more cars share %d rows', (weights, total, expected) => {
  // 7, 5 and 3 cars would get 3.27, 2.33 and 1.4 of seven rows; the row left after rounding down
  // goes to the third, with the largest remainder. No class gets more rows than it has cars, and a
  // negative total gives none.
  expect(apportionRows(weights, total)).toEqual(expected);
});

test('cars without a time go to the end by number', () => {
  const numbers = ['12', 'A1', '07', '5', '7', '33'];
  const cars = field(6, (index) => ({
    carNumber: numbers[index],
    bestLapTimeSec: index === 0 || index === 5 ? 90 : index === 1 ? 0 : null,
  }));
  // A best time of 0 counts as no time, like null. Numbers compare by value, so 5 comes before 07,
  // and A1 goes last. The timed cars 12 and 33 keep their order.
  expect(orderUntimedLast(cars).map((car) => car.carNumber)).toEqual(['12', '33', '5', '07', '7', 'A1']);
  const timed = field(2, () => ({ bestLapTimeSec: 90 }));
  // When every car has a time, the very same array comes back, not a copy.
  expect(orderUntimedLast(timed)).toBe(timed);
});

test('a sector is the best of its class or none', () => {
  const cars = field(2, (index) => ({ sectorTimes: [[30.1, 0, null], [30]][index] }));
  // 30.00005 still counts as equal to the best of 30, while 0 and a missing time are no time at
  // all.
  expect([30.00005, 30.1, 0, undefined].map((time) => towerSectorState(time, 30))).toEqual([
    'best',
    'set',
    'none',
    'none',
  ]);
  expect([sectorCount(cars), sectorCount(cars, 2), sectorCount([])]).toEqual([3, 2, 0]);
});

test('the name column fits the longest name within its bounds', () => {
  const width = (driverName: string, team: string | null, withTeam = false) =>
    nameColumnWidth([simCar(0, { driverName, team })], (car) => car.driverName, withTeam);
  // A short name stops at the lower bound of 120 and a very long one at the upper bound of 360.
  // The team widens the column only when it is shown, and without cars there is no width.
  expect([
    width('Kim', 'A very long team name'),
    width('Kim', 'A very long team name', true),
    width('x'.repeat(60), null, true),
    nameColumnWidth([], String, true),
  ]).toEqual([120, 199, 360, null]);
});
