/*
 * Checks the gap calculation for a whole field, mostly on plain cars built with simCar and reduced
 * to rounded number triples. computeGaps writes its results into the cars passed to it; orderGaps
 * and holdGaps then work on cars that already carry gaps, so a test that chains them must reuse
 * the same array. What survives from tick to tick lives in the memories maps, keyed by car index,
 * while the cars themselves may be made anew.
 */
import { expect, test } from 'vitest';
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { computeGaps, type GapHold, type GapInput, newGapHold } from './gaps.ts';
import { holdGaps, newGapMemo } from './holdGaps.ts';
import { type LapDistRing, passedAt, stepLapDistRing } from './lapDistRing.ts';
import { orderGaps } from './orderGaps.ts';

/**
 * Spread before each test's own input, so a test can override the session kind or the phase. Class
 * 1 laps in 90 s, class 2 in 100 s.
 */
const race = {
  sessionKind: 'race',
  racePhase: 'racing',
  classLapSec: new Map([
    [1, 90],
    [2, 100],
  ]),
} as const;
/**
 * Each triple is gap to leader, interval, class interval. The && lets null through, so an unknown
 * gap stays distinct from a gap of 0.
 */
const gaps = (cars: readonly SimCar[]) =>
  cars.map((car) =>
    [car.gapToLeaderSec, car.intervalSec, car.classIntervalSec].map(
      (sec) => sec && Math.round(sec * 10) / 10,
    ),
  );
const byIdx = <T>(...values: T[]) => new Map(values.map((value, carIdx) => [carIdx, value]));

type Telemetry = { intoLapSec?: (number | null)[]; gapSec?: (number | null)[] };

/**
 * A time left out becomes null, which the calculation takes as unknown and not as 0.
 */
function raceGaps(cars: SimCar[], { intoLapSec, gapSec, ...input }: Partial<GapInput> & Telemetry) {
  const raws = cars.map((_, i) => ({ intoLapSec: intoLapSec?.[i] ?? null, gapSec: gapSec?.[i] ?? null }));
  computeGaps({ cars, raws, ...race, ...input });
  return gaps(cars);
}

test('outside a race gaps are best-lap differences to the nearest car with a lap', () => {
  const cars = [90, null, 90.5, 91, 90.2].map((bestLapTimeSec, i) =>
    // The last one's lap hasn't brought it a place yet.
    simCar(i, { bestLapTimeSec, classId: i === 2 ? 2 : 1, position: i === 4 ? UNCLASSIFIED : i + 1 }),
  );
  // The reference is 90. The second car has no lap and is skipped, so the third is measured to the
  // first. The 91 is 0.5 behind the third, but 1 behind the first, its class-mate.
  expect(raceGaps(cars, { sessionKind: 'qualifying' })).toEqual([
    [0, null, null],
    [null, null, null],
    [0.5, 0.5, null],
    [1, 0.5, 1],
    [null, null, null],
  ]);
});

test('in a race they tell how long ago the car ahead was here, whatever the classes and laps', () => {
  const cars = [
    simCar(0, { lap: 5 }),
    simCar(1, { lap: 5 }),
    simCar(2, { lap: 5, classId: 2 }),
    simCar(3, { lap: 4 }),
  ];
  // The third car has driven half a lap of its slower class; the fourth has not reached the line yet.
  const intoLapSec = [54, 52, 50, 88];
  // Progress is laps plus time over the class lap: 5 + 54/90 = 5.6 for the leader, 5 + 50/100 =
  // 5.5 for the third car, and 0.1 laps at the leader's 90 s make 9. The last interval uses the
  // 100 s lap of the slower car ahead, hence 52.2.
  expect(raceGaps(cars, { intoLapSec })).toEqual([
    [0, null, null],
    [2, 2, 2],
    [9, 7, null],
    [56, 52.2, 54],
  ]);
  // Before the start the old values are cleared and nothing replaces them.
  expect(raceGaps(cars, { intoLapSec, racePhase: 'pre' })).toEqual(cars.map(() => [null, null, null]));
});

test('behind a car that left the world, or as one, the gap goes on from where it was last seen', () => {
  const leader = simCar(0, { lap: 5 });
  const parked = simCar(1, { lap: 4, lapDistPct: 0.5, trackLoc: 'not-in-world' });
  const behind = (leaderSec: number) =>
    raceGaps([leader, parked], { intoLapSec: [leaderSec, null], gapSec: [0, 12] })[1]?.[0];
  // The parked car stays at 4.5 laps. The leader at 5.1 gives 0.6 x 90 = 54, at 5.7 it gives 108;
  // the simulator's 12 is passed over because progress is known.
  expect([behind(9), behind(63)]).toEqual([54, 108]);
});

