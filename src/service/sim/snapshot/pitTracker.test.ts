/*
 * Feeds the pit tracker made-up ticks one second apart and checks the figures it leaves on the
 * car. One pit memory is carried through all ticks of a case: stepPits changes it in place, and
 * writePitStops then copies the figures to the car. A replay is imitated by leaving ticks out, so
 * the tracker sees only a jump in time. The last table runs through visit; the tests before it
 * loop themselves, since they vary laps or places or write the car between ticks.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  newPitMemory,
  type PitCar,
  type PitCarMemory,
  type PitTick,
  stepPits,
  wasInLane,
  writePitStops,
} from './pitTracker.ts';

/**
 * A step may override any input of stepPits, be it of the car, its memory or the tick, so a row
 * names only what differs.
 */
type Step = Partial<PitCar & PitCarMemory & PitTick>;

/** A lap of 1000 m; by default the car drives 20 m a second. */
const track = { loc: 'on-track', onPitRoad: false } as const;
/**
 * 72 km/h is 20 m/s, the same pace as the default pct. A hidden stretch at this pace therefore
 * shows no lost time.
 */
const lane = { loc: 'approaching-pits', onPitRoad: true, speedKph: 72 } as const;
const stall = { loc: 'in-pit-stall', onPitRoad: true, speedKph: 0 } as const;
const grass = { loc: 'off-track', onPitRoad: false } as const;
/**
 * For such a tick stepPits returns early and leaves an open visit as it is.
 */
const gone = { loc: 'not-in-world', onPitRoad: false } as const;

/** One second a step; null for one that a replay hides. */
function visit(steps: (Step | null)[]) {
  const pits = newPitMemory();
  const car = simCar(0);
  // The index is the clock, so a hidden step still takes its second.
  steps.forEach((step, time) => {
    if (!step) return;
    const flag = 'none' as const;
    // pct is not wrapped at 1, so rows longer than 50 steps give their own pct and laps.
    const memory = { who: car, pits, speedKph: 200, pct: time / 50, laps: 4, position: 3, classPosition: 3 };
    const tick = { time, sessionKind: 'race', trackLengthM: 1000, mayPit: () => true } as const;
    stepPits({ ...track, flag, tyre: null, ...step }, { ...memory, ...step }, { ...tick, ...step });
  });
  // The clock stands at the last step, for a visit that is still open: in at 1 and on the grass at
  // 5 gives 4 s.
  writePitStops(car, pits, steps.length - 1);
  return [car.pitStopCount, car.pitTimeSec, car.lastPitLaneSec, car.lastPitBoxSec];
}

// The lowest lap count since the first tick stays as the laps nobody watched: 7, 8 keeps 7, while
// 7, 0, 8 falls to 0 and nothing counts as missed.
test.for([
  ['from the start', [0, 1, 2], undefined],
  ['from the middle of the race', [7, 8], true],
  ['with the laps of qualifying at first', [7, 0, 8], undefined],
] as const)('a car that is watched %s', ([, laps, isMissed]) => {
  const pits = newPitMemory();
  const car = simCar(0);
  const tick = { sessionKind: 'race', trackLengthM: 1000, mayPit: () => true } as const;
  laps.forEach((done, time) => {
    const memory = { who: car, pits, speedKph: 200, pct: 0.5, laps: done, position: 3, classPosition: 3 };
    stepPits({ ...track, flag: 'none', tyre: null }, memory, { ...tick, time });
  });
  writePitStops(car, pits, laps.length);
  expect(car.pitStopsMissed).toBe(isMissed);
});

