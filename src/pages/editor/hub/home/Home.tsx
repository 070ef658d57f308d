/*
 * Draws the home page in one of two views, chosen by the trimmed search: kinds, templates, latest
 * designs and a side column without one, and the results with one. useHubDesigns is called once
 * here and its answer handed down, so both views work from the same lists and the same order.
 * Enter in the field opens the best design found, or goes to the templates with the same words.
 */
import { type FormEvent, useRef, useState } from 'react';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Empty } from '../../../core/ui/Empty.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { goTo } from '../../state/intent.ts';
import { DesignCards } from '../cards/DesignCards.tsx';
import { useOpenType } from '../create/useOpenType.tsx';
import { searchDesigns } from '../designs/searchDesigns.ts';
import { type HubDesigns, useHubDesigns } from '../designs/useHubDesigns.ts';
import { hubParts } from '../hubParts.ts';
import { openDesign } from '../openDesign.ts';
import { PageHeading } from '../PageHeading.tsx';
import { SectionHead } from '../SectionHead.tsx';
import { DesignTypeRow } from './DesignTypeRow.tsx';
import { HomeSearch } from './HomeSearch.tsx';
import { HomeSide } from './HomeSide.tsx';
import { HomeTemplates } from './HomeTemplates.tsx';

/** Two lines of four. */
const LATEST = 8;

/** What the operator can begin, and what he was working on. */
export function Home({ query }: { query: string }) {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  // The prop gives only the starting text. From then on the field has its own state, until the
  // page is mounted anew.
  const [search, setSearch] = useState(query);
  const loaded = useHubDesigns();
  // Both views open kinds through this one openType, so its choice is drawn once, after the body,
  // whichever view stands.
  const { openType, choice } = useOpenType();
  const wanted = search.trim();
  // searchDesigns returns the whole list for an empty query, so it is not asked then: otherwise
  // Enter in an empty field would open the first design.
  const found = wanted === '' ? [] : searchDesigns(loaded.designs, wanted);
  const toTemplates = () => void goTo({ page: 'templates', query: wanted });
  /** Opens the operator's own design that answers best; without one there may be a template. */
  const submit = (event: FormEvent) => {
    // Without this the browser would send the form itself and leave the page.
    event.preventDefault();
    // The results are ranked, so the first is the best. With an empty search neither branch runs
    // and Enter does nothing.
    if (found[0]) void openDesign(found[0]);
    else if (wanted) toTemplates();
  };
  // Stays falsy when the hub has no such part, and nothing is drawn in its place.
  const Setup = hubParts.setup && lazyPage(hubParts.setup);
  return (
    <>
      <PageHeading title={t('control.studio.home.title')} />
      <div className="hub-body">
        {wanted === '' && <SkipLink />}
        {Setup && <Setup />}
        <search>
          <form className="hub-search" onSubmit={submit}>
            <SearchField
              label={t('control.studio.home.search.ph')}
              value={search}
              onChange={setSearch}
              wide
            />
          </form>
          {wanted === '' && !isReadOnly && <DesignTypeRow onOpen={openType} />}
        </search>
        {wanted === '' ? (
          <Overview loaded={loaded} />
        ) : (
          <HomeSearch
            query={wanted}
            loaded={loaded}
            found={found}
            onOpenType={openType}
            onTemplates={toTemplates}
            onClear={() => setSearch('')}
          />
        )}
      </div>
      {choice}
    </>
  );
}

/** Past the kinds and the templates, for the keyboard. */
function SkipLink() {
  const t = useTranslate();
  const link = useRef<HTMLButtonElement>(null);
  const skip = () => {
    // The latest designs are drawn by another component, so they are looked up from the ancestor
    // that both share. If none is found, the focus stays where it is.
    const page = link.current?.closest('.hub-main');
    page?.querySelector<HTMLElement>('.hub-latest [data-design], .hub-latest h2')?.focus();
  };
  return (
    <button ref={link} type="button" className="ui-btn hub-skip" onClick={skip}>
      {t('control.studio.home.skipToDesigns')}
    </button>
  );
}

/**
 * The view without a search. The designs come already in their steady order, so the first eight
 * are cut off without sorting again: a card doesn't jump to the front just because its design was
 * changed while the page is open.
 */
function Overview({ loaded }: { loaded: HubDesigns }) {
  const t = useTranslate();
  const Missions = hubParts.missions && lazyPage(hubParts.missions);
  return (
    <>
      <HomeTemplates />
      <div className="hub-columns">
        <div>
          <section className="hub-latest" aria-label={t('control.studio.home.recent')} data-tour="sh-designs">
            <SectionHead
              title={t('control.studio.home.recent')}
              link={t('control.studio.home.seeAll')}
              page="projects"
            />
            <DesignCards
              loaded={loaded}
              designs={loaded.designs.slice(0, LATEST)}
              label={t('control.studio.home.recent')}
              empty={
                <Empty icon="design-graphic" fact={t('control.studio.home.recent.empty')}>
                  {t('control.studio.home.recent.emptyHint')}
                </Empty>
              }
            />
          </section>
          {Missions && <Missions />}
        </div>
        <HomeSide loaded={loaded} />
      </div>
    </>
  );
}
