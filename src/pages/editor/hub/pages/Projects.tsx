import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Empty } from '../../../core/ui/Empty.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { DesignCards } from '../cards/DesignCards.tsx';
import { searchDesigns } from '../designs/searchDesigns.ts';
import { useHubDesigns } from '../designs/useHubDesigns.ts';
import { PageHeading } from '../PageHeading.tsx';

/** All designs of the operator's own. */
export function Projects({ query }: { query: string }) {
  const t = useTranslate();
  const [search, setSearch] = useState(query);
  const loaded = useHubDesigns();
  const isEmpty = loaded.designs.length === 0;
  return (
    <>
      <PageHeading title={t('control.studio.nav.projects')} hint={t('control.studio.projects.sub')} />
      <div className="hub-body">
        {!isEmpty && (
          <SearchField label={t('control.studio.projects.search.ph')} value={search} onChange={setSearch} />
        )}
        <section>
          <DesignCards
            loaded={loaded}
            designs={searchDesigns(loaded.designs, search)}
            empty={
              <Empty
                icon={isEmpty ? 'folder' : 'search'}
                fact={t(isEmpty ? 'control.studio.projects.empty' : 'control.studio.projects.none')}
              />
            }
          />
        </section>
      </div>
    </>
  );
}
