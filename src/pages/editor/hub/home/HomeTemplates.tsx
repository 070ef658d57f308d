/*
 * Offers a short row of templates on the home, ranked by recommendTemplates for the theme of the
 * session. The library hook feeds the ranking, and a picked card goes through begin, which turns
 * its id and type into an intent for goTo. While the library has not arrived the heading stands
 * over a loading sign; with nothing to offer, the whole section is left out.
 */
import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { Loading } from '../../../core/ui/Empty.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { goTo } from '../../state/intent.ts';
import { recommendTemplates } from '../../templates/browse.ts';
import { type GalleryTemplate, useTemplateLibrary } from '../../templates/library.ts';
import { graphicIntentFor } from '../../templates/startFromChoice.ts';
import { TemplateCard } from '../../templates/TemplateCard.tsx';
import { SectionHead } from '../SectionHead.tsx';

/** One line. */
const SHOWN = 6;

/** Those that go best with the look on air. */
export function HomeTemplates() {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  const theme = useSessionThemeId();
  const library = useTemplateLibrary();
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  // This return stands after all the hooks, because React needs them called in the same order on
  // each render.
  if (library === 'error' || isReadOnly) return null;
  // A library that is still falsy passes through unchanged and leads to the loading sign below.
  // The cut comes after the ranking, so the six best remain.
  const templates = library && recommendTemplates(library, theme).slice(0, SHOWN);
  // While loading, the optional chain gives undefined, which is not 0, so only a loaded but empty
  // list hides the section.
  if (templates?.length === 0) return null;
  const title = t('control.studio.home.templates');
  const begin = ({ id, type }: GalleryTemplate) =>
    void goTo({ editor: graphicIntentFor({ kind: 'template', id, design: type }) });
  return (
    <section className="hub-templates" aria-label={title} data-tour="sh-templates">
      <SectionHead title={title} link={t('control.studio.home.templates.all')} page="templates" />
      {templates ? (
        <ul ref={list} className="tp-cards" {...keys}>
          {templates.map((template) => (
            <TemplateCard key={template.id} template={template} onPick={begin} />
          ))}
        </ul>
      ) : (
        <Loading />
      )}
    </section>
  );
}
