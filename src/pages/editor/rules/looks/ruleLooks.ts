// How an element can look while a rule holds: each look is a few fields of the rule's style, and has a name.
import equal from 'fast-deep-equal';
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import { colourOf, fillOf } from '#common/document/format/paints.ts';
import type { ColourValue, GradientFill, StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { typeInfo } from '../../doc/typeInfo.ts';
import { colourPatch, fillPatch } from '../../style/colourValue.ts';
import { gradientOrNone, usualGradient } from '../../style/paint.ts';

/** In the order in which a rule tells them. */
export const ruleLooks = [
  'fill',
  'gradient',
  'textColour',
  'bold',
  'outline',
  'glow',
  'shadow',
  'dim',
  'colourAdjust',
  'blend',
  'angle',
  'tilt',
  'mirror',
  'hide',
] as const;
export type RuleLook = (typeof ruleLooks)[number];
/** Each has one colour. */
export type ColourLook = 'fill' | 'textColour' | 'outline' | 'glow' | 'shadow';

/**
 * A gradient is not among them, because its colours sit in several stops while lookColour and
 * setLookColour handle exactly one.
 */
export const isColourLook = (look: RuleLook): look is ColourLook =>
  ['fill', 'textColour', 'outline', 'glow', 'shadow'].includes(look);

const defaultColour: ColourValue = { token: 'accent' };
/**
 * `dim` is an opacity, `glow` a blur, `outline` a border width; `tilt` is set on the Y axis only.
 * ruleSentence also falls back on `dim`.
 */
export const lookDefaults = { dim: 0.4, glow: 16, angle: 8, tilt: 25, outline: 2 } as const;
/**
 * Stands in for the first shadow when a rule has none yet, so that setting just a colour or just a
 * blur still gives a complete shadow.
 */
const usualShadow = { x: 0, y: 4, blur: 14, spread: 0, color: defaultColour };
const BOLD = 800;

/**
 * Each entry is the whole `filters` value, not a part to merge in. Adding a field to one means
 * that rules saved with the former value no longer match it in adjustPresetOf.
 */
export const adjustPresets = {
  grey: { grayscale: 1 },
  pale: { saturate: 0.5 },
  vivid: { saturate: 1.6 },
  bright: { brightness: 1.35 },
  dark: { brightness: 0.6 },
  sepia: { sepia: 0.8 },
} as const satisfies Readonly<Record<string, StyleSpec['filters']>>;
export type AdjustPreset = keyof typeof adjustPresets;
export const adjustPresetIds = Object.keys(adjustPresets) as readonly AdjustPreset[];

/**
 * Compares deeply and exactly: `{ saturate: 0.5 }` is "pale", but with any further filter beside
 * it, or with no filters, the result is undefined.
 */
export const adjustPresetOf = ({ filters }: StyleSpec): AdjustPreset | undefined =>
  adjustPresetIds.find((id) => equal(adjustPresets[id], filters));

/** What has letters, or a drawing in one colour. */
const inked: readonly GraphicElement['type'][] = ['text', 'dataText', 'icon'];
const withLetters: readonly GraphicElement['type'][] = ['text', 'dataText'];
/** Nothing behind or around them would belong to what they draw. */
const boxLooks: readonly RuleLook[] = ['fill', 'gradient', 'outline', 'shadow'];

/** Those that change something about such an element. */
export function looksFor(type: GraphicElement['type']): readonly RuleLook[] {
  // Filtering the full list keeps its order. Letters and boldness are decided by element type
  // first; of the rest, just the box looks depend on `fitsItself`.
  return ruleLooks.filter((look) => {
    if (look === 'textColour') return inked.includes(type);
    if (look === 'bold') return withLetters.includes(type);
    return !boxLooks.includes(look) || !typeInfo(type).fitsItself;
  });
}

/** The fields of each look: without them it has gone. */
const fieldsOf: Readonly<Record<Exclude<RuleLook, 'hide'>, Patch<StyleSpec>>> = {
  fill: fillPatch(undefined),
  gradient: fillPatch(undefined),
  textColour: colourPatch('text', undefined),
  bold: { fontWeight: undefined },
  outline: { ...colourPatch('border', undefined), borderWidth: undefined },
  glow: { glow: undefined },
  shadow: { boxShadow: undefined },
  dim: { opacity: undefined },
  colourAdjust: { filters: undefined },
  blend: { blendMode: undefined },
  angle: { rotate: undefined },
  tilt: { tiltX: undefined, tiltY: undefined },
  mirror: { flipX: undefined, flipY: undefined },
};

/**
 * Tells whether the rule itself sets the look, whatever the element's base style holds. Fill and
 * gradient share the same field, so the kind of paint has to tell them apart; a rule never has
 * both.
 */
function has({ style = {}, hide }: ElementState, look: RuleLook): boolean {
  if (look === 'hide') return hide === true;
  const fill = fillOf(style);
  if (look === 'gradient') return gradientOrNone(fill) !== null;
  if (look === 'fill') return fill !== undefined && !gradientOrNone(fill);
  // A border width alone is no outline. Such a rule lacks the look, and hasOther reports the width
  // as something else.
  if (look === 'outline') return colourOf(style, 'border') !== undefined;
  // One field is enough, so `tiltX` without `tiltY` counts as a tilt. Only undefined means absent:
  // an opacity of 0 or a `flipX` of false still counts.
  return Object.keys(fieldsOf[look]).some((field) => style[field as keyof StyleSpec] !== undefined);
}

export const ruleLookKinds = (rule: ElementState): readonly RuleLook[] =>
  ruleLooks.filter((look) => has(rule, look));

/** Whether it changes more than its looks say. */
export function hasOther(rule: ElementState): boolean {
  // Strips the looks found, one after the other, and checks whether a style field survives.
  // `reduce` also passes an index and the array to removeRuleLook, so a third parameter added
  // there would receive the index.
  return Object.keys(ruleLookKinds(rule).reduce(removeRuleLook, rule).style ?? {}).length > 0;
}

/**
 * An undefined in the patch must take its key out, since the number of keys decides whether
 * `style` stays. When the last field goes, `style` goes too; withoutKeptColours relies on that to
 * drop rules that no longer do anything.
 */
export function patchRule(rule: ElementState, patch: Patch<StyleSpec>): ElementState {
  const style = patched(rule.style ?? {}, patch);
  return patched(rule, { style: Object.keys(style).length > 0 ? style : undefined });
}

/** `base`: how the element looks otherwise. */
export function addRuleLook(
  rule: ElementState,
  look: RuleLook,
  base: StyleSpec = {},
  colour?: ColourValue,
): ElementState {
  // What the rule already has is treated differently by look: angle, blend and filters keep their
  // value, tilt and mirror return the rule untouched, while bold and dim overwrite. An opacity of
  // 0.7 thus becomes 0.4.
  const { style = {} } = rule;
  switch (look) {
    case 'hide':
      return { ...rule, hide: true };
    case 'gradient':
      // The colour goes to the first stop only; without one, the stops stay as they are.
      return patchRule(rule, fillPatch(gradientWith(style, { from: colour })));
    case 'bold':
      return patchRule(rule, { fontWeight: BOLD });
    case 'dim':
      return patchRule(rule, { opacity: lookDefaults.dim });
    case 'angle':
      return patchRule(rule, { rotate: style.rotate ?? lookDefaults.angle });
    case 'tilt':
      // Either axis counts as a tilt, so a rule that tilts only on X doesn't get a Y tilt on top.
      return has(rule, 'tilt') ? rule : patchRule(rule, { tiltY: lookDefaults.tilt });
    case 'mirror':
      return has(rule, 'mirror') ? rule : patchRule(rule, { flipX: true });
    case 'blend':
      return patchRule(rule, { blendMode: style.blendMode ?? 'screen' });
    case 'colourAdjust':
      return patchRule(rule, { filters: style.filters ?? adjustPresets.grey });
    case 'outline': {
      // With `||` a base width of 0 also gives 2, so the outline shows on elements that otherwise
      // have no border; a base width of 3 stays 3.
      const borderWidth = base.borderWidth || lookDefaults.outline;
      return setLookColour(patchRule(rule, { borderWidth }), look, colour ?? defaultColour);
    }
    // Fill, text colour, glow and shadow end up here. The cases above narrow `look` to these,
    // which is what lets it pass as a ColourLook.
    default:
      return setLookColour(rule, look, colour ?? defaultColour);
  }
}

/**
 * `hide` sits on the rule itself, outside its style. Removing either fill or gradient clears the
 * same paint.
 */
export function removeRuleLook(rule: ElementState, look: RuleLook): ElementState {
  return look === 'hide' ? patched(rule, { hide: undefined }) : patchRule(rule, fieldsOf[look]);
}

/**
 * For a shadow only the first layer is read, the same one that setLookColour writes. A gradient
 * ground has no single colour and gives undefined.
 */
export function lookColour({ style = {} }: ElementState, look: ColourLook): ColourValue | undefined {
  if (look === 'textColour') return colourOf(style, 'text');
  if (look === 'outline') return colourOf(style, 'border');
  if (look === 'glow') return style.glow?.color;
  if (look === 'shadow') return style.boxShadow?.[0]?.color;
  const fill = fillOf(style);
  return fill?.kind === 'solid' ? fill.color : undefined;
}

/**
 * Changes the colour and keeps the rest of the look. For an outline it sets no width; addRuleLook
 * does that beforehand.
 */
export function setLookColour(rule: ElementState, look: ColourLook, color: ColourValue): ElementState {
  const { glow, boxShadow } = rule.style ?? {};
  if (look === 'textColour') return patchRule(rule, colourPatch('text', color));
  if (look === 'outline') return patchRule(rule, colourPatch('border', color));
  if (look === 'fill') return patchRule(rule, fillPatch({ kind: 'solid', color }));
  // The order of the spreads matters: a glow with blur 30 keeps 30, a missing one gets 16, and the
  // new colour comes last so that it replaces the old.
  if (look === 'glow') return patchRule(rule, { glow: { blur: lookDefaults.glow, ...glow, color } });
  const [first = usualShadow, ...others] = boxShadow ?? [];
  return patchRule(rule, { boxShadow: [{ ...first, color }, ...others] });
}

/** The gradient of the rule, or the usual one, with another end or angle. */
export function gradientWith(
  style: StyleSpec,
  { from, to, angle }: { readonly from?: ColourValue; readonly to?: ColourValue; readonly angle?: number },
): GradientFill {
  // A rule with a solid ground or none starts from the usual gradient, so the result has stops in
  // either case.
  const now = gradientOrNone(fillOf(style)) ?? usualGradient;
  // With three stops, `from` goes to index 0, `to` to index 2, and the middle one keeps its
  // colour. With a single stop, `from` wins.
  const last = now.stops.length - 1;
  return {
    ...now,
    ...(angle !== undefined && { angle }),
    stops: now.stops.map((stop, index) => ({
      ...stop,
      color: (index === 0 ? from : index === last ? to : undefined) ?? stop.color,
    })),
  };
}

export const blurLimits = { glow: styleLimits.glowBlur[1], shadow: styleLimits.shadowBlur[1] } as const;

/**
 * Out-of-range values are pulled in rather than refused: -3 becomes 0 and 12.6 becomes 13, up to
 * the limit of the look. On a rule without that look, this adds it in the default colour.
 */
export function setRuleBlur(rule: ElementState, look: 'glow' | 'shadow', value: number): ElementState {
  const blur = clamp(Math.round(value), 0, blurLimits[look]);
  if (look === 'glow')
    return patchRule(rule, { glow: { color: lookColour(rule, 'glow') ?? defaultColour, blur } });
  const [first = usualShadow, ...others] = rule.style?.boxShadow ?? [];
  return patchRule(rule, { boxShadow: [{ ...first, blur }, ...others] });
}
