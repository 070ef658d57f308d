// The effects of a style: what goes beyond colours, type and borders.
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { isTextStyleId } from '../format/ids.ts';
import { styleLimits as limits } from '../format/limits.ts';
import {
  blendModes,
  gradientMotions,
  type StyleFilter,
  styleFilters,
  textImageFits,
  transformOrigins,
} from '../format/style.ts';
import {
  fieldError,
  firstError,
  isBoolean,
  isNonEmptyText,
  isOneOf,
  isOptional,
  isRecordOf,
  isWithin,
} from './checks.ts';
import { isGradient, styleColorError } from './colour.ts';
import { validateVisibility } from './condition.ts';
import type { DocContext } from './context.ts';

/**
 * The fields that may hold a gradient and with it a motion. A fill may be an image as well, which
 * gradientMotionError lets through as long as it has no animate.
 */
export const gradientFields = ['fill', 'textGradient', 'borderGradient', 'glowGradient'] as const;

/**
 * validateStyle calls this before its own checks, so a style with faults in both gets its code
 * from here. Gradients are looked at only for their motion; validateStyle validates the fills
 * themselves afterwards.
 */
export function validateStyleExtras(style: Fields, context: DocContext): string | null {
  // The default is the code that the tilt, perspective, origin and flip fields share.
  const field = (keys: string, test: (value: unknown) => boolean, code = 'transform_invalid') =>
    fieldError(style, keys.split(' '), test, code);
  return (
    field('textStyleId', isTextStyleId, 'text_style_id_invalid') ??
    glowError(style.glow, context) ??
    field('tiltX tiltY', (value) => isWithin(value, ...limits.tilt)) ??
    field('perspective', (value) => isWithin(value, ...limits.perspective)) ??
    field('transformOrigin', (word) => isOneOf(word, transformOrigins)) ??
    field('flipX flipY', isBoolean) ??
    field('blendMode', (word) => isOneOf(word, blendModes), 'blend_mode_invalid') ??
    filtersError(style.filters, context) ??
    sheenError(style.sheen, context) ??
    textImageError(style.textImage, context) ??
    firstError(gradientFields, (key) => gradientMotionError(style[key]))
  );
}

function glowError(glow: unknown, context: DocContext): string | null {
  if (glow === undefined) return null;
  if (!isRecord(glow) || !isWithin(glow.blur, ...limits.glowBlur)) return 'glow_invalid';
  return styleColorError(glow.color, context);
}

function filtersError(filters: unknown, context: DocContext): string | null {
  if (filters === undefined) return null;
  if (!isRecord(filters)) return 'filters_invalid';
  // The drop shadow is a record and not an amount, so it is taken out before the loop compares
  // amounts with ranges.
  const { dropShadow, ...values } = filters;
  for (const [name, value] of Object.entries(values)) {
    // Names that the table merely inherits are refused: a plain lookup would find "constructor",
    // which has no range to take apart in the next line.
    if (!Object.hasOwn(styleFilters, name)) return 'filters_invalid';
    const [min, max] = styleFilters[name as StyleFilter].range;
    if (!isOptional(value, (amount) => isWithin(amount, min, max))) return 'filters_invalid';
  }
  if (dropShadow !== undefined) {
    // Wrong keys or sizes get the code of the filters, a wrong colour the code from
    // styleColorError.
    const error = isDropShadow(dropShadow) ? styleColorError(dropShadow.color, context) : 'filters_invalid';
    if (error !== null) return error;
  }
  // Reached by valid filters only. A blur of 0 isn't counted, and neither is the blur of the drop
  // shadow, which is no longer among the values.
  if (Number(values.blur ?? 0) > 0) context.counts.filterBlurs++;
  return null;
}

function isDropShadow(shadow: unknown): shadow is Fields {
  if (!isRecordOf(shadow, ['x', 'y', 'blur', 'color'])) return false;
  const { x, y, blur, color } = shadow;
  // One limit serves three ranges: x and y run from -most to most, blur from 0 to most.
  const most = limits.dropShadow;
  return (
    isWithin(x, -most, most) && isWithin(y, -most, most) && isWithin(blur, 0, most) && color !== undefined
  );
}

const sheenKeys = ['color', 'angle', 'width', 'periodMs', 'delayMs', 'when', 'lettersOnly'];

function sheenError(sheen: unknown, context: DocContext): string | null {
  if (sheen === undefined) return null;
  if (!isRecordOf(sheen, sheenKeys)) return 'sheen_invalid';
  const { color, angle, width, periodMs, delayMs, when, lettersOnly } = sheen;
  // periodMs and color are required, the others may be absent. A missing colour is caught here and
  // gets sheen_invalid, while a wrong one gets its code from styleColorError.
  const isValid =
    isWithin(periodMs, ...limits.sheenMs) &&
    isOptional(angle, (value) => isWithin(value, ...limits.sheenAngle)) &&
    isOptional(width, (value) => isWithin(value, ...limits.sheenWidth)) &&
    isOptional(delayMs, (value) => isWithin(value, ...limits.sheenDelayMs)) &&
    isOptional(lettersOnly, isBoolean) &&
    color !== undefined;
  if (!isValid) return 'sheen_invalid';
  const error = styleColorError(color, context);
  if (error !== null) return error;
  // A condition has to be a record before it is read as one: null gets sheen_invalid, whereas {}
  // goes on to validateVisibility and gets condition_invalid.
  return isOptional(when, isRecord) ? validateVisibility(when, context) : 'sheen_invalid';
}

function textImageError(image: unknown, { assetIds }: DocContext): string | null {
  if (image === undefined) return null;
  const isValid =
    isRecordOf(image, ['assetId', 'fit', 'scale']) &&
    isOneOf(image.fit, textImageFits) &&
    isOptional(image.scale, (value) => isWithin(value, ...limits.textImageScale)) &&
    isNonEmptyText(image.assetId);
  if (!isValid) return 'text_image_invalid';
  // Asked last, so a malformed image gets text_image_invalid even if its asset is missing too.
  return assetIds.has(image.assetId) ? null : 'asset_missing';
}

function gradientMotionError(fill: unknown): string | null {
  // A value that is no record passes here, as only the motion is judged; validateStyle decides
  // whether the field may hold it.
  if (!isRecord(fill) || fill.animate === undefined) return null;
  const { animate } = fill;
  // An image with an animate fails on isGradient, so in each of the four fields only a gradient
  // can move.
  const isValid =
    isGradient(fill) &&
    isRecordOf(animate, ['kind', 'periodMs']) &&
    isOneOf(animate.kind, gradientMotions) &&
    isWithin(animate.periodMs, ...limits.gradientMotionMs);
  return isValid ? null : 'gradient_animate_invalid';
}
