// How one part of a built-in graphic is drawn. A look has such styles, and so has an overlay that stands in a graphic.

import type { Patch } from '#common/lib/patched.ts';
import { contrastRatio, minContrastFor, parseCssColour, readableInk } from '../../../core/theme/colour.ts';
import type { Declarations } from '../../../core/theme/cssRules.ts';

/** A property without a value goes back to what the theme says. */
export type PartPatch = Patch<Declarations>;

export interface PartStyle {
  /** What is set, by CSS property. */
  readonly declared: Declarations;
  /** The same of every second row. */
  readonly even: Declarations;
  /** As the picture shows it now; empty where nothing is measured. */
  readonly drawn: Declarations;
  /** Changes with the same mark are one step. */
  readonly set: (patch: PartPatch, mark?: string) => void;
  readonly setEven: (patch: PartPatch, mark?: string) => void;
  /** Shows a change without making it; null ends that. */
  readonly tryOut?: (patch: PartPatch | null, even?: boolean) => void;
}

/** Letters of the parts are large or bold. */
const LEAST_CONTRAST = minContrastFor({ fontSize: 24 });

/**
 * A ground that the theme has painted would lie over the colour. Letters that couldn't be read on it become others, which
 * go with the ground.
 */
export function groundPatch(
  colour: string | undefined,
  { declared, drawn }: Pick<PartStyle, 'declared' | 'drawn'>,
): PartPatch {
  const ground = { 'background-color': colour, 'background-image': colour && 'none' };
  const before = declared['background-color'];
  const hasBrought = before !== undefined && declared.color === readableInk(before);
  if (!colour || parseCssColour(colour)?.a !== 1)
    return { ...ground, ...(hasBrought && { color: undefined }) };
  const contrast = contrastRatio(declared.color ?? drawn.color ?? '', colour) ?? LEAST_CONTRAST;
  return { ...ground, ...((hasBrought || contrast < LEAST_CONTRAST) && { color: readableInk(colour) }) };
}

/** A border of a width needs a line to be seen. */
export function borderPatch(width: string | undefined): PartPatch {
  return { 'border-width': width, 'border-style': width && 'solid' };
}

/** Everything that is set goes back to what the theme says. */
export function clearedPatch(style: Declarations): PartPatch {
  return Object.fromEntries(Object.keys(style).map((css) => [css, undefined]));
}
