// All that the search of the control window finds: sections, views, graphics, columns of the live timing and settings.
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { driverTableColumns } from '../control/director/table/driverTableColumns.ts';
import { adminWords } from '../control/race-admin/adminCommands.ts';
import '../control/race-admin/raceAdminTexts.ts';
import { dockPanels, getDockPanel } from '../control/registry.ts';
import { panelOfSection, SECTIONS } from '../control/shell/sectionList.ts';
import { translateIn } from '../core/texts/translate.ts';
import {
  parseSearchQuery,
  rankSearchResults,
  type SearchText,
  scoreSearchText,
} from '../core/ui/fuzzySearch.ts';
import { hasControlPage } from '../core/windows/controlNavigation.ts';
import type { FormLabels } from '../forms/formLabels.ts';
import { settingsPlace } from '../settings/sections.ts';
import { settingsEntries } from '../settings/shell/searchSettings.ts';

/** The English words, which guides use, whatever the operator's language. */
const ENGLISH_WEIGHT = 0.85;
const TERMS_WEIGHT = 0.7;
const COLUMNS_BOOST = 0.9;
const WINDOWS_BOOST = 1.5;
/** A panel that is called like a graphic stands before it. */
const GRAPHICS_BOOST = 0.95;
const MOST_HITS = 40;
const MOST_HELP_HITS = 5;

export interface SearchHit {
  readonly kind: 'nav' | 'view' | 'window' | 'setting' | 'help' | 'design';
  /** A page of the control window, a section of the settings or of the help, or the key of a graphic in the editors. */
  readonly id: string;
  readonly label: string;
  /** The way there, as the operator reads it. */
  readonly where: string;
  /** The row of the section that is brought into view. */
  readonly focusLabel?: string;
  /** Finds the group of the scenes. */
  readonly sceneQuery?: string;
  /** The graphic that is brought into view on the board. */
  readonly overlay?: string;
}

export interface SearchEntry {
  readonly hit: SearchHit;
  readonly own: readonly SearchText[];
  /** Can lift an entry, but not find it. */
  readonly context: readonly SearchText[];
  readonly boost: number;
}

const sectionTerms: Readonly<Record<string, string | undefined>> = {
  live: 'control.search.terms.live',
  preview: 'control.search.terms.preview',
  timing: 'control.search.terms.timing',
  overlays: 'control.search.terms.overlays',
  camera: 'control.search.terms.camera',
  'auto-director': 'control.search.terms.autoDirector',
  'auto-race-control': 'control.search.terms.autoRaceControl',
  incidents: 'control.search.terms.incidents',
  cloud: 'control.search.terms.cloud',
  'race-report': 'control.search.terms.raceReport',
  'theme-editor': 'control.search.terms.themeEditor',
  help: 'control.search.terms.help',
};

const panelTerms: Readonly<Record<string, string | undefined>> = {
  clips: 'control.search.terms.clips',
  director: 'control.search.terms.director',
  'race-admin': 'control.search.terms.raceAdmin',
  'session-events': 'control.search.terms.sessionEvents',
};

/** Texts that stand in a panel itself: who looks for one of its keys finds it. */
const panelWords: Readonly<Record<string, readonly string[] | undefined>> = { 'race-admin': adminWords };

/** Panels that stand in another view, or in a section of the settings. */
const homes: Readonly<Record<string, { readonly view: string } | { readonly setting: string } | undefined>> =
  {
    'clip-queue': { view: 'clips' },
    stewards: { view: 'race-admin' },
    sequences: { setting: 'automations' },
    'league-schedule': { setting: 'league-schedule' },
    'running-order': { view: 'live-timing' },
  };

