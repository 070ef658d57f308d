// The groups of settings in "Scenes", in their order: also what the searches of the settings and of the control window
// find there.
import type { ComponentType } from 'react';
import type { PanelId } from '#common/domain/control/panels.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { getDockPanel } from '../../control/registry.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { hasQuickSettings } from '../../forms/quick/overlayForms.ts';
import { settingsPieces } from '../pieces.ts';
import './sceneTexts.ts';

/**
 * SceneGroupsView draws the categories in this order. Each value is also the end of a text key,
 * control.scfg.cat. followed by the value, so a new category needs a text there for its heading
 * and for the search.
 */
export const sceneCategories = [
  'global',
  'standings',
  'qualifying',
  'popups',
  'moments',
  'branding',
] as const;
/**
 * Derived from the list, so an entry cannot name a category that the view would not draw.
 */
type SceneCategory = (typeof sceneCategories)[number];

/**
 * One group and where its content comes from. An entry should have at least one of overlayKey,
 * load and panel, or shownSceneGroups leaves it out. Where several are set, GroupContent takes the
 * overlay first, then load, then the panel.
 */
export interface SceneGroupEntry {
  /**
   * The heading that the group stands under. Its words also count in the search, so a group can be
   * found by its category.
   */
  readonly category: SceneCategory;
  /**
   * Key of the title text. The view also uses it as the React key, so it must be unique within its
   * category. The search looks it up in every language on offer. For a group without an overlay,
   * the translated title is also what its open state is stored by.
   */
  readonly titleKey: string;
  readonly icon: IconName;
  /** Further words that find it. */
  readonly termsKey?: string;
  /** Shows the settings of this overlay. */
  readonly overlayKey?: OverlayKey;
  /** Shows this panel. */
  readonly panel?: PanelId;
  /**
   * Loads a component for a group that is neither an overlay nor a panel. It is a function and not
   * a promise, so that listing or searching the groups does not start an import; that waits until
   * the content is drawn.
   */
  readonly load?: () => Promise<ComponentType>;
}

