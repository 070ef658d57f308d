// Which looks are tried: each theme in every palette and font, each overlay in every theme, palette and font, but not all of
// them with all others.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { colourPresets } from '../../src/pages/editor/brand/colourPresets.ts';
import { palettesFromColours } from '../../src/pages/editor/brand/kit/palettes/logoColours.ts';
import { withQuietColours } from '../../src/pages/editor/brand/kit/palettes/withQuietColours.ts';
import type { Combination } from '../../src/pages/editor/checks/combinations/CombinationsPage.tsx';

const ready = (id: string) => colourPresets.find((preset) => preset.id === id)?.colors ?? {};

/** What operators choose. The last can just be read on its plates. */
const palettes = {
  own: {},
  light: ready('chalk'),
  dark: ready('ember'),
  loud: ready('signal'),
  logo: withQuietColours(palettesFromColours([[20, 92, 48]])[0] ?? never()),
  close: withQuietColours({ panel: '#16294d', accent: '#5f86c4', accent2: '#8a7fc0', text: '#ffffff' }),
};
type Palette = keyof typeof palettes;
export const paletteNames = Object.keys(palettes) as readonly Palette[];
/** The theme's own, the widest and the narrowest. */
const fonts = ['', 'michroma', 'bebas-neue'] as const;

export const lookOf = (themeId: ThemeId, palette: Palette, fontId: string): ThemeState => ({
  ...defaultThemeState,
  themeId,
  colors: palettes[palette],
  ...(fontId && { fontId, fontOverride: true }),
});

/** `turn`: the theme's place among all. `only`: one font for all of them. */
export function looksOf(
  themeId: ThemeId,
  turn: number,
  overlays: readonly OverlayKey[],
  only?: string,
): readonly (Combination & { readonly name: string })[] {
  const looks = Map.groupBy(overlays.keys(), (index) => {
    const palette = paletteNames[(index + turn) % paletteNames.length] ?? 'own';
    const font = only ?? fonts[(index + Math.floor(turn / paletteNames.length)) % fonts.length];
    return `${palette} ${font}`;
  });
  return [...looks].map(([name, indexes]) => {
    const [palette, fontId] = name.split(' ') as [Palette, string];
    return {
      name: name.trim(),
      overlays: indexes.flatMap((index) => overlays[index] ?? []),
      theme: lookOf(themeId, palette, fontId),
    };
  });
}

function never(): never {
  throw new Error('The logo gives no palette');
}
