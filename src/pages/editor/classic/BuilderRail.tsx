/*
 * Draws the rail beside the canvas: the setup of the graphic, tabs for what can be added, assets,
 * layers and the library, and the content of the chosen tab, loaded when it is needed. Two states
 * choose that content, the tab and, under overlays, the library tab. They change by a press here
 * or by a request from elsewhere, which the rail answers for as long as it is mounted. Requests
 * use the panel names of the studio, so tables translate them into tabs.
 */
import { type ComponentType, useEffect, useId, useState } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Loading } from '../../core/ui/Empty.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Tabs, tabPanel } from '../../core/ui/Tabs.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { CapacityMeters } from '../elements/CapacityMeters.tsx';
import { Group } from '../elements/Group.tsx';
import { useGraphic } from '../graphic/builder.ts';
import { offeredPanels, type PanelId, provideStudioPanels } from '../state/panels.ts';
import { keepAtTop } from '../studio/keepAtTop.ts';
import { stacked } from '../studio/panelParts.tsx';
import type { PanelProps } from '../studio/panels.ts';
import { ThisDesignPanel } from '../templates/DesignsPanel.tsx';
import './classicTexts.ts';
import './classic.css';

type Load = () => Promise<ComponentType<PanelProps>>;

/**
 * The order here is the order on screen, and the type of a tab is derived from it. A new tab other
 * than overlays also needs a loader in the contents below, or the types don't match.
 */
const tabs = ['add', 'assets', 'layers', 'overlays'] as const;
type RailTab = (typeof tabs)[number];

// biome-ignore format: one tab a line
const contents: { readonly [T in Exclude<RailTab, 'overlays'>]: Load } = {
  add: () => import('./AddPanel.tsx').then((m) => m.AddPanel),
  // Wrapped in a component without props, so the query that the rail hands to its content doesn't
  // reach this panel.
  assets: () => import('../media/uploads/UploadsPanel.tsx').then((m) => () => <m.AssetsPanel />),
  layers: stacked(() => import('../studio/GroupsPanel.tsx').then((m) => m.GroupsPanel), () => import('../elements/LayersPanel.tsx').then((m) => m.LayersPanel)),
};

// biome-ignore format: one tab a line
const library = {
  templates: { labelKey: 'control.builder.library.templates', load: () => import('../templates/TemplateStorage.tsx').then((m) => m.TemplateStorage) },
  components: { labelKey: 'control.builder.library.components', load: () => import('../groups/SavedParts.tsx').then((m) => m.SavedParts) },
  drafts: { labelKey: 'control.builder.library.drafts', load: () => import('../templates/DesignsPanel.tsx').then((m) => m.DraftsPanel) },
  published: { labelKey: 'control.builder.library.published', load: () => import('../templates/PublishedPanel.tsx').then((m) => m.PublishedPanel) },
  bundles: { labelKey: 'control.builder.library.bundles', load: () => import('../bundles/BundlePanel.tsx').then((m) => m.BundlePanel) },
} satisfies Record<string, { labelKey: string; load: Load }>;
type LibraryTab = keyof typeof library;
/**
 * Object.keys keeps the order in which the entries are written, so that is also the order of the
 * library tabs.
 */
const libraryTabs = Object.keys(library) as LibraryTab[];

/** Which tab has what other places ask for as a panel of the studio. */
const tabOfPanel: { readonly [I in PanelId]?: RailTab } = {
  elements: 'add',
  uploads: 'assets',
  position: 'layers',
  design: 'overlays',
};
/**
 * Only names that differ from the library's own need an entry; 'bundles' or 'published' are
 * matched by name.
 */
const libraryOfTab: Readonly<Record<string, LibraryTab>> = { designs: 'drafts', parts: 'components' };

