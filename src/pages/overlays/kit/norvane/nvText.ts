// Times and names as the Norvane graphics write them.

import { scaledSeconds } from '#common/lib/seconds.ts';
import { formatLapTime, formatMinSec } from '#common/lib/timeText.ts';
import { splitDriverName } from '#common/race/driverNames.ts';

/** "+0.123", from a minute "+1:05.3". */
export function nvGapText(sec: number): string {
  const ms = scaledSeconds(sec, 3);
  return `+${ms < 60_000 ? (ms / 1000).toFixed(3) : formatMinSec(sec, 1)}`;
}

/** "1:27.100", "29.630" */
export function nvLapText(sec: number): string {
  return formatLapTime(sec);
}

/** The first name may be empty. */
export function splitNvName(name: string): { first: string; last: string } {
  const { first, last } = splitDriverName(name);
  return { first, last: last || name };
}