export function globalSearchIndex(t: Translate, newStudio: boolean, formLabels: FormLabels): SearchEntry[] {
  const textsOf = (key: string, termsKey?: string): SearchText[] => [
    t(key),
    { text: translateIn('en', key), weight: ENGLISH_WEIGHT },
    { text: termsKey && t(termsKey), weight: TERMS_WEIGHT },
  ];
  const entry = (hit: SearchHit, own: readonly SearchText[], boost = 1): SearchEntry => ({
    hit,
    own,
    context: [hit.where],
    boost,
  });
  const path = (...keys: readonly string[]) => keys.map((key) => t(key)).join(' › ');

  const sections = SECTIONS.flatMap(({ items }) => items).filter(
    ({ id }) => id !== 'account' && hasControlPage(id),
  );
  const shownPanels = new Set(sections.map(({ id }) => panelOfSection(id)));
  const timing = shownPanels.has('live-timing') ? 'timing' : 'live-timing';
  const settingsTitle = 'control.settings.nav.title';
  return [
    ...sections.map(({ id, labelKey }) =>
      entry(
        { kind: 'nav', id, label: t(labelKey), where: t('control.gsearch.where.nav') },
        textsOf(labelKey, sectionTerms[id]),
      ),
    ),
    ...dockPanels
      .filter(({ id, dev, menuHidden }) => !dev && !menuHidden && !shownPanels.has(id))
      .map(({ id, titleKey }) =>
        entry({ kind: 'view', id, label: t(titleKey), where: t('control.gsearch.where.view') }, [
          ...textsOf(titleKey, panelTerms[id]),
          ...(panelWords[id] ?? []).map((key) => ({ text: t(key), weight: TERMS_WEIGHT })),
        ]),
      ),
    entry(
      {
        kind: 'window',
        id: 'commentator',
        label: t('control.dock.commentator'),
        where: t('control.gsearch.where.window'),
      },
      // Also by the command's name: its key stands in the settings, and who looks for a window wants to open it.
      [
        ...textsOf('control.dock.commentator', 'control.gsearch.commentator.terms'),
        t('control.hotkeys.cmd.commentatorView'),
      ],
      WINDOWS_BOOST,
    ),
    ...(hasControlPage('overlays') ? overlayRegistry : []).map(({ key: overlay }) => {
      const nameKey = `overlay.name.${overlay}`;
      const where = t('control.dock.panel.overlays');
      const hit = { kind: 'nav', id: 'overlays', label: t(nameKey), where, overlay } as const;
      return entry(hit, textsOf(nameKey), GRAPHICS_BOOST);
    }),
    ...driverTableColumns.map(({ labelKey, titleKey, titleVars }) =>
      entry(
        {
          kind: timing === 'timing' ? 'nav' : 'view',
          id: timing,
          label: t(titleKey, titleVars),
          where: t('control.gsearch.where.ltColumns'),
        },
        [
          t(titleKey, titleVars),
          { text: translateIn('en', titleKey, titleVars), weight: ENGLISH_WEIGHT },
          t(labelKey),
        ],
        COLUMNS_BOOST,
      ),
    ),
    ...dockPanels.flatMap(({ id, titleKey }) => {
      const home = homes[id];
      if (!home) return [];
      const place = 'setting' in home ? settingsPlace(home.setting) : null;
      if ('setting' in home && place) {
        const where = path(settingsTitle, place.section.labelKey);
        return [entry({ kind: 'setting', id: home.setting, label: t(titleKey), where }, textsOf(titleKey))];
      }
      // A panel whose settings aren't there yet is a view itself.
      const view = getDockPanel('view' in home ? home.view : id);
      if (!view) return [];
      const where = path('control.gsearch.where.view', view.titleKey);
      return [entry({ kind: 'view', id: view.id, label: t(titleKey), where }, textsOf(titleKey))];
    }),
    ...settingsEntries(t, newStudio, formLabels).map(({ id, hit, own, context }): SearchEntry => {
      const labelKey = settingsPlace(id)?.section.labelKey ?? settingsTitle;
      const where = hit ? path(settingsTitle, labelKey) : t(settingsTitle);
      return {
        hit: {
          kind: 'setting',
          id: hit?.section ?? id,
          label: hit?.label ?? t(labelKey),
          where,
          ...(hit && { focusLabel: hit.focus ?? hit.label, sceneQuery: hit.sceneQuery }),
        },
        own,
        context,
        boost: 1,
      };
    }),
  ];
}

export const keyOfHit = ({ kind, id, label, overlay }: SearchHit) =>
  JSON.stringify([kind, id, label, overlay]);

/** The best first. At least one word must match what the entry itself is called, not only where it stands. */
export function searchEverything(entries: readonly SearchEntry[], text: string): SearchHit[] {
  const query = parseSearchQuery(text);
  const isFoundByItself = ({ own }: SearchEntry) =>
    query.tokens.some((token) => scoreSearchText({ phrase: token, tokens: [token] }, own) > 0);
  const hits = rankSearchResults(entries, query, ({ own, context }) => [...own, ...context])
    .filter(({ item }) => isFoundByItself(item))
    .sort((a, b) => b.score * b.item.boost - a.score * a.item.boost)
    .map(({ item }) => item.hit);
  const first = new Map(hits.toReversed().map((hit) => [keyOfHit(hit), hit]));
  const help = hits.filter(({ kind }) => kind === 'help').slice(0, MOST_HELP_HITS);
  return hits
    .filter((hit) => first.get(keyOfHit(hit)) === hit && (hit.kind !== 'help' || help.includes(hit)))
    .slice(0, MOST_HITS);
}
