// A colour of letters or of a border, or several that run into each other.
import { type ColourKind, colourOf } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec, GradientFill, StyleSpec } from '#common/document/format/style.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { parseCssColour } from '../../core/theme/colour.ts';
import { colourPatch } from './colourValue.ts';

/** From one colour of the theme into another. */
export const usualGradient: GradientFill = {
  kind: 'linear',
  angle: 90,
  stops: [
    { at: 0, color: { token: 'accent' } },
    { at: 1, color: { token: 'accent2' } },
  ],
};

/** What a paint shows as a gradient; null for every other one. */
export function gradientOrNone(paint: FillSpec | undefined): GradientFill | null {
  if (paint?.kind !== 'linear' && paint?.kind !== 'radial') return null;
  return Array.isArray(paint.stops) && paint.stops.length >= 2 ? paint : null;
}

/** Of its colours the one that shows most: others may only shine over it, or fade away. */
export function fullestColour({ stops }: Pick<GradientFill, 'stops'>): ColourValue | undefined {
  const [fullest] = stops.map(({ color }) => color).toSorted((a, b) => opacityOf(b) - opacityOf(a));
  return fullest;
}

function opacityOf(colour: ColourValue): number {
  const { alpha = 1 } = colour;
  if (!('raw' in colour)) return alpha;
  return colour.raw === 'transparent' ? 0 : alpha * (parseCssColour(colour.raw)?.a ?? 1);
}

/** It begins with the colour, and ends with one of the theme that differs from it. */
export function gradientFrom(colour: ColourValue | undefined): GradientFill {
  const first = colour ?? { token: 'accent' };
  const isSecond = 'token' in first && first.token === 'accent2';
  return {
    ...usualGradient,
    stops: [
      { at: 0, color: first },
      { at: 1, color: { token: isSecond ? 'accent' : 'accent2' } },
    ],
  };
}

const gradientFields = { text: 'textGradient', border: 'borderGradient' } as const;

export const gradientOf = (style: StyleSpec, kind: ColourKind): GradientFill | null =>
  gradientOrNone(style[gradientFields[kind]]);

/** The plain colour is the one that shows most of it: it counts where gradients can't be drawn. Null goes back to it. */
export function gradientPatch(
  style: StyleSpec,
  kind: ColourKind,
  gradient: GradientFill | null,
): Patch<StyleSpec> {
  if (!gradient) return { [gradientFields[kind]]: undefined };
  return {
    ...colourPatch(kind, fullestColour(gradient)),
    [gradientFields[kind]]: gradient,
    // Without a border nothing of it would be seen.
    ...(kind === 'border' && !hasBorder(style) && { borderWidth: 2 }),
  };
}

/** Only a border with a width and a colour is drawn: whichever is set first brings the other. */
export function withWholeBorder(style: StyleSpec, patch: Patch<StyleSpec>): Patch<StyleSpec> {
  const next = patched(style, patch);
  const isColoured = colourOf(next, 'border') !== undefined || gradientOf(next, 'border') !== null;
  if (!hasBorder(next)) return patch.borderColorStyle ? { ...patch, borderWidth: 2 } : patch;
  const isWidth = patch.borderWidth !== undefined || patch.borderSides !== undefined;
  return isWidth && !isColoured ? { ...patch, borderColor: 'line' } : patch;
}

const hasBorder = ({ borderWidth = 0, borderSides = {} }: StyleSpec) =>
  borderWidth > 0 || Object.values(borderSides).some((width) => width > 0);
