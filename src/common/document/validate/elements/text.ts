// What texts can do beyond standing there: come in letter by letter, and have a version for each language.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { docLanguages } from '../../format/document.ts';
import { docLimits, motionLimits } from '../../format/limits.ts';
import { textMotions, textUnits } from '../../format/motion.ts';
import { firstError, isFilledText, isOneOf, isOptional, isRecordOf, isWithin } from '../checks.ts';
import type { DocContext } from '../context.ts';
import { isEasing, isSide } from '../motion.ts';

/**
 * An absent field is fine on any element; a present one needs a type that shows text and a whole
 * number from 1 up.
 */
export function validateMaxLines({ type, maxLines }: Fields): string | null {
  if (maxLines === undefined) return null;
  return hasText(type) && isWholeWithin(maxLines, 1, docLimits.maxLines) ? null : 'max_lines_invalid';
}

const animatorKeys = ['by', 'kind', 'from', 'durationMs', 'staggerMs', 'easing'];

export function validateTextAnimator({ type, textAnimator }: Fields): string | null {
  if (textAnimator === undefined) return null;
  // hasText stands in the same chain, so an animator on a panel gives the same error as a
  // malformed one. Duration and stagger are required, while from and easing may be left out.
  const isValid =
    hasText(type) &&
    isRecordOf(textAnimator, animatorKeys) &&
    isOneOf(textAnimator.by, textUnits) &&
    isOneOf(textAnimator.kind, textMotions) &&
    isOptional(textAnimator.from, isSide) &&
    isWithin(textAnimator.durationMs, ...motionLimits.durationMs) &&
    isWithin(textAnimator.staggerMs, ...motionLimits.textStaggerMs);
  if (!isValid) return 'text_animator_invalid';
  return isOptional(textAnimator.easing, isEasing) ? null : 'easing_invalid';
}

/**
 * Versions belong to the type text alone, not to dataText, and can't be combined with an i18nKey,
 * whatever that key holds. An empty record passes, as there is no entry to fail.
 */
export function validateTextVersions(
  { type, versions, i18nKey }: Fields,
  { language }: Pick<DocContext, 'language'>,
): string | null {
  if (versions === undefined) return null;
  if (type !== 'text' || !isRecord(versions)) return 'text_version_invalid';
  if (i18nKey !== undefined) return 'text_version_with_i18n_key';
  return firstError(Object.entries(versions), ([key, text]) => {
    if (!isOneOf(key, docLanguages)) return 'text_version_invalid';
    // The document's own language is refused here: with language 'en', a version under 'en' gives
    // text_version_primary, even if its text is bad too.
    if (key === language) return 'text_version_primary';
    return isFilledText(text, docLimits.textVersion) ? null : 'text_version_invalid';
  });
}

/**
 * Shared by the line limit and the animator, so both accept the same types.
 */
function hasText(type: unknown): boolean {
  return type === 'text' || type === 'dataText';
}
