/*
 * Checks colours and fills and gives the code of the first fault, or null. A fill is sorted by its
 * kind: a solid one and the stops of a gradient go on to the colour check, an image to the check
 * of its asset. Colours bound to data pass through validateBinding and raise the binding count
 * that the whole document shares.
 */
import { isColourToken, isColourValue } from '../../domain/themes/colours.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { styleLimits } from '../format/limits.ts';
import { imageFillModes, texturePrefix, textures } from '../format/style.ts';
import { validateBinding } from './binding.ts';
import { firstError, isNonEmptyText, isOneOf, isOptional, isWithin } from './checks.ts';
import type { DocContext } from './context.ts';

/** Checks a colour, and counts its binding if it has one. */
export function styleColorError(value: unknown, context: DocContext): string | null {
  if (!isRecord(value)) return 'style_colour_invalid';
  const { token, raw, bind, alpha, mix, ink } = value;
  if (!isOptional(alpha, isShare)) return 'style_colour_alpha_invalid';
  if (!isOptional(mix, isMix)) return 'style_colour_mix_invalid';
  // `ink` is either absent or exactly true, and true needs a `bind` beside it.
  if (ink !== undefined && (ink !== true || bind === undefined)) return 'style_colour_invalid';
  // The first of token, raw and bind that is there decides; beside a token, a binding is neither
  // checked nor counted.
  if (token !== undefined) return isColourToken(token) ? null : 'style_slot_unknown';
  if (raw !== undefined) return isColourValue(raw) ? null : 'style_colour_invalid';
  if (bind === undefined) return 'style_colour_invalid';
  // Not bindingError, which would count at once: the count must wait until the point has proved to
  // hold a colour.
  const bound = validateBinding(bind, context);
  if (bound.error !== null) return bound.error;
  if (!bound.point.colorValued) return 'style_color_not_colorvalued';
  context.counts.bindings++;
  return null;
}

export function validateFill(fill: unknown, context: DocContext): string | null {
  if (!isRecord(fill)) return 'fill_invalid';
  if (fill.kind === 'solid') return styleColorError(fill.color, context);
  if (fill.kind === 'image') return imageFillError(fill, context);
  return isGradient(fill) ? gradientError(fill, context) : 'fill_invalid';
}

export function isGradient(fill: unknown): fill is Fields {
  return isRecord(fill) && (fill.kind === 'linear' || fill.kind === 'radial');
}

/**
 * Both ends count, so 0 and 1 pass.
 */
export function isShare(value: unknown): boolean {
  return isWithin(value, 0, 1);
}

/** A colour in its place between the ends of a gradient; the colour itself is checked apart. */
export function isStop(stop: unknown): stop is Fields {
  return isRecord(stop) && isShare(stop.at);
}

/** Another colour that is mixed in. */
export function isMix(mix: unknown): boolean {
  return isRecord(mix) && isColourValue(mix.with) && isShare(mix.amount);
}

function gradientError({ angle, stops }: Fields, context: DocContext): string | null {
  const [fewest, most] = styleLimits.gradientStops;
  if (!isOptional(angle, Number.isFinite)) return 'fill_gradient_invalid';
  // Stops that are no list at all get the same code as too few; too many have a code of their own.
  if (!Array.isArray(stops) || stops.length < fewest) return 'fill_gradient_stops';
  if (stops.length > most) return 'too_many_gradient_stops';
  return firstError(stops, (stop) =>
    isStop(stop) ? styleColorError(stop.color, context) : 'fill_gradient_invalid',
  );
}

function imageFillError({ assetId, mode, opacity, scale }: Fields, { assetIds }: DocContext): string | null {
  const isValid =
    isNonEmptyText(assetId) &&
    isOneOf(mode, imageFillModes) &&
    isOptional(opacity, isShare) &&
    isOptional(scale, (value) => Number.isFinite(value) && Number(value) > 0);
  // Past this line `assetId` is known to be a text, which startsWith needs.
  if (!isValid) return 'fill_image_invalid';
  // A texture is named by the prefix and one of the known names, and need not be among the
  // document's assets.
  if (assetId.startsWith(texturePrefix)) {
    return isOneOf(assetId.slice(texturePrefix.length), textures) ? null : 'fill_texture_unknown';
  }
  return assetIds.has(assetId) ? null : 'asset_missing';
}
