/*
 * Drives the finish tracker with made-up races and checks who won, who is home and with which
 * gaps. The helper keeps one tracker that its functions share: frame works out the cars of a
 * moment from their gaps, step hands one frame to stepFinishLine, run does so ten times a second,
 * and finishes reads the result through applyFinishOrder without a step. Time must not run
 * backwards within a test, because the tracker remembers samples and crossings. A replay is played
 * by steps with liveEdge off; results and timed gaps come in through the patch of a step.
 */
import { expect, test } from 'vitest';
import type { RacePhase } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  type FinishLineInput,
  followRacing,
  newFinishTracker,
  type OfficialRow,
  stepFinishLine,
} from './finishLine.ts';
import { applyFinishOrder } from './finishOrder.ts';

const noRows = new Map<number, OfficialRow>();

/** Cars that drive steady laps of 30 s; `behindSec` is their distance to the leader, who wins at 150 s. */
function race(behindSec: number[], { countLagSec = 0 } = {}) {
  const tracker = newFinishTracker();
  const frame = (t: number, patch: (car: SimCar) => Partial<SimCar> = () => ({})) =>
    behindSec.map((behind, carIdx) => {
      // At 150.5 s a car 2.04 s behind has driven 148.46 / 30 = 4.95 laps: four completed and a
      // fraction of 0.95. Before a car's own start the value is negative, which the double
      // remainder below folds back into 0 to 1. A late lap count rises after the fraction has
      // wrapped: with 0.4 s of lag the leader still shows four laps at 150.2 s.
      const laps = (t - behind) / 30;
      const car = simCar(carIdx, {
        lapDistPct: ((laps % 1) + 1) % 1,
        lapsCompleted: Math.max(0, Math.floor(laps - countLagSec / 30)),
        gapToLeaderSec: behind,
      });
      return { ...car, ...patch(car) };
    });
  const step = (t: number, cars: SimCar[], patch: Partial<FinishLineInput> = {}) =>
    stepFinishLine(tracker, {
      sessionKind: 'race',
      racePhase: (t < 150 ? 'racing' : 'checkered') as RacePhase,
      liveEdge: true,
      sessionTime: t,
      cars,
      resultsOfficial: false,
      officialRows: noRows,
      lapsTotal: 5,
      ...patch,
    });
  const run = (from: number, to: number, patch?: (car: SimCar) => Partial<SimCar>) => {
    // Counting whole ticks keeps rounding errors from adding up; both ends are included.
    for (let tick = Math.round(from * 10); tick <= to * 10; tick++) step(tick / 10, frame(tick / 10, patch));
  };
  // The && leaves a gap of null or 0 as it is and rounds the others to hundredths.
  const finishes = (t: number, rows = noRows) =>
    applyFinishOrder(frame(t), tracker, rows, t).map(({ carIdx, finish }) => [
      carIdx,
      finish?.status,
      finish?.lapsDown,
      finish?.gapToWinnerSec && Math.round(finish.gapToWinnerSec * 100) / 100,
    ]);
  return { tracker, frame, step, run, finishes };
}

test.for([0, 0.4])('classifies by crossings, with lap counts %s s late', (countLagSec) => {
  // The third car is a lap down just behind the leader, the fourth two laps down just ahead of him.
  const { run, finishes } = race([0, 2.04, 31.03, 59.5], { countLagSec });
  run(100, 150.5);
  expect(finishes(150.5)).toEqual([
    [0, 'finished', 0, 0],
    [1, 'running', 0, 2.04],
    [2, 'running', 1, null],
    [3, 'running', 1, null],
  ]);
  // The third car crosses at 151.03 s and the fourth at 179.5 s, both with four laps, so each ends
  // one lap down although the fourth was nearly two behind.
  run(150.6, 185);
  expect(finishes(185)).toEqual([
    [0, 'finished', 0, 0],
    [1, 'finished', 0, 2.04],
    [2, 'finished', 1, null],
    [3, 'finished', 1, null],
  ]);
});

