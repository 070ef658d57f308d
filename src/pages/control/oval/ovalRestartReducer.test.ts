/*
 * Plays frames by hand through the restart reducer and checks which phase and stored orders come
 * out, then feeds such orders to the helpers of the race panel that turn them into rows. The
 * frames build on one another: caution arms, and green is the same frame with another pace mode
 * and flag.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { changeRows, restartOrder } from './OvalRacePanel.tsx';
import {
  FREEZE_LAPS,
  ovalRestartReducer,
  positionsOf,
  type RestartFrame,
  type RestartTrackerState,
} from './ovalRestartReducer.ts';

/**
 * The argument's index is the car and its value the place, so order(2, 1, 3) puts car 1 first and
 * car 0 second.
 */
const order = (...places: number[]) => places.map((position, carIdx) => simCar(carIdx, { position }));
const caution: RestartFrame = {
  paceMode: 3,
  flag: 'caution',
  racePhase: 'racing',
  cars: order(1, 2, 3),
  leaderLap: 38,
};
const green: RestartFrame = { ...caution, paceMode: 4, flag: 'green' };

test('a restart is compared for some laps, and the next one ends the comparison', () => {
  let state: RestartTrackerState = { phase: 'idle' };
  const see = (frame: RestartFrame) => {
    state = ovalRestartReducer(state, frame);
    return state.phase;
  };
  expect(see({ ...caution, paceMode: 0 })).toBe('idle');
  expect(see(caution)).toBe('armed');
  // A green flag is not enough: in this phase the field still counts as pacing, so the reducer
  // stays armed.
  expect(see({ ...caution, flag: 'green', racePhase: 'pre' })).toBe('armed');
  expect(see({ ...green, leaderLap: null })).toBe('live');
  expect(state.sinceLap).toBeUndefined();
  // The green came without a leader's lap, so the first lap known afterwards, 40, becomes the
  // start of the count.
  see({ ...green, leaderLap: 40 });
  // Lap 44 is still below 40 + 5; lap 45 is not, and the order of that frame is kept as the end.
  expect(see({ ...green, leaderLap: 39 + FREEZE_LAPS })).toBe('live');
  expect(see({ ...green, leaderLap: 40 + FREEZE_LAPS, cars: order(2, 1, 3) })).toBe('frozen');
  expect(state).toMatchObject({ sinceLap: 40, endPositions: positionsOf(order(2, 1, 3)) });

  expect(see(caution)).toBe('armed');
  expect(see({ ...green, leaderLap: 60 })).toBe('live');
  expect(state.endPositions).toBeUndefined();
  expect(see({ ...caution, cars: order(3, 1, 2) })).toBe('armed');
  expect(state.endPositions).toEqual(positionsOf(order(3, 1, 2)));
});

test('those that have won most stand first; cars without a place are left out', () => {
  const cars = order(1, 2, 3, 4, 5);
  // Car 0 falls from 1 to 3, car 2 climbs from 3 to 1 and car 4 from 5 to 4. Car 1 stays second
  // and gets no row.
  const rows = changeRows(cars, positionsOf(cars), positionsOf(order(3, 2, 1, 999, 4)));
  expect(rows.map(({ car, gained }) => [car.carIdx, gained])).toEqual([
    [2, 2],
    [4, 1],
    [0, -2],
  ]);
});

test('who has lined up in front of his place has won nothing by the green', () => {
  const ran = (...pos: number[]) => ({ start: 1, pos, cls: pos });
  const history = { anchorLap: 0, cars: { 0: ran(1, 1, 1), 1: ran(2, 2, 3), 2: ran(3, 3, 2) } };
  const restart = { phase: 'live', snapshot: positionsOf(order(1, 2, 3)), sinceLap: 3 } as const;
  const now = order(1, 3, 2);
  const rowsFrom = (lap: number | null) =>
    changeRows(now, restartOrder(restart, now, lap, history) ?? new Map(), positionsOf(now));
  // By the history cars 1 and 2 had already swapped, which equals the order now. The fallback is
  // the snapshot 1, 2, 3, against which both have moved.
  expect(rowsFrom(2)).toEqual([]);
  // Without its last lap, or of an earlier restart: as the places stood at the green.
  for (const lap of [null, 1]) expect(rowsFrom(lap)).toHaveLength(2);
});
