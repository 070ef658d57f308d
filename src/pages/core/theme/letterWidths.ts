// How wide a letter of a long name is in each font, in parts of the type size: so that long names get smaller in time and
// are never cut. Fonts with a width axis are measured at their narrowest.
import type { BuiltInFontId } from '#common/domain/themes/fonts.ts';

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
