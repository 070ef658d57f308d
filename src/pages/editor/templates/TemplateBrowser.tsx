import { useMemo, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { findDesignType } from '../state/designTypes.ts';
import { BuiltInTemplates } from './BuiltInTemplates.tsx';
import { browseTemplates, type GalleryQuery, packKey, purposeKey } from './browse.ts';
import { useBuiltInGraphics } from './builtInGraphics.ts';
import { type GalleryChoice, GalleryFilters } from './GalleryFilters.tsx';
import { GallerySection, type GalleryView } from './GallerySection.tsx';
import { type GalleryTemplate, useTemplateLibrary } from './library.ts';
import { NothingFound } from './NothingFound.tsx';
import { OwnTemplateCard, useOwnTemplates } from './OwnTemplates.tsx';
import { SampleStandings } from './SampleStandings.tsx';
import type { StartChoice } from './startFromChoice.ts';
import { TemplateCard } from './TemplateCard.tsx';
import './templateTexts.ts';
import './templates.css';

interface Props {
  view: GalleryView;
  onPick: (choice: StartChoice) => void;
  /** Of `designTypes`: no others are shown. */
  designType?: string | null;
  /** What is searched for goes on. */
  onClearDesignType?: (search: string) => void;
  initialQuery?: string;
}

/** Everything that a graphic can begin from. */
export function TemplateBrowser(props: Props) {
  const t = useTranslate();
  const library = useTemplateLibrary();
  if (library === null) return <Loading />;
  if (library === 'error') return <Empty isError fact={t('control.builder.library.templatesError')} />;
  return <Browser {...props} library={library} />;
}

function Browser({
  view,
  onPick,
  designType = null,
  onClearDesignType,
  initialQuery = '',
  library,
}: Props & { library: readonly GalleryTemplate[] }) {
  const t = useTranslate();
  const [search, setSearch] = useState(initialQuery);
  const [choice, choose] = useState<GalleryChoice>({ purpose: 'all', pack: null });
  const [isBuiltInOpen, openBuiltIn] = useState<boolean | null>(null);
  const own = useOwnTemplates();
  const builtIn = useBuiltInGraphics();
  const theme = useSessionThemeId();
  const type = findDesignType(designType);
  const query: GalleryQuery = {
    templates: library,
    own,
    builtIn,
    search,
    ...choice,
    theme,
    t,
    type: type?.id ?? null,
  };
  const result = useMemo(() => browseTemplates(query), Object.values(query));
  const isFiltered = search.trim() !== '' || type !== undefined;
  const pick = (template: GalleryTemplate) =>
    onPick({ kind: 'template', id: template.id, design: template.type });
  const cards = (templates: readonly GalleryTemplate[]) =>
    templates.map((template) => <TemplateCard key={template.id} template={template} onPick={pick} />);
  // What somebody searches by its name may be among them.
  const showsBuiltIn = search.trim() !== '' || result.total === result.builtInCount;

  return (
    <div className={`tp-browser ${view}`}>
      <div className="tp-bar">
        <SearchField
          label={t('control.builder.gallery.searchPh')}
          value={search}
          onChange={setSearch}
          wide={view === 'rail'}
          picks
        />
        <span role="status" className="tp-count">
          {search.trim() !== '' && t('control.builder.gallery.searchCount', { n: result.total })}
        </span>
        {search.trim() === '' && (
          <Button
            icon="plus"
            title={library.find(({ id }) => id === 'blank')?.about}
            onClick={() => onPick({ kind: 'blank' })}
          >
            {t('control.builder.gallery.blank')}
          </Button>
        )}
      </div>
      {type && (
        <p role="status" className="tp-filter">
          {t('control.studio.gallery.filter', { type: t(type.labelKey) })}
          {onClearDesignType && (
            <button type="button" className="tp-link" onClick={() => onClearDesignType(search)}>
              {t('control.studio.gallery.filter.clear')}
            </button>
          )}
          {type.id === 'sting' && <span>{t('control.builder.gallery.stingNote')}</span>}
        </p>
      )}
      <GalleryFilters result={result} onChoose={choose} />
      {result.recommended.length > 0 && (
        <GallerySection
          view={view}
          title={t('control.builder.gallery.recommended')}
          count={result.recommended.length}
        >
          {cards(result.recommended)}
        </GallerySection>
      )}
      {result.pack && (
        <GallerySection
          view={view}
          title={t('control.builder.gallery.pack.title', { name: t(packKey(result.pack)) })}
          count={result.packTemplates.length}
          hint={
            <>
              {t('control.builder.gallery.pack.sub')}{' '}
              <button type="button" className="tp-link" onClick={() => choose({ ...choice, pack: null })}>
                {t('control.builder.gallery.pack.clear')}
              </button>
            </>
          }
        >
          {cards(result.packTemplates)}
        </GallerySection>
      )}
      {result.groups.map((group) => (
        <GallerySection
          key={group.purpose}
          view={view}
          title={t(purposeKey(group.purpose))}
          count={group.templates.length}
          hint={
            group.purpose === 'championship' && (
              <SampleStandings textKey="control.builder.sampleStandings.gallery" />
            )
          }
        >
          {cards(group.templates)}
        </GallerySection>
      ))}
      {result.own.length > 0 && (
        <GallerySection
          view={view}
          title={t('control.builder.templateCat.myTemplates')}
          count={result.own.length}
        >
          {result.own.map((saved) => (
            <OwnTemplateCard
              key={saved.id}
              saved={saved}
              onPick={() => onPick({ kind: 'saved', id: saved.id })}
            />
          ))}
        </GallerySection>
      )}
      {result.builtInCount > 0 && (
        <BuiltInTemplates
          view={view}
          result={result}
          open={isBuiltInOpen ?? showsBuiltIn}
          onToggle={openBuiltIn}
          onPick={onPick}
          onPickTemplate={pick}
        />
      )}
      {result.total === 0 && (
        <NothingFound
          query={query}
          isFiltered={isFiltered}
          onClearSearch={() => setSearch('')}
          onClearDesignType={onClearDesignType}
        />
      )}
      {result.total > 0 && view !== 'rail' && (
        <p className="tp-foot">{t('control.builder.gallery.demoHelp')}</p>
      )}
    </div>
  );
}
