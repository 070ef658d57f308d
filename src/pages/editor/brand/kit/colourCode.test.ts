/*
 * Pins parseColourCode for each text twice, as a finished entry and while it is being typed, when
 * "abc" still gives null because more digits may follow.
 */
import { expect, test } from 'vitest';
import { parseColourCode } from './colourCode.ts';

test.each([
  ['  #A1B2C3 ', '#a1b2c3', '#a1b2c3'],
  ['a1b2c3', '#a1b2c3', '#a1b2c3'],
  ['abc', '#aabbcc', null],
  ['#a1b2c3ff', '#a1b2c3', null],
  ['#a1b2c', null, null],
  ['#', null, null],
  ['rgb(255, 0,  128)', '#ff0080', '#ff0080'],
  ['rgba(255, 0, 0, 0)', null, null],
  ['rgb(255, 0', null, null],
  ['red', '#ff0000', null],
  ['reddish', null, null],
  ['  ', null, null],
])('%j is the colour %j, and while it is typed %j', (text, stored, typed) => {
  expect([parseColourCode(text), parseColourCode(text, true)]).toEqual([stored, typed]);
});
