import { clamp } from '../lib/clamp.ts';
import { finiteOrNull } from '../lib/finiteOrNull.ts';
import { isRecord } from '../lib/isRecord.ts';
import type { NdiSettings } from './settings.ts';

export const ndiFrameRates: readonly number[] = [25, 30, 50, 60];
export const ndiSourceNameLength = 63;

const WIDTH_STEP = 32;

/** Any stored value made a full record. The picture is always 16:9. */
export function normalizeNdiSettings(value: unknown): NdiSettings {
  const stored = isRecord(value) ? value : {};
  const width = Math.round(clamp(finiteOrNull(stored.width) ?? 1920, 640, 3840) / WIDTH_STEP) * WIDTH_STEP;
  return {
    enabled: stored.enabled === true,
    sourceName: cleanSourceName(stored.sourceName),
    width,
    height: (width / 16) * 9,
    fps: nearestFrameRate(finiteOrNull(stored.fps) ?? 60),
    alpha: stored.alpha !== false,
  };
}

/** 60 when it lies as near as another. */
function nearestFrameRate(fps: number): number {
  return ndiFrameRates.reduce(
    (best, rate) => (Math.abs(rate - fps) < Math.abs(best - fps) ? rate : best),
    60,
  );
}

/** Receivers write names as "MACHINE (source)", so brackets would confuse them. */
function cleanSourceName(value: unknown): string {
  if (typeof value !== 'string') return '';
  return value
    .replace(/[\p{Cc}()]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, ndiSourceNameLength)
    .trim();
}
