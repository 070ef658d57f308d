// Goes through all colours of an element's style.
import type { GraphicElement } from '#common/document/format/elements.ts';
import { colourOf, fillOf } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec, GradientFill, StyleSpec } from '#common/document/format/style.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { colourPatch, fillPatch } from '../../style/colourValue.ts';

/** What a colour is for. "effect": shadows, glows and outlines. */
export type ColourUse = 'text' | 'surface' | 'border' | 'effect';
/** Answers the very same colour when it stays. */
export type Recolour = (colour: ColourValue, use: ColourUse) => ColourValue;

/** Texts without a colour have this one. */
const usualText: ColourValue = { token: 'text' };

/** Without what it holds. The very same element when no colour changes. */
export function recolourElement(element: GraphicElement, recolour: Recolour): GraphicElement {
  // An element without a style gets an empty one to read from. It is written back only if a colour
  // changed, so no empty style is left behind.
  const before = element.style ?? {};
  const style = recolourStyle(before, recolour, isText(element) ? usualText : undefined);
  // A state's style holds only what it sets itself, so no usual text colour is assumed for it:
  // recolouring that would add a colour the rule never had.
  const states = element.states?.map((state) =>
    state.style ? patched(state, { style: recolourStyle(state.style, recolour, undefined, true) }) : state,
  );
  return patched(element, { ...(style !== before && { style }), ...(states && { states }) });
}

/** `isRule`: it lies over another style, which may have the border that it colours. */
function recolourStyle(
  style: StyleSpec,
  recolour: Recolour,
  letters?: ColourValue,
  isRule = false,
): StyleSpec {
  const effect = <E extends { readonly color: ColourValue }>(spec: E) =>
    patched(spec, { color: recolour(spec.color, 'effect') });
  // Gradients of letters, surfaces, borders and glows share this shape, so the caller says what
  // the stops are for.
  const gradient = <G extends GradientFill>(fill: G, use: ColourUse) =>
    patched(fill, {
      stops: mapSame(fill.stops, (stop) => patched(stop, { color: recolour(stop.color, use) })),
    });
  const single = (kind: 'text' | 'border', usual?: ColourValue): Patch<StyleSpec> => {
    // A text without a colour still has its usual one offered to `recolour`. If the answer is the
    // same object, the patch is empty and that colour isn't written into the style. A `recolour`
    // that returns an equal copy would defeat this.
    const now = colourOf(style, kind) ?? usual;
    const next = now && recolour(now, kind);
    return next === now ? {} : colourPatch(kind, next);
  };
  const ground = (): Patch<StyleSpec> => {
    const now = fillOf(style);
    // Compared by identity as well: without a fill both are undefined, and the patch stays empty.
    const next = now && recolourFill(now);
    return next === now ? {} : fillPatch(next);
  };
  const recolourFill = (fill: FillSpec): FillSpec => {
    // A picture has no colour to change.
    if (fill.kind === 'image') return fill;
    return fill.kind === 'solid'
      ? patched(fill, { color: recolour(fill.color, 'surface') })
      : gradient(fill, 'surface');
  };

  const { textGradient, borderGradient, textStroke, textShadow, boxShadow, glow, glowGradient } = style;
  // A border colour with neither width nor sides shows nowhere, so it is not offered: counting it
  // would make a graphic seem off the look for something nobody sees. A rule can't know what lies
  // under it, so its border always counts.
  const hasBorder = isRule || (style.borderWidth ?? 0) > 0 || style.borderSides !== undefined;
  // A text gradient takes the place of the plain letter colour, so only its stops are offered and
  // a colour beneath it stays. Parts that the style lacks spread nothing, which keeps them from
  // being added.
  return patched(style, {
    ...(textGradient ? { textGradient: gradient(textGradient, 'text') } : single('text', letters)),
    ...ground(),
    ...(hasBorder && single('border')),
    ...(hasBorder && borderGradient && { borderGradient: gradient(borderGradient, 'border') }),
    ...(textStroke && { textStroke: effect(textStroke) }),
    ...(textShadow && { textShadow: effect(textShadow) }),
    ...(boxShadow && { boxShadow: mapSame(boxShadow, effect) }),
    ...(glow && { glow: effect(glow) }),
    ...(glowGradient && { glowGradient: gradient(glowGradient, 'effect') }),
  });
}
