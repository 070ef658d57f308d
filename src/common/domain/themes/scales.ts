import { clamp } from '../../lib/clamp.ts';

/** Factors on the length of animations and on the steps between their parts. */
export const motionFeels = {
  calm: { duration: 1.25, stagger: 1.25 },
  broadcast: { duration: 1, stagger: 1 },
  punchy: { duration: 0.8, stagger: 0.75 },
} as const;
export type MotionFeel = keyof typeof motionFeels;

export const logoScaleRange = { min: 0.5, max: 4 } as const;

/** 1 for what is no number. */
export function clampLogoScale(value: unknown): number {
  if (typeof value !== 'number' || Number.isNaN(value)) return 1;
  return clamp(value, logoScaleRange.min, logoScaleRange.max);
}
