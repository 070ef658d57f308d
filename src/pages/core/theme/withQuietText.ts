import { colourToHex, contrastRatio, parseCssColour, type Rgb, TEXT_CONTRAST } from './colour.ts';
import type { Declarations } from './cssRules.ts';

/** How much of the letters' colour second texts have. */
const QUIET = [0.7, 0.8, 0.9] as const;
const UNKNOWN_GROUND = 0.8;

/** Second texts of a part go with the colour of its letters: chosen for another ground they couldn't be read on its own. */
export function withQuietText(style: Declarations): Declarations {
  const { color, 'background-color': ground } = style;
  return color ? { ...style, '--soft': quietColour(color, ground) } : style;
}

function quietColour(colour: string, ground = ''): string {
  const ink = parseCssColour(colour);
  const below = parseCssColour(ground);
  if (ink?.a !== 1) return colour;
  if (below?.a !== 1) return `rgb(${ink.rgb.join(' ')} / ${UNKNOWN_GROUND})`;
  const shades = QUIET.map((part) =>
    colourToHex(
      ink.rgb.map((channel, at) => channel * part + (below.rgb[at] ?? 0) * (1 - part)) as unknown as Rgb,
    ),
  );
  return shades.find((shade) => (contrastRatio(shade, ground) ?? 0) >= TEXT_CONTRAST) ?? colour;
}