test.for([
  ['behind the line', [5, 5], [6]],
  ['across the line', [4, 5], [5, 6]],
  ['before the line', [4, 4], [5]],
] as const)('a lane %s belongs to the laps that were driven in it', ([, laps, inLane]) => {
  const pits = newPitMemory();
  const tick = { sessionKind: 'race', trackLengthM: 1000, mayPit: () => true } as const;
  const car = { ...track, flag: 'none', tyre: null } as const;
  [4, ...laps].forEach((done, time) => {
    const memory = {
      who: simCar(0),
      pits,
      speedKph: 70,
      pct: 0.5,
      laps: done,
      position: 3,
      classPosition: 3,
    };
    // The tick on the track must come first: only a car seen there gets an entry lap. Without it
    // that would default to 0, and laps 4 and 5 would count for a lane behind the line too.
    stepPits(time === 0 ? car : { ...car, ...lane }, memory, { ...tick, time });
  });
  expect([4, 5, 6].filter((lap) => wasInLane(pits, lap))).toEqual(inLane);
});

test.for([
  ['behind the line', [4, 4, 4, 4], 5],
  ['across the line', [4, 5, 5, 5], 5],
] as const)('a stop in a box %s is one of the lap on which the car came in', ([, laps, lap]) => {
  const pits = newPitMemory();
  const car = simCar(0);
  [track, lane, stall, lane, track].forEach((at, time) => {
    // Index -1 gives undefined, so the tick before the entry has 4 laps. The visit takes its lap
    // at the entry, 4 + 1 = 5, and keeps it when the count rises in the lane.
    const done = laps[time - 1] ?? 4;
    const memory = { who: car, pits, speedKph: 0, pct: 0.5, laps: done, position: 3, classPosition: 3 };
    const tick = { time, sessionKind: 'race', trackLengthM: 1000, mayPit: () => true } as const;
    stepPits({ flag: 'none', tyre: null, ...at }, memory, tick);
    // Written in each tick, because the entry lap is set only while a visit is open and then stays
    // on the car.
    writePitStops(car, pits, time);
  });
  expect([car.pitEntryLap, car.lastPitLap]).toEqual([lap, lap]);
});

test.for([
  ['a drive-through has its time from the moment when it is over', lane, [undefined, undefined, 3]],
  ['a stop has none as a drive-through', stall, [undefined, undefined, undefined]],
] as const)('%s', ([, middle, expected]) => {
  const pits = newPitMemory();
  const cars = [track, lane, middle, lane, track].map((at, time) => {
    // A new car for each tick shows what that tick alone wrote. In at 1 and out at 4 gives 3 s;
    // speed 0 makes a stop only in the stall.
    const car = simCar(0);
    const memory = { who: car, pits, speedKph: 0, pct: 0.5, laps: 4, position: 3, classPosition: 3 };
    const tick = { time, sessionKind: 'race', trackLengthM: 1000, mayPit: () => true } as const;
    stepPits({ flag: 'none', tyre: null, ...at }, memory, tick);
    writePitStops(car, pits, time);
    return car;
  });
  expect(cars.slice(2).map(({ droveThroughSec }) => droveThroughSec)).toEqual(expected);
});

test('places lost by slowing down for the pits count as lost by the stop', () => {
  const pits = newPitMemory();
  const car = simCar(0);
  const drive = (
    from: number,
    to: number,
    position: number,
    at: Partial<PitCar> = track,
    classPosition = 1,
  ) => {
    for (let time = from; time < to; time += 1) {
      const memory = { who: car, pits, speedKph: 0, pct: 0.5, laps: 4, position, classPosition };
      const tick = { time, sessionKind: 'race', trackLengthM: 1000, mayPit: () => true } as const;
      stepPits({ ...track, flag: 'none', tyre: null, ...at }, memory, tick);
    }
    writePitStops(car, pits, to);
    return car;
  };
  drive(0, 30, 5);
  drive(30, 60, 3);
  // Place 3, held since 30, has pushed out 5, but 11 is too recent to push out 3. The visit thus
  // starts from 3, not from the place at the entry.
  drive(60, 66, 11);
  expect(drive(66, 90, 14, stall)).toMatchObject({ pitFrom: { position: 3, classPosition: 1 } });
  // 3 - 18 = -15 overall and 1 - 4 = -3 in class; the 14 held in the stall plays no part.
  expect(drive(90, 92, 18, track, 4)).toMatchObject({
    ...{ pitRoadDelta: -15, pitCycleDelta: -15 },
    pitDeltasInClass: { road: -3, cycle: -3 },
  });
});

