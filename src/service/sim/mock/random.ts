// Chance in the simulated race. The same seed gives the same race.

import { textHash } from '#common/lib/textHash.ts';

export type Random = () => number;

/** Numbers from 0 to 1, a row of its own for each purpose: one more event then shifts no other. */
export function randomFor(...purpose: readonly (number | string)[]): Random {
  let state = textHash(purpose.join(':'));
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** Around 0 with a standard deviation of 1, never beyond 3. */
export function spread(random: Random): number {
  return (random() + random() + random() - 1.5) * 2;
}