test('without the way along the track the simulator, then the last crossings tell the gaps', () => {
  const cars = [simCar(0), simCar(1), simCar(2)];
  // The third car has no simulator gap and one lap less: 15 - 100 + 90 = 5 behind the leader, 15 -
  // 103 + 90 = 2 behind the second.
  const crossings = byIdx({ t: 100, laps: 4 }, { t: 103, laps: 4 }, { t: 15, laps: 3 });
  expect(raceGaps(cars, { crossings, gapSec: [null, 3.2, null] })).toEqual([
    [null, null, null],
    [3.2, 3.2, 3.2],
    [5, 2, 2],
  ]);
});

test('gaps rise from place to place, also while a car that lost time keeps its place', () => {
  const cars = [0, 1, 2, 3, 4].map((carIdx) => simCar(carIdx, { lap: 5 }));
  const gapSec = [0, 1, 2, 2.5, 5];
  // The second car comes out of the pits; the fourth has just passed the third.
  raceGaps(cars, { intoLapSec: [60, 31, 58, 58.2, 55], gapSec });
  orderGaps(cars);
  // The second car's 29 is larger than the gaps behind it, so its gap to the leader is blanked
  // while its intervals stay. The next two were measured at 2 and 1.8 and come out in rising
  // order.
  expect(gaps(cars)).toEqual([
    [0, null, null],
    [null, 29, 29],
    [1.8, null, null],
    [2, 0.2, 0.2],
    [5, 3, 3],
  ]);
});

test.each([4, 10, 60])('cars 0.4 s apart are told as that, with %i samples a second', (perSec) => {
  const seen: number[] = [];
  let [ahead, behind]: (LapDistRing | undefined)[] = [];
  // The extra 1e-4 shifts the samples a little each 30 s lap, so they don't keep hitting the same
  // places.
  for (let t = 1; t < 200; t += 1 / perSec + 1e-4) {
    ahead = stepLapDistRing(ahead, (t / 30) % 1, t, 200);
    behind = stepLapDistRing(behind, ((t - 0.4) / 30 + 1) % 1, t, 200);
    // By 40 s the car ahead has a full lap behind it. A failed lookup counts as 0 and would show
    // up as a huge maximum.
    if (t > 40 && ahead && behind) seen.push(t - (passedAt(ahead, behind.lastPct) ?? 0));
  }
  expect(Math.min(...seen)).toBeCloseTo(0.4, 6);
  expect(Math.max(...seen)).toBeCloseTo(0.4, 6);
});

test('after a slow lap of the leader gaps go on rising from cars on his lap to those a lap down', () => {
  const memories = byIdx<{ gapHold: GapHold; ring?: LapDistRing | undefined }>(
    ...[0, 1, 2, 3].map(() => ({ gapHold: newGapHold() })),
  );
  let cars: SimCar[] = [];
  for (let t = 1; t <= 200; t += 0.1) {
    // All of them stand still for 20 s.
    const leader = 2 + Math.max(Math.min(t, 130), t - 20) / 90;
    cars = [0, 0.9, 0.999, 1.1].map((lapsBehind, carIdx) => {
      const way = leader - lapsBehind;
      return simCar(carIdx, { lap: Math.floor(way), lapDistPct: way % 1 });
    });
    // The rings must be stepped before raceGaps, which reads them from the memories.
    for (const { carIdx, lapDistPct } of cars) {
      const memory = memories.get(carIdx);
      if (memory) memory.ring = stepLapDistRing(memory.ring, lapDistPct, t, 200);
    }
    const intoLapSec = cars.map((car) => 90 * car.lapDistPct);
    raceGaps(cars, { memories, sessionTime: t, atPaceSince: 10, intoLapSec });
  }
  // The second car is 0.9 laps behind, 81 s of driving, plus the 20 s standstill: 101.
  expect(gaps(cars).map(([behindLeader]) => behindLeader && Math.round(behindLeader))).toEqual([
    0, 101, 110, 119,
  ]);
});

test('who follows the leader is as far behind the car ahead as behind the leader, also when a third one has passed', () => {
  const cars = [0, 1, 2].map((carIdx) => simCar(carIdx, { lap: 5 }));
  raceGaps(cars, { intoLapSec: [60, 57, 57.8] });
  orderGaps(cars);
  const rounded = gaps(cars).map((all) => all.map((sec) => sec && Math.round(10 * sec) / 10));
  expect(rounded).toEqual([
    [0, null, null],
    [2.2, 2.2, 2.2],
    [3, 0.8, 0.8],
  ]);
});

