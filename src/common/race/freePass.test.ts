/*
 * Follows a lap given back at a caution from the cars that qualify to what the banner shows. Old
 * pace bits are sorted out first, because the pick and the wave-arounds rely on knowing which bits
 * are fresh. Cars are made up by simCar and differ from a common leader and lapped car only in the
 * fields under test.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import type { SimCar } from '../domain/live/simState.ts';
import {
  createStaleFreePassState,
  type FreePassOptions,
  freePassCandidates,
  freePassPick,
  freePassShow,
  updateStaleFreePass,
  waveArounds,
} from './freePass.ts';

const leader = simCar(0, { lapsCompleted: 10, lapDistPct: 0.2 });
/**
 * At 9.1 laps against the leader's 10.2 the car is 1.1 laps behind. Moved to 0.5 of the lap it is
 * only 0.7 behind and no candidate.
 */
const lapped = (carIdx: number, patch: Partial<SimCar> = {}) =>
  simCar(carIdx, { lapsCompleted: 9, lapDistPct: 0.1, ...patch });

test('candidates are one lap down on the road, unpunished and not waved around', () => {
  const cars = [
    leader,
    lapped(6),
    lapped(1, { lapDistPct: 0.5 }),
    lapped(2, { paceFlags: 4 }),
    lapped(3, { carFlag: 'black' }),
    lapped(4, { lapsCompleted: 8 }),
    lapped(5),
  ];
  expect(freePassCandidates(cars).map((car) => car.carIdx)).toEqual([5, 6]);
});

test('bits from before the caution are old until the car loses them', () => {
  const state = createStaleFreePassState();
  // All calls share one state, so their order matters: a bit is old only if it was there when the
  // caution began after an update without one.
  const old = (underCaution: boolean, paceFlags: number) => [
    ...updateStaleFreePass(state, underCaution, [lapped(1, { paceFlags })]),
  ];
  expect([old(false, 2), old(true, 2), old(true, 0), old(true, 2)]).toEqual([[], [1], [], []]);
  // Car 1 carries both bits. Its free pass is old, so it still counts as waved around; a fresh one
  // would take it off this list.
  expect(
    waveArounds([lapped(3, { paceFlags: 4 }), lapped(1, { paceFlags: 6 })], new Set([1]), new Set()),
  ).toHaveLength(2);
});

// For latchedCarIdx null means that nobody was chosen, while leaving it out lets the first
// candidate be picked. The simulator's award counts even with the projection off.
test.each<[string, Partial<FreePassOptions>, number | null, number | undefined]>([
  ['nothing foreseen unless asked', { showProjection: false }, null, undefined],
  ['the first candidate', {}, null, 1],
  ['the race model chose nobody', { latchedCarIdx: null }, null, undefined],
  ['the race model chose', { latchedCarIdx: 2 }, null, 2],
  ['a road course', { ovalTrack: false }, null, undefined],
  ['the simulator chose', { showProjection: false }, 2, 2],
])('pick: %s', (_name, patch, awardedTo, expected) => {
  const cars = [leader, ...[1, 2].map((i) => lapped(i, { paceFlags: i === awardedTo ? 2 : 0 }))];
  const options = {
    staleFreePass: new Set<number>(),
    showProjection: true,
    underCaution: true,
    ovalTrack: true,
  };
  const pick = freePassPick(cars, { ...options, ...patch });
  expect([pick?.car.carIdx, pick?.official]).toEqual([expected, pick ? awardedTo !== null : undefined]);
});

test('what the simulator awarded leaves the banner after the caution', () => {
  const car = lapped(1);
  const awarded = { car, official: true };
  expect(freePassShow(awarded, [car], true)).toBeNull();
  // Before the caution ends the same award is shown together with the waves.
  expect(freePassShow(awarded, [car], false)).toEqual({ pick: awarded, waves: [car] });
  expect(freePassShow({ car, official: false }, [car], true)).toEqual({
    pick: { car, official: false },
    waves: [],
  });
});
