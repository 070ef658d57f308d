/*
 * Pins down what is shown of a race: which countdown applies, which lap is displayed, who won or
 * lost places and which two cars are fighting. The functions get plain values and cars from
 * `simCar`, so a test holds its whole input and needs no live data. The countdown rows patch a
 * common base race, which is spread for each row and so stays as it is. Where two sources
 * disagree, the expected values settle which one wins.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { asCounted, countdownKind, type RaceProgressInput, raceProgress } from './countdown.ts';
import { focusedCarBattle } from './focusedBattle.ts';
import { finishedRaceLaps, lapForDisplay } from './lapDisplay.ts';
import { classGridRanks, isPitDrivenMove, placesGained } from './places.ts';

test.each([
  ['auto', null, true, true, true, 'time'],
  ['auto', null, true, true, false, 'laps'],
  ['auto', 'laps', true, true, true, 'laps'],
  ['auto', 'laps', true, false, true, 'time'],
  ['laps', 'time', true, true, true, 'laps'],
  ['time', null, false, true, false, 'laps'],
  ['auto', null, false, false, true, null],
] as const)(
  'mode %s, binding %s, time %s, laps %s, timed %s: %s',
  (mode, binding, hasTime, hasLaps, isTimed, kind) => {
    // In 'auto' the binding decides, and `isTimed` only where the binding is null. A choice
    // without data gives way to the other kind: 'time' without a time yields 'laps'. With neither
    // there is no countdown.
    expect(countdownKind({ mode, binding, hasTime, hasLaps, isTimed })).toBe(kind);
  },
);

const race: RaceProgressInput = {
  raceOver: false,
  finalLap: false,
  mode: 'auto',
  binding: 'laps',
  isTimedSession: false,
  timeRemainingSec: null,
  lapsTotal: 40,
  lapsScheduled: 40,
  lapsRemaining: 29,
  leaderLap: 12,
  lapsToGoFrom: 5,
};

// The end of the race beats the final lap, and that beats the counts. From 5 laps left the laps to
// go replace the progress, unless `lapsToGoFrom` is 0. Lap 41 is held at the scheduled 40 even
// though `lapsTotal` says 42, and a clock at -3 is held at 0.
test.each<[Partial<RaceProgressInput>, ReturnType<typeof raceProgress>]>([
  [{}, { kind: 'lapProgress', lap: 12, total: 40 }],
  [
    { leaderLap: 41, lapsTotal: 42 },
    { kind: 'lapProgress', lap: 40, total: 40 },
  ],
  [{ lapsRemaining: 5 }, { kind: 'lapsToGo', laps: 5 }],
  [
    { lapsRemaining: 5, lapsToGoFrom: 0 },
    { kind: 'lapProgress', lap: 12, total: 40 },
  ],
  [{ lapsRemaining: 1 }, { kind: 'finalLap' }],
  [{ lapsRemaining: 0 }, { kind: 'endOfRace' }],
  [{ leaderLap: null }, { kind: 'lapsTotal', total: 40 }],
  [
    { lapsTotal: null, lapsRemaining: 9 },
    { kind: 'lapsToGo', laps: 9 },
  ],
  [
    { binding: 'time', timeRemainingSec: -3 },
    { kind: 'time', sec: 0 },
  ],
  [
    { lapsTotal: null, lapsRemaining: null },
    { kind: 'lap', lap: 12 },
  ],
  [{ lapsTotal: null, lapsRemaining: null, leaderLap: 0 }, null],
  [{ finalLap: true }, { kind: 'finalLap' }],
  [{ finalLap: true, raceOver: true }, { kind: 'endOfRace' }],
])('a race with %j', (patch, progress) => expect(raceProgress({ ...race, ...patch })).toEqual(progress));

test('a race that the clock counts has no laps to count', () => {
  const laps = { sessionLapsTotal: 100, sessionLapsScheduled: 100, sessionLapsRemaining: 88 };
  const both = {
    ...laps,
    countdownBinding: 'time',
    isTimedSession: false,
    sessionTimeRemainingSec: 900,
  } as const;
  expect(asCounted(both, 'auto')).toMatchObject({ sessionLapsTotal: null, sessionLapsRemaining: null });
  expect(asCounted(both, 'laps')).toMatchObject(laps);
  // Without a remaining time the laps must stay, or there would be nothing left to count.
  expect(asCounted({ ...both, sessionTimeRemainingSec: null }, 'auto')).toMatchObject(laps);
});

test('the lap shown stops at the distance', () => {
  expect(lapForDisplay(41, { afterFlag: false, lapsTotal: 40, raceDistanceCompleted: null })).toBe(40);
  // After the flag the completed distance of 40 caps the lap, not the total of 42.
  expect(lapForDisplay(41, { afterFlag: true, lapsTotal: 42, raceDistanceCompleted: 40 })).toBe(40);
});

test.each([
  ['checkered', 'race', 40, 1, 40],
  ['cooldown', 'race', 40, 5, 36],
  ['cooldown', 'race', null, 0, null],
  ['racing', 'race', 40, 1, null],
  ['checkered', 'qualifying', 40, 1, null],
] as const)('%s, %s, %s laps, %s to go: %s finished', (racePhase, sessionKind, total, remaining, laps) => {
  const session = { racePhase, sessionKind, sessionLapsTotal: total, sessionLapsRemaining: remaining };
  // In the cooldown with 5 to go the answer is 36, the laps of the first car, not 40 - 5 = 35.
  expect(finishedRaceLaps(session, [{ lapsCompleted: 36 }, { lapsCompleted: 35 }])).toBe(laps);
});

test('places are won and lost within the class, once the race is on', () => {
  const cars = [
    simCar(0, { classId: 1, startPosition: 1, position: 1, classPosition: 1 }),
    simCar(1, { classId: 2, startPosition: 12, position: 2, classPosition: 1 }),
    simCar(2, { classId: 2, startPosition: 3, position: 3, classPosition: 2 }),
    simCar(3, { classId: 2, startPosition: 7, position: 4, classPosition: 3 }),
    simCar(4, { classId: 2, startPosition: null, position: 5, classPosition: 4 }),
    simCar(5, { classId: 2, startPosition: 20, position: 999, classPosition: 999 }),
  ];
  // Class 2 started in the order 2, 3, 1, 5, so car 1 was third there and now leads: 3 - 1 = 2.
  // Cars 4 and 5 are left out, one without a start place, the other without a current one.
  expect([...placesGained(cars, 'race', 'racing')]).toEqual([
    [0, 0],
    [1, 2],
    [2, -1],
    [3, -1],
  ]);
  // Where the tower has places of the whole field, these are counted there, too.
  expect([...placesGained(cars, 'race', 'racing', false)]).toEqual([
    [0, 0],
    [1, 10],
    [2, 0],
    [3, 3],
  ]);
  expect(placesGained(cars, 'race', 'pre').size).toBe(0);
  // The winner is hidden, and the others keep their places.
  const second = simCar(1, { startPosition: 2 });
  // The rank stays 2 although the list holds one car; counting the list alone would give 1.
  expect([placesGained([second], 'race', 'racing').get(1), classGridRanks([second]).get(1)]).toEqual([0, 2]);
});

test('a place won because the other one pits is no overtake', () => {
  const car = simCar(1, { position: 3 });
  const passed = simCar(2, { position: 4 });
  // Car 1 came from place 4 to 3, and the car now in 4 is on pit road.
  expect(isPitDrivenMove(car, 4, 'up', [car, { ...passed, onPitRoad: true }])).toBe(true);
  expect(isPitDrivenMove(car, 4, 'up', [car, passed])).toBe(false);
  // A car that loses a place on its own way to the pits needs no other car to explain it.
  expect(isPitDrivenMove({ ...car, trackLoc: 'approaching-pits' }, 2, 'down', [])).toBe(true);
});

test('the followed car fights the nearest car of its class, and the pair on air stays a little longer', () => {
  // Car 1 is of another class, so its 0.1 s must not make it a rival. `ahead` is car 2's interval
  // to car 0, `behind` is car 3's to car 2.
  const field = (ahead: number, behind: number) => [
    simCar(0),
    simCar(1, { classId: 2, classIntervalSec: 0.1 }),
    simCar(2, { classIntervalSec: ahead }),
    simCar(3, { classIntervalSec: behind }),
  ];
  const battle = (ahead: number, behind: number, current: string | null = null) => {
    const pair = focusedCarBattle(field(ahead, behind), 2, current, { engage: 1, release: 1.5 });
    return pair && [pair.leader.carIdx, pair.chaser.carIdx, pair.gap];
  };
  expect(battle(0.9, 0.8)).toEqual([2, 3, 0.8]);
  expect(battle(0.9, 1.2)).toEqual([0, 2, 0.9]);
  // The pair on air is held up to the release limit: 1.2 is below 1.5, although 0.9 on the other
  // side is closer. At 1.6 it loses its hold.
  expect(battle(0.9, 1.2, '2-3')).toEqual([2, 3, 1.2]);
  expect(battle(0.9, 1.6, '2-3')).toEqual([0, 2, 0.9]);
  expect(battle(1.1, 1.2)).toBeNull();
});

test('a fight goes on while a car between the two falls back in the pits', () => {
  // It keeps its place for a while: nobody is measured to it any more.
  const cars = [
    simCar(0, { gapToLeaderSec: 0 }),
    simCar(1, { gapToLeaderSec: null, classIntervalSec: 23, onPitRoad: true }),
    simCar(2, { gapToLeaderSec: 0.5, classIntervalSec: null }),
  ];
  const rules = { engage: 1, release: 1, isOut: ({ onPitRoad }: (typeof cars)[number]) => onPitRoad };
  // Car 2 has no interval of its own, so the gap comes from the gaps to the leader: 0.5 - 0.
  expect(focusedCarBattle(cars, 0, null, rules)).toEqual({ leader: cars[0], chaser: cars[2], gap: 0.5 });
  expect(focusedCarBattle(cars, 1, null, rules)).toBeNull();
});
