/** From 0 to 1, the same ones for the same seed. */
export type Lot = () => number;

export function lotOf(seed: number): Lot {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // Unsigned before dividing, so the result runs from 0 to just below 1 and `picker` never
    // reaches past the end of its list.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

export const picker =
  (lot: Lot) =>
  <T>(all: readonly T[]): T =>
    all[Math.floor(lot() * all.length)] as T;
