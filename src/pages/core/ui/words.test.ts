import { expect, test } from 'vitest';
import { findMatches } from './findMatches.ts';
import { inTwoLines } from './inTwoLines.ts';
import { readNumber } from './readNumber.ts';

test.each([
  ['12', 12],
  [' 0,8 s', 0.8],
  ['−3.5', -3.5],
  ['1e400', null],
  ['', null],
  ['fast', null],
])('the typed text "%s" counts as %s', (text, value) => expect(readNumber(text, 's')).toBe(value));

test('drivers are found by parts of their name, without accents, and by number', () => {
  const options = [
    { label: 'Jonas Fischer', mark: '204' },
    { label: 'Ángel Hernández', mark: '7' },
    { label: 'Øyvind Strand', mark: '20' },
  ];
  const found = (text: string) => findMatches(options, text).map(({ option, at }) => [option.mark, at]);
  // Beginnings of words come first.
  expect(found('her')).toEqual([
    ['7', 6],
    ['204', 10],
  ]);
  expect(found('angel')).toEqual([['7', 0]]);
  expect(found('20')).toEqual([
    ['204', -1],
    ['20', -1],
  ]);
  expect(found('')).toHaveLength(3);
  expect(found('xyz')).toEqual([]);
});

test.each([
  ['Leaderboard', 'Leaderboard'],
  ['Pit stop', 'Pit|stop'],
  ['Gewinner und Verlierer', 'Gewinner_und|Verlierer'],
  ['Ganan y pierden posiciones', 'Ganan_y_pierden|posiciones'],
])('a narrow key breaks "%s" once', (name, lines) =>
  expect(inTwoLines(name).replaceAll('\u00a0', '_').replaceAll(' ', '|')).toBe(lines),
);
