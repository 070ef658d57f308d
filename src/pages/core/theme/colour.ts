// Reading CSS colours, and moving one away from another until text can be read on it.
import { clamp } from '#common/lib/clamp.ts';
import { namedColours } from './namedColours.ts';

/** Red, green and blue: 0 to 255. */
export type Rgb = readonly [number, number, number];

export interface ParsedColour {
  rgb: Rgb;
  /** Alpha: 0 to 1. */
  a: number;
}

/** Lightness 0 to 1, chroma, and hue in degrees. */
export interface Oklch {
  l: number;
  c: number;
  h: number;
}

/** Null for what it can't read. */
export function parseCssColour(text: string): ParsedColour | null {
  const value = text.trim().toLowerCase();
  const named = namedColours.get(value);
  if (named) return parseHex(named);
  if (value.startsWith('#')) return parseHex(value.slice(1));
  const call = /^(rgb|hsl)a?\((.*)\)$/.exec(value);
  if (!call) return null;
  const [, form, list = ''] = call;
  const parts = list.split(/[\s,/]+/).filter((part) => part !== '');
  if (parts.length !== 3 && parts.length !== 4) return null;
  const [first = '', second = '', third = '', alpha = '1'] = parts;
  const a = amount(alpha, 1);
  const rgb =
    form === 'rgb'
      ? ([amount(first, 255), amount(second, 255), amount(third, 255)] as const)
      : hslToRgb(number(first.replace(/deg$/, '')), percentage(second), percentage(third));
  return [a, ...rgb].some(Number.isNaN) ? null : { rgb, a };
}

/** "#rrggbb". */
export function colourToHex(rgb: Rgb): string {
  return `#${rgb.map((channel) => clamp(Math.round(channel), 0, 255).toString(16).padStart(2, '0')).join('')}`;
}

/** False in the browsers of older OBS versions, where `color-mix` is no colour. */
export const canMixColours =
  typeof CSS === 'undefined' || CSS.supports('color', 'color-mix(in srgb, red, blue)');

/** From 1 to 21, transparency left aside; null when a colour can't be read. */
export function contrastRatio(a: string, b: string): number | null {
  const first = parseCssColour(a);
  const second = parseCssColour(b);
  return first && second && ratio(luminance(first.rgb), luminance(second.rgb));
}

/** How much two colours differ to the eye: 1 from black to white, below 0.1 hardly. Null when one can't be read. */
export function colourDistance(a: string, b: string): number | null {
  const [first, second] = [a, b].map((colour) => {
    const parsed = parseCssColour(colour);
    return parsed && toOklch(parsed.rgb);
  });
  if (!first || !second) return null;
  const turn = ((first.h - second.h) * Math.PI) / 180;
  const hues = first.c ** 2 + second.c ** 2 - 2 * first.c * second.c * Math.cos(turn);
  return Math.hypot(first.l - second.l, Math.sqrt(Math.max(0, hues)));
}

/** White or near-black, whichever can be read better on the colour. */
export function readableInk(colour: string): string {
  const onWhite = contrastRatio('#ffffff', colour) ?? 21;
  const onDark = contrastRatio('#0c1016', colour) ?? 1;
  return onDark > onWhite ? '#0c1016' : '#ffffff';
}

/** The contrast that text of this size, in px, needs to be read. */
export function minContrastFor({ fontSize = 16, fontWeight = 400 }): number {
  return fontSize >= 24 || (fontSize >= 18.66 && fontWeight >= 700) ? 3 : 4.5;
}

/** That of texts of usual size. */
export const TEXT_CONTRAST = minContrastFor({});

/** Kept above the wanted ratio, so that no rounding falls below it. */
const MARGIN = 0.01;

/**
 * The nearest lighter or darker shade that stands out from the background by the ratio `target`, or, where that can be
 * had, by the higher `alternative`. Null when no shade does. Moves at least one step, so ask only for colours that fail.
 */
