/*
 * Drives a small made-up field through the pit cycle stepper and checks when a cycle opens and
 * closes, whom it lists and what the pit log keeps. The runner holds cars, leader lap and state
 * together, and its methods change them and step at once, so the order of calls in a test is the
 * course of the race. Only `set` waits for the next step.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { PitCycleSettings } from '#common/domain/scene/strategy.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  type PitCycle,
  type PitCycleInput,
  pitCycleView,
  stepPitCycle,
  strategyCommand,
} from './pitCycle.ts';

const defaults = defaultSceneConfig.strategy.pitCycle;

/** A field that runs lap by lap; `stop` and `driveThrough` take cars through pit road in the present lap. */
function runField(size: number, settings: Partial<PitCycleSettings> = {}) {
  // Cycles may open from the start, and half of the field is enough. A test that passes `actions`
  // replaces the whole object, which is why it spreads the defaults again.
  const cfg = {
    ...defaults,
    actions: { ...defaults.actions, armAfterLap: 0 },
    thresholdPct: 50,
    ...settings,
  };
  const cars = Array.from({ length: size }, (_, i) => simCar(i));
  let leaderLap = 10;
  let state: PitCycle | undefined;
  // Stays in force after `run` returns, so stops that follow a run under caution are made under
  // caution as well.
  let track: Partial<PitCycleInput> = {};
  const step = () => {
    const session = { subSessionId: 1, sessionNum: 2, sessionKind: 'race' } as const;
    const race = { leaderLap, discontinuity: false, underCaution: false, raceOver: false };
    state = stepPitCycle(state, { ...session, ...race, ...track, cars: [...cars], cfg });
    return state;
  };
  const set = (carIdx: number, patch: Partial<SimCar>) => {
    cars[carIdx] = { ...(cars[carIdx] ?? simCar(carIdx)), ...patch };
  };
  // A visit takes three steps: entering the lane, standing in it, and leaving. The leader lap
  // doesn't move meanwhile, and the car's own lap is one higher: 11 while the leader has completed
  // 10.
  const visit = (carIdx: number, isStop: boolean) => {
    set(carIdx, { onPitRoad: true, pitTimeSec: 0, lap: leaderLap + 1 });
    step();
    set(carIdx, { pitTimeSec: 1.5 });
    step();
    const stops = cars[carIdx]?.pitStopCount ?? 0;
    // Only a real stop raises the count; a drive-through leaves the lane with the same lane time
    // but the old count.
    set(carIdx, {
      onPitRoad: false,
      pitTimeSec: null,
      pitStopCount: stops + Number(isStop),
      lastPitLaneSec: 31,
    });
    return step();
  };
  // Gives the stepper a first frame with every car on the track, before a test sends one in.
  step();
  return {
    set,
    stop: (...carIdxs: number[]) => carIdxs.map((carIdx) => visit(carIdx, true)).at(-1),
    driveThrough: (carIdx: number) => visit(carIdx, false),
    // Without a second argument the run is green, which also ends an earlier caution. The last lap
    // is stepped twice.
    run: (laps: number, now: Partial<PitCycleInput> = {}) => {
      track = now;
      for (let i = 0; i < laps; i++) {
        leaderLap += 1;
        step();
      }
      return step();
    },
    step,
    view: () => pitCycleView(state),
    command: (command: 'fireStayedOut' | 'cancelStayedOut') => {
      if (state) state = strategyCommand(state, command);
    },
  };
}

// Half of ten is five, so the fourth stop opens nothing and the fifth does. The cycle opens at lap
// 10, is still open at 12 and closes at 13. Car 9 hasn't stopped either, but is out of the world
// and so isn't named.
test('a cycle opens with enough cars in, closes when it is quiet, and names who stayed out', () => {
  const field = runField(10);
  field.stop(0, 1, 2, 3);
  expect(field.view()).toBeNull();
  field.stop(4);
  expect(field.view()).toMatchObject({ seq: 1, state: 'open', openedAtLap: 10, stopped: [0, 1, 2, 3, 4] });
  field.set(9, { trackLoc: 'not-in-world' });
  field.run(2);
  expect(field.view()?.state).toBe('open');
  field.run(1);
  expect(field.view()).toMatchObject({ seq: 2, state: 'closed', closedAtLap: 13, stayedOut: [5, 6, 7, 8] });
  field.run(2);
  expect(field.view()?.greenLaps).toBe(2);
});

