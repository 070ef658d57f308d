// How wide a letter of a long name is in each font, in parts of the type size: so that long names get smaller in time and
// are never cut. Fonts with a width axis are measured at their narrowest.
import { type BuiltInFontId, fontStack, isCustomFontId, isMonospaced } from '#common/domain/themes/fonts.ts';
import { listeners } from '#common/lib/listeners.ts';

// biome-ignore format: fonts of like width share a line
const widths: Readonly<Record<BuiltInFontId, number>> = {
  saira: 0.305, archivo: 0.38, 'bebas-neue': 0.385, 'saira-condensed': 0.41, 'barlow-condensed': 0.41, teko: 0.442,
  'fjalla-one': 0.445, 'archivo-narrow': 0.446, anton: 0.455, 'roboto-condensed': 0.458, 'titillium-web': 0.5,
  'hanken-grotesk': 0.525, 'racing-sans-one': 0.54, 'saira-sans': 0.54, kanit: 0.541, b612: 0.545, 'exo-2': 0.547,
  'space-grotesk': 0.558, 'libre-franklin': 0.56, 'bodoni-moda': 0.562, manrope: 0.563, chivo: 0.563,
  'plus-jakarta': 0.57, inter: 0.57, rubik: 0.58, 'russo-one': 0.581, 'jetbrains-mono': 0.6, poppins: 0.601, sora: 0.602,
  montserrat: 0.607, 'space-mono': 0.612, orbitron: 0.645, audiowide: 0.646, 'b612-mono': 0.65, michroma: 0.738,
};

/** Its letters can get narrower than usual ones: the others only get smaller. */
export const hasWidthAxis = (fontId: string): boolean => fontId === 'saira' || fontId === 'archivo';

/** Until it has been measured an uploaded font counts as a wide one. */
const UNKNOWN_LETTER = 0.6;

export function letterWidth(fontId: string): number {
  return Object.hasOwn(widths, fontId)
    ? widths[fontId as BuiltInFontId]
    : (uploaded.get(fontId)?.letter ?? UNKNOWN_LETTER);
}

/** How much wider names get in capitals. Those of condensed fonts are hardly wider than small letters. */
// biome-ignore format: one table
const capitalWidths: Readonly<Partial<Record<string, number>>> = {
  'bebas-neue': 1, 'jetbrains-mono': 1, 'space-mono': 1, 'b612-mono': 1, anton: 1.02, saira: 1.07, 'fjalla-one': 1.08,
  'space-grotesk': 1.1, poppins: 1.1, 'racing-sans-one': 1.11, 'barlow-condensed': 1.11, teko: 1.11, kanit: 1.14,
  'saira-condensed': 1.14, 'exo-2': 1.15, manrope: 1.15, chivo: 1.15, rubik: 1.15, 'russo-one': 1.16,
  'archivo-narrow': 1.24, 'libre-franklin': 1.25, archivo: 1.26, 'bodoni-moda': 1.26, michroma: 1.33,
};
const USUAL_CAPITALS = 1.2;

/** Of the fonts that a theme's names are written in. */
export const capitalsWidth = (...fontIds: readonly string[]): number =>
  Math.max(...fontIds.map((id) => capitalWidths[id] ?? uploaded.get(id)?.capital ?? USUAL_CAPITALS));

/** The same of one font for CSS, where an uploaded one that arrives later counts at once. */
export function capitalOf(fontId: string): string {
  const capital = String(capitalsWidth(fontId));
  return isCustomFontId(fontId) ? `var(${variable('capital', fontId)}, ${capital})` : capital;
}

/** How wide the letters of a font are. */
export interface Letters {
  /** A usual one, in parts of the type size. */
  readonly letter: number;
  /** A usual capital, in usual letters. */
  readonly capital: number;
  /** One of another script, in parts of the type size. */
  readonly other: number;
  /** All are alike. */
  readonly isMono: boolean;
}

/** Few fonts have letters of other scripts. Those that stand in are as wide beside all, and don't get narrower. */
const OTHER_LETTER = 0.5;
const withCyrillic: ReadonlySet<string> = new Set<BuiltInFontId>([
  ...(['manrope', 'libre-franklin', 'inter', 'jetbrains-mono'] as const),
  ...(['russo-one', 'montserrat', 'exo-2', 'rubik'] as const),
]);

export const lettersOf = (fontId: string): Letters => ({
  other: withCyrillic.has(fontId) ? letterWidth(fontId) * 1.07 : OTHER_LETTER,
  letter: letterWidth(fontId),
  capital: capitalsWidth(fontId),
  isMono: isMonospaced(fontId) || uploaded.get(fontId)?.isMono === true,
});

/** The same for CSS, where an uploaded font that arrives later counts at once. */
export function letterOf(fontId: string): string {
  const letter = String(letterWidth(fontId));
  return isCustomFontId(fontId) ? `var(${variable('letter', fontId)}, ${letter})` : letter;
}

