/*
 * Feeds the made-up laps of a car at 180 km/h to both ways of measuring speed, and expects them to
 * agree. Both steppers take their own last result back in, so the ticks must come in order of
 * time.
 */
import { expect, test } from 'vitest';
import { type LapDistRing, ringSpeedKph, stepLapDistRing } from './lapDistRing.ts';
import { type SpeedSample, stepSpeedSample } from './speedSample.ts';

/**
 * 5 m of 3600 m in 0.1 s is 50 m/s, or 180 km/h. From 0.97 the line is 108 m away, so the 23rd
 * sample is the first beyond it.
 */
const trackM = 3600;
/** 180 km/h on this track, ten ticks a second, over the line. */
const samples = Array.from({ length: 40 }, (_, i): [number, number] => [
  (0.97 + (i * 5) / trackM) % 1,
  100 + i / 10,
]);

test('measures speed across the line and forgets it at a jump', () => {
  let speed: SpeedSample | undefined;
  for (const [pct, time] of samples) speed = stepSpeedSample(speed, pct, time, trackM, null);
  expect(speed?.speedKph).toBe(180);
  const jitter = stepSpeedSample(speed, (speed?.lastPct ?? 0) - 0.001, 104, trackM, null);
  expect(jitter.speedKph).toBeGreaterThan(150);
  const towed = stepSpeedSample(speed, 0.5, 104, trackM, null);
  expect(towed).toMatchObject({ speedKph: null, topMps: speed?.topMps });
});

test('the ring measures the same speed, and none right after a tow', () => {
  let ring: LapDistRing | undefined;
  // A whole lap first, so that every slice holds a time.
  for (let i = 0; i <= 720; i++) ring = stepLapDistRing(ring, (i / 720) % 1, 1 + i / 10, 200);
  // 3600 / 720 = 5 m a tick gives the same 50 m/s.
  expect(ringSpeedKph(ring, trackM)).toBe(180);
  expect(ringSpeedKph(ring, 0)).toBeNull();
  ring = stepLapDistRing(ring, 0.5, 73.1, 200);
  expect(ringSpeedKph(ring, trackM)).toBeNull();
});
