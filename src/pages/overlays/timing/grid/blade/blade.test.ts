/*
 * Checks the reckoning behind the blade card without drawing it: the colours made from the class,
 * the choice and rating of the large lap, and the heights of the planes.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { bladeClassColour, bladeTextColour } from './bladeColours.ts';
import { bladeLap } from './bladeLap.ts';
import { bladePlanes } from './bladePlanes.ts';

// The # may be missing, as in "33ccff", but a colour word such as "red" isn't read and gets the
// fallback. Black is mixed with the card's ink.
test.each([
  ['#ffffff', '#0b0e13', '#ffffff'],
  ['33ccff', '#0b0e13', '#33ccff'],
  ['#ff5a36', '#ffffff', '#ff5a36'],
  ['#000000', '#ffffff', 'color-mix(in srgb, #000000 62%, var(--bc-ink))'],
  ['red', '#ffffff', 'var(--bc-dimmer)'],
])('on a class of colour "%s" text is %s, on the card it is %s', (colour, text, shown) => {
  expect([bladeTextColour(colour), bladeClassColour(colour)]).toEqual([text, shown]);
});

const field = [{ bestLapTimeSec: 80 }, { bestLapTimeSec: 81 }];
/**
 * Quicker than the rest, yet it doesn't count: with its 79 in the field, the 80 is still the best
 * of all.
 */
const disqualified = { bestLapTimeSec: 79, carFlag: 'dsq' };
// A best of 80 is "sbest" only against others; alone in the field the same lap is just "ok".
test.each([
  ['best', 80, 82, ['best', 'last'], field, 'best sbest'],
  ['best', 81, 82, ['best', 'last'], field, 'best ok'],
  ['best alone on the track', 80, 80, ['best'], [{ bestLapTimeSec: 80 }], 'best ok'],
  ['last', 80, 82, ['last'], field, 'last ok'],
  ['last, its own best', 81, 81, ['last'], field, 'last pbest'],
  ['last, the best of all', 80, 80, ['last'], field, 'last sbest'],
  ['best of those that count', 80, 82, ['best'], [disqualified, ...field], 'best sbest'],
  ['best, which counts for nothing', 79, 82, ['best'], [disqualified, ...field], 'best ok'],
  ['last, without a best', 0, 82, ['best', 'last'], field, 'last ok'],
])('the large lap is the %s', (_, bestLapTimeSec, lastLapTimeSec, stats, cars, shown) => {
  const lap = bladeLap({ bestLapTimeSec, lastLapTimeSec }, stats, cars as StandingsCar[]);
  expect(`${lap?.stat} ${lap?.state}`).toBe(shown);
});

// Without a picture the car gets no height. With one it grows with the card: 60 without rungs, 150
// with four and a lap.
test.each([
  [0, {}, { card: 147, car: 0 }],
  [0, { hasCar: true }, { card: 210, car: 60 }],
  [2, { hasTime: true }, { card: 273, car: 0 }],
  [4, { hasTime: true, hasCar: true }, { card: 375, car: 150 }],
])('%d rungs with %o make a card of %o', (rungs, has, planes) => {
  expect(bladePlanes(rungs, has)).toEqual(planes);
});
