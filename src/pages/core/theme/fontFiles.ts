// The style sheets that declare the built-in fonts. The browser fetches a font's files only where text is set in it.
import type { BuiltInFontId } from '#common/domain/themes/fonts.ts';

/**
 * A function, not a started import, so listing a font here loads nothing until its loaders are
 * called. What an import resolves to is left unknown, because a style sheet works by being added
 * to the page. Paths are written out in full, since bundlers find dynamic imports by their literal
 * text. In the table below, the variable fonts need one sheet for upright letters and one for
 * italics, while the static ones need a sheet for each weight and style; a weight that isn't
 * listed is drawn from the nearest one. A new built-in font id fails type checking until it has an
 * entry.
 */
type Sheet = () => Promise<unknown>;

/** The default font isn't here: every page has it from the start. */
export const fontLoaders: Readonly<Record<Exclude<BuiltInFontId, 'saira'>, readonly Sheet[]>> = {
  'saira-sans': [
    () => import('@fontsource/saira/400.css'),
    () => import('@fontsource/saira/400-italic.css'),
    () => import('@fontsource/saira/500.css'),
    () => import('@fontsource/saira/500-italic.css'),
    () => import('@fontsource/saira/600.css'),
    () => import('@fontsource/saira/600-italic.css'),
    () => import('@fontsource/saira/700.css'),
    () => import('@fontsource/saira/700-italic.css'),
    () => import('@fontsource/saira/800.css'),
    () => import('@fontsource/saira/800-italic.css'),
    () => import('@fontsource/saira/900.css'),
    () => import('@fontsource/saira/900-italic.css'),
  ],
  'saira-condensed': [
    () => import('@fontsource/saira-condensed/400.css'),
    () => import('@fontsource/saira-condensed/500.css'),
    () => import('@fontsource/saira-condensed/600.css'),
    () => import('@fontsource/saira-condensed/700.css'),
    () => import('@fontsource/saira-condensed/800.css'),
  ],
  manrope: [() => import('@fontsource-variable/manrope/wght.css')],
  'libre-franklin': [
    () => import('@fontsource-variable/libre-franklin/wght.css'),
    () => import('@fontsource-variable/libre-franklin/wght-italic.css'),
  ],
  'plus-jakarta': [
    () => import('@fontsource-variable/plus-jakarta-sans/wght.css'),
    () => import('@fontsource-variable/plus-jakarta-sans/wght-italic.css'),
  ],
  inter: [
    () => import('@fontsource-variable/inter/wght.css'),
    () => import('@fontsource-variable/inter/wght-italic.css'),
  ],
  // With its width axis: long names get narrower.
  archivo: [
    () => import('@fontsource-variable/archivo/wdth.css'),
    () => import('@fontsource-variable/archivo/wdth-italic.css'),
  ],
  'archivo-narrow': [
    () => import('@fontsource/archivo-narrow/400.css'),
    () => import('@fontsource/archivo-narrow/500.css'),
    () => import('@fontsource/archivo-narrow/600.css'),
    () => import('@fontsource/archivo-narrow/700.css'),
  ],
  'titillium-web': [() => import('./titilliumWeb.css')],
  sora: [() => import('@fontsource-variable/sora/wght.css')],
  'jetbrains-mono': [
    () => import('@fontsource-variable/jetbrains-mono/wght.css'),
    () => import('@fontsource-variable/jetbrains-mono/wght-italic.css'),
  ],
  'fjalla-one': [() => import('@fontsource/fjalla-one/400.css')],
  'russo-one': [() => import('@fontsource/russo-one/400.css')],
  'barlow-condensed': [() => import('./barlowCondensed/barlowCondensed.css')],
  orbitron: [() => import('@fontsource-variable/orbitron/wght.css')],
  'space-mono': [
    () => import('@fontsource/space-mono/400.css'),
    () => import('@fontsource/space-mono/400-italic.css'),
    () => import('@fontsource/space-mono/700.css'),
    () => import('@fontsource/space-mono/700-italic.css'),
  ],
  anton: [() => import('@fontsource/anton/400.css')],
  b612: [() => import('@fontsource/b612/400.css'), () => import('@fontsource/b612/700.css')],
  'b612-mono': [() => import('@fontsource/b612-mono/400.css'), () => import('@fontsource/b612-mono/700.css')],
  montserrat: [
    () => import('@fontsource-variable/montserrat/wght.css'),
    () => import('@fontsource-variable/montserrat/wght-italic.css'),
  ],
  'roboto-condensed': [
    () => import('@fontsource-variable/roboto-condensed/wght.css'),
    () => import('@fontsource-variable/roboto-condensed/wght-italic.css'),
  ],
  kanit: [
    () => import('@fontsource/kanit/400.css'),
    () => import('@fontsource/kanit/500.css'),
    () => import('@fontsource/kanit/600.css'),
    () => import('@fontsource/kanit/700.css'),
    () => import('@fontsource/kanit/800.css'),
  ],
  'exo-2': [
    () => import('@fontsource-variable/exo-2/wght.css'),
    () => import('@fontsource-variable/exo-2/wght-italic.css'),
  ],
  'space-grotesk': [() => import('@fontsource-variable/space-grotesk/wght.css')],
  chivo: [
    () => import('@fontsource-variable/chivo/wght.css'),
    () => import('@fontsource-variable/chivo/wght-italic.css'),
  ],
  rubik: [
    () => import('@fontsource-variable/rubik/wght.css'),
    () => import('@fontsource-variable/rubik/wght-italic.css'),
  ],
  'bebas-neue': [() => import('@fontsource/bebas-neue/400.css')],
  'racing-sans-one': [() => import('@fontsource/racing-sans-one/400.css')],
  michroma: [() => import('./michroma.css')],
  audiowide: [() => import('@fontsource/audiowide/400.css')],
  poppins: [
    () => import('@fontsource/poppins/400.css'),
    () => import('@fontsource/poppins/500.css'),
    () => import('@fontsource/poppins/600.css'),
    () => import('@fontsource/poppins/700.css'),
    () => import('@fontsource/poppins/800.css'),
  ],
  teko: [() => import('@fontsource-variable/teko/wght.css')],
  'bodoni-moda': [
    () => import('@fontsource-variable/bodoni-moda/wght.css'),
    () => import('@fontsource-variable/bodoni-moda/wght-italic.css'),
  ],
  'hanken-grotesk': [
    () => import('@fontsource-variable/hanken-grotesk/wght.css'),
    () => import('@fontsource-variable/hanken-grotesk/wght-italic.css'),
  ],
};
