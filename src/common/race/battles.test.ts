/*
 * Checks who counts as fighting whom: groups of close cars within a class, and the one rival
 * nearest to a focused car. The fields are built from gaps to the leader, with changes to single
 * cars that take them out of a fight.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import type { StandingsCar } from '../domain/live/payloads.ts';
import type { FinishRecord } from '../domain/live/simState.ts';
import { closestClassBattle, findBattleGroups, mayFight } from './battles.ts';

/**
 * The place in the list becomes the car's index, which the expected groups refer to.
 */
const running = (gaps: readonly number[], fields: Partial<StandingsCar> = {}) =>
  gaps.map((gapToLeaderSec, carIdx) => simCar(carIdx, { gapToLeaderSec, ...fields }));
const groupsOf = (cars: StandingsCar[], closeness: number) =>
  findBattleGroups(cars, closeness, 'race').map((group) => group.cars.map(({ car }) => car.carIdx));

test('cars within the closeness of each other are one battle', () => {
  // The gaps between neighbours are 10, 0.6, 0.5 and 18.9 s, so a closeness of 0.55 drops car 1
  // and 0.4 leaves no pair.
  const cars = running([0, 10, 10.6, 11.1, 30]);
  expect(groupsOf(cars, 1)).toEqual([[1, 2, 3]]);
  expect(groupsOf(cars, 0.6)).toEqual([[1, 2, 3]]);
  expect(groupsOf(cars, 0.55)).toEqual([[2, 3]]);
  expect(groupsOf(cars, 0.4)).toEqual([]);
  expect(findBattleGroups(cars, 1, 'race')[0]?.minGap).toBeCloseTo(0.5);
  expect(findBattleGroups(cars, 1, 'qualifying')).toEqual([]);
  expect(groupsOf(running([0, 0.5], { onPitRoad: true }), 1)).toEqual([]);
  // Below 60 km/h off the track a car counts as stranded; at 150 it still fights.
  const inGrass = (speedKph: number) => groupsOf(running([0, 0.5], { trackLoc: 'off-track', speedKph }), 1);
  expect([inGrass(20), inGrass(150)]).toEqual([[], [[0, 1]]]);
  // Eight cars in one train: a group is full at six, and the rest start the next.
  expect(groupsOf(running([0, 1, 2, 3, 4, 5, 6, 7]), 1)).toEqual([
    [0, 1, 2, 3, 4, 5],
    [6, 7],
  ]);
});

test('in a slower class a battle is as close as the cars are there, and over at the line', () => {
  const finish = { status: 'finished' } as FinishRecord;
  // 0.5 s apart in laps of the overall leader, 0.6 s in their own.
  const cars = [null, 0.6, 0.3].map((classIntervalSec, index) =>
    simCar(index, { classId: 2, gapToLeaderSec: 60 + index / 2, classIntervalSec }),
  );
  expect(findBattleGroups(cars, 1, 'race')[0]?.minGap).toBeCloseTo(0.3);
  // 0.6 s is too far for the first pair, though the gaps to the overall leader differ by only 0.5.
  expect(groupsOf(cars, 0.55)).toEqual([[1, 2]]);
  // With car 2 home, car 1 is alone, and a group of one is no battle.
  expect(groupsOf(cars.with(2, { ...simCar(2), ...cars[2], finish }), 0.55)).toEqual([]);
  expect(mayFight({ paceMode: null, racePhase: 'racing' }, 'caution')).toBe(false);
});

test('of two rivals as near the one ahead counts', () => {
  // Car 1 has a rival 1 s away on both sides; the pair ahead is listed first, and sorting keeps
  // equal gaps in that order.
  const cars = running([0, 1, 2], { classIntervalSec: 1 });
  expect(closestClassBattle(cars, 1)).toMatchObject({ leader: { carIdx: 0 }, chaser: { carIdx: 1 }, gap: 1 });
  // The first car has nobody ahead, so its only pair is with the chaser behind.
  expect(closestClassBattle(cars, 0)).toMatchObject({ leader: { carIdx: 0 }, chaser: { carIdx: 1 } });
  expect(closestClassBattle(running([0], { classIntervalSec: 1 }), 0)).toBeNull();
});

// Car 2 is focused while car 1 is out of the world for 0, 2 or 5 s. After 5 s car 1 is skipped,
// and the rival is car 0.
test('a car that is gone for a moment keeps its rival, one that has left the race does not', () => {
  const leaderBehind = (outOfWorldSec: number) => {
    const [first, second, ...others] = running([0, 1, 2], { classIntervalSec: 1 });
    const cars = [first, { ...second, outOfWorldSec }, ...others] as StandingsCar[];
    return closestClassBattle(cars, 2)?.leader.carIdx;
  };
  expect([0, 2, 5].map(leaderBehind)).toEqual([1, 1, 0]);
});
