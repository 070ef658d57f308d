// How wide a letter of a long name is in each font, in parts of the type size: so that long names get smaller in time and
// are never cut. Fonts with a width axis are measured at their narrowest.
import { type BuiltInFontId, fontStack, isCustomFontId } from '#common/domain/themes/fonts.ts';

// biome-ignore format: fonts of one width share a line
const widths: Readonly<Record<BuiltInFontId, number>> = {
  saira: 0.31,
  archivo: 0.38, 'bebas-neue': 0.39,
  'saira-condensed': 0.41, 'barlow-condensed': 0.41, teko: 0.41,
  'archivo-narrow': 0.44, 'fjalla-one': 0.44, 'roboto-condensed': 0.46, anton: 0.47, 'titillium-web': 0.49,
  'hanken-grotesk': 0.52, kanit: 0.53,
  'saira-sans': 0.54, manrope: 0.54, 'libre-franklin': 0.54, b612: 0.54, 'exo-2': 0.54, 'racing-sans-one': 0.54,
  'space-grotesk': 0.55, 'plus-jakarta': 0.56, chivo: 0.56, 'bodoni-moda': 0.56, inter: 0.57, rubik: 0.57,
  'russo-one': 0.58, sora: 0.59, poppins: 0.59, montserrat: 0.6,
  'jetbrains-mono': 0.61, 'space-mono': 0.62, audiowide: 0.64, orbitron: 0.66, 'b612-mono': 0.66, michroma: 0.74,
};

/** An uploaded font counts as a wide one. */
export function letterWidth(fontId: string): number {
  return Object.hasOwn(widths, fontId) ? widths[fontId as BuiltInFontId] : 0.6;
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
const WIDE = 4.8;

/**
 * How much smaller figures in columns have to be, so that none lies over its neighbour; for CSS. An uploaded font counts
 * as a wide one until it has been measured.
 */
export function figureSize(fontId: string): string {
  if (isCustomFontId(fontId)) return `var(${measuredSize(fontId)}, ${sizeFor(WIDE, COLUMN_BESIDE_SIGN)})`;
  const width = Object.hasOwn(lapTimeWidths, fontId) ? lapTimeWidths[fontId as BuiltInFontId] : WIDE;
  return sizeFor(width, COLUMN);
}

/** Smaller figures can't be read across a room. */
const LEAST_SIZE = 0.85;

interface Figures {
  /** For `font-family`. */
  font: string;
  size: string;
  letter: number;
}

/** How columns are set in the font of all texts; null where it is too wide for them. */
export function figuresIfNarrow(fontId: string): Figures | null {
  const letter = letterWidth(fontId);
  // Until it has been measured, and where it is too wide, both say nothing.
  if (isCustomFontId(fontId)) {
    return { font: `var(${narrowFont(fontId)})`, size: `var(${narrowSize(fontId)}, 1)`, letter };
  }
  const size = figureSize(fontId);
  return Number(size) < LEAST_SIZE ? null : { font: fontStack(fontId), size, letter };
}

/** Measures an uploaded font that has arrived. All columns that are set in it follow at once. */
export function measureFigures(fontId: string): void {
  const { documentElement: root } = document;
  const text = document.createElement('span');
  text.style.cssText = `position:fixed;visibility:hidden;white-space:pre;font:700 100px ${fontStack(fontId)};font-stretch:62.5%;font-variant-numeric:tabular-nums lining-nums`;
  root.append(text);
  const widths = [...'0123456789'].map((figure) => {
    text.textContent = '1:00.000'.replaceAll('0', figure);
    return text.getBoundingClientRect().width / 100;
  });
  text.remove();
  const size = sizeFor(Math.max(...widths), COLUMN_BESIDE_SIGN);
  root.style.setProperty(measuredSize(fontId), size);
  if (Number(size) < LEAST_SIZE) return;
  root.style.setProperty(narrowSize(fontId), size);
  root.style.setProperty(narrowFont(fontId), fontStack(fontId));
}

const measuredSize = (fontId: string) => `--figures-of-${fontId}`;
const narrowSize = (fontId: string) => `--narrow-figures-of-${fontId}`;
const narrowFont = (fontId: string) => `--narrow-font-of-${fontId}`;

function sizeFor(lapTimeWidth: number, column: number): string {
  return String(Math.min(1, Math.floor((column / lapTimeWidth) * 100) / 100));
}
