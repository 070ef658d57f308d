import { fillOf } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec, ImageFill, StyleSpec } from '#common/document/format/style.ts';
import { themeColourOf } from '#common/domain/themes/colours.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { parseCssColour } from '../../../core/theme/colour.ts';

type Colours = ThemeState['colors'];

/** Of the thinnest place, 0 to 1. `colours` are those of the look that aren't its theme's: themes have solid ones. */
export function fillAlpha(fill: Exclude<FillSpec, ImageFill>, colours?: Colours): number {
  const used = fill.kind === 'solid' ? [fill.color] : fill.stops.map(({ color }) => color);
  return Math.min(...used.map((colour) => colourAlpha(colour, colours)));
}

function colourAlpha(value: ColourValue, colours: Colours = {}): number {
  const own = 'raw' in value ? value.raw : 'token' in value && colours[themeColourOf(value.token)];
  const alphas = [own, value.mix?.with].map((css) => (css ? (parseCssColour(css)?.a ?? 0) : 1));
  return Math.min(...alphas) * (value.alpha ?? 1);
}

/** What shines through is so faint that nobody can tell whether it is blurred. */
const COVERS = 0.98;

/** Whether a blur of what lies behind can be seen. It costs the machine of the broadcast more than all the rest of a graphic. */
export function showsBackdrop(style: StyleSpec, colours?: Colours): boolean {
  const { backdropBlur, opacity = 1, blendMode = 'normal', filters, borderGradient } = style;
  if (!backdropBlur) return false;
  const fill = fillOf(style);
  if (!fill || fill.kind === 'image' || opacity < 1 || blendMode !== 'normal') return true;
  return filters !== undefined || borderGradient !== undefined || fillAlpha(fill, colours) < COVERS;
}
