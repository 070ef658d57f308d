/*
 * Checks with four names that inTwoLines leaves one breakable space at most; underscores stand for
 * the no-break spaces.
 */
import { expect, test } from 'vitest';
import { inTwoLines } from './inTwoLines.ts';

test.each([
  ['Leaderboard', 'Leaderboard'],
  ['Pit stop', 'Pit|stop'],
  ['Gewinner und Verlierer', 'Gewinner_und|Verlierer'],
  ['Ganan y pierden posiciones', 'Ganan_y_pierden|posiciones'],
])('a narrow key breaks "%s" once', (name, lines) =>
  expect(inTwoLines(name).replaceAll('\u00a0', '_').replaceAll(' ', '|')).toBe(lines),
);