test.for([
  ['is still in the list', [[0, 0]]],
  ['is gone', []],
] as const)(
  'a winner whose place on the server was given away has won all the same, when he %s',
  ([, winner]) => {
    const { run, step, frame, finishes } = race([0, 2.04, 5]);
    run(100, 156);
    const tell = (t: number, gaps: readonly (readonly [number, number])[]) =>
      step(t, frame(t), { timedGaps: new Map(gaps) });
    // Exactly one gap is 0 and the winner is in the map, so these gaps replace the seen crossings:
    // 2.051 instead of 2.04.
    tell(156.1, [
      [0, 0],
      [1, 2.051],
      [2, 5.012],
    ]);
    const told = finishes(156.1);
    for (const t of [156.2, 156.3]) {
      // Now either two cars have a gap of 0 or the winner is not in the map. takeTimedGaps turns
      // both down, as the gaps are then measured from car 1.
      tell(t, [...winner, [1, 0], [2, 2.961]]);
      expect(finishes(t)).toEqual(told);
    }
    expect(told.map(([, , , gap]) => gap)).toEqual([0, 2.05, 5.01]);
  },
);

test('a car that should be home by now has no gap until it is', () => {
  // The third car loses 8 s on its last lap, while the fourth keeps its pace.
  const { run, frame, tracker } = race([0, 2, 10, 15]);
  run(100, 150.5);
  // Holds the third car at 4.9 laps, so that it doesn't cross at 160 s as its gap of 10 s
  // promises.
  const slow = (car: SimCar) => (car.carIdx === 2 ? { lapsCompleted: 4, lapDistPct: 0.9 } : {});
  run(150.6, 167, slow);
  const shown = (t: number) =>
    applyFinishOrder(frame(t, slow), tracker, noRows, t).map((car) => [
      car.carIdx,
      car.finish?.status,
      car.finish?.gapToWinnerSec && Math.round(car.finish.gapToWinnerSec),
      car.gapToLeaderSec && Math.round(car.gapToLeaderSec),
      car.classIntervalSec && Math.round(car.classIntervalSec),
    ]);
  // The tracker has already run to 167 s, so car 3 is home with its crossing at 165 s even in this
  // earlier frame. Its class interval is 15 − 2 = 13, measured to car 1, because the unfinished
  // car 2 now stands behind it.
  expect(shown(155)[2]).toEqual([3, 'finished', 15, 15, 13]);
  expect(shown(167)).toEqual([
    [0, 'finished', 0, 0, null],
    [1, 'finished', 2, 2, 2],
    [3, 'finished', 15, 15, 13],
    [2, 'running', null, null, null],
  ]);
});

test('two that swap on their way to the line are no dead heat', () => {
  // Equal gaps give the last two an interval of 0, which must not be shown while both are still on
  // their way.
  const { run, frame, tracker } = race([0, 10, 10]);
  run(100, 150.5);
  const cars = applyFinishOrder(frame(150.5), tracker, noRows, 150.5);
  expect(cars.map(({ intervalSec }) => intervalSec)).toEqual([null, 10, null]);
});

test('who is in the pits when the winner comes home keeps his place once he races on, and who leaves has no last lap', () => {
  const { run, frame, tracker } = race([0, 10, 15]);
  run(100, 150.5, ({ carIdx }) => (carIdx === 1 ? { onPitRoad: true, trackLoc: 'in-pit-stall' } : {}));
  // stepFinishLine doesn't set a car that was in its stall back to racing; followRacing does,
  // since car 1 is on the track again with four laps against the winner's five.
  followRacing(tracker, frame(152));
  expect(tracker.order).toEqual([0, 1, 2]);
  // Car 2 gets home only at 165 s, so it gains the place while still running: car 1 has been out
  // of the world long enough to count as retired.
  run(152, 159, ({ carIdx }) => (carIdx === 1 ? { trackLoc: 'not-in-world' } : {}));
  expect(tracker.order).toEqual([0, 2, 1]);
});

