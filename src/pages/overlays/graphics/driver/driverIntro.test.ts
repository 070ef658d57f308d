/*
 * Checks how the card's turn moves with each cut by feeding the cuts one after another into
 * turnAfterCut, each with the turn that the last call returned.
 */
import { expect, test } from 'vitest';
import { noTurnYet, turnAfterCut } from './useDriverIntro.ts';

test.each([
  [
    'now and then',
    [0, 20, 40],
    [
      [0, 12],
      [20, 32],
      [40, 52],
    ],
  ],
  [
    'again before the first card has left',
    [0, 10],
    [
      [0, 12],
      [0, 22],
    ],
  ],
  [
    'just after the sponsors have come back: they are seen first',
    [0, 13, 15],
    [
      [0, 12],
      [18, 25],
      [18, 27],
    ],
  ],
  [
    'all the time: the sponsors get their turn',
    [0, 8, 16, 24],
    [
      [0, 12],
      [0, 20],
      [22, 28],
      [22, 36],
    ],
  ],
])('cuts %s', (_how, cuts, turns) => {
  // Starts afresh for each case, so no turn leaks into the next.
  let turn = noTurnYet;
  const seen = cuts.map((sec) => {
    turn = turnAfterCut(turn, sec * 1000);
    return [turn.from / 1000, turn.until / 1000];
  });
  expect(seen).toEqual(turns);
});
