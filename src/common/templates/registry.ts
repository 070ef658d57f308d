// Templates as editors and outside tools start graphics from them. Only for whoever offers them: the library is large.

import { asNewGraphic } from '../document/asNewGraphic.ts';
import type { CustomDataCollection } from '../document/data/types.ts';
import type { DocLanguage, GraphicDesign, GraphicDoc } from '../document/format/document.ts';
import { forEachElement } from '../document/format/forEachElement.ts';
import type { Translate } from '../lib/translateType.ts';
import { wordedIn } from './fixedWords.ts';
import { drivingFactorsCollections, drivingFactorsPreview } from './kelp/collections.ts';
import { templateRecords } from './library.ts';
import { fitTemplateToOverlay } from './themeScenes.ts';
import type { LibraryTemplate } from './types.ts';

export interface TemplateEntry
  extends Pick<LibraryTemplate, 'id' | 'labelKey' | 'descKey' | 'category' | 'purpose' | 'pack'> {
  /** A copy of its own at every call. The language is that of the broadcast. */
  make(language?: DocLanguage): GraphicDesign;
  /** The tables that its values come from, without rows. */
  customData?(t: Translate): CustomDataCollection[];
  /** The same with words to show. */
  customDataPreview?(t: Translate): CustomDataCollection[];
}

const tables = {
  kelpDrivingFactors: { customData: drivingFactorsCollections, customDataPreview: drivingFactorsPreview },
} as const;

/** In the order of the gallery. */
export const templateRegistry: readonly TemplateEntry[] = templateRecords.map(
  ({ id, labelKey, descKey, category, purpose, pack, customData, doc }) => ({
    id,
    labelKey,
    descKey,
    category,
    purpose,
    ...(pack && { pack }),
    make: (language = 'en') => wordedIn(language, doc),
    ...(customData && tables[customData]),
  }),
);

export function findTemplate(id: string): TemplateEntry | undefined {
  return templateRegistry.find((entry) => entry.id === id);
}

/** A draft with a name of its own, written in the language; it shares nothing with the template. */
export function createOverlayFromTemplate(
  entry: Pick<TemplateEntry, 'id' | 'make'>,
  name: string,
  language?: DocLanguage,
): GraphicDoc {
  const draft = fitTemplateToOverlay(entry.id, asNewGraphic(entry.make(language), name));
  return language && language !== 'en' ? writtenIn(language, draft) : draft;
}

/** Templates are written in English. Whoever changes a text then changes the one that is on air. */
function writtenIn(language: DocLanguage, draft: GraphicDoc): GraphicDoc {
  forEachElement(draft.elements, (element) => {
    if (element.type !== 'text') return;
    const { [language]: text, ...others } = element.versions ?? {};
    if (text !== undefined) Object.assign(element, { text, versions: { ...others, en: element.text } });
  });
  return { ...draft, language };
}
