// When a car last passed each slice of the lap.

import { isLapFraction, MAX_LAP_STEP } from '#common/race/lapStep.ts';
import { MAX_SPEED_KPH, RING_WINDOW_M } from './constants.ts';

export interface LapDistRing {
  /** Session time at which each slice was left, for the one that the car is in the last time there; 0: never passed. */
  times: number[];
  lastIdx: number;
  lastPct: number;
  lastTime: number;
}

/** Changes the ring in place and returns it. */
export function stepLapDistRing(
  ring: LapDistRing | undefined,
  pct: number,
  time: number,
  slices: number,
): LapDistRing | undefined {
  if (slices <= 0 || !isLapFraction(pct)) return ring;
  const idx = Math.min(slices - 1, Math.floor(pct * slices));
  if (!ring || ring.times.length !== slices) {
    const times: number[] = new Array(slices).fill(0);
    times[idx] = time;
    return { times, lastIdx: idx, lastPct: pct, lastTime: time };
  }
  const { times, lastIdx, lastPct, lastTime } = ring;
  const steps = (idx - lastIdx + slices) % slices;
  const wentBack = pct < lastPct && pct + 1 - lastPct >= 0.5;
  const jumped = wentBack || steps > slices * MAX_LAP_STEP;
  if (time <= lastTime || jumped || steps === 0) {
    times[idx] = time;
    // The slice behind holds a time of another lap; the speed must not be measured from it.
    if (jumped) times[(idx - 1 + slices) % slices] = 0;
  } else {
    const from = lastPct * slices;
    const driven = (pct * slices - from + slices) % slices;
    for (let k = 1; k <= steps; k++) {
      times[(lastIdx + k - 1) % slices] = lastTime + ((lastIdx + k - from) / driven) * (time - lastTime);
    }
    times[idx] = time;
  }
  ring.lastIdx = idx;
  ring.lastPct = pct;
  ring.lastTime = time;
  return ring;
}

/** When the car last passed this place; null for as long as it wasn't seen there. */
export function passedAt(ring: LapDistRing, pct: number): number | null {
  const slices = ring.times.length;
  const place = pct * slices;
  const slice = Math.min(slices - 1, Math.floor(place));
  const isJustAhead = slice === ring.lastIdx ? pct > ring.lastPct : slice === (ring.lastIdx + 1) % slices;
  if (isJustAhead) return passedLapAgo(ring, place);
  // Where the car was first seen, only a part of the slice is known.
  const left = ring.times[slice] ?? 0;
  const entered = ring.times[(slice - 1 + slices) % slices] ?? 0;
  if (!(left > 0) || !(entered > 0)) return null;
  if (entered >= left) return left;
  const driven = slice === ring.lastIdx ? ring.lastPct * slices - slice : 1;
  return place > slice ? entered + ((place - slice) / driven) * (left - entered) : entered;
}

/** How long the car has taken for the lap that ends where it is now; null until it was seen for all of it. */
export function latestLapSec(ring: LapDistRing): number | null {
  const passed = passedLapAgo(ring, ring.lastPct * ring.times.length);
  return passed === null ? null : ring.lastTime - passed;
}

/** The slice that the car is in has forgotten the lap before: from there to the next it is reckoned back. */
function passedLapAgo({ times, lastIdx }: LapDistRing, place: number): number | null {
  const slices = times.length;
  const next = times[(lastIdx + 1) % slices] ?? 0;
  const afterNext = times[(lastIdx + 2) % slices] ?? 0;
  const toGo = (lastIdx + 2 - place + slices) % slices;
  return next > 0 && afterNext >= next ? next - toGo * (afterNext - next) : null;
}

/** Speed over the last stretch of track; null when the car has not driven it in one go. */
export function ringSpeedKph(
  ring: LapDistRing | undefined,
  trackLengthM: number | null,
  windowM = RING_WINDOW_M,
): number | null {
  if (!ring || !trackLengthM || !(trackLengthM > 0)) return null;
  const { times, lastIdx, lastPct } = ring;
  const slices = times.length;
  const now = times[lastIdx] ?? 0;
  if (slices < 2 || !(now > 0)) return null;

  const sliceM = trackLengthM / slices;
  const lookBack = Math.min(slices - 1, Math.max(1, Math.round(windowM / sliceM)));
  let walked = 0;
  let then = now;
  while (walked < lookBack) {
    const earlier = times[(lastIdx - walked - 1 + slices) % slices] ?? 0;
    if (!(earlier > 0 && earlier <= then)) break;
    then = earlier;
    walked += 1;
  }
  if (then >= now) return null;
  const drivenM = (walked - 1 + lastPct * slices - lastIdx) * sliceM;
  const kph = (drivenM / (now - then)) * 3.6;
  return kph >= 0 && kph <= MAX_SPEED_KPH ? Math.round(kph * 10) / 10 : null;
}
