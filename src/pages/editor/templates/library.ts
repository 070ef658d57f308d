// The templates that come with the program, with all that their cards tell. The library is large: it is loaded when
// somebody looks at it, and once for each language.
import { useEffect, useState } from 'react';
import type { DocLanguage, GraphicDoc } from '#common/document/format/document.ts';
import type { TemplateEntry } from '#common/templates/registry.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useLanguage } from '../../core/texts/useTranslate.ts';
import { type ShowTrigger, soleShowTrigger } from '../preview/race/graphicPurpose.ts';
import type { DesignTypeId } from '../state/designTypes.ts';
import { designTypeOf } from './designTypeOf.ts';
import { type TemplateNeeds, templateNeeds } from './templateNeeds.ts';

export interface GalleryTemplate extends Pick<TemplateEntry, 'id' | 'category' | 'purpose' | 'pack'> {
  readonly name: string;
  readonly about: string;
  readonly type: DesignTypeId;
  /** As it would be on air. Nothing is stored of it. */
  readonly graphic: GraphicDoc;
  readonly needs: TemplateNeeds;
  /** What it waits for; null when it always shows. */
  readonly moment: ShowTrigger | null;
}

const known = new Map<DocLanguage, Promise<readonly GalleryTemplate[]>>();

function loadTemplates(language: DocLanguage): Promise<readonly GalleryTemplate[]> {
  const loading = known.get(language) ?? load(language);
  known.set(language, loading);
  // The next who looks tries again.
  loading.catch(() => known.delete(language));
  return loading;
}

async function load(language: DocLanguage): Promise<readonly GalleryTemplate[]> {
  const [{ createOverlayFromTemplate, templateRegistry }, { templateTexts }] = await Promise.all([
    import('#common/templates/registry.ts'),
    import('#common/templates/templateTexts.ts'),
  ]);
  addTexts(templateTexts('en'));
  const texts = templateTexts(language);
  return templateRegistry.map((entry) => {
    const { id, category, purpose, pack, labelKey, descKey } = entry;
    const name = texts[labelKey] ?? id;
    const graphic = createOverlayFromTemplate(entry, name, language);
    return {
      id,
      category,
      purpose,
      name,
      graphic,
      ...(pack && { pack }),
      about: texts[descKey] ?? '',
      type: designTypeOf(entry),
      needs: templateNeeds(graphic),
      moment: soleShowTrigger(graphic),
    };
  });
}

/** In the order of the gallery. Null while they come; "error": they can't be had. */
export function useTemplateLibrary(): readonly GalleryTemplate[] | null | 'error' {
  const language = useLanguage();
  const [templates, setTemplates] = useState<readonly GalleryTemplate[] | null | 'error'>(null);
  useEffect(() => {
    let isGone = false;
    const show = (next: readonly GalleryTemplate[] | 'error') => {
      if (!isGone) setTemplates(next);
    };
    loadTemplates(language).then(show, () => show('error'));
    return () => {
      isGone = true;
    };
  }, [language]);
  return templates;
}
