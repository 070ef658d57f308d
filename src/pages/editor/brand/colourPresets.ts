/*
 * Builds the ready-made palettes from four colours each, which withQuietColours turns into the
 * colours a preset carries.
 */
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { withQuietColours } from './kit/palettes/withQuietColours.ts';

export interface ColourPreset {
  readonly id: string;
  readonly labelKey: string;
  readonly colors: Readonly<Partial<Record<ThemeColourKey, string>>>;
}

/**
 * The id also makes the key of the label: 'harbour' is looked up as 'control.te.preset.harbour',
 * so a new preset needs a text under that key.
 */
function preset(id: string, panel: string, accent: string, accent2: string, text: string): ColourPreset {
  return {
    id,
    labelKey: `control.te.preset.${id}`,
    colors: withQuietColours({ panel, accent, accent2, text }),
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
