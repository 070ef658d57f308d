/*
 * Validates the style of an element and answers with null or with the code of the first fault. The
 * effects go first, through validateStyleExtras, and the remaining fields follow one after
 * another, with colours and gradients handed on to colour.ts. The context goes along because
 * assets and bindings are judged against it and because blurs are counted in it. Validating one
 * style twice with the same context therefore counts its blurs twice.
 */
import { isColourToken, isColourValue } from '../../domain/themes/colours.ts';
import { isFontId } from '../../domain/themes/fonts.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { styleLimits as limits } from '../format/limits.ts';
import { materialIds, numeralForms, textTransforms } from '../format/style.ts';
import {
  fieldError,
  firstError,
  isBoolean,
  isListOf,
  isOneOf,
  isOptional,
  isPercentPoint,
  isWithin,
} from './checks.ts';
import { isGradient, styleColorError, validateFill } from './colour.ts';
import type { DocContext } from './context.ts';
import { validateStyleExtras } from './styleExtras.ts';

/**
 * Checks how an element looks. Sizes, weights and the like are left to whoever draws: wrong ones change nothing there.
 */
export function validateStyle(style: unknown, context: DocContext): string | null {
  if (style === undefined) return null;
  // Absent is fine, but null is not a record and ends here.
  if (!isRecord(style)) return 'style_invalid';
  // The keys are parted by spaces so that one test and one code can serve several fields: 'skewX
  // skewY' becomes ['skewX', 'skewY'].
  const field = (keys: string, test: (value: unknown) => boolean, code: string) =>
    fieldError(style, keys.split(' '), test, code);
  const colour = (value: unknown) => (value === undefined ? null : styleColorError(value, context));
  // validateFill takes images too, so a value that has to be a gradient must pass isGradient
  // first. A textGradient of the kind solid stops there and gets text_gradient_invalid.
  const gradient = (value: unknown, code: string) => {
    if (value === undefined) return null;
    return isGradient(value) ? validateFill(value, context) : code;
  };
  // Each check gives null if it finds nothing, and ?? goes on only after null. The order therefore
  // decides which code a style with several faults gets, and after a fault no later check runs or
  // counts anything.
  return (
    validateStyleExtras(style, context) ??
    field('color background borderColor', isColourToken, 'style_slot_unknown') ??
    field('colorRaw backgroundRaw borderColorRaw', isColourValue, 'style_colour_invalid') ??
    field('fontId', isFontId, 'style_font_unknown') ??
    (style.fill === undefined ? null : validateFill(style.fill, context)) ??
    textStrokeError(style.textStroke, context) ??
    textShadowError(style.textShadow, context) ??
    (style.boxShadow === undefined ? null : validateShadows(style.boxShadow, context)) ??
    backdropBlurError(style.backdropBlur, context) ??
    field('materialId', (id) => isOneOf(id, materialIds), 'material_unknown') ??
    field('rotate', (value) => isWithin(value, ...limits.rotate), 'transform_invalid') ??
    field('skewX skewY', (value) => isWithin(value, ...limits.skew), 'transform_invalid') ??
    field('clipPath', isClipPath, 'clip_path_invalid') ??
    field('radiusCorners', isSides('tl tr br bl', limits.cornerRadius), 'radius_invalid') ??
    field('borderSides', isSides('top right bottom left', limits.borderSide), 'border_sides_invalid') ??
    field('lineHeight', (value) => isWithin(value, ...limits.lineHeight), 'line_height_invalid') ??
    colour(style.borderColorStyle) ??
    colour(style.colorStyle) ??
    field('textTransform', (word) => isOneOf(word, textTransforms), 'text_transform_invalid') ??
    field('numerals', (word) => isOneOf(word, numeralForms), 'numerals_invalid') ??
    gradient(style.textGradient, 'text_gradient_invalid') ??
    gradient(style.borderGradient, 'border_gradient_invalid') ??
    gradient(style.glowGradient, 'glow_gradient_invalid')
  );
}

export function validateShadows(shadows: unknown, context: DocContext): string | null {
  if (!Array.isArray(shadows)) return 'shadow_invalid';
  // Comes before the look at the single shadows, so a list that is too long gets this code
  // whatever it holds.
  if (shadows.length > limits.shadows) return 'too_many_shadows';
  return firstError(shadows, (shadow) => {
    // The spread is required here, while inset may be left out.
    const isValid =
      isShadow(shadow) &&
      isWithin(shadow.spread, ...limits.shadowOffset) &&
      isOptional(shadow.inset, isBoolean);
    return isValid ? styleColorError(shadow.color, context) : 'shadow_invalid';
  });
}

function textStrokeError(stroke: unknown, context: DocContext): string | null {
  if (stroke === undefined) return null;
  if (!isRecord(stroke) || !isWithin(stroke.width, ...limits.textStroke)) return 'text_stroke_invalid';
  // The colour is required: if it is missing, undefined is passed on and comes back as
  // style_colour_invalid.
  return styleColorError(stroke.color, context);
}

function textShadowError(shadow: unknown, context: DocContext): string | null {
  if (shadow === undefined) return null;
  return isShadow(shadow) ? styleColorError(shadow.color, context) : 'text_shadow_invalid';
}

/**
 * Requires x, y and blur but doesn't look at the colour. The callers pass that to styleColorError,
 * which has its own codes for it.
 */
function isShadow(shadow: unknown): shadow is Fields {
  if (!isRecord(shadow)) return false;
  const { x, y, blur } = shadow;
  return (
    [x, y].every((side) => isWithin(side, ...limits.shadowOffset)) && isWithin(blur, ...limits.shadowBlur)
  );
}

/** The picture behind the element is blurred again for each frame: the document may do so only a few times. */
function backdropBlurError(blur: unknown, { counts }: DocContext): string | null {
  if (blur === undefined) return null;
  if (!isWithin(blur, ...limits.backdropBlur)) return 'backdrop_blur_invalid';
  // Counted once the value is known to be in range. The count isn't compared with a limit here.
  counts.backdropBlurs++;
  return null;
}

function isClipPath(path: unknown): boolean {
  return isRecord(path) && isListOf(path.points, ...limits.clipPoints) && path.points.every(isPercentPoint);
}

/**
 * Builds a test for one field. A side left out passes, and names outside the list aren't looked
 * at: with 'tl tr br bl' the value { tl: -1 } fails on tl, while the other three count as absent.
 */
function isSides(names: string, [min, max]: readonly [number, number]) {
  return (sides: unknown) =>
    isRecord(sides) &&
    names.split(' ').every((name) => isOptional(sides[name], (value) => isWithin(value, min, max)));
}
