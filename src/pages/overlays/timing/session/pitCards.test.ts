/*
 * Plays short races through `stepPitCards`, one list of cars for each step, and checks which pit
 * cards can be seen after it. `race` keeps the state, the settings and two clocks between steps,
 * so the order of the steps and their seconds are part of each test. Most tests begin with a car
 * on track, because a car first seen in the lane is not known to have driven in. The last two call
 * `stepPitCards` directly, since they check fields that the short text of `race` leaves out.
 */
import { describe, expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { forgetPitCards, noPitCards, type PitMoment, stepPitCards } from './pitCards.ts';

/**
 * Only the fields that matter to a test; `simCar` makes a full car of them.
 */
type Car = Partial<StandingsCar>;

const onTrack: Car = { onPitRoad: false, pitTimeSec: null, pitBoxTimeSec: null, isStopped: false };
/**
 * Null means that the car is on pit road while no lane time runs for it.
 */
const inLane = (pitTimeSec: number | null): Car => ({ ...onTrack, onPitRoad: true, pitTimeSec });
/**
 * Lane time first, box time second. The lane time goes on while the car stands.
 */
const inBox = (pitTimeSec: number, pitBoxTimeSec: number): Car => ({
  ...inLane(pitTimeSec),
  pitBoxTimeSec,
  isStopped: true,
});

/**
 * The cast leaves out the other fields of a finish.
 */
const finish = { status: 'finished' } as StandingsCar['finish'];

/** A race in steps of so many seconds; answers what is on screen as "number: lane/box", finished ones with "✓". */
function race(patch: Partial<PitMoment['settings']> = {}) {
  const settings = { ...defaultSceneConfig.pitPopup, ...patch };
  let state = noPitCards;
  // Wall time, which goes on during a replay. It decides when a car that has vanished counts as
  // gone.
  let now = 1_000_000;
  // Stands still while a replay is held, so finished cards do not age behind it.
  let clock = 0;
  // An open lane in a running race. `change` is spread after it and overrides it for that one step
  // only.
  const moment = { lane: 'open', kind: 'race', phase: 'racing', sessionKey: '1:2', held: false } as const;
  return {
    step(cars: readonly Car[], sec = 1, change: Partial<PitMoment> = {}) {
      now += sec * 1000;
      if (!change.held) clock += sec * 1000;
      // A car is known by its place in the list, so the same car must keep the same index in every
      // step.
      const field = cars.map((car, index) => simCar(index, car));
      state = stepPitCards(state, {
        ...moment,
        settings,
        cars: field,
        nowMs: now,
        clockMs: clock,
        ...change,
      });
      // The state also holds cards that wait for a place or are about to vanish; a viewer sees
      // neither. A card whose visit is not settled is still queued, so it is left out too.
      return state.cards
        .filter((card) => card.cleared && !card.queued && !card.leavesAtOnce)
        .map((card) => `${card.carNumber}: ${card.laneSec}/${card.boxSec}${card.live ? '' : ' ✓'}`);
    },
    // Clears the cards but not the clocks or settings, as when the session changes under an open
    // page.
    forget() {
      state = forgetPitCards(state);
    },
  };
}

test('a stop counts in the lane and the box, stays for its time once it is over, and goes', () => {
  const { step } = race({ holdSec: 8 });
  expect(step([onTrack])).toEqual([]);
  // The card exists by now but stays hidden: 0.4 s may be a car that only crosses the timing line.
  expect(step([inLane(0.4)])).toEqual([]);
  expect(step([inLane(2)])).toEqual(['1: 2/null']);
  expect(step([inBox(12, 3)])).toEqual(['1: 12/3']);
  expect(step([{ ...inLane(20), pitBoxTimeSec: 3 }])).toEqual(['1: 20/3']);
  const stop = { pitStopCount: 1, lastPitLaneSec: 21, lastPitBoxSec: 3 };
  expect(step([{ ...onTrack, ...stop }])).toEqual(['1: 21/3 ✓']);
  // The result came at 6 s on the clock and holds for 8 s: at 13 s it still stands, at 14 s it
  // goes.
  expect(step([onTrack], 7)).toEqual(['1: 21/3 ✓']);
  expect(step([onTrack], 1)).toEqual([]);
});

describe('no card', () => {
  test.each<[string, readonly Car[], Partial<PitMoment>?]>([
    ['for a car that blinks through the lane', [onTrack, inLane(0.3), inLane(0.8), onTrack]],
    ['on the grid', [onTrack, inLane(3), inLane(9)], { phase: 'pre', lane: 'shut' }],
    ['in practice', [onTrack, inLane(3), inBox(9, 2)], { kind: 'practice', lane: 'shut' }],
    ['for a car that stands there when the page opens', [inLane(null), inLane(null)]],
    [
      'for a car that rolls home after the flag',
      [
        { ...onTrack, finish },
        { ...inLane(9), finish },
      ],
    ],
    ['for a car that is disqualified', [onTrack, { ...inLane(9), carFlag: 'dsq', position: 0 }]],
    ['for a car outside of the first places', [onTrack, { ...inLane(3), position: 11 }]],
  ])('%s', (_, visits, change) => {
    // The limit of 10 applies to every row but decides only the last, where the car is in place
    // 11.
    const { step } = race({ topOnly: 10 });
    for (const car of visits) expect(step([car], 1, change)).toEqual([]);
  });
});

test.each<[string, Car, Partial<PitMoment>]>([
  ['its car has taken the flag there', { finish }, { phase: 'checkered' }],
  ['its car is disqualified there', { carFlag: 'dsq' }, {}],
  ['the race is over', {}, { phase: 'cooldown' }],
])('a stop goes once %s', (_, car, change) => {
  const { step } = race();
  step([onTrack]);
  expect(step([inBox(12, 3)])).toEqual(['1: 12/3']);
  expect(step([{ ...inBox(13, 4), ...car }], 1, change)).toEqual([]);
  // The second step makes sure that no new card opens for a car that is still standing there.
  expect(step([{ ...inBox(14, 5), ...car }], 1, change)).toEqual([]);
});

test('cars on the grid have none when the race begins, nor those that stood in the pits before the session', () => {
  const { step, forget } = race();
  for (const phase of ['pre', 'pre'] as const) step([inLane(5)], 1, { phase, lane: 'shut' });
  expect(step([inLane(6)])).toEqual([]);

  // `forget` drops the cards but remembers in which session the car came onto pit road. That was
  // 1:2, so under 1:3 it counts as placed there for the start.
  step([onTrack]);
  step([inLane(3)]);
  forget();
  expect(step([inLane(4)], 1, { sessionKey: '1:3' })).toEqual([]);
});

test('with one place the second car waits until the first result has been seen', () => {
  const { step } = race({ maxCards: 1, holdSec: 10 });
  step([onTrack, onTrack]);
  step([inLane(2), onTrack]);
  expect(step([inLane(9), inLane(2)])).toEqual(['1: 9/null']);
  expect(step([onTrack, inLane(4)])).toEqual(['1: 9/null ✓']);
  // The result came at 4 s. At 6 s it is 2 s old and keeps the only place; at 7 s it has had its 3
  // s and makes room, although `holdSec` is 10.
  expect(step([onTrack, inLane(6)], 2)).toEqual(['1: 9/null ✓']);
  expect(step([onTrack, inLane(7)], 1)).toEqual(['2: 7/null']);
});

test('a replay stops the time of results; one that finishes unseen waits for its place', () => {
  const { step } = race({ maxCards: 1, holdSec: 5 });
  step([onTrack, onTrack]);
  step([inLane(2), inLane(2)]);
  // The second car leaves while its card is queued and a replay runs, so its result is deferred
  // and its time does not start yet.
  step([inLane(8), onTrack], 1, { held: true });
  step([inLane(60), onTrack], 50, { held: true });
  expect(step([onTrack, onTrack])).toEqual(['1: 60/null ✓']);
  // The first result came at 3 s and ends at 8 s. Only then does the second get the place and its
  // own full 5 s.
  expect(step([onTrack, onTrack], 5)).toEqual(['2: 2/null ✓']);
  expect(step([onTrack, onTrack], 5)).toEqual([]);
});

test('a car that stands too long, or is gone, loses its card', () => {
  const { step } = race({ maxStopSec: 60 });
  step([onTrack, onTrack]);
  step([inBox(5, 1), inLane(5)]);
  // 61 s in the box is over the limit of 60. The other car has just vanished and keeps its card
  // until it has been away for a second, which is the next step.
  expect(step([inBox(64, 61), { ...onTrack, trackLoc: 'not-in-world' }])).toEqual(['2: 5/null']);
  expect(step([inBox(65, 62), { ...onTrack, trackLoc: 'not-in-world' }])).toEqual([]);
});

test('a car that is left out of the graphics in the pits takes its card along: it has ended no stop', () => {
  const { step } = race();
  step([onTrack, onTrack]);
  expect(step([onTrack, inLane(2)])).toEqual(['2: 2/null']);
  // The car is missing from the list, not back on track, so its card goes at once and shows no
  // "✓".
  expect(step([onTrack])).toEqual([]);
});

test('a stop has its own final times, whenever the data tell them', () => {
  const { step } = race();
  const out = { ...onTrack, pitStopCount: 1, lastPitLaneSec: 31.4, lastPitBoxSec: 12.2 };
  step([onTrack, onTrack]);
  step([inBox(5, 1), inBox(31.1, 12.2)]);
  // The last reading was 31.1, but the counted stop says 31.4, and that one stands.
  expect(step([inBox(6, 2), out])).toEqual(['1: 6/2', '2: 31.4/12.2 ✓']);
});

test.each([
  ['drive-through', onTrack],
  ['stop', { ...onTrack, pitStopCount: 1, lastPitBoxSec: 12.2 }],
])('a %s that ended in a replay is over when the live picture comes back', (_, out) => {
  const { step } = race();
  step([onTrack]);
  step([inLane(8)]);
  // A lane time that repeats during the replay is marked as old. The same 8 afterwards keeps the
  // mark, so the exit brings no result; a new reading would have cleared it.
  step([inLane(8)], 50, { held: true });
  expect(step([inLane(8)])).toEqual(['1: 8/null']);
  expect(step([out])).toEqual([]);
});

test('a stop that ended in a replay has no time, one that blinks keeps its own', () => {
  const { step } = race();
  step([onTrack, onTrack]);
  step([inBox(12, 6), inBox(12, 6)]);
  const [gone, seen] = [{ ...inLane(null), trackLoc: 'not-in-world' } as const, inBox(43, 37)];
  // The first car is there without a box time, so its old 6 is wiped. The second is out of the
  // world for a moment and keeps both readings.
  expect(step([inLane(43), gone], 30)).toEqual(['1: 43/null', '2: 12/6']);
  expect(step([inLane(44), seen])).toEqual(['1: 44/null', '2: 43/37']);
});

test('a car that came in during a replay has a card once its stop tells a time', () => {
  const { step } = race();
  step([onTrack]);
  step([onTrack], 50, { held: true });
  // Without a lane time the visit cannot settle, so the card stays hidden until a box time comes.
  expect(step([inLane(null)])).toEqual([]);
  expect(step([{ ...inLane(null), pitBoxTimeSec: 2 }])).toEqual(['1: null/2']);
});

test('a car that is put back into its box has no card until it makes a stop', () => {
  const { step } = race();
  const gone: Car = { ...onTrack, trackLoc: 'not-in-world' };
  // Coming back from out of the world straight onto pit road is no visit while no lane time runs.
  // Only the drive in from the track after it is one.
  for (const car of [onTrack, gone, inLane(null), inLane(null), onTrack]) expect(step([car], 5)).toEqual([]);
  step([inLane(0.5)]);
  expect(step([inLane(2)])).toEqual(['1: 2/null']);
});

test('the card knows who came in, and in which place the car goes out', () => {
  let state = noPitCards;
  const see = (car: Car) => {
    const moment = { lane: 'open', kind: 'race', phase: 'racing', sessionKey: '1:2', held: false } as const;
    const settings = defaultSceneConfig.pitPopup;
    // Both clocks stay at 0, so no card runs out here.
    state = stepPitCards(state, { ...moment, settings, cars: [simCar(0, car)], nowMs: 0, clockMs: 0 });
  };
  see({ ...onTrack, custId: 7, position: 3 });
  see({ ...inBox(9, 3), custId: 7, position: 4 });
  see({ ...inBox(19, 13), custId: 8, driverName: 'Next', position: 6 });
  see({ ...onTrack, custId: 8, driverName: 'Next', position: 5, pitStopCount: 1, lastPitLaneSec: 20 });
  // `custId` stays that of the driver who came in, while name and position follow the car. The
  // entry place is 4, from the step in which the card was made, not the 3 before it.
  expect(state.cards).toMatchObject([{ custId: 7, driverName: 'Next', entryPosition: 4, position: 5 }]);
});

test.each([
  ['overall', -6],
  ['class', -1],
] as const)(
  'places lost by stopping are counted as the place that the card tells: %s',
  (positionMode, lost) => {
    let state = noPitCards;
    const moment = { lane: 'open', kind: 'race', phase: 'racing', sessionKey: '1:2', held: false } as const;
    // With 'box' the card is made only in the third step, when the car is already 15th. Its entry
    // place of 12 therefore has to come from `pitFrom`.
    const settings = { ...defaultSceneConfig.pitPopup, positionMode, showOn: 'box' } as const;
    const pitFrom = { position: 12, classPosition: 1 };
    for (const car of [
      { ...onTrack, position: 12, classPosition: 1 },
      { ...inLane(2), pitFrom, position: 14, classPosition: 2 },
      { ...inBox(9, 3), pitFrom, position: 15, classPosition: 2 },
      { ...onTrack, position: 18, classPosition: 2, pitStopCount: 1, lastPitLaneSec: 20, pitCycleDelta: -6 },
    ])
      state = stepPitCards(state, { ...moment, settings, cars: [simCar(0, car)], nowMs: 0, clockMs: 0 });
    // Overall, the place at entry is worked out as -6 + 18 = 12, and 12 - 18 gives -6. In class it
    // is the entry place 1 less the present 2, so -1.
    expect(state.cards).toMatchObject([{ entryPosition: 12, cycleDelta: lost }]);
  },
);
