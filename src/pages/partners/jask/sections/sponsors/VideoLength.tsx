/*
 * Turns a clip's length from milliseconds into seconds in a badge, written the way the chosen
 * language writes numbers.
 */
import { useFormatLocale, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Badge } from '../../../../core/ui/Badge.tsx';
import type { StoredVideo } from './VideoKey.tsx';

/** "4.2 s"; the pointer learns which file it is. */
export function VideoLength({ url, durationMs }: StoredVideo) {
  const t = useTranslate();
  // Exactly one decimal: 900 gives 0.9 and 4000 gives 4.0.
  const digits = { minimumFractionDigits: 1, maximumFractionDigits: 1 };
  const sec = (durationMs / 1000).toLocaleString(useFormatLocale(), digits);
  return (
    <span title={url}>
      <Badge>{t('control.jask.wipes.video.length', { sec })}</Badge>
    </span>
  );
}
