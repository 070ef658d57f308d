// Ready graphics are written in English; those made from them in the language of the broadcast.
import { type DocLanguage, docLanguages, type GraphicDesign } from '../document/format/document.ts';
import { forEachElement } from '../document/format/forEachElement.ts';
import { besideValues } from './besideValues.ts';
import { layerNames } from './layerNames.ts';

/** A copy whose fixed words, and the names of its layers, are in the language of the broadcast. */
export function wordedIn(language: DocLanguage, design: GraphicDesign): GraphicDesign {
  const copy = structuredClone(design);
  const place = docLanguages.indexOf(language) - 1;
  if (place >= 0)
    forEachElement(copy.elements, (element) => {
      Object.assign(element, besideValues(element, 'en', language));
      const name = layerNames[element.name ?? '']?.[place];
      if (name) Object.assign(element, { name });
    });
  return copy;
}
