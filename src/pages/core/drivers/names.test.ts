/*
 * Pins down the short forms of names, with particles, suffixes, quotes and stray blanks, and the
 * make that is read from a car's path.
 */
import { expect, test } from 'vitest';
import { carMakeFromPath, initialDotSurname, nameInitials } from './names.ts';

test('names in short', () => {
  expect(['Kim van der Molen Jr', ' Moss ', '"Quote" O\'Neil'].map(initialDotSurname)).toEqual([
    'K. van der Molen Jr',
    'Moss',
    "Q. O'Neil",
  ]);
  // The second letter skips the particles: "van der Molen Jr" gives M.
  expect(['Kim van der Molen Jr', 'moss', '"Quote" O\'Neil', ''].map(nameInitials)).toEqual([
    'KM',
    'M',
    'QO',
    '',
  ]);
});

// Any word of the path may name the make: "stockcars" matches none, so "camaro2019" decides.
test.each([
  ['porsche992rgt3', 'POR'],
  ['bmwm4gt3', 'BMW'],
  ['stockcars camaro2019', 'CHE'],
  ['ks_ferrari_488_gt3', 'FER'],
  ['streetstock', undefined],
  ['', undefined],
])('the make of %s is %s', (path, abbr) => expect(carMakeFromPath(path)?.abbr).toBe(abbr));
