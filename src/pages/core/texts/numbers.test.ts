/*
 * Tries the reading and writing of numbers with a decimal point and with a decimal comma. Each
 * typed text is read in both ways, so a row shows where they differ: "1.200" is 1.2 or, with the
 * point as a thousands mark, 1200. Texts with null twice are refused in both.
 */
import { expect, test } from 'vitest';
import { readNumber, readNumbers, writeNumber } from './numbers.ts';

// What is typed, as English reads it, and as languages with a decimal comma do.
test.each([
  ['1,200', 1200, 1.2],
  ['1.200', 1.2, 1200],
  ['1,234.5', 1234.5, null],
  ['1.234,5', null, 1234.5],
  ['0,125', 0.125, 0.125],
  ['0.125', 0.125, 0.125],
  ['12,5', 12.5, 12.5],
  ['12.5', 12.5, 12.5],
  ['1,234,567', 1_234_567, null],
  ["12'345", 12_345, 12_345],
  ['1\u202f200', 1200, 1200],
  [' −3 s', -3, -3],
  ['.5', 0.5, 0.5],
  ...['', '.', ',', '4 5', '1.2.3', '1,20,000', '1e3', '0x10', 'fast', '9'.repeat(400)].map(
    (text) => [text, null, null] as const,
  ),
] as const)('"%s" is %s, with a decimal comma %s', (text, withPoint, withComma) => {
  expect([readNumber(text, false, 's'), readNumber(text, true, 's')]).toEqual([withPoint, withComma]);
});

// -1.5e-7 gets six zeros after the point before its digits 15; 1e21 goes through BigInt.
test.each([
  [1234.5, '1234.5', '1234,5'],
  [0.125, '0.125', '0,125'],
  [-1.5e-7, '-0.00000015', '-0,00000015'],
  [1e21, `1${'0'.repeat(21)}`, `1${'0'.repeat(21)}`],
])('%s is written %s, with a decimal comma %s, and read again', (value, withPoint, withComma) => {
  expect([writeNumber(value, false), writeNumber(value, true)]).toEqual([withPoint, withComma]);
  expect([readNumber(withPoint, false), readNumber(withComma, true)]).toEqual([value, value]);
});

// In "30, 25 21,18,16" the last part has two commas and is split; "7,5" beside other parts has one
// and stays 7.5.
test.each([
  ['25 18, 15/12; 10', [25, 18, 15, 12, 10], null],
  [' 25 ,18 , 15, ', [25, 18, 15], null],
  ['25,18,15', [25, 18, 15], null],
  ['30, 25 21,18,16', [30, 25, 21, 18, 16], null],
  ['7,5 5 2.5', [7.5, 5, 2.5], null],
  ['1.000 18', [1000, 18], null],
  ['25 l8 15', [25, 15], 'l8'],
  ['25-18-15', [], '25-18-15'],
  ['', [], null],
])('the numbers of "%s" are %s, unread is %s', (text, numbers, unread) => {
  expect(readNumbers(text, true)).toEqual({ numbers, unread });
});
