/*
 * Checks the way from a car's state to the camera's choice: `scoreCameraTargets` rates the cars
 * with reasons, `incidentScore` ages an incident, and `pickCameraTarget` chooses among rated
 * candidates. The scoring tests use fixed weights and a calm race as their base, and each row
 * changes just what it is about. The picking tests build their candidates by hand, so they don't
 * depend on the scoring.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DirectorIncident } from '#common/race/incidents/incidentRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { DirectorContext } from './directorContext.ts';
import { incidentScore } from './incidentScore.ts';
import { pickCameraTarget } from './pickCameraTarget.ts';
import { type CameraCandidate, scoreCameraTargets } from './scoreCameraTargets.ts';

const { selection: anyone, config: defaults } = defaultSceneConfig.autoDirector;
const weights = { leader: 10, classLeader: 7, frontRunning: 5, battle: 20, pit: 3, pitBack: 1, incident: 40 };
/**
 * Round values set here keep the expected scores easy to work out, whatever the default weights
 * are.
 */
const config = { ...defaults, weights, battleCloseSec: 2, battlePositionBias: 0.5, selectionBias: 0.5 };
const calm: DirectorContext = {
  battles: [],
  incidents: [],
  lapsRemaining: 20,
  underCaution: false,
  now: 100_000,
};

const battle = (minGap: number, ...cars: StandingsCar[]) => ({
  className: 'GT3',
  minGap,
  cars: cars.map((car) => ({ car })),
});
/**
 * Its time equals `calm.now`, so in the score table it has no age and has not faded yet.
 */
const crash: DirectorIncident = { id: 1, carIdx: 3, otherCarIdx: 8, kind: 'spin', wallTime: 100_000 };

// The front-running part falls by one per class place, from 5 for the first to 0 for the sixth, so
// a class leader gets 7 + 5 = 12. A gap of 0.5 s of the 2 s that count as close gives 20 × 0.75 =
// 15. For the class leader that battle is worth half as much again: 12 + 22.5 = 34.5. In the last
// laps 12 grows by 30 per cent to 15.6, and the 3 for the pits is added as it is.
test.each<[string, Partial<StandingsCar>, Partial<DirectorContext>, number, string[]]>([
  ['the leader, who is no class leader besides', { position: 1, classPosition: 1 }, {}, 15, ['leader']],
  ['a class leader', { position: 9, classPosition: 1 }, {}, 12, ['class leader']],
  ['fourth in class', { classPosition: 4 }, {}, 2, []],
  ['sixth in class', { classPosition: 6 }, {}, 0, []],
  ['a car in its stall', { classPosition: 6, trackLoc: 'in-pit-stall' }, {}, 1, ['pit']],
  ['a front-runner who comes in', { classPosition: 3, onPitRoad: true }, {}, 6, ['pit (lead)']],
  [
    'a battle, 0.5 s apart',
    { classPosition: 6 },
    { battles: [battle(0.5, simCar(3))] },
    15,
    ['battle 0.500s'],
  ],
  [
    'the same further in front',
    { classPosition: 1 },
    { battles: [battle(0.5, simCar(3))] },
    34.5,
    ['class leader', 'battle 0.500s'],
  ],
  ['a battle too wide', { classPosition: 6 }, { battles: [battle(2, simCar(3))] }, 0, []],
  [
    'a battle under caution',
    { classPosition: 6 },
    { battles: [battle(0, simCar(3))], underCaution: true },
    0,
    [],
  ],
  ['a spin just now', { classPosition: 6 }, { incidents: [crash] }, 20, ['incident']],
  [
    'the last laps, which raise no pit stop',
    { classPosition: 1, onPitRoad: true },
    { lapsRemaining: 5 },
    18.6,
    ['class leader', 'pit (lead)', 'final laps'],
  ],
])('the score of %s', (_, patch, context, score, reasons) => {
  // Place 9 overall keeps the leader's weight out unless a row sets the position. Index 3 ties the
  // car to `crash` and to the battles of the table.
  const car = simCar(3, { position: 9, ...patch });
  const [candidate] = scoreCameraTargets([car], anyone, 'favour', { ...calm, ...context }, config);
  expect(candidate?.intrinsic).toBeCloseTo(score);
  expect(candidate?.reasons).toEqual(reasons);
});