// Expected are the stop count, the running pit time, and the lane and box time of the last stop.
// Null means none or unknown. In the plain stop the car is in at 1, in its stall from 2 to 4 and
// out at 5: lane 4, box 2. In the whole stop during a replay it moves from 0.02 to 0.06 of the
// lap, 40 m or 2 s at 72 km/h, but takes 5 s; the 3 s lost count as a stop with an unknown box
// time.
test.for([
  ['a stop', [track, lane, stall, stall, lane, track], [1, null, 4, 2]],
  ['a drive-through', [track, lane, { ...stall, speedKph: 58 }, lane, track], [0, null, null, null]],
  ['seen first in the pits', [stall, stall, lane, track], [0, null, null, null]],
  [
    'entered before the green',
    [track, { ...lane, mayPit: () => false }, stall, track],
    [0, null, null, null],
  ],
  ['out over the grass', [track, lane, stall, lane, grass, grass], [0, 4, null, null]],
  ['stuck in the grass', [track, lane, stall, lane, grass, grass, grass, grass], [1, null, 6, 1]],
  ['in during a replay', [track, null, null, lane, stall, lane, track], [1, null, null, 1]],
  ['in during a replay, still there', [track, null, null, lane, stall], [0, null, null, null]],
  ['in and out of the stall during a replay', [track, null, null, lane, lane, track], [1, null, null, null]],
  [
    'flagged, and in during a replay',
    [{ ...track, flag: 'black' }, null, null, lane, lane, track],
    [0, null, null, null],
  ],
  ['standing all the while', [track, lane, stall, null, null, stall, lane, track], [1, null, 6, 4]],
  ['out of the stall during a replay', [track, lane, stall, null, null, lane, track], [1, null, 5, null]],
  [
    'into the stall, out of it and away during a replay',
    [track, lane, null, null, null, track],
    [1, null, null, null],
  ],
  [
    'a whole stop during a replay',
    [track, lane, null, null, null, null, { ...lane, pct: 0.06 }, track],
    [1, null, 6, null],
  ],
  [
    'a drive-through during a replay',
    [track, lane, null, null, null, null, lane, track],
    [0, null, null, null],
  ],
  [
    'a long one that began with braking',
    [
      track,
      ...[90, 80, 74, 72].map((speedKph) => ({ ...lane, speedKph })),
      ...Array(12).fill(null),
      lane,
      track,
    ],
    [0, null, null, null],
  ],
  [
    'slow during a replay, on the track before and after',
    [track, null, null, null, null, { ...track, pct: 0.06 }],
    [0, null, null, null],
  ],
  [
    'out on other tyres after a replay',
    [{ ...track, tyre: 'M' }, null, null, null, { ...track, tyre: 'W' }, { ...track, tyre: 'W' }],
    [1, null, null, null],
  ],
  [
    'a penalty served during a replay',
    [track, { ...lane, flag: 'black' }, null, null, null, track],
    [0, null, null, null],
  ],
  [
    'a drive-through and most of another lap during a replay',
    [track, { ...lane, flag: 'black' }, ...Array(69).fill(null), { ...track, pct: 0.42, laps: 5 }],
    [0, null, null, null],
  ],
  [
    'out, a lap, and in again during a replay',
    [track, lane, ...Array(60).fill(null), { ...lane, pct: 0.03, laps: 5 }, { ...track, pct: 0.05, laps: 5 }],
    [2, null, null, null],
  ],
  ['gone from the stall', [track, lane, stall, gone], [0, null, null, null]],
  ['the next driver gets in', [track, lane, stall, gone, gone, stall, lane, track], [1, null, 6, 4]],
  ['blinking at the entry', [track, gone, lane, stall, lane, track], [1, null, 3, 1]],
  ['towed in', [track, gone, gone, gone, gone, gone, stall, lane, track], [0, null, null, null]],
] as const)('%s', ([, steps, expected]) => {
  // The rows are readonly through `as const`, and visit takes a mutable array, hence the copy.
  expect(visit([...steps])).toEqual(expected);
});