// The first green lap closes the cycle without the quiet laps that a green one needs.
test('a cycle under caution ends with it', () => {
  const field = runField(4);
  field.run(1, { underCaution: true });
  field.stop(0, 1);
  field.run(1, { underCaution: true });
  expect(field.view()).toMatchObject({ state: 'open', openedUnderCaution: true });
  field.run(1);
  expect(field.view()).toMatchObject({ state: 'closed', stayedOut: [2, 3], greenLaps: 0 });
});

// A threshold of 0 still takes one stop. With the first four places eligible, half of them is two
// cars, not five.
test.each<[string, Partial<PitCycleSettings>, number[]]>([
  ['a low threshold needs one car', { thresholdPct: 0 }, [5]],
  ['only the first places count', { eligible: 'topN', topN: 4 }, [0, 1]],
])('opening: %s', (_name, settings, needed) => {
  const field = runField(10, settings);
  field.stop(...needed.slice(0, -1));
  expect(field.view()).toBeNull();
  field.stop(...needed.slice(-1));
  expect(field.view()?.state).toBe('open');
});

// Each field has stops enough for its threshold and fails for one other reason: lap 10 is before
// 11, the stops at laps 10 and 12 don't fit a window of two laps, and cars 5 to 9 are outside the
// first four places.
test('no cycle opens before its lap, from stops too far apart, or by cars that do not count', () => {
  const early = runField(2, { actions: { ...defaults.actions, armAfterLap: 11 } });
  const spread = runField(4, { windowLaps: 2 });
  const others = runField(10, { eligible: 'topN', topN: 4 });
  early.stop(0, 1);
  spread.stop(0);
  spread.run(2);
  spread.stop(1);
  others.stop(5, 6, 7, 8, 9);
  expect([early, spread, others].map((field) => field.view())).toEqual([null, null, null]);
});

// Three of four cars stop at lap 11, before cycles may open at 12. At lap 13 these stops are not
// picked up, and the new cycle lists only the two cars that stop then.
test('stops of an early caution open no cycle after it, in which nobody would have stopped', () => {
  const field = runField(4, { actions: { ...defaults.actions, armAfterLap: 12 } });
  field.run(1, { underCaution: true });
  field.stop(0, 1, 2);
  field.run(2);
  expect(field.view()).toBeNull();
  field.stop(0, 1);
  expect(field.view()).toMatchObject({ state: 'open', stopped: [0, 1] });
});

// A drive-through isn't logged, nor is a count that rises without a visit. With a threshold of 100
// the second car opens the cycle, and the first car's entry gets its number as well.
test('the log holds stops whose visit was seen, the newest 256, with the cycle that they opened', () => {
  const field = runField(2, { thresholdPct: 100 });
  expect(field.driveThrough(0).pitLog).toEqual([]);
  field.set(1, { pitStopCount: 1 });
  expect(field.step().pitLog).toEqual([]);
  field.stop(0);
  const state = field.stop(1);
  expect(state?.pitLog).toMatchObject([
    { carIdx: 0, entryLap: 11, exitLap: 11, laneSec: 31, green: true, cycleSeq: 1 },
    { carIdx: 1, cycleSeq: 1 },
  ]);
  // With nothing new the same state object comes back, although the runner passes a fresh array of
  // cars.
  expect(field.step()).toBe(state);
  // The 256 further stops of car 1 push out the older entries, car 0's among them.
  for (let i = 0; i < 256; i++) field.stop(1);
  expect(field.step().pitLog.map((entry) => entry.carIdx)).toEqual(Array(256).fill(1));
});

// Cars 3, 4 and 5 haven't stopped, but 3 is on pit road and 5 is out of the world, which leaves 4.
// The call doesn't close the cycle.
test('called for while cars are still coming in, the list leaves these out', () => {
  const field = runField(6);
  field.stop(0, 1, 2);
  field.set(3, { onPitRoad: true, pitTimeSec: 2 });
  field.set(5, { trackLoc: 'not-in-world' });
  field.step();
  field.command('fireStayedOut');
  expect(field.view()).toMatchObject({ state: 'open', manual: true, stayedOut: [4] });
});

// The cycle has closed and one green lap has passed by the time of the call, which keeps that
// count. Calling off clears the manual mark and leaves a mark of its own.
test('the operator calls for the list, or calls it off', () => {
  const field = runField(4);
  field.stop(0, 1);
  field.run(3);
  field.run(1);
  field.command('fireStayedOut');
  expect(field.view()).toMatchObject({ manual: true, greenLaps: 1 });
  field.command('cancelStayedOut');
  expect(field.view()).toMatchObject({ manual: false, cancelled: true });
});
