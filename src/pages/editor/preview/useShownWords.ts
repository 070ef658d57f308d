import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { useLanguage } from '../../core/texts/useTranslate.ts';
import { reworded } from '../doc/languages.ts';
import { usePreviewSettings } from './settings.ts';

/** The words of texts as previews show them, which may be those of another language than the graphic's own. */
export function useShownWords() {
  const onAir = useLanguage();
  const language = usePreviewSettings((settings) => settings.language) ?? onAir;
  return {
    language,
    wordsOf: ({ text, versions, i18nKey }: TextElement): string =>
      i18nKey ? translateIn(language, i18nKey) : (versions?.[language] ?? text),
    /** How many letters there is room for. */
    mostOf: ({ versions }: TextElement): number =>
      versions?.[language] === undefined ? docLimits.text : docLimits.textVersion,
    /** Changes what is seen. */
    say:
      (text: string) =>
      (element: GraphicElement): GraphicElement =>
        element.type === 'text' ? reworded(element, language, text) : element,
  };
}
