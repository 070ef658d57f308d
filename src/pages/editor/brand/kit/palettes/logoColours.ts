// Palettes drawn from the pixels of a logo, each of which can be read in all graphics.
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { colourToHex, contrastColour, contrastRatio, type Rgb } from '../../../../core/theme/colour.ts';
import { mixRgb } from '../../../../core/theme/mixRgb.ts';
import type { ThemeColours } from '../../../../core/theme/resolveThemeColours.ts';
import {
  contrastSwapFix,
  nudgeFix,
  onRows,
  readabilityChecks,
} from '../../../../core/theme/themeContrast.ts';
import { type Palette, rgbOf, withQuietColours } from './withQuietColours.ts';

/** Alpha from which a pixel is seen. */
const SEEN = 128;
/** Below it, a share of the full range between its channels, a colour is a grey. */
const COLOURFUL = 0.2;
/** Colours nearer than that are one, by their channels. */
const SAME = 48;
/** Share of the largest colour below which one only runs along the edges of others. */
const LEAST = 0.08;
const PASSES = 8;

/** For logos without colours. */
const fallback: readonly Rgb[] = ['#2cc5d2', '#ff6a2b', '#a78bfa'].map(rgbOf);
const lightText = '#f4f6f8';
const darkPanel = '#0c1016';
const keys = ['accent', 'accent2', 'panel', 'text'] as const satisfies readonly ThemeColourKey[];

/** The colours that take most of the picture, the largest first. Greys, black and white are none. */
export function sampleLogoColours(pixels: ArrayLike<number>, max = 4): readonly Rgb[] {
  const buckets = new Map<number, { count: number; sum: [number, number, number] }>();
  for (let at = 0; at < pixels.length; at += 4) {
    const [r, g, b, alpha] = [pixels[at] ?? 0, pixels[at + 1] ?? 0, pixels[at + 2] ?? 0, pixels[at + 3] ?? 0];
    if (alpha < SEEN || Math.max(r, g, b) - Math.min(r, g, b) < COLOURFUL * 255) continue;
    const key = ((r >> 4) << 8) | ((g >> 4) << 4) | (b >> 4);
    const bucket = buckets.get(key) ?? { count: 0, sum: [0, 0, 0] };
    bucket.count++;
    bucket.sum[0] += r;
    bucket.sum[1] += g;
    bucket.sum[2] += b;
    buckets.set(key, bucket);
  }
  const found: Rgb[] = [];
  const sorted = [...buckets.values()].sort((a, b) => b.count - a.count);
  const least = (sorted[0]?.count ?? 0) * LEAST;
  for (const { count, sum } of sorted) {
    if (found.length >= max || count < least) break;
    const mean: Rgb = [sum[0] / count, sum[1] / count, sum[2] / count];
    if (found.every((other) => distance(other, mean) > SAME)) found.push(mean);
  }
  return found;
}

function distance(a: Rgb, b: Rgb): number {
  return Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]);
}

/** One to three, which differ in their accents. */
export function palettesFromColours(colours: readonly Rgb[]): readonly Palette[] {
  const list = colours.length > 0 ? colours : fallback;
  const kept: Palette[] = [];
  for (const index of [0, 1, 2]) {
    const accent = list[index % list.length] ?? [0, 0, 0];
    const next = list[(index + 1) % list.length] ?? accent;
    const panel = colourToHex(mixRgb(rgbOf(darkPanel), accent, 0.12 + 0.06 * index));
    const palette = repairPalette({
      accent: colourToHex(accent),
      accent2: colourToHex(next === accent ? mixRgb(accent, rgbOf(lightText), 0.4) : next),
      panel,
      text: (contrastRatio(lightText, panel) ?? 1) >= 4.5 ? lightText : darkPanel,
    });
    const isKnown = kept.some((one) => one.accent === palette.accent && one.accent2 === palette.accent2);
    if (!isKnown) kept.push(palette);
  }
  return kept;
}

const isOwn = (key: string) => keys.some((own) => own === key);

/** Moves what can't be read on its ground, as little as possible. */
function repairPalette(palette: Palette): Palette {
  let now = palette;
  for (let pass = 0; pass < PASSES; pass++) {
    const change = repairOf(withQuietColours(now));
    if (!change) break;
    now = { ...now, ...change };
  }
  const { accent, accent2, panel, text } = now;
  return { accent, accent2, panel, text };
}

function repairOf(colours: ReturnType<typeof withQuietColours>): ThemeColours | null {
  const check = readabilityChecks(colours).find(({ ok, pair }) => !ok && (isOwn(pair.fg) || isOwn(pair.bg)));
  if (!check) {
    const rows = onRows(colours);
    const onRow = readabilityChecks(rows).find(({ ok, pair }) => !ok && isOwn(pair.fg));
    return onRow ? nudgeFix(rows, onRow.pair) : null;
  }
  const { pair, fg, bg } = check;
  const swapped = contrastSwapFix(colours, pair);
  if (swapped) return swapped;
  if (isOwn(pair.fg)) return nudgeFix(colours, pair);
  const shade = contrastColour(bg, fg, pair.min);
  return shade === null ? null : { [pair.bg]: shade };
}