/** All that isn't the canvas nor a setting of a layer: what can be added, the layers, and the other graphics. */
export function BuilderRail() {
  const t = useTranslate();
  const id = useId();
  const graphic = useGraphic((draft) => draft);
  const [tab, setTab] = useState<RailTab>('add');
  const [libraryTab, setLibraryTab] = useState<LibraryTab>('templates');
  const [isSetupOpen, openSetup] = useState(false);
  // The graphic's id is part of the key, so a search in the layers of one graphic isn't carried
  // over to another.
  const [search, setSearch] = useKeptState(`classic.layers.${graphic.id}`, '');

  useEffect(() => {
    // The panels with a tab here, and 'allSettings', which has none and is answered by scrolling.
    const known = Object.fromEntries([...Object.keys(tabOfPanel), 'allSettings'].map((name) => [name, true]));
    offeredPanels.set(Object.keys(known) as PanelId[]);
    // What this returns is the cleanup of the effect. Running it once is enough: the handler uses
    // only state setters and constants of the module, so it can't hold an outdated value.
    return provideStudioPanels(({ id: panel, tab: asked = '' }) => {
      if (panel === 'allSettings') return showTopic(asked);
      // 'parts' leads to the overlays whichever panel was named, since saved parts are kept in the
      // library here. A panel without a tab gets false and changes nothing.
      const next = asked === 'parts' ? 'overlays' : tabOfPanel[panel];
      if (!next) return false;
      setTab(next);
      // Asked for 'design' with 'designs', the rail opens overlays and drafts; with 'published' it
      // opens that tab. An empty or unknown name leaves the library tab as it was.
      const inLibrary = libraryOfTab[asked] ?? libraryTabs.find((name) => name === asked);
      if (inLibrary) setLibraryTab(inLibrary);
      return true;
    }, known);
  }, []);

  // The loaders stand in tables outside the component, so the same tab gives the same function at
  // each render.
  const Content = lazyPage(tab === 'overlays' ? library[libraryTab].load : contents[tab], Loading);
  // Only the layers get the search text; other tabs are given an empty query. The inner element is
  // a tab panel only under overlays, where the second row of tabs exists to label it.
  return (
    <aside
      className="cl-rail"
      aria-label={t('control.builder.rail.editing')}
      data-tour="te-panels"
      data-region
    >
      <header>
        <Icon name="pencil" />
        <small>{t('control.builder.rail.editing')}</small>
        <b className="ui-cut" title={graphic.name}>
          {graphic.name}
        </b>
      </header>
      <Group
        title={t('control.builder.rail.documentSetup')}
        note={<small>{t('control.builder.rail.documentSetupHint')}</small>}
        open={isSetupOpen}
        onToggle={() => openSetup(!isSetupOpen)}
      >
        <ThisDesignPanel />
      </Group>
      <Tabs
        id={id}
        label={t('control.builder.rail.editing')}
        value={tab}
        tabs={tabs.map((value) => ({ value, label: t(`control.builder.tab.${value}`) }))}
        onChange={setTab}
      />
      <CapacityMeters draft={graphic} />
      <div className="cl-rail-body" {...tabPanel(id)}>
        {tab === 'layers' && (
          <SearchField
            label={t('control.builder.tab.layersSearch')}
            value={search}
            onChange={setSearch}
            wide
          />
        )}
        {tab === 'overlays' && (
          <Tabs
            id={`${id}-library`}
            label={t('control.builder.library.label')}
            value={libraryTab}
            tabs={libraryTabs.map((value) => ({ value, label: t(library[value].labelKey) }))}
            onChange={setLibraryTab}
          />
        )}
        <div {...(tab === 'overlays' && tabPanel(`${id}-library`))}>
          <Content query={tab === 'layers' ? search : ''} onQuery={setSearch} />
        </div>
      </div>
    </aside>
  );
}

/** The settings stand beside the canvas. */
function showTopic(topic: string): boolean {
  // The topic comes from the caller and is escaped, so that a quote in it can't break the
  // selector. When no group has that topic nothing moves, and the answer is still true.
  const group = document.querySelector(`.cl-inspector [data-topic="${CSS.escape(topic)}"]`);
  if (group) keepAtTop(group);
  return true;
}
