import type { DocLanguage } from '#common/document/format/document.ts';
import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { useLanguage } from '../../core/texts/useTranslate.ts';
import { wordsIn } from '../../overlays/custom/elements/wordsIn.ts';
import { reworded } from '../doc/languages.ts';
import { noTemplates, templateWords, useTemplateElements } from '../graphic/templateElements.ts';
import { usePreviewSettings } from './settings.ts';

/** The words of texts as previews show them, which may be those of another language than the graphic's own. */
export function useShownWords() {
  const onAir = useLanguage();
  const language = usePreviewSettings((settings) => settings.language) ?? onAir;
  return {
    language,
    wordsOf: (element: TextElement): string => wordsIn(element, language),
    /** How many letters there is room for. */
    mostOf: ({ versions }: TextElement): number =>
      versions?.[language] === undefined ? docLimits.text : docLimits.textVersion,
  };
}

/** Changes the words of texts: those that are seen, or those of that language. */
export function useSay(wanted?: DocLanguage) {
  const { language } = useShownWords();
  const templates = useTemplateElements() ?? noTemplates;
  return (text: string) =>
    (element: GraphicElement): GraphicElement =>
      element.type === 'text'
        ? reworded(element, wanted ?? language, text, templateWords(element, templates))
        : element;
}
