import { type ReactNode, useEffect, useId, useMemo, useRef, useState } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { TemplatePack, TemplatePurpose } from '#common/templates/types.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useSessionThemeId } from '../../core/theme/useSessionThemeId.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Chip } from '../../core/ui/Chip.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { OverlayPicture } from '../../overlays/OverlayPicture.tsx';
import { editorApi } from '../api/editorApi.ts';
import { myTemplates, reloadTemplates, type SavedTemplate, templateKind } from '../graphic/myTemplates.ts';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { soleShowTrigger } from '../preview/race/graphicPurpose.ts';
import { useStillRaceOf } from '../preview/race/stillRace.ts';
import { findDesignType } from '../state/designTypes.ts';
import { useStore } from '../state/store.ts';
import { browseTemplates, type GalleryQuery, packKey, purposeKey, purposes } from './browse.ts';
import { useBuiltInGraphics } from './builtInGraphics.ts';
import { type GalleryTemplate, useTemplateLibrary } from './library.ts';
import type { StartChoice } from './startFromChoice.ts';
import { StartCard, TemplateCard } from './TemplateCard.tsx';
import { templateNeeds } from './templateNeeds.ts';
import './templateTexts.ts';
import './templates.css';

interface Props {
  /** A page of its own, in place of the canvas, or the narrow list in a panel. */
  view: 'page' | 'panel' | 'rail';
  onPick: (choice: StartChoice) => void;
  /** Of `designTypes`: no others are shown. */
  designType?: string | null;
  onClearDesignType?: () => void;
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
  const [purpose, setPurpose] = useState<TemplatePurpose | 'all'>('all');
  const [pack, setPack] = useState<TemplatePack | null>(null);
  const [isBuiltInOpen, openBuiltIn] = useState<boolean | null>(null);
  const own = useOwnTemplates();
  const builtIn = useBuiltInGraphics();
  const theme = useSessionThemeId();
  const type = findDesignType(designType);
  const query: GalleryQuery = {
    ...{ templates: library, own, builtIn, search, purpose, pack, theme, t },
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
            <button type="button" className="tp-link" onClick={onClearDesignType}>
              {t('control.studio.gallery.filter.clear')}
            </button>
          )}
          {type.id === 'sting' && <span>{t('control.builder.gallery.stingNote')}</span>}
        </p>
      )}
      {result.counts.size > 1 && (
        <Chips label={t('control.builder.gallery.purpose')}>
          <PressedCount
            name={t(purposeKey('all'))}
            count={[...result.counts.values()].reduce((sum, count) => sum + count, 0)}
            on={result.pack === null && result.purpose === 'all'}
            onPress={() => {
              setPurpose('all');
              setPack(null);
            }}
          />
          {purposes
            .filter((one) => result.counts.has(one))
            .map((one) => (
              <PressedCount
                key={one}
                name={t(purposeKey(one))}
                count={result.counts.get(one) ?? 0}
                on={result.pack === null && result.purpose === one}
                onPress={() => {
                  setPurpose(one);
                  setPack(null);
                }}
              />
            ))}
        </Chips>
      )}
      {result.packs.size > 0 && (
        <Chips label={t('control.builder.gallery.packs')} isNamed>
          {[...result.packs].map(([one, count]) => (
            <PressedCount
              key={one}
              name={t(packKey(one))}
              count={count}
              on={result.pack === one}
              onPress={() => {
                setPurpose('all');
                setPack(result.pack === one ? null : one);
              }}
            />
          ))}
        </Chips>
      )}
      {result.recommended.length > 0 && (
        <Section
          view={view}
          title={t('control.builder.gallery.recommended')}
          count={result.recommended.length}
        >
          <Cards>{cards(result.recommended)}</Cards>
        </Section>
      )}
      {result.pack && (
        <Section
          view={view}
          title={t('control.builder.gallery.pack.title', { name: t(packKey(result.pack)) })}
          count={result.packTemplates.length}
          hint={
            <>
              {t('control.builder.gallery.pack.sub')}{' '}
              <button type="button" className="tp-link" onClick={() => setPack(null)}>
                {t('control.builder.gallery.pack.clear')}
              </button>
            </>
          }
        >
          <Cards>{cards(result.packTemplates)}</Cards>
        </Section>
      )}
      {result.groups.map((group) => (
        <Section
          key={group.purpose}
          view={view}
          title={t(purposeKey(group.purpose))}
          count={group.templates.length}
          hint={group.purpose === 'championship' && <SampleStandings />}
        >
          <Cards>{cards(group.templates)}</Cards>
        </Section>
      ))}
      {result.own.length > 0 && (
        <Section view={view} title={t('control.builder.templateCat.myTemplates')} count={result.own.length}>
          <Cards>
            {result.own.map((saved) => (
              <OwnCard key={saved.id} saved={saved} onPick={() => onPick({ kind: 'saved', id: saved.id })} />
            ))}
          </Cards>
        </Section>
      )}
      {result.builtInCount > 0 && (
        <BuiltIn count={result.builtInCount} open={isBuiltInOpen ?? showsBuiltIn} onToggle={openBuiltIn}>
          {result.builtIn.length > 0 && (
            <Section
              view={view}
              isInner
              title={t('control.builder.templateCat.shipped')}
              count={result.builtIn.length}
            >
              <Cards>
                {result.builtIn.map(({ scene, label, design }) => (
                  <StartCard
                    key={scene}
                    name={label}
                    picture={(label) => <BuiltInPicture scene={scene} label={label} />}
                    needs={templateNeeds(design)}
                    moment={null}
                    onPick={() => onPick({ kind: 'shipped', scene })}
                  />
                ))}
              </Cards>
            </Section>
          )}
          {result.rebuilds.map(({ category, templates }) => (
            <Section
              key={category}
              view={view}
              isInner
              title={t(`control.builder.templateCat.${category}`)}
              count={templates.length}
            >
              <Cards>{cards(templates)}</Cards>
            </Section>
          ))}
        </BuiltIn>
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

/** Those of all kinds but parts, which go into graphics that are there already. */
function useOwnTemplates(): readonly SavedTemplate[] {
  const own = useStore(myTemplates, (templates) => templates.own);
  useEffect(() => {
    if (myTemplates.get().state !== 'ready') void reloadTemplates();
  }, []);
  return useMemo(() => own.filter((template) => templateKind(template) !== 'component'), [own]);
}

function Chips({
  label,
  isNamed = false,
  children,
}: {
  label: string;
  isNamed?: boolean;
  children: ReactNode;
}) {
  const group = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(group);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a line.
    <div ref={group} role="group" aria-label={label} className="tp-chips" {...keys}>
      {isNamed && <span aria-hidden="true">{label}</span>}
      {children}
    </div>
  );
}

function PressedCount(props: { name: string; count: number; on: boolean; onPress: () => void }) {
  return (
    <Chip on={props.on} onPress={props.onPress}>
      {props.name} <span className="tp-number">{props.count}</span>
    </Chip>
  );
}

interface SectionProps {
  view: Props['view'];
  /** Within the built-in ones. */
  isInner?: boolean;
  title: string;
  count: number;
  hint?: ReactNode;
  children: ReactNode;
}

function Section({ view, isInner = false, title, count, hint, children }: SectionProps) {
  const id = useId();
  const level = (view === 'page' ? 2 : 4) + (isInner ? 1 : 0);
  const Heading = `h${level}` as 'h2';
  return (
    <section aria-labelledby={id} className="tp-section">
      <Heading>
        <span id={id}>{title}</span> <span className="tp-number">{count}</span>
      </Heading>
      {hint && <p className="tp-hint">{hint}</p>}
      {children}
    </section>
  );
}

/** One stop of the Tab key; the arrows lead from card to card. */
function Cards({ children }: { children: ReactNode }) {
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  return (
    <ul ref={list} className="tp-cards" {...keys}>
      {children}
    </ul>
  );
}

function OwnCard({ saved, onPick }: { saved: SavedTemplate; onPick: () => void }) {
  const t = useTranslate();
  const [isAsked, ask] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  const { id, name, def } = saved;
  const remove = async () => {
    ask(false);
    const answer = await editorApi.deleteMyTemplate(id);
    setFailure(answer.ok ? null : answer.error);
    if (answer.ok) await reloadTemplates();
  };
  return (
    <StartCard
      name={name}
      picture={(label, plays) => <GraphicThumbnail graphic={def} label={label} plays={plays} />}
      needs={templateNeeds(def)}
      moment={soleShowTrigger(def)}
      onPick={onPick}
    >
      <Button
        kind="quiet"
        size="s"
        icon="trash"
        className="tp-delete"
        title={t('control.builder.myTemplates.delete')}
        aria-label={`${t('control.builder.myTemplates.delete')}: ${name}`}
        onClick={() => ask(true)}
      />
      {failure && (
        <p role="alert" className="tp-failure">
          {t('control.builder.myTemplates.deleteFailed')}: {failure}
        </p>
      )}
      {isAsked && (
        <ConfirmDialog
          title={t('control.builder.myTemplates.deleteConfirm', { name })}
          confirmWords={t('control.builder.myTemplates.delete')}
          onConfirm={() => void remove()}
          onCancel={() => ask(false)}
        />
      )}
    </StartCard>
  );
}

function BuiltInPicture({ scene, label }: { scene: OverlayKey; label: string }) {
  return <OverlayPicture overlayKey={scene} label={label} payloads={useStillRaceOf(scene)} zoomed />;
}

/** Folded: most want something of their own, and its pictures cost the most. */
function BuiltIn(props: {
  count: number;
  open: boolean;
  onToggle: (open: boolean) => void;
  children: ReactNode;
}) {
  const { count, open, onToggle, children } = props;
  const t = useTranslate();
  return (
    <div className="tp-built-in">
      <button type="button" aria-expanded={open} onClick={() => onToggle(!open)}>
        <Icon name={open ? 'chevron-down' : 'chevron-right'} />
        <b>{t('control.builder.gallery.builtIn.title')}</b>
        <span className="tp-number">{count}</span>
        <small>{t('control.builder.gallery.builtIn.sub')}</small>
      </button>
      {open && children}
    </div>
  );
}

/** Without a championship its cards show invented standings. */
function SampleStandings() {
  const t = useTranslate();
  const hasOwn = useTopic('championship', ({ standings }) => standings !== null);
  if (hasOwn) return null;
  return (
    <>
      {t('control.builder.sampleStandings.gallery')}{' '}
      {hasControlPage('settings', 'league-championship') && (
        <button
          type="button"
          className="tp-link"
          onClick={() => openControlPage('settings', 'league-championship')}
        >
          {t('control.builder.sampleStandings.setUp')}
        </button>
      )}
    </>
  );
}

interface NothingProps {
  query: GalleryQuery;
  isFiltered: boolean;
  onClearSearch: () => void;
  onClearDesignType?: () => void;
}

function NothingFound({ query, isFiltered, onClearSearch, onClearDesignType }: NothingProps) {
  const t = useTranslate();
  const isSearched = query.search.trim() !== '';
  const elsewhere =
    isSearched && query.type && onClearDesignType
      ? browseTemplates({ ...query, type: null, purpose: 'all', pack: null }).total
      : 0;
  if (!isFiltered) return null;
  if (elsewhere > 0) {
    const type = t(findDesignType(query.type)?.labelKey ?? '');
    return (
      <Empty
        icon="search"
        fact={t('control.studio.gallery.searchElsewhere', { type, n: elsewhere })}
        action={
          <Button onClick={onClearDesignType}>
            {t('control.studio.gallery.searchElsewhereAction', { n: elsewhere })}
          </Button>
        }
      />
    );
  }
  return (
    <Empty
      icon="search"
      fact={t('control.builder.gallery.searchNone')}
      action={isSearched && <Button onClick={onClearSearch}>{t('control.panelState.clearSearch')}</Button>}
    />
  );
}
