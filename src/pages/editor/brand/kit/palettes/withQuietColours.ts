import { themeColourTokens } from '#common/domain/themes/colours.ts';
import {
  colourToHex,
  contrastColour,
  contrastRatio,
  parseCssColour,
  type Rgb,
} from '../../../../core/theme/colour.ts';
import { mixRgb } from '../../../../core/theme/mixRgb.ts';
import { quietStrip } from '../../../../core/theme/quietStrip.ts';

/** Four colours that suit each other. */
export interface Palette {
  readonly accent: string;
  readonly accent2: string;
  readonly panel: string;
  readonly text: string;
}

const usualLive = themeColourTokens.find(({ key }) => key === 'live')?.swatch ?? '';

/** All colours of a theme: the quiet ones lie between text and panel, and "live" stays green on any panel. */
export function withQuietColours(palette: Palette) {
  const { panel, text } = palette;
  const between = (share: number) => colourToHex(mixRgb(rgbOf(panel), rgbOf(text), share));
  const isSeen = (contrastRatio(usualLive, panel) ?? 1) >= 3;
  const live = isSeen ? usualLive : (contrastColour(usualLive, panel, 3) ?? usualLive);
  return { ...palette, textDim: between(0.66), strip: quietStrip(palette), line: text, live };
}

export function rgbOf(colour: string): Rgb {
  return parseCssColour(colour)?.rgb ?? [0, 0, 0];
}
