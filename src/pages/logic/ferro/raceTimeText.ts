import type { RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { clockText, formatLapTime } from '#common/lib/timeText.ts';

/** "45.300", "12:05.300", "1:02:05.300"; empty without a time. */
export function raceTimeText(seconds: number, decimals = 3): string {
  if (!(Number.isFinite(seconds) && seconds > 0)) return '';
  return seconds < 60 ? formatLapTime(seconds, decimals) : clockText(seconds, decimals);
}

/** How long the race took its winner; null before he is home, and when `carIdx` is another car. */
export function winnerRaceTimeText(
  feed: Pick<RaceControlBlock, 'raceTime'> | null | undefined,
  carIdx?: number | null,
  decimals = 3,
): string | null {
  const { finished = false, winnerCarIdx = null, winnerTimeSec = null } = feed?.raceTime ?? {};
  if (!finished || winnerTimeSec === null) return null;
  if (typeof carIdx === 'number' && winnerCarIdx !== null && carIdx !== winnerCarIdx) return null;
  return raceTimeText(winnerTimeSec, decimals) || null;
}