// biome-ignore format: one group a line
const sceneGroups: readonly SceneGroupEntry[] = [
  { category: 'global', titleKey: 'control.scfg.defaults.head', termsKey: 'control.scfg.terms.defaults', icon: 'adjustments-horizontal', load: settingsPieces.sceneDefaults },
  { category: 'global', titleKey: 'control.scfg.lang.head', icon: 'language', load: () => import('./LanguageGroup.tsx').then((m) => m.LanguageGroup) },
  { category: 'global', titleKey: 'control.scfg.names.head', termsKey: 'control.scfg.terms.names', icon: 'user', load: () => import('./nameGroups.tsx').then((m) => m.NameFormatGroup) },
  { category: 'global', titleKey: 'control.scfg.rotation.head', termsKey: 'control.scfg.terms.rotation', icon: 'rotate', load: () => import('./nameGroups.tsx').then((m) => m.NameRotationGroup) },

  { category: 'standings', titleKey: 'control.ovf.lb.head', termsKey: 'control.scfg.terms.leaderboard', icon: 'list-numbers', overlayKey: 'leaderboard' },
  { category: 'standings', titleKey: 'control.ovf.rel.head', icon: 'arrows-vertical', overlayKey: 'relative' },
  { category: 'standings', titleKey: 'control.ovf.dc.head', termsKey: 'control.scfg.terms.driverCard', icon: 'id-badge-2', overlayKey: 'driver-card' },
  { category: 'standings', titleKey: 'control.ovf.cc.head', icon: 'id-badge-2', overlayKey: 'career-card' },
  { category: 'standings', titleKey: 'overlay.name.battle', icon: 'users', overlayKey: 'battle' },
  { category: 'standings', titleKey: 'overlay.name.battle-card', icon: 'users', overlayKey: 'battle-card' },
  { category: 'standings', titleKey: 'control.ovf.tm.head', icon: 'map', overlayKey: 'track-map' },
  { category: 'standings', titleKey: 'control.ovf.tel.head', termsKey: 'control.scfg.terms.telemetry', icon: 'gauge', overlayKey: 'telemetry' },
  { category: 'standings', titleKey: 'control.ovf.mv.head', icon: 'arrows-vertical', overlayKey: 'movers' },
  { category: 'standings', titleKey: 'control.ovf.otw.head', icon: 'users', overlayKey: 'ones-to-watch' },
  { category: 'standings', titleKey: 'control.ovf.ss.head', termsKey: 'control.search.terms.sessionStatus', icon: 'flag', overlayKey: 'status' },
  { category: 'standings', titleKey: 'overlay.name.weather-banner', termsKey: 'control.search.terms.weather', icon: 'info-circle', overlayKey: 'weather-banner' },

  { category: 'qualifying', titleKey: 'overlay.name.hot-lap-cards', icon: 'stopwatch', overlayKey: 'hot-lap-cards' },
  { category: 'qualifying', titleKey: 'overlay.name.qualifying-status', icon: 'stopwatch', overlayKey: 'qualifying-status' },

  { category: 'popups', titleKey: 'control.scfg.popups.head', termsKey: 'control.search.terms.popups', icon: 'bell', load: () => import('./PopupTogglesGroup.tsx').then((m) => m.PopupTogglesGroup) },
  { category: 'popups', titleKey: 'control.ovf.pit.head', icon: 'clock', overlayKey: 'pit-popup' },

  { category: 'moments', titleKey: 'control.ovf.raceInfo.head', icon: 'info-circle', overlayKey: 'race-info' },
  { category: 'moments', titleKey: 'control.ovf.grid.head', termsKey: 'control.scfg.terms.grid', icon: 'flag', overlayKey: 'grid' },
  { category: 'moments', titleKey: 'control.ovf.podium.head', termsKey: 'control.scfg.terms.podium', icon: 'trophy', overlayKey: 'podium' },
  { category: 'moments', titleKey: 'control.ovf.results.head', termsKey: 'control.scfg.terms.results', icon: 'table', overlayKey: 'results' },

  { category: 'branding', titleKey: 'control.ovf.sponsor.head', termsKey: 'control.search.terms.sponsors', icon: 'photo', overlayKey: 'sponsors' },
  { category: 'branding', titleKey: 'control.ovf.stings.head', termsKey: 'control.search.terms.screenWipes', icon: 'player-play', overlayKey: 'stings' },
  { category: 'branding', titleKey: 'control.dock.panel.stings', termsKey: 'control.search.terms.screenWipes', icon: 'transition-right', panel: 'stings' },
  { category: 'branding', titleKey: 'control.dock.panel.bumpers', termsKey: 'control.search.terms.broadcastMedia', icon: 'movie', panel: 'bumpers' },
  { category: 'branding', titleKey: 'control.scfg.custom.head', termsKey: 'control.scfg.terms.custom', icon: 'vector-bezier-2', load: () => import('./CustomGraphicLinks.tsx').then((m) => m.CustomGraphicLinks) },
];

/** Those that have something to show. */
export function shownSceneGroups(): readonly SceneGroupEntry[] {
  // One usable source is enough. A loader counts as it stands, an overlay only if it has quick
  // settings, and a panel only if the dock registry knows it. The two groups about stings are
  // therefore judged apart: one by the overlay's quick settings, the other by the registered
  // panel. The registry is asked on each call and not when the module loads, so the answer fits
  // what is registered at that moment. The filter keeps the order of the list, which is the order
  // on the page.
  return sceneGroups.filter(
    ({ overlayKey, panel, load }) =>
      load !== undefined ||
      (overlayKey !== undefined && hasQuickSettings(overlayKey)) ||
      (panel !== undefined && getDockPanel(panel) !== undefined),
  );
}
