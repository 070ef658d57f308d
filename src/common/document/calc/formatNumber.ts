import type { CalcFormat } from '../../domain/calcLimits.ts';
import { englishOrdinal } from '../../lib/ordinals.ts';
import { scaledSeconds } from '../../lib/seconds.ts';
import { clockText, formatDelta } from '../../lib/timeText.ts';

/** "1:23.456", "+1.200", "1:02:05", "12" or "3rd"; null for a number that the format can't show. */
export function formatNumber(value: number, as: CalcFormat, decimals: number): string | null {
  if (as === 'integer' || as === 'ordinal') {
    const whole = Math.round(value);
    if (!Number.isSafeInteger(whole)) return null;
    return as === 'ordinal' ? englishOrdinal(whole) : String(whole);
  }
  if (!Number.isSafeInteger(scaledSeconds(Math.abs(value), decimals))) return null;
  if (as === 'gap') return formatDelta(value, decimals);
  if (value < 0) return null;
  // A lap time is a gap without its sign.
  return as === 'clock' ? clockText(value, decimals) : formatDelta(value, decimals).slice(1);
}
