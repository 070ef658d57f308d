import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Empty, Loading } from '../../../core/ui/Empty.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { DesignCards } from '../cards/DesignCards.tsx';
import { searchDesigns } from '../designs/searchDesigns.ts';
import { useHubDesigns } from '../designs/useHubDesigns.ts';
import { PageHeading } from '../PageHeading.tsx';
import { Unreachable } from '../Unreachable.tsx';

/** All designs of the operator's own. */
export function Projects({ query }: { query: string }) {
  const t = useTranslate();
  const [search, setSearch] = useState(query);
  const { designs, ready, unreachable, retry } = useHubDesigns();
  return (
    <>
      <PageHeading title={t('control.studio.nav.projects')} hint={t('control.studio.projects.sub')} />
      <div className="hub-body">
        {unreachable && <Unreachable onRetry={retry} />}
        {!unreachable && !ready && designs.length === 0 && <Loading />}
        {!unreachable && (ready || designs.length > 0) && (
          <>
            {designs.length > 0 && (
              <SearchField
                label={t('control.studio.projects.search.ph')}
                value={search}
                onChange={setSearch}
              />
            )}
            <DesignCards
              designs={searchDesigns(designs, search)}
              all={designs}
              empty={<Empty icon="folder" fact={t('control.studio.projects.empty')} />}
            />
          </>
        )}
      </div>
    </>
  );
}
