// Looks of a shape that one press gives.
import equal from 'fast-deep-equal';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';
import { clipPoints, clipShapes } from '../style/clipShapes.ts';

/**
 * A key in the patch that holds undefined matters as much as one with a value: it clears that
 * field when applied, and hasPreset demands that the style has nothing there.
 */
export interface StylePreset {
  readonly id: string;
  readonly patch: Patch<StyleSpec>;
}

export interface PresetGroup {
  readonly id: string;
  /** All types of elements, if none are named. */
  readonly types?: readonly GraphicElement['type'][];
  /**
   * The presets of a group patch the same fields, so choosing one replaces what another of the
   * group has set.
   */
  readonly presets: readonly StylePreset[];
}

/**
 * An id that clipShapes doesn't list leaves shape undefined, and the patch then clears clipPath. A
 * listed shape gets its points worked out from its usual setting.
 */
const cut = (id: string): StylePreset => {
  const shape = clipShapes.find((one) => one.id === id);
  return { id, patch: { clipPath: shape && { points: clipPoints(shape, shape.usual) } } };
};
/**
 * Clearing radiusCorners lets the one radius hold for all corners. It also counts in the
 * comparison: a style with radius 8 and corners of its own doesn't have the soft preset.
 */
const corners = (id: string, radius: number | undefined): StylePreset => ({
  id,
  patch: { radius, radiusCorners: undefined },
});
/**
 * Sides of their own are cleared with every width, but borderGradient is in the patch only when
 * the border is removed. So going from 1 to 4 keeps a gradient, and hasPreset doesn't look at the
 * gradient for these two widths.
 */
const border = (id: string, borderWidth: number | undefined): StylePreset => ({
  id,
  patch: {
    borderWidth,
    borderSides: undefined,
    ...(borderWidth === undefined && { borderGradient: undefined }),
  },
});
/**
 * Declared as const so that the entries keep their literal types and fit the types of a group.
 */
const boxes = ['panel', 'stack', 'image', 'text', 'dataText'] as const;

export const presetGroups: readonly PresetGroup[] = [
  {
    id: 'corners',
    types: boxes,
    presets: [corners('square', undefined), corners('soft', 8), corners('round', 20), corners('pill', 999)],
  },
  {
    id: 'cut',
    types: boxes,
    presets: [cut('none'), cut('slantRight'), cut('cutCorner'), cut('arrowRight')],
  },
  {
    id: 'border',
    types: boxes,
    presets: [border('none', undefined), border('thin', 1), border('strong', 4)],
  },
];

/** The style has it already. */
export const hasPreset = (style: StyleSpec, { patch }: StylePreset): boolean =>
  Object.entries(patch).every(([field, value]) => equal(style[field as keyof StyleSpec], value));
