import type { Rgb } from './colour.ts';

/** Moves from the first colour to the second by that share. */
export function mixRgb(from: Rgb, to: Rgb, share: number): Rgb {
  const channel = (at: 0 | 1 | 2) => from[at] + (to[at] - from[at]) * share;
  return [channel(0), channel(1), channel(2)];
}
