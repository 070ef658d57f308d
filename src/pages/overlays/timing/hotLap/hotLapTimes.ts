// The moving figures of a hot lap.
import { formatLapTime } from '#common/lib/timeText.ts';

/** The bar of a sector is never full before the car has left it. */
const FULLEST = 0.97;
/** Sums of seconds miss their digits by less. */
const ROUNDING = 0.000001;

/** "12.3", "1:02.3": what has been driven, never more. */
export function runClockText(sec: number): string {
  const tenths = Math.floor(sec * 10 + ROUNDING) / 10;
  return tenths < 60 ? tenths.toFixed(1) : formatLapTime(tenths, 1);
}

/**
 * "+0.12": digits are cut, so that no lap seems slower than it was. Thousandths are rounded before, as in all other gaps:
 * the tower beside it would show another one.
 */
export function hotLapDeltaText(delta: number, decimals: number): string {
  const scale = 10 ** Math.max(1, decimals);
  const thousandths = Math.round(Math.abs(delta) * 1000) / 1000;
  const cut = Math.floor((thousandths + ROUNDING) * scale) / scale;
  return `${delta < 0 ? '-' : '+'}${cut.toFixed(Math.max(1, decimals))}`;
}

/** How much of the sector is driven, 0 to 1, by the best time of the class; null while that can't be told. */
export function sectorFill(
  clockSec: number,
  earlierSec: number | null,
  classSec: number | null,
): number | null {
  if (earlierSec === null || !classSec) return null;
  return Math.min(FULLEST, Math.max(0, (clockSec - earlierSec) / classSec));
}
