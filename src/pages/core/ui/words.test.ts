import { expect, test } from 'vitest';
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

test.each([
  ['Leaderboard', 'Leaderboard'],
  ['Pit stop', 'Pit|stop'],
  ['Gewinner und Verlierer', 'Gewinner_und|Verlierer'],
  ['Ganan y pierden posiciones', 'Ganan_y_pierden|posiciones'],
])('a narrow key breaks "%s" once', (name, lines) =>
  expect(inTwoLines(name).replaceAll('\u00a0', '_').replaceAll(' ', '|')).toBe(lines),
);
