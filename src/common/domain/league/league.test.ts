/*
 * Checks the league helpers that clean typed or imported input, and the builder of an empty
 * championship store. The table cases run the same value through related helpers, so points and
 * counts can be compared side by side.
 */
import { expect, it } from 'vitest';
import { emptyChampionshipStore } from './points.ts';
import { clampCount, clampPoints, cleanLeagueText, parseCustId, teamAlias } from './text.ts';

// Writes into the nested points of one store and reads a second one: a record shared between calls
// would show 3 here.
it('gives each championship records of its own', () => {
  emptyChampionshipStore().config.points.polePoints = 3;
  expect(emptyChampionshipStore().config.points.polePoints).toBe(0);
});

// "constructor" stands for names that each plain object inherits; without the own-key test the
// lookup would return a function instead of the key.
it('joins the spellings of a team, and no word of the language', () => {
  const aliases = { 'team a': 'a racing' };
  expect([' Team\t A', 'B', 'constructor', null].map((name) => teamAlias(name, aliases))).toEqual([
    'a racing',
    'b',
    'constructor',
    '',
  ]);
});

// Cutting "a b cd" at 4 characters leaves "a b " with a blank at its end, so the text has to be
// trimmed again after the cut.
it('cleans and cuts text without leaving a blank at the cut', () => {
  expect(cleanLeagueText(' a\u0000b\n  cd ', 4)).toBe('a b');
  expect(cleanLeagueText(12, 4)).toBe('12');
});

// 1.005 times 100 is slightly below 100.5 in floating point, so it rounds to 1 and not 1.01. The
// string "7" gives 0, as only real numbers count.
it.each([
  [1.005, 1, 1],
  [-2_000_000, -1_000_000, 0],
  [1500.9, 1500.9, 1000],
  [Number.NaN, 0, 0],
  ['7', 0, 0],
])('holds the number %j', (value, points, count) => {
  expect([clampPoints(value), clampCount(value)]).toEqual([points, count]);
});

it.each([
  ['123,456', 123_456],
  [' 12 34 ', 1234],
  [99_999_999, 99_999_999],
  ['123456789', null],
  ['0', null],
  ['-5', null],
  ['x1', null],
])('reads the member id %j', (value, id) => {
  expect(parseCustId(value)).toBe(id);
});