/** How wide a lap time is in each font with its widest figures, bold and as narrow as it gets, in parts of the type size. */
// biome-ignore format: fonts of like width share a line
const lapTimeWidths: Readonly<Record<BuiltInFontId, number>> = {
  'bebas-neue': 2.78, saira: 2.95, archivo: 2.97, 'saira-condensed': 3.23, 'archivo-narrow': 3.24, anton: 3.27,
  teko: 3.36, 'barlow-condensed': 3.49, 'fjalla-one': 3.54, 'roboto-condensed': 3.6, 'hanken-grotesk': 3.84,
  'titillium-web': 3.87, kanit: 4.09, 'exo-2': 4.22, 'russo-one': 4.24, chivo: 4.25, 'racing-sans-one': 4.28,
  'saira-sans': 4.32, 'space-grotesk': 4.32, poppins: 4.33, 'plus-jakarta': 4.36, 'bodoni-moda': 4.36, manrope: 4.37,
  inter: 4.42, b612: 4.5, 'libre-franklin': 4.55, rubik: 4.55, sora: 4.6, montserrat: 4.72, 'jetbrains-mono': 4.8,
  'space-mono': 4.9, orbitron: 5.03, 'b612-mono': 5.2, audiowide: 5.41, michroma: 6.39,
};
/** A column of the timing tower takes so much. */
const COLUMN = 3.1;
/** The same beside the sign of the fastest lap. */
const COLUMN_BESIDE_SIGN = 2.95;

/**
 * Smaller figures can't be read across a room: columns keep the theme's own. A font that was chosen for numbers may go
 * further than one for all texts.
 */
const leastSize = { texts: 0.85, numbers: 0.65 } as const;
type Use = keyof typeof leastSize;

/** How much smaller figures are in this font, so that none lies over its neighbour; null where it is too wide for them. */
export function figureSize(fontId: string, use: Use): number | null {
  const size = Object.hasOwn(lapTimeWidths, fontId)
    ? sizeFor(lapTimeWidths[fontId as BuiltInFontId], COLUMN)
    : (uploaded.get(fontId)?.size ?? 1);
  return size < leastSize[use] ? null : size;
}

/** How figures are set in this font, for CSS; null: as the theme has them. */
export function figuresIn(fontId: string, use: Use) {
  if (isCustomFontId(fontId)) {
    // Until it has been measured, and where it is too wide, the theme's own show.
    const measured = (what: string, own: string) => `var(${variable(`${use}-${what}`, fontId)}, ${own})`;
    return {
      font: measured('font', 'var(--own-figures)'),
      size: measured('size', '1'),
      letter: measured('letter', 'var(--own-letter)'),
    };
  }
  const size = figureSize(fontId, use);
  if (size === null) return null;
  return { font: fontStack(fontId), size: String(size), letter: String(letterWidth(fontId)) };
}

const uploaded = new Map<string, Omit<Letters, 'other'> & { readonly size: number }>();
const measured = listeners<void>();
/** For views that ask for `figureSize`: an uploaded font may arrive late. */
export const onFontMeasured = measured.subscribe;
/** As long as names get, with letters of all widths. */
const NAME = 'Christopher Hernández-Montgomery';

/** Measures an uploaded font that has arrived. All that is set in it follows at once. */
export function measureFigures(fontId: string): void {
  const { documentElement: root } = document;
  const text = document.createElement('span');
  text.style.cssText = `position:fixed;visibility:hidden;white-space:pre;font:700 100px ${fontStack(fontId)};font-stretch:62.5%;font-variant-numeric:tabular-nums lining-nums`;
  root.append(text);
  const widthOf = (words: string) => {
    text.textContent = words;
    return text.getBoundingClientRect().width / 100;
  };
  const lapTimes = [...'0123456789'].map((figure) => widthOf('1:00.000'.replaceAll('0', figure)));
  const size = sizeFor(Math.max(...lapTimes), COLUMN_BESIDE_SIGN);
  const letter = widthOf(NAME) / NAME.length;
  const capital = widthOf(NAME.toUpperCase()) / NAME.length / letter;
  const isMono = widthOf('iiii') === widthOf('mmmm');
  text.remove();
  uploaded.set(fontId, { letter, capital, isMono, size });
  root.style.setProperty(variable('letter', fontId), String(letter));
  root.style.setProperty(variable('capital', fontId), String(capital));
  for (const [use, least] of Object.entries(leastSize)) {
    if (size < least) continue;
    for (const [what, value] of Object.entries({ font: fontStack(fontId), size, letter })) {
      root.style.setProperty(variable(`${use}-${what}`, fontId), String(value));
    }
  }
  measured.emit();
}

const variable = (what: string, fontId: string) => `--${what}-of-${fontId}`;

function sizeFor(lapTimeWidth: number, column: number): number {
  return Math.min(1, Math.floor((column / lapTimeWidth) * 100) / 100);
}
