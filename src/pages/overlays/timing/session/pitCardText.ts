import { scaledSeconds } from '#common/lib/seconds.ts';
import { clockText, formatMinSec } from '#common/lib/timeText.ts';
import type { PitCard } from './pitCards.ts';

type Stop = Pick<PitCard, 'live' | 'stopCount' | 'entryStops' | 'stopsMissed' | 'served'>;

export function pitCardStateKey({ live, stopCount, entryStops, stopsMissed, served }: Stop): string {
  if (live) return 'overlay.pit.onPitRoad';
  if (stopCount > entryStops) return stopsMissed ? 'overlay.pit.pitLane' : 'overlay.pit.stopN';
  return served ? 'overlay.pit.pitLane' : 'overlay.pit.driveThrough';
}

/** "19.8", from a minute "1:05.3", and for repairs "21:52". */
export function pitCardTimeText(sec: number | null): string {
  if (sec === null) return '—';
  const tenths = scaledSeconds(sec, 1);
  if (tenths < 600) return (tenths / 10).toFixed(1);
  return tenths < 6000 ? formatMinSec(sec, 1) : clockText(sec);
}

/** A reading runs on until the next one is due, and no longer: the data may have stopped. */
const MOST_AHEAD_SEC = 0.6;

export function runOn(sec: number, readAtMs: number, nowMs: number): number {
  return sec + Math.min(MOST_AHEAD_SEC, Math.max(0, (nowMs - readAtMs) / 1000));
}
