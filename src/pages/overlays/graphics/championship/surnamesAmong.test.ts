/*
 * Checks which names surnamesAmong shortens in a list of drivers.
 */
import { expect, test } from 'vitest';
import { surnamesAmong } from './surnamesAmong.ts';

// Schmidt and SCHMIDT clash despite their case; a repeated identical name is no namesake and is
// still shortened.
test.each([
  [['Anna Schmidt', 'BEN SCHMIDT', 'Kim van der Molen'], 'Anna Schmidt, BEN SCHMIDT, van der Molen'],
  // Once in each class that he races in.
  [['Anna Schmidt', 'Anna Schmidt', 'Northside'], 'Schmidt, Schmidt, Northside'],
])('of %j only two of one surname keep their first names', (names, shown) => {
  const drivers = names.map((displayName) => ({ displayName }));
  expect(drivers.map(surnamesAmong(drivers)).join(', ')).toBe(shown);
});
