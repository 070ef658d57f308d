/*
 * Pins down which typed sums parseFormula reads, with either decimal sign, and which texts
 * isUnfinishedFormula takes for ones still being typed.
 */
import { expect, test } from 'vitest';
import { isUnfinishedFormula, parseFormula } from './parseFormula.ts';

/**
 * nested(2) is "((1))"; depth 16 is the last that is read, 17 gives null.
 */
const nested = (depth: number) => `${'('.repeat(depth)}1${')'.repeat(depth)}`;

test.each([
  ['120+16', 136],
  [' (2+3) * 4 ', 20],
  ['1920/3/2', 320],
  ['−3', -3],
  ['2*-3', -6],
  ['-(2-5)', 3],
  ['10/0.5', 20],
  ['0.1+0.2', 0.3],
  ['1,200+1 200', 2400],
  [nested(16), 1],
  ...['', '.', '1.2.3', '1,2,5', '10/0', '1/(1/0)', '0*(1/0)', '1--2', '1+-2', '--5'].map((text) => [
    text,
    null,
  ]),
  ...['2(3)', '4 5', '(1+2', '1+2)', '1e3', '5%', nested(17), '1+'.repeat(70)].map((text) => [text, null]),
] as [string, number | null][])('%s is %s', (text, value) => {
  // Here the comma parts thousands, so "1,200+1 200" is 2400.
  expect(parseFormula(text, false)).toBe(value);
});

// Now the point may part thousands: "1.200/2" is 600, yet "12.5" stays 12.5.
test('a comma is a decimal one in the languages that write it so', () => {
  expect(['12,5+1', '12.5', '1.200/2', '1,2,5'].map((text) => parseFormula(text, true))).toEqual([
    13.5,
    12.5,
    600,
    null,
  ]);
});

test.each([
  ['120+', true],
  ['(2+3', true],
  ['-', true],
  ['12..5', false],
  ['often', false],
])('%s may go on: %s', (text, answer) => expect(isUnfinishedFormula(text)).toBe(answer));
