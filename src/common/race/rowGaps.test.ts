/*
 * Tests what a list of cars says of the gap to its leader and the interval to the car ahead, for
 * the three ways of listing. Most tests build a small field, ask rowGaps about each car with the
 * whole field beside it, and compare the answers in the order of the array. The cases centre on
 * where numbers are missing: cars that are out, unmeasured gaps, and places that no longer match
 * the road. One test checks the chain of intervals directly.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { intervalChain, secondsApart } from './intervalChain.ts';
import { type ListedAs, rowGaps } from './rowGaps.ts';

/** Two quick cars, and three of a class that they have lapped; its last car was towed. */
const race = [
  simCar(0, { lapsCompleted: 20, lapDistPct: 0.5, gapToLeaderSec: 0, bestLapTimeSec: 80 }),
  lapped(1, 1, { gapToLeaderSec: 90, intervalSec: 90, classIntervalSec: null }),
  simCar(2, { position: 3, classPosition: 2, lapsCompleted: 19, lapDistPct: 0.3, gapToLeaderSec: 95 }),
  lapped(3, 2, { gapToLeaderSec: 99, intervalSec: 4, classIntervalSec: 10 }),
  lapped(4, 3, { gapToLeaderSec: 104.5, intervalSec: 5.5, classIntervalSec: 6 }),
  lapped(5, 4, { gapToLeaderSec: 900, intervalSec: 800, classIntervalSec: 850, trackLoc: 'not-in-world' }),
];

/**
 * A car of class 2 at 19.3 laps, against 20.5 for the first car of the race above. The patch comes
 * last and may override any of this.
 */
function lapped(carIdx: number, classPosition: number, patch: Partial<SimCar>): SimCar {
  return simCar(carIdx, { classId: 2, classPosition, lapsCompleted: 19, lapDistPct: 0.3, ...patch });
}

/**
 * Shortens each answer to a gap and an interval. A car that is out gives three entries instead,
 * null and then its seconds, so a test sees that those are withheld.
 */
function told(cars: readonly SimCar[], listedAs: ListedAs, isNonRace = false) {
  return cars.map((car) => {
    const gaps = rowGaps(car, cars, listedAs, isNonRace);
    // Laps win over seconds; 0 laps is falsy and lets the seconds through.
    const gap = gaps.leads ? 'leader' : gaps.gapLapsDown ? `+${gaps.gapLapsDown}L` : gaps.gapSec;
    const interval = gaps.isFirst ? 'first' : gaps.intLapsDown ? `+${gaps.intLapsDown}L` : gaps.intSec;
    return gaps.notRunning ? [null, gaps.gapSec, gaps.intSec] : [gap, interval];
  });
}

// In the field the 5 of car 2 is 95 - 90, worked out from the gaps. Within the class the 16 is the
// sum of the class intervals 10 and 6, not the 14.5 by which the gaps to the race leader differ.
test.each<[ListedAs, unknown[]]>([
  [
    'field',
    [
      ['leader', 'first'],
      ['+1L', '+1L'],
      ['+1L', 5],
      ['+1L', 4],
      ['+1L', 5.5],
    ],
  ],
  [
    'classes',
    [
      ['leader', 'first'],
      ['+1L', 'first'],
      ['+1L', '+1L'],
      ['+1L', 10],
      ['+1L', 6],
    ],
  ],
  [
    'class',
    [
      ['leader', 'first'],
      ['leader', 'first'],
      ['+1L', '+1L'],
      [10, 10],
      [16, 6],
    ],
  ],
])('cars listed by %s are measured to the cars of that list', (listedAs, expected) => {
  // The towed car comes last: its 900 and 800 seconds must not be shown.
  expect(told(race, listedAs)).toEqual([...expected, [null, null, null]]);
});

test('while the first of a class is out, the others are measured to the next one', () => {
  // Car 1 keeps its class position, so the leader has to be found by who is still running.
  const out = { trackLoc: 'not-in-world', gapToLeaderSec: null } as const;
  const cars = race.map((car, index) => (index === 1 ? { ...car, ...out } : car));
  const ofClass = cars.filter(({ classId }) => classId === 2);
  // Car 3 becomes the leader with 0, and car 4 is its class interval of 6 behind.
  expect(ofClass.map((car) => rowGaps(car, cars, 'class', false).gapSec)).toEqual([null, 0, 6, null]);
});

test('in qualifying cars listed by class are measured to the pole of theirs', () => {
  // Car 1 has fewer laps and car 2 is off the track, yet outside a race neither turns into laps
  // down or a car that is out.
  const cars = [
    simCar(0, { gapToLeaderSec: 0, bestLapTimeSec: 80 }),
    lapped(1, 1, { gapToLeaderSec: 13.1, intervalSec: 13.1, bestLapTimeSec: 93.1, lapsCompleted: 2 }),
    lapped(2, 2, { gapToLeaderSec: 13.8, intervalSec: 0.7, classIntervalSec: 0.7, trackLoc: 'not-in-world' }),
  ];
  expect(told(cars, 'classes', true)).toEqual([
    ['leader', 'first'],
    ['leader', 'first'],
    [0.7, 0.7],
  ]);
  // In one running order the same cars are measured to the overall best: 13.8 in all, and 0.7 to
  // the car ahead.
  expect(told(cars, 'field', true)).toEqual([
    ['leader', 'first'],
    [13.1, 13.1],
    [13.8, 0.7],
  ]);
});

