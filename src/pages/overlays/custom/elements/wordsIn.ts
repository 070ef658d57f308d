import type { TextElement } from '#common/document/format/elements.ts';
import { type Language, translateIn } from '../../../core/texts/translate.ts';

/** What viewers of a broadcast in that language read. */
export function wordsIn({ i18nKey, versions, text }: TextElement, language: Language): string {
  const own = versions?.[language];
  return i18nKey ? translateIn(language, i18nKey) : own?.trim() ? own : text;
}
