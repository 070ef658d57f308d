/*
 * Checks which cars remain for each kind of class view, with short lists in which a car's index is
 * also its position.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TowerClassView } from '#common/domain/scene/towerClassView.ts';
import { followedClassFilter } from './followedClassFilter.ts';

const field = (...classes: number[]) =>
  classes.map((classId, carIdx) => ({ carIdx, classId }) as StandingsCar);
/**
 * Class 1 has the cars 0, 2, 4 and 6, class 2 has 1, 3, 5, 7 and 8. With car 1 followed, class 2
 * stays whole and class 1 keeps 0, 2 and 4, so only 6 is missing.
 */
const mixed = field(1, 2, 1, 2, 1, 2, 1, 2, 2);

// biome-ignore format: one case a line
test.each<[string, readonly StandingsCar[], TowerClassView, number | null, number[]]>([
  ['the class of the car in the picture is whole', mixed, { kind: 'followed' }, 1, [0, 1, 2, 3, 4, 5, 7, 8]],
  ['everybody while no car is in the picture', mixed, { kind: 'followed' }, null, [0, 1, 2, 3, 4, 5, 6, 7, 8]],
  ['everybody of a single class', field(1, 1, 1, 1), { kind: 'followed' }, 0, [0, 1, 2, 3]],
  ['the first three of each class', mixed, { kind: 'top3' }, 1, [0, 1, 2, 3, 4, 5]],
  ['everybody where nobody is of the chosen class', mixed, { kind: 'class', classId: 9 }, 1, [0, 1, 2, 3, 4, 5, 6, 7, 8]],
  ['a chosen class is whole', mixed, { kind: 'class', classId: 1 }, 1, [0, 1, 2, 3, 4, 5, 6]],
])('%s', (_, cars, view, focusedIdx, expected) => {
  expect(followedClassFilter(cars, view, focusedIdx).map(({ carIdx }) => carIdx)).toEqual(expected);
});
