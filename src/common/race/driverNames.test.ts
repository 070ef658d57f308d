import { expect, test } from 'vitest';
import { shortDriverName, splitDriverName } from './driverNames.ts';

test.each([
  ['Kim van der Molen', 'Kim', 'van der Molen', 'Molen', 'K.van der Molen'],
  [' Lee  Ray Stone Jr. ', 'Lee', 'Stone Jr.', 'Stone', 'L.Stone Jr.'],
  ['Sr. Pike', 'Sr.', 'Pike', 'Pike', 'S.Pike'],
  ['De Lune', 'De', 'Lune', 'Lune', 'D.Lune'],
  ['Ann St. Clair III', 'Ann', 'St. Clair III', 'Clair', 'A.St. Clair III'],
  ['Moss', '', 'Moss', 'Moss', 'Moss'],
  ['  ', '', '', '', ''],
])('splits "%s"', (name, first, last, core, short) => {
  expect(splitDriverName(name)).toEqual({ first, last, core });
  expect(shortDriverName(name)).toBe(short);
});
