import { clamp } from '#common/lib/clamp.ts';

/** A car goes on as it did while its datagrams are lost. */
const LOST_SEC = 1;

/** Where on the lap a car is that long after it was seen there. Only its own word brings it across the line. */
export function driveOn(pct: number, sec: number, speedKph: number, trackLengthM: number | null): number {
  const driven = trackLengthM ? (clamp(sec, -LOST_SEC, LOST_SEC) * speedKph) / 3.6 / trackLengthM : 0;
  return clamp(pct + driven, 0, 0.99999);
}
