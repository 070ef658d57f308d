/*
 * Converts colours between red, green and blue up to 255 and hue, saturation and value, each way
 * by a pure function.
 */
import type { Rgb } from '../theme/colour.ts';

/** Hue in degrees, the others from 0 to 1. */
export interface Hsv {
  readonly h: number;
  readonly s: number;
  readonly v: number;
}

export function rgbToHsv([red, green, blue]: Rgb): Hsv {
  const max = Math.max(red, green, blue);
  const span = max - Math.min(red, green, blue);
  const sector = (): number => {
    if (span === 0) return 0;
    // Adding 6 keeps reds that lean to blue positive: [255, 0, 51] gives 5.8, a hue of 348.
    if (max === red) return ((green - blue) / span + 6) % 6;
    return max === green ? (blue - red) / span + 2 : (red - green) / span + 4;
  };
  return { h: sector() * 60, s: max === 0 ? 0 : span / max, v: max / 255 };
}

export function hsvToRgb({ h, s, v }: Hsv): Rgb {
  const channel = (shift: number) => {
    const place = (shift + h / 60) % 6;
    return 255 * (v - v * s * Math.max(0, Math.min(place, 4 - place, 1)));
  };
  // The channels are not rounded.
  return [channel(5), channel(3), channel(1)];
}
