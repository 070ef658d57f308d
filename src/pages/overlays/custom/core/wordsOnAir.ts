import type { DocLanguage, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { forEachElement } from '#common/document/format/forEachElement.ts';
import { besideValues } from '#common/templates/besideValues.ts';
import { patchElements } from '../live/patchElements.ts';

/** The graphic with the ready words beside its values in the language of the broadcast; the same object where it has none. */
export function wordsOnAir(def: GraphicDoc, language: DocLanguage): GraphicDoc {
  const { language: written = 'en' } = def;
  if (written === language) return def;
  const speak = (element: GraphicElement) => besideValues(element, written, language);
  const told = new Set<string>();
  forEachElement(def.elements, (element) => {
    if (speak(element) !== element) told.add(element.id);
  });
  if (told.size === 0) return def;
  const patches = new Map([...told].map((id) => [id, [speak]]));
  return { ...def, elements: patchElements(def.elements, patches) };
}
