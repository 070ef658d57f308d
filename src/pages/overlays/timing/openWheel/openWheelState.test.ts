/*
 * Checks the pure rules behind the tower without rendering: which state wins at a moment, when a
 * fastest lap deserves a card, how a winning margin is read, and how rows, band and card share the
 * height. The state cases each patch one base moment, so a case names only what differs from a
 * quiet green race. Clock values are small made-up numbers, and only their differences matter.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { towerRoom, towerSlots } from './openWheelSizes.ts';
import {
  heroFastestLap,
  type OpenWheelMoment,
  type OpenWheelState,
  openWheelState,
  winningMargin,
} from './openWheelState.ts';

const finished = (patch: object = {}) =>
  ({
    finish: { status: 'finished', lapsDown: 0, gapToWinnerSec: 2.3, classIntervalSec: null, ...patch },
  }) as Partial<StandingsCar>;
/**
 * Driven at 10,000, so at the base moment's 12,000 it is 2,000 ms old and still within its 6,000
 * ms.
 */
const lap = (timeSec: number, carIdx = 1) => ({ carIdx, timeSec, wallTime: 10_000 }) as FastestLapEvent;
/**
 * greenSinceMs 0 means that no change to green was seen, so the green flag alone leaves the tower
 * neutral.
 */
const moment: OpenWheelMoment = {
  flag: 'green',
  racePhase: 'racing',
  sessionKind: 'race',
  oneToGreen: false,
  greenSinceMs: 0,
  fastestLap: null,
  leader: simCar(0),
  nowMs: 12_000,
  cars: [simCar(0)],
};
const flap = { fastestLap: lap(80) };

test.each<[string, Partial<OpenWheelMoment>]>([
  ['neutral', {}],
  ['race-winner', { flag: 'checkered', cars: [simCar(0, finished())], ...flap }],
  ['safety-car', { flag: 'caution', ...flap }],
  ['safety-car-ending', { flag: 'caution', oneToGreen: true }],
  ['neutral', { flag: 'red' }],
  ['fastest-lap', { ...flap, greenSinceMs: 11_000 }],
  ['green-flag', { ...flap, greenSinceMs: 15_000, nowMs: 16_000 }],
  ['neutral', { greenSinceMs: 11_000, nowMs: 16_000 }],
])('the tower tells "%s" at %j', (kind, patch) => {
  // The holds end exactly on their limit. At 16,000 the lap is 6,000 ms old and gives way to a
  // green of 15,000; a green of 11,000 is then 5,000 ms old and leaves neutral. At 12,000 both
  // still hold, and the lap goes first.
  expect(openWheelState({ ...moment, ...patch }).kind).toBe(kind);
});

test.each<[string, FastestLapEvent[], Partial<StandingsCar>, boolean]>([
  ['the best of all', [lap(80), lap(81)], {}, true],
  ['the best of a slower class', [lap(80), lap(79)], {}, false],
  ['slower than a lap from before the page was opened', [lap(80)], { bestLapTimeSec: 79 }, false],
  ['slower than qualifying', [lap(80)], { bestLapTimeSec: 79, bestLapFromQual: true }, true],
])('a fastest lap: %s', (_, events, rival, isShown) => {
  // The rival drives in another class, yet his best lap still counts against the event. Events
  // come newest first.
  const cars = [simCar(1, { bestLapTimeSec: 80 }), simCar(2, { classId: 2, ...rival })];
  expect(heroFastestLap(events, cars) !== null).toBe(isShown);
});

test('a race is won by seconds or laps, once the second car is home', () => {
  // Only the finish of the second car varies; the winner's own is not read.
  const margin = (patch: object) => winningMargin([simCar(0, finished()), simCar(1, patch)]);
  expect([margin({}), margin(finished()), margin(finished({ lapsDown: 1, gapToWinnerSec: null }))]).toEqual([
    null,
    { sec: 2.3 },
    { laps: 1 },
  ]);
});

test('a card takes the place of a row, and the tower keeps its height', () => {
  const cars = Array.from({ length: 40 }, (_, carIdx) => simCar(carIdx));
  // Gives rows of 28 px and 612 - 128 = 484 px below the head, enough for 17 rows.
  const room = towerRoom(128, 17, { scale: 0.746 });
  const slots = (state: object, focusedIdx: number | null = null) =>
    towerSlots(cars, state as OpenWheelState, focusedIdx, room);
  expect(slots({ kind: 'neutral' }).slots).toHaveLength(17);
  expect(
    slots({ kind: 'neutral' }, 30)
      .slots.slice(-2)
      .map(({ car }) => car.carIdx),
  ).toEqual([30, 31]);

  // The card takes 164 px, leaving floor(320 / 28) = 11 rows beside it: 164 + 11 * 28 = 472 px.
  const won = slots({ kind: 'race-winner', winner: cars[0] });
  expect(won.slots.filter(({ isCard }) => isCard).map(({ topPx }) => topPx)).toEqual([0]);
  expect(won.heightPx).toBeLessThanOrEqual(room.roomPx);
  // The band takes 62 px, so 15 rows remain: 62 + 15 * 28 = 482 px.
  expect(slots({ kind: 'safety-car' }).heightPx).toBeLessThanOrEqual(room.roomPx);
  // The fastest lap of a car without a row has no card.
  expect(slots({ kind: 'fastest-lap', event: lap(80, 25) }).slots).toHaveLength(17);
  // At scale 1.5 the screen is the limit: 984 * 0.746 / 1.5 is about 489 px, less the head about
  // 361.
  expect(towerRoom(128, 17, { scale: 1.5 }).roomPx).toBeLessThan(room.roomPx);
});