export function contrastColour(
  colour: string,
  background: string,
  target: number,
  alternative = target,
): string | null {
  if (alternative > target) {
    const better = contrastColour(colour, background, alternative);
    if (better) return better;
  }
  const own = parseCssColour(colour);
  const ground = parseCssColour(background);
  if (!own || !ground) return null;
  const start = toOklch(own.rgb);
  const groundLuminance = luminance(ground.rgb);
  let best: { steps: number; hex: string } | null = null;
  for (const direction of [1, -1]) {
    for (let steps = 1; steps < (best?.steps ?? 101); steps++) {
      const l = start.l + (direction * steps) / 100;
      if (l < -0.001 || l > 1.001) break;
      const shade = shadeOf({ ...start, l: clamp(l, 0, 1) });
      if (ratio(luminance(shade), groundLuminance) < target + MARGIN) continue;
      best = { steps, hex: colourToHex(shade) };
      break;
    }
  }
  return best?.hex ?? null;
}

export function toOklch(rgb: Rgb): Oklch {
  const [r, g, b] = rgb.map(toLinear) as [number, number, number];
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  const x = 1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s;
  const y = 0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s;
  const hue = (Math.atan2(y, x) * 180) / Math.PI;
  return {
    l: 0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    c: Math.hypot(x, y),
    h: hue < 0 ? hue + 360 : hue,
  };
}

/** Linear light of red, green and blue; outside of 0 to 1 for colours that no screen shows. */
export function fromOklch({ l: lightness, c, h }: Oklch): Rgb {
  const angle = (h * Math.PI) / 180;
  const x = c * Math.cos(angle);
  const y = c * Math.sin(angle);
  const l = (lightness + 0.3963377774 * x + 0.2158037573 * y) ** 3;
  const m = (lightness - 0.1055613458 * x - 0.0638541728 * y) ** 3;
  const s = (lightness - 0.0894841775 * x - 1.291485548 * y) ** 3;
  return [
    4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s,
    -1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s,
    -0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s,
  ];
}

/** The colour as a screen shows it, paler where it has to be: its hue and lightness stay. */
export function shadeOf(colour: Oklch): Rgb {
  let linear = fromOklch(colour);
  if (!isOnScreen(linear)) {
    let inside = 0;
    let outside = colour.c;
    for (let step = 0; step < 12; step++) {
      const middle = (inside + outside) / 2;
      if (isOnScreen(fromOklch({ ...colour, c: middle }))) inside = middle;
      else outside = middle;
    }
    linear = fromOklch({ ...colour, c: inside });
  }
  // Whole channels: what is measured is what is written.
  return linear.map((channel) => Math.round(fromLinear(clamp(channel, 0, 1)))) as unknown as Rgb;
}

function isOnScreen(linear: Rgb): boolean {
  return linear.every((channel) => channel > -0.0001 && channel < 1.0001);
}

function toLinear(channel: number): number {
  const share = channel / 255;
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
}

function fromLinear(light: number): number {
  return 255 * (light <= 0.0031308 ? light * 12.92 : 1.055 * light ** (1 / 2.4) - 0.055);
}

function luminance([r, g, b]: Rgb): number {
  return 0.2126 * toLinear(r) + 0.7152 * toLinear(g) + 0.0722 * toLinear(b);
}

function ratio(a: number, b: number): number {
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}

function parseHex(digits: string): ParsedColour | null {
  if (!/^(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/.test(digits)) return null;
  const full = digits.length < 6 ? digits.replace(/./g, '$&$&') : digits;
  const pair = (at: number) => Number.parseInt(full.slice(at, at + 2), 16);
  return { rgb: [pair(0), pair(2), pair(4)], a: full.length === 8 ? pair(6) / 255 : 1 };
}

/** NaN for what is no number; so are the next two. */
function number(text: string): number {
  return /^[+-]?(?:\d+\.?\d*|\.\d+)$/.test(text) ? Number(text) : Number.NaN;
}

/** A number, or a percentage of `whole`; within 0 and `whole`. */
function amount(text: string, whole: number): number {
  return text.endsWith('%') ? percentage(text) * whole : clamp(number(text), 0, whole);
}

function percentage(text: string): number {
  return text.endsWith('%') ? clamp(number(text.slice(0, -1)) / 100, 0, 1) : Number.NaN;
}

function hslToRgb(hue: number, saturation: number, lightness: number): Rgb {
  const reach = saturation * Math.min(lightness, 1 - lightness);
  const channel = (offset: number) => {
    const k = (((offset + hue / 30) % 12) + 12) % 12;
    return 255 * (lightness - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1)));
  };
  return [channel(0), channel(8), channel(4)];
}
