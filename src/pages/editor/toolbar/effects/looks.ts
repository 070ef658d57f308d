// Effects that one press gives: what each writes into the style.
import equal from 'fast-deep-equal';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';

/** What the effect is for. */
export type LookTarget = 'text' | 'shape' | 'picture';

export interface EffectLook {
  readonly id: string;
  readonly labelKey: string;
  /**
   * Gets the present style so that a look can keep what else a field holds, as the picture shadow
   * does with the other filters. A field given as undefined stands for the effect being absent.
   */
  readonly patch: (style: StyleSpec) => Patch<StyleSpec>;
}

interface LookGroup {
  readonly id: string;
  readonly titleKey: string;
  readonly looks: readonly EffectLook[];
}

/**
 * Full alpha is left out, not written: `black(1)` is just the raw colour, `black(0.55)` also has
 * `alpha: 0.55`. `hasLook` compares deeply, so a stored `alpha: 1` would not be equal to it.
 */
const black = (alpha: number): ColourValue => ({ raw: '#000000', ...(alpha < 1 && { alpha }) });
const accent: ColourValue = { token: 'accent' };

/** How far it lies from what throws it, how soft it is, and how dark; px. */
const shadows = {
  none: null,
  soft: { x: 0, y: 3, blur: 10, color: black(0.55) },
  hard: { x: 3, y: 3, blur: 0, color: black(0.85) },
  long: { x: 0, y: 14, blur: 28, color: black(0.6) },
} as const;
type Shadow = (typeof shadows)[keyof typeof shadows];

/**
 * The ids, labels and measures are the same for each target; only `patchOf` differs, because
 * letters keep one shadow, boxes a list with `spread`, and pictures a filter.
 */
const shadowsAs = (patchOf: (shadow: Shadow, style: StyleSpec) => Patch<StyleSpec>): LookGroup => ({
  id: 'shadow',
  titleKey: 'control.studio.effects.shadow',
  looks: Object.entries(shadows).map(([id, shadow]) => ({
    id,
    labelKey: `control.studio.effects.shadow.${id}`,
    patch: (style) => patchOf(shadow, style),
  })),
});

const outline: LookGroup = {
  id: 'outline',
  titleKey: 'control.studio.effects.outline',
  looks: Object.entries({ none: 0, thin: 2, thick: 6 }).map(([id, width]) => ({
    id,
    labelKey: `control.studio.effects.outline.${id}`,
    // "None" has width 0 and so writes undefined instead of a stroke without width.
    patch: () => ({ textStroke: width > 0 ? { width, color: black(1) } : undefined }),
  })),
};

const glows = {
  none: undefined,
  brand: { color: { ...accent, alpha: 0.7 }, blur: 16 },
  neon: { color: accent, blur: 32 },
} as const satisfies Readonly<Record<string, StyleSpec['glow']>>;
const glow: LookGroup = {
  id: 'glow',
  titleKey: 'control.studio.effects.glow',
  looks: Object.entries(glows).map(([id, look]) => ({
    id,
    labelKey: `control.studio.effects.glow.${id}`,
    // `glowGradient` is cleared with each choice, "none" included. A style that still has a
    // gradient glow therefore matches no look of this group.
    patch: () => ({ glow: look, glowGradient: undefined }),
  })),
};

export const lookGroups: Readonly<Record<LookTarget, readonly LookGroup[]>> = {
  text: [shadowsAs((shadow) => ({ textShadow: shadow ?? undefined })), outline, glow],
  shape: [shadowsAs((shadow) => ({ boxShadow: shadow ? [{ ...shadow, spread: 0 }] : undefined })), glow],
  // A box around a cut-out picture would throw the shadow of a box.
  picture: [shadowsAs((shadow, { filters }) => ({ filters: withDropShadow(filters, shadow) })), glow],
};

function withDropShadow(filters: StyleSpec['filters'], shadow: Shadow): StyleSpec['filters'] {
  const { dropShadow: _, ...others } = filters ?? {};
  // The old drop shadow was taken out above, so the new one replaces it while the other filters
  // stay.
  if (shadow) return { ...others, dropShadow: shadow };
  // With `{ blur: 2, dropShadow }` and no shadow, `{ blur: 2 }` is left. If the shadow was the
  // only filter, the whole field goes, not leaving an empty object.
  return Object.keys(others).length > 0 ? others : undefined;
}

/** The style has it already. */
export const hasLook = (style: StyleSpec, { patch }: EffectLook): boolean =>
  Object.entries(patch(style)).every(([field, value]) => equal(style[field as keyof StyleSpec], value));
