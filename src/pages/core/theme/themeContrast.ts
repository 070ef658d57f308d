// Whether a theme's colours can be read on each other, and what would mend them.
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { colourDistance, colourToHex, contrastColour, contrastRatio, parseCssColour } from './colour.ts';
import { mixRgb } from './mixRgb.ts';
import { quietStrip } from './quietStrip.ts';
import { resolveThemeColours, type ThemeColours } from './resolveThemeColours.ts';

export interface ContrastPair {
  readonly id: string;
  readonly fg: ThemeColourKey;
  readonly bg: ThemeColourKey;
  readonly min: number;
}

export interface ContrastCheck {
  readonly pair: ContrastPair;
  readonly fg: string;
  readonly bg: string;
  /** Null when a colour can't be read. */
  readonly ratio: number | null;
  readonly ok: boolean;
}

export interface ReadabilityFix {
  readonly kind: 'swap' | 'nudge';
  /** The colours to set. */
  readonly set: ThemeColours;
}

export const contrastPairs: readonly ContrastPair[] = [
  { id: 'text-panel', fg: 'text', bg: 'panel', min: 4.5 },
  { id: 'text-strip', fg: 'text', bg: 'strip', min: 4.5 },
  { id: 'textDim-panel', fg: 'textDim', bg: 'panel', min: 3 },
  { id: 'accent-panel', fg: 'accent', bg: 'panel', min: 3 },
  { id: 'accent2-panel', fg: 'accent2', bg: 'panel', min: 3 },
  { id: 'live-panel', fg: 'live', bg: 'panel', min: 3 },
];

/** Colours that are often entered the wrong way round. */
const swapKeys: readonly [ThemeColourKey, ThemeColourKey] = ['text', 'panel'];
const [swapA, swapB] = swapKeys;

/** Without the pairs that the theme itself has so: it writes nothing in a colour that is hard to read on its panels. */
export function readabilityChecks(colors: ThemeColours, themeId?: string): ContrastCheck[] {
  const all = resolveThemeColours(colors, themeId);
  const ready = resolveThemeColours({}, themeId);
  return contrastPairs
    .filter((pair) => all[pair.fg] !== ready[pair.fg] || checkOf(pair, ready).ok)
    .map((pair) => checkOf(pair, all));
}

function checkOf(pair: ContrastPair, colours: Readonly<Record<ThemeColourKey, string>>): ContrastCheck {
  const [fg, bg] = [colours[pair.fg], colours[pair.bg]];
  const ratio = contrastRatio(fg, bg);
  return { pair, fg, bg, ratio, ok: ratio !== null && ratio >= pair.min };
}

/** With one decimal. Cut, not rounded: 4.46 must not look as if it were enough. */
export const shownRatio = (ratio: number | null) => Math.floor((ratio ?? 1) * 10) / 10;

/** Exchanges text and panel where that mends the pair and spoils no other; null where it doesn't. */
export function contrastSwapFix(
  colors: ThemeColours,
  pair: ContrastPair,
  themeId?: string,
): ThemeColours | null {
  if (!swapKeys.includes(pair.fg) && !swapKeys.includes(pair.bg)) return null;
  const [a, b] = [colors[swapA], colors[swapB]];
  if (!a || !b || !parseCssColour(a) || !parseCssColour(b) || a.toLowerCase() === b.toLowerCase())
    return null;
  const swapped: ThemeColours = { [swapA]: b, [swapB]: a };
  const before = readabilityChecks(colors, themeId);
  const after = readabilityChecks({ ...colors, ...swapped }, themeId);
  const failed = (checks: ContrastCheck[]) => checks.filter((check) => !check.ok).length;
  const mends = after.some((check) => check.pair.id === pair.id && check.ok);
  const spoils = after.some(({ pair, ok }) => !ok && before.some((check) => check.pair === pair && check.ok));
  return mends && !spoils && failed(after) < failed(before) ? swapped : null;
}

/** Rows and tiles of graphics lie on the panel, nearer to its text by up to this share. */
const ROW_SHARE = 0.06;

/** What the colours are on rows. */
export function onRows<Colours extends { readonly panel: string; readonly text: string }>(
  colours: Colours,
): Colours {
  const [panel, text] = [parseCssColour(colours.panel), parseCssColour(colours.text)];
  return panel && text ? { ...colours, panel: colourToHex(mixRgb(panel.rgb, text.rgb, ROW_SHARE)) } : colours;
}

/** The nearest shade of the pair's first colour that can be read on the second. */
export function nudgeFix(colors: ThemeColours, pair: ContrastPair, themeId?: string): ThemeColours | null {
  const all = resolveThemeColours(colors, themeId);
  const shade = contrastColour(all[pair.fg], all[pair.bg], pair.min);
  return shade === null ? null : { [pair.fg]: shade };
}

export function readabilityFix(
  colors: ThemeColours,
  pair: ContrastPair,
  themeId?: string,
): ReadabilityFix | null {
  const swap = contrastSwapFix(colors, pair, themeId);
  if (swap) return { kind: 'swap', set: swap };
  const all = resolveThemeColours(colors, themeId);
  const mends = (set: ThemeColours | null) => set !== null && checkOf(pair, { ...all, ...set }).ok;
  // Another shade of letters that suit the panel would spoil them there.
  const strip =
    pair.bg === 'strip' && [quietStrip(all), all.panel].find((colour) => mends({ strip: colour }));
  if (strip) return { kind: 'nudge', set: { strip } };
  // On a panel of middling brightness a shade may be read on its rows alone.
  const nudge = [nudgeFix(onRows(all), pair, themeId), nudgeFix(all, pair, themeId)].find(mends);
  return nudge ? { kind: 'nudge', set: nudge } : null;
}

/** Distance below which viewers take two colours for one. */
const ALIKE = 0.06;

/** Two colours that look the same although they say different things. */
export function readabilityNotes(
  colors: ThemeColours,
  themeId?: string,
): { id: 'alike'; a: ThemeColourKey; b: ThemeColourKey }[] {
  const all = resolveThemeColours(colors, themeId);
  const pairs = [
    ['accent', 'accent2'],
    ['text', 'textDim'],
  ] as const;
  return pairs
    .filter(([a, b]) => (colourDistance(all[a], all[b]) ?? 1) < ALIKE)
    .map(([a, b]) => ({ id: 'alike', a, b }));
}