test('selected cars are lifted, or the only ones; cars that are away have no score', () => {
  // Cars 6 and 7 share the selected number, but car 7 is not in the world and must be missing from
  // each result.
  const cars = [
    simCar(0),
    simCar(1),
    simCar(6, { carNumber: '77' }),
    simCar(7, { trackLoc: 'not-in-world', carNumber: '77' }),
  ];
  const selection = { ...anyone, carNumbers: ['77'] };
  // Flags that a call leaves out are not passed on at all, so `scoreCameraTargets` falls back on
  // its own handling of them.
  const score = (...args: [scope: 'constrain' | 'favour', leaders?: boolean, wholeField?: boolean]) => {
    const [scope, ...others] = args;
    return scoreCameraTargets(cars, selection, scope, calm, config, ...others).map(({ carIdx, score }) => [
      carIdx,
      score,
    ]);
  };
  // Car 6 is lifted to just over half of the best score, 15 × 0.5, which puts it ahead of car 1
  // but not of the leader.
  expect(score('favour')).toEqual([
    [0, 15],
    [6, 7.5005],
    [1, 4],
  ]);
  expect(score('favour', false, false).map(([carIdx]) => carIdx)).toEqual([6]);
  // With the leaders let in, car 0 joins the selected car even under "constrain".
  expect(score('constrain', true).map(([carIdx]) => carIdx)).toEqual([0, 6]);
});

test('an incident fades, and counts for both cars until four times its decay', () => {
  // The third argument is the decay in seconds. At 8 s the score is down to 1/e of its start, at
  // 32 s it still counts, and one millisecond later it is zero. An incident from the future counts
  // for nothing.
  const at = (ageMs: number, carIdx = 3) => incidentScore(carIdx, [crash], 8, crash.wallTime + ageMs);
  expect([at(0), at(0, 8), at(0, 4), at(-1), at(32_001)]).toEqual([0.5, 0.5, 0, 0, 0]);
  expect(at(8000)).toBeCloseTo(0.5 / Math.E);
  expect(at(32_000)).toBeCloseTo(0.5 * Math.exp(-4));
});

// Null means that the camera stays where it is. The margin of 0.2 covers the step from 11 to 12,
// but not the one from 6 to 12.
test.each<[string, number | null, number | null]>([
  ['nobody: the best', null, 1],
  ['a car without a fight: the best other, though it is worse', 1, 2],
  ['a fight that is nearly as good: it stays', 2, null],
  ['a fight that is much worse: the best', 3, 1],
  ['a car that is gone: the best', 9, 1],
])('on air is %s', (_, current, picked) => {
  // The reason matters as much as the score: car 1 has the best score but no battle, so it gives
  // way, while car 2 has one and may stay.
  const candidates = [
    [1, 12, 'leader'],
    [2, 11, 'battle 0.300s'],
    [3, 6, 'battle 0.900s'],
  ].map(
    ([carIdx, score, reason]) =>
      ({ carIdx, score, intrinsic: score, selected: false, reasons: [reason] }) as CameraCandidate,
  );
  expect(pickCameraTarget(candidates, current, { recentlyShown: new Set(), stickyMargin: 0.2 })).toBe(picked);
});

// The penalty has to push the 5 of car 0 below the 4.9 of car 1.
test('a car that was on air a moment ago makes room', () => {
  const candidates = [5, 4.9].map(
    (score, carIdx): CameraCandidate => ({ carIdx, score, intrinsic: score, selected: false, reasons: [] }),
  );
  const options = { recentlyShown: new Set([0]), varietyPenalty: 0.2 };
  expect(pickCameraTarget(candidates, null, options)).toBe(1);
});
