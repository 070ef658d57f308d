import { normalizeSearchText } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import './valueTexts.ts';

/** Why there is no such value, where the simulator is the reason; else null. */
export function limitNote(query: string, t: Translate): string | null {
  const wanted = normalizeSearchText(query);
  const isLimit = t('control.studio.data.limit.words')
    .split(',')
    .map(normalizeSearchText)
    .some((word) => wanted.includes(word));
  return isLimit ? t('control.studio.data.limit.note') : null;
}