test('who passes a car of another class comes no nearer to his own rivals, and nobody takes the gap of a car that is gone', () => {
  const cars = [0, 3, 6, 5.4, 9].map((gapToLeaderSec, carIdx) =>
    simCar(carIdx, {
      gapToLeaderSec,
      classId: [1, 2, 2, 3, 3][carIdx] ?? 0,
      classIntervalSec: [null, null, 3, null, 3.6][carIdx] ?? null,
    }),
  );
  orderGaps(cars);
  // Cars 2 and 3 trade 6 and 5.4, yet car 2 keeps its class interval of 3, not 5.4 - 3 = 2.4.
  expect(gaps(cars).map(([gap, , inClass]) => [gap, inClass])).toEqual([
    [0, null],
    [3, null],
    [5.4, 3],
    [6, null],
    [9, 3.6],
  ]);

  const gone = simCar(1, { gapToLeaderSec: 6, trackLoc: 'not-in-world' });
  const passed = simCar(2, { gapToLeaderSec: 5.4, intervalSec: 0.6 });
  orderGaps([simCar(0, { gapToLeaderSec: 0 }), gone, passed]);
  expect(passed.gapToLeaderSec).toBe(5.4);
});

test('cars that stay out keep their gaps while more of those ahead dive into the pits', () => {
  const cars = [0, 1, 2, 3, 4, 5].map((carIdx) =>
    simCar(carIdx, { lap: 5, onPitRoad: carIdx > 0 && carIdx < 5 }),
  );
  raceGaps(cars, { intoLapSec: [60, 58, 57.8, 57.6, 57.4, 58.2] });
  orderGaps(cars);
  // The cars in the pits were measured at 2 to 2.6, but the last car keeps its own 60 - 58.2.
  expect(gaps(cars).at(-1)?.[0]).toBeCloseTo(1.8);
});

test('a car in its box keeps its gap while one behind it stands further along the pit lane', () => {
  const cars = [0, 1, 2].map((carIdx) => simCar(carIdx, { lap: 5, onPitRoad: carIdx > 0 }));
  raceGaps(cars, { intoLapSec: [60, 27, 31] });
  orderGaps(cars);
  // Measured alone, the second car would be at 60 - 27 = 33; it comes out level with the 29 behind
  // it.
  expect(gaps(cars).map(([behindLeader]) => behindLeader)).toEqual([0, 29, 29]);
});

test('in the pits an interval is the difference of the gaps, however long the car ahead has stood', () => {
  const cars = [0, 20.1, 20.3, 24].map((gapToLeaderSec, carIdx) =>
    simCar(carIdx, {
      gapToLeaderSec,
      intervalSec: [null, 20.1, 8.3, 3.9][carIdx] ?? null,
      classIntervalSec: [null, null, 8.3, 3.9][carIdx] ?? null,
      onPitRoad: carIdx === 1,
    }),
  );
  orderGaps(cars);
  expect(gaps(cars)).toEqual([
    [0, null, null],
    [20.1, 20.1, null],
    [20.3, 0.2, 0.2],
    [24, 3.9, 3.9],
  ]);
});

test('a lap count that lags behind the lap time never shows a gap of a lap', () => {
  const cars = [simCar(0, { lap: 6 }), simCar(1, { lap: 5 })];
  const memories = byIdx({ gapHold: newGapHold() }, { gapHold: newGapHold() });
  expect(raceGaps(cars, { memories, intoLapSec: [1, 89] })[1]?.[0]).toBe(2);
  // Into the lap again but still on lap 5, the car would be 92 s behind. The 2 stored by the call
  // before bridges the jump, so the order of these calls matters.
  expect(raceGaps(cars, { memories, intoLapSec: [3, 1] })[1]?.[0], 'held').toBe(2);
  expect(raceGaps(cars, { intoLapSec: [3, 1], wrapped: new Set([1]) })[1]?.[0], 'known to wrap').toBe(2);
});

test('gaps that drop out are kept for the hold time', () => {
  const memories = byIdx({ gapMemo: newGapMemo() }, { gapMemo: newGapMemo() });
  const known = [
    simCar(0, { gapToLeaderSec: 0 }),
    simCar(1, { gapToLeaderSec: 4, intervalSec: 4, position: 999 }),
  ];
  holdGaps(known, memories, 10, 3000);
  const later = (now: number) => {
    const cars = [simCar(0), simCar(1)];
    holdGaps(cars, memories, now, 3000);
    return cars.map((car) => car.gapToLeaderSec);
  };
  // Time is in seconds, the hold in milliseconds: 2.9 s after the last known gap it is still
  // there, at 3 s it is gone. The value given back at 12.9 doesn't renew the hold.
  expect([later(12.9), later(13)]).toEqual([
    [0, null],
    [null, null],
  ]);
});
