/*
 * Turns seconds into the texts shown for laps, differences and clocks. All of them go through
 * `splitSeconds`, which rounds before it splits, and add only signs, hours and leading zeros to
 * its parts.
 */
import { splitSeconds } from './seconds.ts';

type Seconds = number | null | undefined;

/** "45.300", from a minute "1:27.100"; "—" without a time. */
export function formatLapTime(sec: Seconds, decimals = 3): string {
  // A lap of 0 s counts as not driven; `clockText` accepts 0.
  if (!isTime(sec) || sec === 0) return '—';
  return shortTime(sec, decimals);
}

/** "0:45.3": always with minutes. */
export function formatMinSec(sec: number, decimals: number): string {
  const { minutes, seconds } = splitSeconds(sec, decimals);
  return `${minutes}:${twoDigits(seconds)}`;
}

/** "+0.123", "-0.8", "+1:05.3". What rounds to nothing has a plus. */
export function formatDelta(sec: number, decimals: number): string {
  // Splitting needs a time of 0 or more, so the sign is put back afterwards.
  const text = shortTime(Math.abs(sec), decimals);
  // Judges the rounded text, not the number: -0.0004 at three decimals gives "0.000" and a plus.
  return `${sec < 0 && /[1-9]/.test(text) ? '-' : '+'}${text}`;
}

/** A duration as a clock: "1:05", "1:02:05"; empty without one. */
export function clockText(sec: Seconds, decimals = 0): string {
  if (!isTime(sec)) return '';
  const { minutes, seconds } = splitSeconds(sec, decimals);
  if (minutes < 60) return `${minutes}:${twoDigits(seconds)}`;
  // 3725 s are 62 minutes and 5 seconds: 1 hour, 2 minutes, "1:02:05".
  return `${Math.floor(minutes / 60)}:${twoDigits(String(minutes % 60))}:${twoDigits(seconds)}`;
}

function isTime(sec: Seconds): sec is number {
  return typeof sec === 'number' && Number.isFinite(sec) && sec >= 0;
}

function shortTime(sec: number, decimals: number): string {
  const { minutes, seconds } = splitSeconds(sec, decimals);
  return minutes > 0 ? `${minutes}:${twoDigits(seconds)}` : seconds;
}

/** Pads the whole part: "5.3" → "05.3". */
function twoDigits(seconds: string): string {
  // Matches a single leading digit with no second one after it, so "15.3" stays.
  return /^\d(?!\d)/.test(seconds) ? `0${seconds}` : seconds;
}
