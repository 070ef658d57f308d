// Faces and cameras.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { cameraAspects, cameraFallbacks, photoFallbacks, photoKinds } from '../../format/elements.ts';
import { docLimits, ringWidth } from '../../format/limits.ts';
import { validateCarSelector } from '../binding.ts';
import { isFilledText, isOneOf, isOptional, isPercentPoint, isRecordOf, isWithin } from '../checks.ts';
import { isShare, styleColorError } from '../colour.ts';
import type { DocContext } from '../context.ts';
import { imageSourceValid } from '../imageSource.ts';
import { validateMaskShape } from './mask.ts';

/** As the crew of the broadcast names its members. */
const CREW_ID_LENGTH = 64;

export function validateDriverPhoto(element: Fields, context: DocContext): string | null {
  const { type, car, photo, fallback, focus, treatment, ring, shape } = element;
  if (type !== 'driverPhoto') return null;
  const carError = validateCarSelector(car, context.inRow);
  if (carError !== null) return carError;
  const isValid =
    isOptional(photo, (word) => isOneOf(word, photoKinds)) &&
    isOptional(fallback, (word) => isOneOf(word, photoFallbacks)) &&
    isOptional(focus, isPercentPoint);
  if (!isValid) return 'driver_photo_invalid';
  return (
    (treatment === undefined ? null : treatmentError(treatment, context)) ??
    ringError(ring, context, 'driver_photo_invalid') ??
    (shape === undefined ? null : validateMaskShape(shape))
  );
}

export function validateCameraFrame(element: Fields, context: DocContext): string | null {
  const { type, source, aspect, fallback, fallbackSource, ring, shape } = element;
  if (type !== 'cameraFrame') return null;
  if (context.inRow) return 'camera_in_repeater';
  if (context.stackDepth > 0) return 'camera_frame_invalid';
  const sourceFault = cameraSourceError(source);
  if (sourceFault !== null) return sourceFault;
  if (++context.counts.cameraFrames > docLimits.cameraFrames) return 'too_many_camera_frames';
  const isValid =
    isOptional(aspect, (word) => isOneOf(word, cameraAspects)) &&
    isOptional(fallback, (word) => isOneOf(word, cameraFallbacks)) &&
    ((fallbackSource === undefined && fallback !== 'image') ||
      imageSourceValid(fallbackSource, context.assetIds));
  if (!isValid) return 'camera_frame_invalid';
  return (
    (shape === undefined ? null : validateMaskShape(shape)) ??
    ringError(ring, context, 'camera_frame_invalid')
  );
}

function cameraSourceError(source: unknown): string | null {
  if (isRecordOf(source, ['kind', 'car']) && source.kind === 'car' && source.car !== undefined)
    return validateCarSelector(source.car, false);
  const isCrew =
    isRecordOf(source, ['kind', 'memberId']) &&
    source.kind === 'crew' &&
    isFilledText(source.memberId, CREW_ID_LENGTH);
  return isCrew ? null : 'camera_source_invalid';
}

function treatmentError(treatment: unknown, context: DocContext): string | null {
  const code = 'photo_treatment_invalid';
  if (isRecordOf(treatment, ['kind', 'dark', 'light']) && treatment.kind === 'duotone') {
    return (
      plainColourError(treatment.dark, context, code) ?? plainColourError(treatment.light, context, code)
    );
  }
  const isTint =
    isRecordOf(treatment, ['kind', 'color', 'amount']) &&
    treatment.kind === 'tint' &&
    isShare(treatment.amount);
  return isTint ? plainColourError(treatment.color, context, code) : code;
}

function ringError(ring: unknown, context: DocContext, code: string): string | null {
  if (ring === undefined) return null;
  if (!isRecord(ring) || !isWithin(ring.width, ...ringWidth)) return code;
  return plainColourError(ring.color, context, code);
}

/** These colours are drawn without data. */
function plainColourError(colour: unknown, context: DocContext, code: string): string | null {
  return isRecord(colour) && colour.bind === undefined ? styleColorError(colour, context) : code;
}
