// A car's speed, from where it is on the lap at each tick.

import { isLapFraction, lapStep } from '#common/race/lapStep.ts';
import { MAX_SPEED_KPH, PCT_JITTER, SPEED_ALPHA, SPEED_MIN_SPAN_SEC, SPEED_WINDOW_SEC } from './constants.ts';

export interface SpeedSample {
  lastPct: number;
  lastTime: number;
  /** Laps covered since sampling began. */
  cum: number;
  /** Of the last moment, oldest first. */
  samples: { cum: number; time: number }[];
  topMps: number;
  emaMps: number | null;
  speedKph: number | null;
}

/** Changes the sample in place and returns it. `simSpeedKph` stands in until enough track is covered to measure. */
export function stepSpeedSample(
  previous: SpeedSample | undefined,
  pct: number,
  time: number,
  trackLengthM: number | null,
  simSpeedKph: number | null,
): SpeedSample {
  const sample = previous ?? newSample(pct, time);
  const { lastPct, samples } = sample;
  const back = lastPct - pct;
  const seenPct = back > 0 && back < PCT_JITTER ? lastPct : pct;
  const dt = time - sample.lastTime;
  const lengthM = trackLengthM !== null && trackLengthM > 0 && isLapFraction(pct) ? trackLengthM : null;
  const step = lengthM === null ? null : lapStep(lastPct, seenPct, dt);
  sample.lastTime = time;
  if (lengthM === null || step === null) {
    sample.lastPct = pct;
    sample.samples = lengthM === null ? [] : [{ cum: sample.cum, time }];
    sample.emaMps = null;
    sample.speedKph = null;
    return sample;
  }

  sample.lastPct = seenPct;
  sample.cum += step;
  while (samples.length > 1 && time - (samples[0]?.time ?? time) > SPEED_WINDOW_SEC) samples.shift();
  samples.push({ cum: sample.cum, time });
  const mps = measure(sample, (step * lengthM) / dt, lengthM, simSpeedKph);
  if (!(mps >= 0 && mps * 3.6 <= MAX_SPEED_KPH)) {
    sample.emaMps = null;
    sample.speedKph = null;
    return sample;
  }
  sample.emaMps = sample.emaMps === null ? mps : SPEED_ALPHA * mps + (1 - SPEED_ALPHA) * sample.emaMps;
  sample.topMps = Math.max(sample.topMps, mps);
  sample.speedKph = Math.round(sample.emaMps * 36) / 10;
  return sample;
}

function newSample(lastPct: number, lastTime: number): SpeedSample {
  return { lastPct, lastTime, cum: 0, samples: [], topMps: 0, emaMps: null, speedKph: null };
}

/** In m/s, over the samples as soon as they span enough time. */
function measure(
  { samples, cum, lastTime }: SpeedSample,
  stepMps: number,
  trackLengthM: number,
  simSpeedKph: number | null,
): number {
  const oldest = samples[0];
  const span = lastTime - (oldest?.time ?? lastTime);
  if (oldest && span >= SPEED_MIN_SPAN_SEC) return ((cum - oldest.cum) * trackLengthM) / span;
  return simSpeedKph === null ? stepMps : simSpeedKph / 3.6;
}
