import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { imageMaskFits } from '../../format/elements.ts';
import { styleLimits } from '../../format/limits.ts';
import {
  isListOf,
  isNonEmptyText,
  isOneOf,
  isOptional,
  isPercentPoint,
  isRecordOf,
  isWithin,
} from '../checks.ts';
import type { DocContext } from '../context.ts';
import { isInset } from './keyframes.ts';

export function validateMask({ mask, style }: Fields, context: DocContext): string | null {
  if (mask === undefined) return null;
  const isImage = isRecord(mask) && mask.kind === 'image';
  const error = isImage ? imageMaskError(mask, context) : validateMaskShape(mask);
  if (error !== null) return error;
  return isRecord(style) && style.clipPath !== undefined ? 'mask_with_clip_path' : null;
}

/** A shape that something is cut out in: also driver photos and cameras. */
export function validateMaskShape(shape: unknown): string | null {
  return isMaskShape(shape) ? null : 'mask_invalid';
}

function isMaskShape(shape: unknown): boolean {
  if (!isRecord(shape)) return false;
  const hasOnly = (...keys: string[]) => isRecordOf(shape, ['kind', ...keys]);
  const isRadius = (value: unknown) => isWithin(value, 0, 50);
  switch (shape.kind) {
    case 'circle':
    case 'ellipse':
      return hasOnly();
    case 'rounded':
      return hasOnly('radiusPct') && isRadius(shape.radiusPct);
    case 'polygon':
      return (
        hasOnly('points') &&
        isListOf(shape.points, ...styleLimits.clipPoints) &&
        shape.points.every((point) => isRecordOf(point, ['x', 'y']) && isPercentPoint(point))
      );
    case 'inset':
      return hasOnly('inset', 'radiusPct') && isInset(shape.inset) && isOptional(shape.radiusPct, isRadius);
    default:
      return false;
  }
}

function imageMaskError(mask: Fields, { assetIds }: DocContext): string | null {
  const isValid =
    isRecordOf(mask, ['kind', 'assetId', 'mode', 'fit']) &&
    isOptional(mask.mode, (mode) => isOneOf(mode, ['alpha', 'luminance'])) &&
    isOptional(mask.fit, (fit) => isOneOf(fit, imageMaskFits)) &&
    isNonEmptyText(mask.assetId);
  if (!isValid) return 'mask_invalid';
  return assetIds.has(mask.assetId) ? null : 'asset_missing';
}
