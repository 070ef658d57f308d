// A car's speed, from where it is on the lap at each tick.

import { isLapFraction, lapStep } from '#common/race/lapStep.ts';
import { MAX_SPEED_KPH, PCT_JITTER, SPEED_ALPHA, SPEED_MIN_SPAN_SEC, SPEED_WINDOW_SEC } from './constants.ts';

export interface SpeedSample {
  lastPct: number;
  lastTime: number;
  /** Laps covered since sampling began. */
  cum: number;
  /** `cum` and time of the last moment's samples, oldest first. */
  cums: number[];
  times: number[];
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
  const { lastPct, cums, times } = sample;
  const back = lastPct - pct;
  const seenPct = back > 0 && back < PCT_JITTER ? lastPct : pct;
  const dt = time - sample.lastTime;
  const lengthM = trackLengthM !== null && trackLengthM > 0 && isLapFraction(pct) ? trackLengthM : null;
  const step = lengthM === null ? null : lapStep(lastPct, seenPct, dt);
  sample.lastTime = time;
  if (lengthM === null || step === null) {
    sample.lastPct = pct;
    sample.cums = lengthM === null ? [] : [sample.cum];
    sample.times = lengthM === null ? [] : [time];
    sample.emaMps = null;
    sample.speedKph = null;
    return sample;
  }

  sample.lastPct = seenPct;
  sample.cum += step;
  while (times.length > 1 && time - (times[0] ?? time) > SPEED_WINDOW_SEC) {
    cums.shift();
    times.shift();
  }
  cums.push(sample.cum);
  times.push(time);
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
  return { lastPct, lastTime, cum: 0, cums: [], times: [], topMps: 0, emaMps: null, speedKph: null };
}

/** In m/s, over the samples as soon as they span enough time. */
function measure(
  { cums, times, cum, lastTime }: SpeedSample,
  stepMps: number,
  trackLengthM: number,
  simSpeedKph: number | null,
): number {
  const span = lastTime - (times[0] ?? lastTime);
  if (span >= SPEED_MIN_SPAN_SEC) return ((cum - (cums[0] ?? cum)) * trackLengthM) / span;
  return simSpeedKph === null ? stepMps : simSpeedKph / 3.6;
}
