/*
 * Draws the word as SVG text stretched to 60 of the 62 units, so its width holds in any font.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';

/** The broadcaster's name in outline letters. */
export function JaskMark() {
  const t = useTranslate();
  return (
    <svg className="jask-mark" viewBox="0 0 62 20" role="img" aria-label={t('control.jask.logoAlt')}>
      <text x="1" y="17.5" textLength="60" lengthAdjust="spacingAndGlyphs">
        JASK
      </text>
    </svg>
  );
}