test('behind a car that has spun the gaps within the class go on', () => {
  const cars = [
    simCar(0, { gapToLeaderSec: 0 }),
    // Keeps its place until the next timing line, though two have passed it.
    simCar(1, { gapToLeaderSec: null, classIntervalSec: 12 }),
    simCar(2, { gapToLeaderSec: 2, classIntervalSec: null }),
    simCar(3, { gapToLeaderSec: 5, classIntervalSec: 3 }),
  ];
  const told = cars.map((car) => rowGaps(car, cars, 'class', false));
  // Car 1 has no gap to the leader, and its interval of 12 must not be added to the cars behind
  // it.
  expect(told.map(({ gapSec }) => gapSec)).toEqual([0, null, 2, 5]);
  // Car 2 has no measured interval. Car 1 is passed over for want of a gap, so it is measured to
  // car 0: 2 - 0.
  expect(told.map(({ intSec }) => intSec)).toEqual([null, 12, 2, 3]);
});

test('one car without any gap leaves those behind it theirs to the first of the class', () => {
  const ofClass = (carIdx: number, gapToLeaderSec: number | null, classIntervalSec: number | null) =>
    simCar(carIdx, { classId: 2, gapToLeaderSec, classIntervalSec });
  const cars = [
    simCar(0, { gapToLeaderSec: 0 }),
    ofClass(1, 50, null),
    ofClass(2, null, null),
    ofClass(3, 55, null),
    ofClass(4, 58, 3),
    ofClass(5, null, null),
    // Measured to the car ahead, which has no gap itself.
    ofClass(6, 70, 1),
  ];
  // Car 1 leads its class at 50 seconds, so 55, 58 and 70 become 5, 8 and 20. Car 0 is alone in
  // its own class and gets 0.
  const gaps = cars.map((car) => rowGaps(car, cars, 'class', false).gapSec);
  expect(gaps).toEqual([0, 0, null, 5, 8, null, 20]);
});

test('only cars of one stretch can be compared', () => {
  // A null breaks the chain: cars 0 and 1 form one stretch, cars 2 and 3 another. A car is 0 from
  // itself.
  const intervals = [null, 2, null, 3];
  const chain = intervalChain(
    intervals.map((_, carIdx) => ({ carIdx })),
    ({ carIdx }) => intervals[carIdx],
  );
  const apart = (ahead: number, behind: number) => secondsApart(chain, ahead, behind);
  expect([apart(0, 1), apart(1, 2), apart(2, 3), apart(1, 3), apart(3, 3)]).toEqual([2, null, 3, null, 0]);
});

test('a car that was lapped in the pits has no gap while cars behind it are on the lead lap', () => {
  // Car 1 is 1.1 laps behind, but car 2, placed after it, only 0.8. One lap down can't be true of
  // car 1's place then, and without seconds nothing is left to show.
  const cars = [
    simCar(0, { lapsCompleted: 20, lapDistPct: 0.2, gapToLeaderSec: 0 }),
    simCar(1, { lapsCompleted: 19, lapDistPct: 0.1, gapToLeaderSec: null }),
    simCar(2, { lapsCompleted: 19, lapDistPct: 0.4, gapToLeaderSec: 65 }),
  ];
  expect(told(cars, 'field').map(([gap]) => gap)).toEqual(['leader', null, 65]);
  // With no car behind to contradict it, the lap stands.
  expect(told(cars.slice(0, 2), 'field').map(([gap]) => gap)).toEqual(['leader', '+1L']);
  // Each car is now alone in its class, but the gap is still to the race leader, so cars of other
  // classes count as well.
  const ofTwoClasses = cars.map((car) => ({ ...car, classId: car.carIdx }));
  expect(told(ofTwoClasses, 'classes').map(([gap]) => gap)).toEqual(['leader', null, 65]);
});

test('while nothing is known of the leader, cars are still laps behind the one ahead', () => {
  const cars = [
    simCar(0, { trackLoc: 'not-in-world', gapToLeaderSec: null }),
    simCar(1, { lapsCompleted: 20, lapDistPct: 0.5, gapToLeaderSec: null }),
    simCar(2, { lapsCompleted: 15, lapDistPct: 0.2, gapToLeaderSec: null }),
  ];
  // 20.5 against 15.2 laps is 5.3, of which the 5 whole ones are told.
  expect(told(cars, 'field')[2]).toEqual([null, '+5L']);
});
