// A car's speed, from where it is on the lap at each tick.
import { MAX_SPEED_KPH, PCT_JITTER, SPEED_ALPHA, SPEED_MIN_SPAN_SEC, SPEED_WINDOW_SEC } from './constants.ts';
import { isLapFraction, lapStep } from './lapStep.ts';

export interface SpeedSample {
  lastPct: number;
  lastTime: number;
  /** Laps covered since sampling began. */
  cum: number;
  /**
   * Oldest first; the speed is the distance between the first and last entry over the time between
   * them.
   */
  samples: readonly { cum: number; time: number }[];
  /**
   * Takes the unsmoothed speed and outlives a restart of the samples.
   */
  topMps: number;
  emaMps: number | null;
  speedKph: number | null;
}

/** `simSpeedKph` stands in until enough track is covered to measure. */
export function stepSpeedSample(
  previous: SpeedSample | undefined,
  pct: number,
  time: number,
  trackLengthM: number | null,
  simSpeedKph: number | null,
): SpeedSample {
  const unmeasured = { lastPct: pct, lastTime: time, emaMps: null, speedKph: null };
  const cum = previous?.cum ?? 0;
  const topMps = previous?.topMps ?? 0;
  // The negated comparison also turns away NaN. Distance and top speed are carried over, but the
  // samples go.
  if (!trackLengthM || !(trackLengthM > 0) || !isLapFraction(pct)) {
    return { ...unmeasured, cum, topMps, samples: [] };
  }
  const fresh: SpeedSample = { ...unmeasured, cum, topMps, samples: [{ cum, time }] };
  if (!previous) return fresh;

  const back = previous.lastPct - pct;
  // A tiny step backwards keeps the old position, so jitter doesn't count as movement.
  const lastPct = back > 0 && back < PCT_JITTER ? previous.lastPct : pct;
  const dt = time - previous.lastTime;
  const step = lapStep(previous.lastPct, lastPct, dt);
  // With no usable step the window starts again here, so no speed is measured across the gap.
  if (step === null) return fresh;

  const newest = { cum: cum + step, time };
  // The newest earlier sample stays even when it is too old, so there is always a span to measure.
  const kept = previous.samples.filter(
    (sample, i) => time - sample.time <= SPEED_WINDOW_SEC || i === previous.samples.length - 1,
  );
  const samples = [...kept, newest];
  const oldest = samples[0] ?? newest;
  const span = time - oldest.time;
  let mps = (step * trackLengthM) / dt;
  if (span >= SPEED_MIN_SPAN_SEC) mps = ((newest.cum - oldest.cum) * trackLengthM) / span;
  else if (simSpeedKph !== null) mps = simSpeedKph / 3.6;

  const next = { lastPct, lastTime: time, cum: newest.cum, samples };
  // An implausible speed leaves the top speed alone and restarts the smoothing.
  if (!(mps >= 0 && mps * 3.6 <= MAX_SPEED_KPH)) return { ...next, topMps, emaMps: null, speedKph: null };
  const emaMps = previous.emaMps === null ? mps : SPEED_ALPHA * mps + (1 - SPEED_ALPHA) * previous.emaMps;
  // Rounds to a tenth: 51.234 m/s gives 1844 and then 184.4 km/h.
  const speedKph = Math.round(emaMps * 36) / 10;
  return { ...next, topMps: Math.max(topMps, mps), emaMps, speedKph };
}
