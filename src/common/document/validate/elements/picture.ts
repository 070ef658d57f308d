// Images, their tint and their clips, and the pictures of cars.
import { isClipId } from '#common/domain/clips.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { assetPrefix, carRenderSources, imageTintModes } from '../../format/elements.ts';
import { docLimits } from '../../format/limits.ts';
import { validateBinding } from '../binding.ts';
import { areDistinct, isListOf, isOneOf, isOptional, isRecordOf } from '../checks.ts';
import { styleColorError } from '../colour.ts';
import type { DocContext } from '../context.ts';
import { imageSourceValid } from '../imageSource.ts';

/** What an image shows. */
export function validateImage(element: Fields, context: DocContext): string | null {
  const { source, binding, animation } = element;
  if (binding !== undefined) {
    const bound = validateBinding(binding, context);
    if (bound.error !== null) return bound.error;
    // Any other text would be taken for the address of a picture, and fetched.
    if (!bound.point.imageValued) return 'image_binding_not_image';
    context.counts.bindings++;
  }
  const isAsset = typeof source === 'string' && source.startsWith(assetPrefix);
  if (source !== undefined && !imageSourceValid(source, context.assetIds))
    return isAsset ? 'asset_missing' : 'image_source_invalid';
  if (animation === undefined) return null;
  const isValid =
    isRecordOf(animation, ['id', 'playback']) &&
    isClipId(animation.id) &&
    isOneOf(animation.playback, ['once', 'loop']) &&
    // The poster: shown until the clip plays, and where motion is off.
    isAsset &&
    binding === undefined &&
    context.depth === 0;
  if (!isValid) return 'image_animation_invalid';
  return ++context.counts.clips > docLimits.clips ? 'too_many_clips' : null;
}

export function validateImageTint({ type, tint, tintMode }: Fields, context: DocContext): string | null {
  if (tint === undefined && tintMode === undefined) return null;
  if (type !== 'image' || !isOptional(tintMode, (mode) => isOneOf(mode, imageTintModes)))
    return 'image_tint_invalid';
  if (tint === undefined) return tintMode === 'tinted' ? 'image_tint_invalid' : null;
  return styleColorError(tint, context);
}

export function validateCarRenderSources({ type, sources }: Fields): string | null {
  if (type !== 'carRender' || sources === undefined) return null;
  const isValid =
    isListOf(sources, 1, carRenderSources.length) &&
    sources.every((source) => isOneOf(source, carRenderSources)) &&
    areDistinct(sources);
  return isValid ? null : 'car_render_sources_invalid';
}
