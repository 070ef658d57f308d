import { clamp } from '#common/lib/clamp.ts';

/** From this share of the highest engine speed seen on, the engine is in the red. */
export const REDLINE_FRACTION = 0.88;

/** Engine speed as a share of the highest one seen: 0 to 1. */
export function rpmFraction(rpm: number, peak: number): number {
  return peak > 0 ? clamp(rpm / peak, 0, 1) : 0;
}
