/*
 * Checks how far names in a list are shortened: surname alone, then initial, then the whole name
 * where even initials clash, as "A. Schmidt" would for Anna and Alex. A name listed twice counts
 * as one person.
 */
import { expect, test } from 'vitest';
import { surnamesAmong } from './surnamesAmong.ts';

test.each([
  [['Anna Schmidt', 'BEN SCHMIDT', 'Kim van der Molen'], 'A. Schmidt, B. SCHMIDT, van der Molen'],
  [['Anna Schmidt', 'Alex Schmidt', 'Ben Schmidt'], 'Anna Schmidt, Alex Schmidt, B. Schmidt'],
  // Once in each class that he races in.
  [['Anna Schmidt', 'Anna Schmidt', 'Northside'], 'Schmidt, Schmidt, Northside'],
])('of %j only two of one surname keep what tells them apart', (names, shown) => {
  const drivers = names.map((displayName) => ({ displayName }));
  expect(drivers.map(surnamesAmong(drivers)).join(', ')).toBe(shown);
});
