/*
 * Checks that overrides change what is read from a race state without touching the state itself.
 * One snapshot of a six-car race, taken shortly after the green, serves all tests, so none of them
 * may write to it. Each test lays a fresh layer over it and reads the result.
 */
import { beforeAll, expect, test } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { type MockOverrides, OverrideLayer } from './overrides.ts';
import { MockSimulator } from './simulator.ts';

let plain: SimState;
let before: string;
beforeAll(() => {
  // The clock stands still, so the race moves on by skipTo and advance alone.
  const mock = new MockSimulator({ log: { debug: () => {}, error: () => {} }, now: () => 0, cars: 6 });
  mock.skipTo('green');
  mock.advance(45);
  plain = mock.getSnapshot() as SimState;
  // Kept as text, because a comparison by identity would miss a change made inside the object.
  before = JSON.stringify(plain);
});

const leaderOf = (state: SimState) => state.cars.find((car) => car.position === 1);
const carOf = (state: SimState, carIdx: number) => state.cars.find((car) => car.carIdx === carIdx);

// Each row holds the overrides, what to read and what to expect. Countdowns are cut to whole
// numbers, 20.9 laps to 20 and 61.5 seconds to 61, and focus on car 50, which isn't in the field,
// changes nothing.
test.for<[MockOverrides, (state: SimState) => unknown, unknown]>([
  [{ flag: 'red', startLight: 'set' }, (state) => [state.flag, state.startLight], ['red', 'set']],
  [{ flag: null }, (state) => state.flag, 'none'],
  [{ focusedCarIdx: 5 }, (state) => state.focusedCarIdx, 5],
  [{ focusedCarIdx: 50 }, (state) => state.focusedCarIdx, leaderAtStart],
  [
    { countdown: { mode: 'laps', remaining: 20.9 } },
    (state) => [state.sessionLapsRemaining, state.sessionLapsTotal, state.isTimedSession],
    [20, 20, false],
  ],
  [
    { countdown: { mode: 'time', remaining: 61.5 } },
    (state) => [state.sessionTimeRemainingSec, state.countdownBinding],
    [61, 'time'],
  ],
  [
    { overtime: 'racing' },
    (state) => [leaderOf(state)?.lapsCompleted, state.sessionLapsRemaining, state.racePhase],
    [17, 1, 'racing'],
  ],
  [
    { overtime: 'finished' },
    (state) => [leaderOf(state)?.lapsCompleted, state.raceDistanceCompleted, state.racePhase],
    [18, 18, 'cooldown'],
  ],
  [{ singleClass: true }, (state) => new Set(state.cars.map((car) => car.classId)).size, 1],
  [{ pitCarIdx: 2 }, (state) => carOf(state, 2)?.trackLoc, 'in-pit-stall'],
  [{ penalty: { carIdx: 3, flag: 'meatball' } }, (state) => carOf(state, 3)?.carFlag, 'meatball'],
  [{ stress: { bigNumber: true } }, (state) => state.cars[3]?.carNumber, '1000'],
  [{ stress: { nullTiming: true } }, (state) => state.cars[3]?.bestLapTimeSec, null],
  [{ stress: { noTeam: true } }, (state) => state.cars[0]?.team, null],
  [{ demo: true }, (state) => [state.raceStats.leaders.length, state.replay.state], [3, 'playing']],
])('%j', ([overrides, read, expected]) => {
  const layer = new OverrideLayer();
  layer.set(overrides as Record<string, unknown>);
  // A function as expectation is called only here, since the table is built before beforeAll has
  // filled the snapshot.
  expect(read(layer.apply(plain))).toEqual(typeof expected === 'function' ? expected() : expected);
  for (const key of Object.keys(overrides)) layer.clear(key);
  // The very same object, not an equal copy: with every key cleared, the layer hands back its
  // input.
  expect(layer.apply(plain)).toBe(plain);
  expect(JSON.stringify(plain)).toBe(before);
});

test('the fastest car is half a second under the best of the field', () => {
  const layer = new OverrideLayer();
  layer.set({ fastestCarIdx: 4 });
  // Cars without a lap count as Infinity; a null would count as 0 and win.
  const best = Math.min(...plain.cars.map((car) => car.bestLapTimeSec ?? Infinity));
  expect(carOf(layer.apply(plain), 4)?.bestLapTimeSec).toBeCloseTo(best - 0.5, 3);
});

test('dealt names stay with their cars when the places change', () => {
  const layer = new OverrideLayer();
  layer.set({ identities: [{ custId: 1, displayName: 'First' }] });
  // This first pass deals the name to the leader, so it has to come before the places change.
  const leader = leaderOf(layer.apply(plain));
  // Turns the order of the six cars round: place 1 becomes 6, place 6 becomes 1.
  const cars = plain.cars.map((car) => ({ ...car, position: 7 - car.position }));
  expect(layer.apply({ ...plain, cars }).cars.find((car) => car.driverName === 'First')?.carIdx).toBe(
    leader?.carIdx,
  );
});

function leaderAtStart() {
  return plain.focusedCarIdx;
}
