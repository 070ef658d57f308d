// The words that mark pit stops on a chart. Those of one lap are stacked instead of covering each other.
import { clamp } from '#common/lib/clamp.ts';
import type { ChartBox } from '../../../logic/chart/plot.ts';

/**
 * The step from one chip to the next is this height plus 3, so stacked chips keep a small space
 * between them.
 */
export const CHIP_H = 22;
const GAP = 8;
const STEP = CHIP_H + 3;

export interface PitStopPoint {
  key: string;
  colorIndex: number;
  x: number;
  y: number;
}

export interface PitChip extends PitStopPoint {
  left: number;
  top: number;
  width: number;
  /** Where its line ends. */
  stemY: number;
}

/**
 * Goes through the stops in the order given: a chip once placed stays, and later ones make way for
 * it.
 */
export function placePitChips(stops: readonly PitStopPoint[], text: string, { w, pad }: ChartBox): PitChip[] {
  const width = Math.round(text.length * 7.6 + 16);
  const placed: PitChip[] = [];
  for (const stop of stops) {
    const left = clamp(stop.x - width / 2, pad.l, w - pad.r - width);
    const isTaken = (top: number) =>
      placed.some((chip) => Math.abs(chip.left - left) < width && Math.abs(chip.top - top) < CHIP_H);
    let top = stop.y - GAP - CHIP_H;
    // With y = 100 the first chip has its top at 70 and a second on the same lap at 45. Once the
    // top falls below 0, the search starts again under the stop and goes down.
    for (let move = 0; move < stops.length && top >= 0 && isTaken(top); move++) top -= STEP;
    if (top < 0) {
      top = stop.y + GAP;
      for (let move = 0; move < stops.length && isTaken(top); move++) top += STEP;
    }
    // The line meets the edge nearer the stop: the chip's bottom when it is above, its top when
    // below.
    placed.push({ ...stop, left, top, width, stemY: top < stop.y ? top + CHIP_H : top });
  }
  return placed;
}
