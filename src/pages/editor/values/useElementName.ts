import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTables } from '../data/customData.ts';
import { elementName, ownName } from '../doc/typeInfo.ts';
import { fieldName } from './valueNames.ts';

/** How lists and messages call elements: by their own name, by the live value that they show, else by their type. */
export function useElementName(): (element: GraphicElement) => string {
  const t = useTranslate();
  const tables = useTables();
  return (element) => {
    const binding = 'binding' in element ? element.binding : undefined;
    return binding && !ownName(element) ? fieldName(binding, tables, t) : elementName(element, t);
  };
}