test('who serves a drive-through on the last lap keeps his place while he drives to the line', () => {
  const { run, tracker } = race([0, 1, 15]);
  // Being on pit road alone doesn't make a car away; it would have to be stopped as well, or in
  // its stall.
  run(100, 150.5, ({ carIdx }) => ({ onPitRoad: carIdx === 1 }));
  expect(tracker.order).toEqual([0, 1, 2]);
});

test('cars that finish a lap down keep the interval that they had at the line', () => {
  const { run, frame, tracker } = race([0, 31.03, 32.53]);
  // By 190 s both lapped cars have crossed again, at 181.03 and 182.53 s, but the first crossing
  // after the winner's stays their finish. The interval is 32.53 − 31.03 = 1.5.
  run(100, 190);
  const [, , last] = applyFinishOrder(frame(190), tracker, noRows, 190);
  expect(last?.finish).toMatchObject({ lapsDown: 1, gapToWinnerSec: null });
  expect(last?.intervalSec).toBeCloseTo(1.5);
  expect(last?.classIntervalSec).toBeCloseTo(1.5);
});

test('behind a lapped car that came home unseen there is no interval: it would be measured to where that one rolls out', () => {
  const { tracker, run, step, frame } = race([0, 31, 40]);
  run(100, 150.5);
  // Car 1 comes home at 151 s, during this replay; car 2 follows at 160 s, in sight. The frozen
  // cars of 130 s don't matter, as such a step reads none of them.
  for (let t = 150.5; t < 155; t += 0.1) step(t, frame(130), { liveEdge: false });
  run(155, 165);
  // Intervals of 3 are put in on purpose, so that the null below can only come from
  // applyFinishOrder.
  const cars = frame(165, () => ({ intervalSec: 3, classIntervalSec: 3 }));
  expect(applyFinishOrder(cars, tracker, noRows, 165)[2]).toMatchObject({
    finish: { status: 'finished', lapsDown: 1 },
    intervalSec: null,
    classIntervalSec: null,
  });
});

test('the car that crosses first wins, whatever the telemetry places say', () => {
  const { run, finishes } = race([0.05, 0]);
  run(120, 151);
  expect(finishes(151)).toEqual([
    [1, 'finished', 0, 0],
    [0, 'finished', 0, 0.05],
  ]);
});

test('replay frames never cross the line', () => {
  const { tracker, step, frame } = race([0]);
  step(149.95, frame(149.95));
  // This step clears the samples, so the frame at 150.05 s has none from before the line to be
  // compared with.
  step(150.02, frame(150.02), { liveEdge: false });
  step(150.05, frame(150.05));
  expect(tracker.lastCross.size).toBe(0);
});

test.for([
  ['the second and the third', 150.5],
  ['the winner too', 140],
] as const)('whoever came home while a replay played is placed by the results: %s', ([, from]) => {
  const { run, step, frame, finishes } = race([0, 2, 4, 31, 20]);
  run(100, from);
  // Handed in as resultRows while officialRows stay empty, so they only fill in unseen finishes.
  // The time of −1 marks the lapped car, with four laps; car 4 has no row at all.
  const resultRows = new Map(
    [0, 2, 4, -1].map((time, i) => {
      const lapsDown = time < 0 ? 1 : 0;
      return [i, { position: i + 1, lapsComplete: 5 - lapsDown, time, lapsDown }];
    }),
  );
  for (let t = from; t < 165; t += 0.1) step(t, frame(130), { liveEdge: false });
  for (let tick = 1650; tick < 1900; tick++) step(tick / 10, frame(tick / 10), { resultRows });
  expect(finishes(190).slice(0, 3)).toEqual([
    [0, 'finished', 0, 0],
    [1, 'finished', 0, 2],
    [2, 'finished', 0, 4],
  ]);
});

