// The colours of a style, as one value each: a colour of the theme, one of its own, or one that comes with the data.
import equal from 'fast-deep-equal';
import { asOnlyPaint, type ColourKind, colourFields } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec, StyleSpec } from '#common/document/format/style.ts';
import type { Patch } from '#common/lib/patched.ts';
import { colourToHex, parseCssColour } from '../../core/theme/colour.ts';
import { isSameColour } from '../../core/ui/canonicalColour.ts';
import { roundTo } from '../../core/ui/roundTo.ts';

/**
 * How much of it shows stays, unless a code says that itself. What was mixed in belonged to the colour before: a code
 * that was typed would look like another one. Only colours of the race keep it, as they all need the same tint.
 */
export function applyColourChoice(now: ColourValue | undefined, choice: ColourValue): ColourValue {
  const live = now && 'bind' in now && 'bind' in choice ? now : undefined;
  return {
    ...(now?.alpha !== undefined && { alpha: now.alpha }),
    ...(withPlainCode(choice) ?? choice),
    ...(live?.ink && { ink: true as const }),
    ...(live?.mix && { mix: live.mix }),
  };
}

/** What shows through the code of a colour counts as its opacity, so that there is one place to change it. */
export function withPlainCode(value: ColourValue | undefined): ColourValue | undefined {
  const parsed = value && 'raw' in value && !value.mix ? parseCssColour(value.raw) : null;
  if (!parsed || parsed.a <= 0 || parsed.a >= 1) return value;
  return { raw: colourToHex(parsed.rgb), alpha: roundTo(parsed.a * (value?.alpha ?? 1), 3) };
}

/** Whether it is the same colour, however much of it shows. */
export function sameColour(a: ColourValue | undefined, b: ColourValue): boolean {
  if (!a) return false;
  if ('token' in a) return 'token' in b && a.token === b.token;
  if ('raw' in a) return 'raw' in b && isSameColour(a.raw, b.raw);
  return 'bind' in b && equal(a.bind, b.bind);
}

/** Opaque is stored as nothing. */
export function withAlpha({ alpha: _, ...colour }: ColourValue, alpha: number): ColourValue {
  return alpha >= 1 ? colour : { ...colour, alpha: Math.max(0, alpha) };
}

export const mixModes = ['off', 'darken', 'lighten', 'custom'] as const;
export type MixMode = (typeof mixModes)[number];
const mixedWith = { darken: '#000000', lighten: '#ffffff', custom: '#808080' } as const;
/** Of the colour itself; the rest is the other one. */
const USUAL_SHARE = 0.8;

export function mixModeOf({ mix }: ColourValue): MixMode {
  if (!mix) return 'off';
  if (isSameColour(mix.with, mixedWith.darken)) return 'darken';
  return isSameColour(mix.with, mixedWith.lighten) ? 'lighten' : 'custom';
}

export function withMixMode({ mix, ...colour }: ColourValue, mode: MixMode): ColourValue {
  if (mode === 'off') return colour;
  return { ...colour, mix: { with: mixedWith[mode], amount: mix?.amount ?? USUAL_SHARE } };
}

/** In place of all that hid it or spoke against it; none leaves what the colours of a gradient or a picture lay over. */
export function colourPatch(kind: ColourKind, colour: ColourValue | undefined): Patch<StyleSpec> {
  const [value, raw, token] = colourFields[kind];
  return asOnlyPaint({ [value]: colour, [raw]: undefined, [token]: undefined });
}

/** With another ground it is that material no longer. */
export function fillPatch(fill: FillSpec | undefined): Patch<StyleSpec> {
  return { fill, background: undefined, backgroundRaw: undefined, materialId: undefined };
}
