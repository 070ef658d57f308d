/*
 * Checks line widths at ten pixels a letter: 'PIT LANE' just fits 80 px, and at 79 it breaks,
 * losing the blank between.
 */
import { expect, test } from 'vitest';
import { breakLines, linePartsOf } from './textLines.ts';

const perLetter = (text: string) => text.length * 10;

test.each([
  ['', 100, [0]],
  ['PIT', 100, [30]],
  ['PIT LANE', 80, [80]],
  ['PIT LANE', 79, [30, 40]],
  ['A\nB', 100, [10, 10]],
  ['LONGER THAN IT', 30, [60, 40, 20]],
  ['Hohenlohe-Langenburg', 120, [100, 100]],
])('"%s" in %i px', (text, room, widths) => {
  expect(breakLines(linePartsOf(text, perLetter), room)).toEqual(widths);
});
