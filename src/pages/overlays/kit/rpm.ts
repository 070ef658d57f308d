import { clamp } from '#common/lib/clamp.ts';
import { formatFixed } from '../../core/texts/locale.ts';

/** From this share of the highest engine speed seen on, the engine is in the red. */
export const REDLINE_FRACTION = 0.88;

/** Null where the simulator doesn't tell it. */
export type Rpm = number | null;

/** Engine speed as a share of the highest one seen: 0 to 1. */
export function rpmFraction(rpm: Rpm, peak: number): number {
  return peak > 0 ? clamp((rpm ?? 0) / peak, 0, 1) : 0;
}

export function rpmText(rpm: Rpm, locale: string): string {
  return rpm === null ? '—' : formatFixed(locale, rpm);
}
