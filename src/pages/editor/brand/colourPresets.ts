import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { colourToHex, parseCssColour } from '../../core/theme/colour.ts';

export interface ColourPreset {
  readonly id: string;
  readonly labelKey: string;
  readonly colors: Readonly<Partial<Record<ThemeColourKey, string>>>;
}

/** Four colours that suit each other; the quiet ones lie between text and panel. */
function preset(id: string, panel: string, accent: string, accent2: string, text: string): ColourPreset {
  const between = (share: number) => mix(panel, text, share);
  return {
    id,
    labelKey: `control.te.preset.${id}`,
    colors: { panel, accent, accent2, text, textDim: between(0.66), strip: between(0.05), line: text },
  };
}

// biome-ignore format: one preset a line
export const colourPresets: readonly ColourPreset[] = [
  preset('harbour', '#0c1016', '#2cc5d2', '#2e63e6', '#f2f5f8'),
  preset('ember', '#14100e', '#ff6a2b', '#ffd23f', '#fff4e8'),
  preset('signal', '#101012', '#ffe600', '#e5322d', '#ffffff'),
  preset('pine', '#0d1512', '#37c978', '#d8e05a', '#eef6f1'),
  preset('dusk', '#12101c', '#a78bfa', '#38bdf8', '#f3f0ff'),
  preset('chalk', '#f4f5f7', '#0b57d0', '#d93025', '#10151c'),
];

function mix(from: string, to: string, share: number): string {
  const [a, b] = [from, to].map((colour) => parseCssColour(colour)?.rgb ?? [0, 0, 0]);
  const channel = (at: 0 | 1 | 2) => (a?.[at] ?? 0) * (1 - share) + (b?.[at] ?? 0) * share;
  return colourToHex([channel(0), channel(1), channel(2)]);
}
