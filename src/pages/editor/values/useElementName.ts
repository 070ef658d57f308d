import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTables } from '../data/customData.ts';
import { elementName, ownName } from '../doc/typeInfo.ts';
import { useShownWords } from '../preview/useShownWords.ts';
import { fieldName } from './valueNames.ts';

/** By its own name, by the live value that it shows, else by its type. */
export function layerName(
  element: GraphicElement,
  t: Translate,
  tables: readonly CustomDataCollection[] = [],
): string {
  const binding = 'binding' in element ? element.binding : undefined;
  return binding && !ownName(element) ? fieldName(binding, tables, t) : elementName(element, t);
}

/** How lists and messages call elements: texts by the words that the canvas shows. */
export function useElementName(): (element: GraphicElement) => string {
  const t = useTranslate();
  const tables = useTables();
  const { wordsOf } = useShownWords();
  return (element) =>
    layerName(element.type === 'text' ? { ...element, text: wordsOf(element) } : element, t, tables);
}