test.for([
  ['', 150.5],
  [' after an unseen winner', 140],
] as const)(
  'of two lapped cars that came home unseen%s the results name the first, though only the other one has a time',
  ([, from]) => {
    const { run, step, frame, finishes } = race([0, 31, 32]);
    // Only car 2 has a lap time, and it changes from 29 to 30 over the replay, which tells of a
    // completed lap. Car 1 has none, yet must stay ahead.
    const timed = (lapSec: number) => (car: SimCar) => ({ lastLapTimeSec: car.carIdx === 2 ? lapSec : null });
    run(100, from, timed(29));
    const resultRows = new Map(
      [0, 1, 2].map((i) => [
        i,
        { position: i + 1, lapsComplete: i ? 4 : 5, time: i ? -1 : 0, lapsDown: i && 1 },
      ]),
    );
    for (let t = from; t < 165; t += 0.1) step(t, frame(130), { liveEdge: false });
    for (let tick = 1650; tick < 1700; tick++) step(tick / 10, frame(tick / 10, timed(30)), { resultRows });
    expect(finishes(170).map(([carIdx, status, laps]) => [carIdx, status, laps])).toEqual([
      [0, 'finished', 0],
      [1, 'finished', 1],
      [2, 'finished', 1],
    ]);
  },
);

test('a winner who is out of sight at the line still wins', () => {
  const { run, step, frame, finishes } = race([0, 1, 2]);
  run(100, 149);
  const row = (carIdx: number) => ({ position: carIdx + 1, lapsComplete: 5, time: carIdx, lapsDown: 0 });
  const resultRows = new Map([0, 1, 2].map((carIdx) => [carIdx, row(carIdx)]));
  for (let tick = 1490; tick < 1600; tick++) {
    // Car 0 passes the line at 150 s unseen and is back at 152 s with five laps. Meanwhile car 1
    // crosses at 151 s with more laps than those who haven't, so it can be taken for the winner
    // until the results correct that.
    const blink: Partial<SimCar> = tick < 1520 ? { trackLoc: 'not-in-world', lapsCompleted: 4 } : {};
    step(
      tick / 10,
      frame(tick / 10, (car) => (car.carIdx === 0 ? blink : {})),
      { resultRows },
    );
  }
  expect(finishes(160)).toEqual([
    [0, 'finished', 0, 0],
    [1, 'finished', 0, 1],
    [2, 'finished', 0, 2],
  ]);
});

test('the cool-down lap adds nothing to the distance', () => {
  const { run, frame, tracker } = race([0, 2]);
  run(100, 190);
  // At 190 s the frames themselves count six laps for both cars; the finish keeps the five of the
  // race.
  expect(
    applyFinishOrder(frame(190), tracker, noRows, 190).map((car) => [car.lapsCompleted, car.lap]),
  ).toEqual([
    [5, 6],
    [5, 6],
  ]);
});

test('joined after the flag, the results name the winner; official ones replace the order', () => {
  const { tracker, step, frame, finishes } = race([2, 0, 40]);
  const rows = (...list: [carIdx: number, laps: number, time: number][]) =>
    new Map(
      list.map(([carIdx, lapsComplete, time], i) => [
        carIdx,
        { position: i + 1, lapsComplete, time, lapsDown: 5 - lapsComplete },
      ]),
    );
  const provisional = rows([1, 5, 0], [0, 5, 2], [2, 4, -1]);
  // The first frame already shows more than the five laps of the race, so preFinishSeen stays
  // false and seedWinner may trust a leading row with all five laps, though it isn't official.
  expect(step(200, frame(200), { officialRows: provisional })).toBe(true);
  expect(finishes(200).map(([carIdx, , lapsDown]) => [carIdx, lapsDown])).toEqual([
    [1, 0],
    [0, 0],
    [2, 1],
  ]);

  const penalised = rows([0, 5, 0], [1, 5, 3], [2, 4, -1]);
  // The signature holds place, laps and time, so the first official rows count as a change and the
  // same rows a second later don't.
  expect(step(201, frame(201), { officialRows: penalised, resultsOfficial: true })).toBe(true);
  expect(step(202, frame(202), { officialRows: penalised, resultsOfficial: true })).toBe(false);
  expect(tracker.official).toBe(true);
  expect(finishes(202, penalised).map(([carIdx, , , gap]) => [carIdx, gap])).toEqual([
    [0, 0],
    [1, 3],
    [2, null],
  ]);
});
