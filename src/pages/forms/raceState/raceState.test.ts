/*
 * Checks the pure helpers behind these forms without rendering anything: whom the track words
 * belong to, how fixed ticker columns are merged, what of a fuel sheet is shown, and where planned
 * stops land. The fuel cases feed each result of `withStop` into the next call, so a later
 * expectation depends on all stops before it.
 */
import { expect, test } from 'vitest';
import { normaliseNorvanePitStrategy, shownFuelSheet } from '#common/domain/scene/norvane/pitStrategy.ts';
import { readTrackIntroTexts } from '#common/domain/scene/norvane/trackIntro.ts';
import { emptyAfter, freeLap, newStrategy, withStop } from './fuelSheet.ts';
import { aroundFixed } from './tickerRows.tsx';
import { changedIntro, hasWords } from './trackIntro.ts';

const words = (trackId: number) => readTrackIntroTexts({ trackId, title: 'Six Hours' });

// The columns are the stored words, the open track (0 for none) and the track expected afterwards.
// A stored 0 wins over the open track.
test.each([
  ['at the open track', words(5), 9, 9],
  ['without an open track they keep theirs', words(5), 0, 5],
  ['for every track they stay so', words(0), 9, 0],
  ['the first words belong to the open track', undefined, 9, 9],
])('words for a track: %s', (_, stored, open, expected) => {
  expect(changedIntro(stored, { day: 'Sunday' }, open)).toMatchObject({ trackId: expected, day: 'Sunday' });
});

// A track number alone doesn't count as words: it is levelled to 0 before the comparison with an
// empty introduction.
test('only words are worth a question before they go', () => {
  expect([undefined, readTrackIntroTexts({ trackId: 5 }), words(5)].map(hasWords)).toEqual([
    false,
    false,
    true,
  ]);
});

test('columns that the look fixes stay where other looks have them', () => {
  const stored = ['num', 'name', 'pos', 'gap'] as const;
  expect(aroundFixed(stored, ['pos', 'num'], ['gap', 'name'])).toEqual(['num', 'gap', 'pos', 'name']);
  expect(aroundFixed(stored, ['pos', 'num'], ['name'])).toEqual(['num', 'name', 'pos']);
  expect(aroundFixed(stored, [], ['name', 'last'])).toEqual(['name', 'last']);
});

test('viewers see only what applies of the fuel sheet', () => {
  const stops = [
    { lap: 20, litres: 40, sec: 0 },
    { lap: 120, litres: 60, sec: 21 },
  ];
  const sheet = {
    laps: 240,
    tankL: 110,
    startFuelL: 96.5,
    burnMaxL: 3,
    burnMinL: 2.8,
    strategies: [{ stops }],
  };
  const entered = normaliseNorvanePitStrategy(sheet);
  // As if a digit had been lost in typing: the race now ends before the stop on lap 120, the start
  // fuel of 96.5 exceeds the tank of 10, and the low burn of 2.8 exceeds the high one of 0.3.
  const slip = normaliseNorvanePitStrategy({ ...entered, laps: 24, tankL: 10, burnMaxL: 0.3 });
  const shown = shownFuelSheet(slip);
  expect([shown.strategies[0]?.stops.length, shown.startFuelL, shown.burnMinL]).toEqual([1, 10, 0]);
});

test('planned stops stay apart, take the fuel to the finish and survive being stored', () => {
  let sheet = normaliseNorvanePitStrategy({ laps: 30, tankL: 60, burnMaxL: 3 });
  let strategy = newStrategy(sheet, 'Two stops');
  for (let stop = 0; stop < 4; stop++) strategy = { ...strategy, stops: withStop(strategy, sheet) };
  sheet = normaliseNorvanePitStrategy({ ...sheet, strategies: [strategy] });
  // The race needs 90 litres and starts with 60, so the stops share 30. The first takes all 30 on
  // lap 15; each later one takes over part of the stop before: 30 becomes 19.5 + 10.5, then 10.5
  // becomes 6 + 4.5, and 4.5 becomes 3 + 1.5.
  expect(sheet.strategies[0]?.stops).toMatchObject([
    { lap: 15, litres: 19.5 },
    { lap: 23, litres: 6 },
    { lap: 27, litres: 3 },
    { lap: 29, litres: 1.5 },
  ]);
  expect(emptyAfter(strategy, sheet)).toBeUndefined();
  const long = { ...sheet, laps: 80, burnMaxL: 2.4 };
  let plan = newStrategy(long, 'Far');
  expect(emptyAfter(plan, long)).toBe(25);
  for (let stop = 0; stop < 3; stop++) plan = { ...plan, stops: withStop(plan, long) };
  // A full tank lasts 60 / 2.4 = 25 laps, which caps the first two stops at 25 and 50. The third
  // can lie midway between 50 and 80.
  expect(plan.stops.map(({ lap }) => lap)).toEqual([25, 50, 65]);
  expect(emptyAfter(plan, long)).toBeUndefined();
  const short = { ...sheet, laps: 60, tankL: 45, burnMaxL: 1.85 };
  const first = { ...plan, stops: withStop(newStrategy(short, 'Short'), short) };
  // On lap 24 there are 0.6 litres left, so only 44.4 fit in. On lap 42 there are 11.7 left of the
  // 33.3 still needed, hence 21.6.
  expect(withStop(first, short).map(({ litres }) => litres)).toEqual([44.4, 21.6]);
  // Lap 15 is taken and the later neighbour is tried first. From 29, the later one would be the
  // finish, so it goes back to 28.
  expect(freeLap(strategy.stops, 15, 30)).toBe(16);
  expect(freeLap(strategy.stops, 29, 30)).toBe(28);
});
