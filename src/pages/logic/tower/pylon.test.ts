/*
 * Checks how a pylon keeps the cars of a class together and which card its dock shows or turns to
 * next. Small helpers build the cars and the docks, and each dock goes through normalizePylonDock
 * first, so the dock rules meet settings as that function leaves them.
 */
import { expect, test } from 'vitest';
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { normalizePylonDock } from '#common/domain/scene/ovalPylon/dock.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  classesInOrder,
  classHeadCars,
  followedClassIfPresent,
  orderByClassAppearance,
} from './pylonClassView.ts';
import { nextDockKind, shownDockKind } from './pylonDockRules.ts';

/**
 * The place in the argument list becomes the car's index, so the expected lists read as places in
 * the input: 1, 2, 1 gives the cars 0, 1 and 2.
 */
const carsOf = (...classes: number[]) =>
  classes.map((classId, index) => simCar(index, { classId, className: `Class ${classId}` }));

test('classes stay together in the order of the road', () => {
  const cars = carsOf(1, 2, 1, 3, 2);
  expect(orderByClassAppearance(cars).map((car) => car.carIdx)).toEqual([0, 2, 1, 4, 3]);
  expect(classesInOrder(cars).map((one) => one.className)).toEqual(['Class 1', 'Class 2', 'Class 3']);
  expect([followedClassIfPresent(cars, 3), followedClassIfPresent(cars, 9)]).toEqual([3, null]);
  expect(followedClassIfPresent([], null)).toBeNull();
});

// classHeadCars compares a car only with the one before it, so it needs cars that already stand by
// class. Classes 1, 2, 1 would give three heads.
test('each class is named at its first car', () => {
  expect([...classHeadCars(carsOf(1, 1, 2))]).toEqual([0, 2]);
});

const dockOf = (items: string[], fired?: DockKind) =>
  normalizePylonDock({ items, fire: fired ? { kind: fired, nonce: 1 } : null });

test.each<[string, DockKind | undefined, DockKind[], DockKind | null]>([
  ['the first at the beginning', undefined, [], 'telemetry'],
  ['the one after the last fired', 'telemetry', [], 'spotlight'],
  ['the first after the last', 'pitStops', [], 'telemetry'],
  ['the first after a kind that was taken out', 'stayedOut', [], 'telemetry'],
  ['the same again when no other will do', 'spotlight', ['telemetry', 'pitStops'], 'spotlight'],
  ['none when none will do', 'spotlight', ['telemetry', 'spotlight', 'pitStops'], null],
])('next in the dock: %s', (_rule, fired, refused, expected) => {
  // 'unknown' has to be dropped by the normalizing: no row refuses it, so the last two rows would
  // otherwise get it as their answer. A fired kind outside the dock has the index -1, and -1 + 1 =
  // 0 starts the search at the first card.
  const dock = dockOf(['telemetry', 'spotlight', 'telemetry', 'unknown', 'pitStops'], fired);
  expect(nextDockKind(dock, (kind) => !refused.includes(kind))).toBe(expected);
});

test('the dock shows the fired card, else the held one, if they belong to it', () => {
  const dock = dockOf(['telemetry', 'spotlight']);
  expect(shownDockKind('telemetry', 'spotlight', dock)).toBe('telemetry');
  // 'pitStops' is not in this dock, so the fired card gives way to the held one instead of leaving
  // the dock empty.
  expect(shownDockKind('pitStops', 'spotlight', dock)).toBe('spotlight');
  expect(shownDockKind(null, 'pitStops', dock)).toBeNull();
});

test.each([
  [-3, 0],
  [500, 120],
  ['8', 12],
])('a hold of %j is taken as %d seconds', (holdSec, expected) => {
  // Numbers out of range stop at 0 or 120, while a text is not converted: '8' gives 12, not 8.
  expect(normalizePylonDock({ holdSec }).holdSec).toBe(expected);
});
