// What the settings consist of. A section is offered everywhere (navigation, search, links of other pages) as soon as
// its line stands here; a group without sections isn't shown.
import type { ComponentType } from 'react';
import type { PanelId } from '#common/domain/control/panels.ts';
import { getDockPanel } from '../control/registry.ts';
import type { leagueSectionIds, SettingsSectionId } from '../control/settingsPages.ts';
import type { IconName } from '../core/ui/icons.ts';
import { accountRows, profileRows } from './account/searchRows.ts';
import { appearanceRows, resetRows } from './appearance/searchRows.ts';
import { cameraRows } from './cameras/searchRows.ts';
import { championshipRows } from './championship/searchRows.ts';
import { hotkeyRows } from './hotkeys/searchRows.ts';
import type { LeagueTab, LeagueTabs } from './LeagueContext.ts';
import { leagueRows } from './league/searchRows.ts';
import { clipKeyRow, ndiRows, obsRows } from './outputs/searchRows.ts';
import { yazrekRows } from './partner/searchRows.ts';
import { configFileRow, rosterSearchRows } from './roster/searchRows.ts';
import { presetsRow } from './scenes/searchRows.ts';
import { setupRows } from './setups/searchRows.ts';
import { themeRows } from './themes/searchRows.ts';
import './settingsTexts.ts';
import type { SearchRow } from './searchRow.ts';

/**
 * Resolves to the component itself, not to its module, so each loader picks its named export in a
 * `then`. The import runs when the loader is called, so listing a section here doesn't yet fetch
 * its code. For the sections made from panels, `panelSection` is called with the panel's id and
 * gives the component.
 */
type Load = () => Promise<ComponentType>;

/**
 * One entry of the table below. Only `panel` decides whether the entry is shown; the other fields
 * describe it to whoever lists, searches or opens it.
 */
export interface SettingsSection {
  /**
   * Has to be unique across the groups, for `settingsPlace` takes the first match. The id "league"
   * is also written out there, so the two must change together.
   */
  readonly id: SettingsSectionId;
  /**
   * A key and not the text: the table is built once when the module loads, while the language is
   * known only where a component translates.
   */
  readonly labelKey: string;
  readonly icon: IconName;
  /**
   * Left out by "scenes", "automations" and "league", so a reader must cope with its absence.
   */
  readonly termsKey?: string;
  /**
   * Rows may come from the folder of another section: "hotkeys" also lists `clipKeyRow` from the
   * outputs, and "reset" lists `configFileRow` from the roster. "league" gathers the rows of
   * several folders, because its tabs are one section.
   */
  readonly rows?: readonly SearchRow[];
  /** Its rows are those of the new studio. */
  readonly newStudio?: true;
  /** The panel that it shows; without that panel it isn't there. */
  readonly panel?: PanelId;
  /**
   * Called without arguments; a failed import rejects the promise, and nothing here catches that.
   */
  readonly load: Load;
}

// biome-ignore format: one section a line
export const settingsGroups: readonly { readonly labelKey: string; readonly sections: readonly SettingsSection[] }[] = [
  { labelKey: 'control.settings.nav.look', sections: [
    { id: 'appearance', labelKey: 'control.settings.nav.appearance', icon: 'sun', termsKey: 'control.settings.terms.appearance', rows: [...appearanceRows, ...setupRows], load: () => import('./appearance/AppearanceSection.tsx').then((m) => m.AppearanceSection) },
    { id: 'themes', labelKey: 'control.settings.nav.themes', icon: 'palette', termsKey: 'control.settings.terms.themes', rows: themeRows, load: () => import('./themes/ThemesGallery.tsx').then((m) => m.ThemesGallery) },
  ] },
  { labelKey: 'control.settings.nav.show', sections: [
    { id: 'scenes', labelKey: 'control.settings.nav.scenes', icon: 'layout-grid', rows: [presetsRow], load: () => import('./scenes/ScenesSection.tsx').then((m) => m.ScenesSection) },
    { id: 'automations', labelKey: 'control.settings.nav.automations', icon: 'bolt', panel: 'sequences', load: () => import('./shell/panelSection.tsx').then((m) => m.panelSection('sequences')) },
    { id: 'hotkeys', labelKey: 'control.settings.nav.hotkeys', icon: 'keyboard', termsKey: 'control.settings.terms.hotkeys', rows: [...hotkeyRows, clipKeyRow], load: () => import('./hotkeys/HotkeysSection.tsx').then((m) => m.HotkeysSection) },
  ] },
  { labelKey: 'control.settings.nav.sources', sections: [
    { id: 'obs-sources', labelKey: 'control.settings.nav.obsSources', icon: 'link', termsKey: 'control.settings.terms.obs', rows: obsRows, load: () => import('./outputs/ObsSourcesSection.tsx').then((m) => m.ObsSourcesSection) },
    { id: 'ndi-output', labelKey: 'control.settings.nav.ndiOutput', icon: 'broadcast', termsKey: 'control.settings.terms.ndi', rows: ndiRows, load: () => import('./outputs/NdiOutputSection.tsx').then((m) => m.NdiOutputSection) },
    { id: 'rig-cameras', labelKey: 'control.settings.nav.rigCameras', icon: 'video', termsKey: 'control.settings.terms.cameras', rows: cameraRows, load: () => import('./cameras/RigCamerasSection.tsx').then((m) => m.RigCamerasSection) },
    { id: 'data-link', labelKey: 'control.settings.nav.dataLink', icon: 'plug-connected', termsKey: 'control.settings.terms.dataLink', panel: 'data-link', load: () => import('./shell/panelSection.tsx').then((m) => m.panelSection('data-link')) },
  ] },
  { labelKey: 'control.settings.nav.league', sections: [
    { id: 'league', labelKey: 'control.settings.nav.league', icon: 'trophy', rows: [...leagueRows, ...rosterSearchRows, ...championshipRows, ...yazrekRows], load: () => import('./LeagueSection.tsx').then((m) => m.LeagueSection) },
    { id: 'driver-profile', labelKey: 'control.settings.nav.driverProfile', icon: 'user', termsKey: 'control.settings.terms.profile', rows: profileRows, load: () => import('./account/DriverProfileSection.tsx').then((m) => m.DriverProfileSection) },
  ] },
  { labelKey: 'control.settings.nav.thisPc', sections: [
    { id: 'account', labelKey: 'control.settings.nav.account', icon: 'user-circle', termsKey: 'control.settings.terms.account', rows: accountRows, load: () => import('./account/AccountSection.tsx').then((m) => m.AccountSection) },
    { id: 'labs', labelKey: 'control.settings.nav.labs', icon: 'bulb', termsKey: 'control.settings.terms.labs', load: () => import('./appearance/LabsSection.tsx').then((m) => m.LabsSection) },
    { id: 'reset', labelKey: 'control.settings.nav.reset', icon: 'history', termsKey: 'control.settings.terms.reset', rows: [configFileRow, ...resetRows], load: () => import('./appearance/ResetSection.tsx').then((m) => m.ResetSection) },
  ] },
];

/** The tabs of the section "league", in their order. */
// biome-ignore format: one tab a line
export const leagueTabs: LeagueTabs['panes'] = [
  { tab: 'drivers', load: () => import('./roster/DriversPane.tsx').then((m) => m.DriversPane) },
  { tab: 'classes', load: () => import('./roster/ClassNamesSettings.tsx').then((m) => m.ClassesPane) },
  { tab: 'schedule', load: () => import('./championship/SchedulePane.tsx').then((m) => m.SchedulePane) },
  { tab: 'championship', load: () => import('./championship/ChampionshipPanel.tsx').then((m) => m.ChampionshipPanel) },
  { tab: 'yazrek', load: () => import('./partner/YazrekLinkSection.tsx').then((m) => m.YazrekLinkSection) },
];

/** Other pages ask for the tabs of the league by these. */
const tabsById = new Map<string, LeagueTab>(
  Object.entries({
    'league-profiles': 'drivers',
    'league-classes': 'classes',
    'league-schedule': 'schedule',
    'league-championship': 'championship',
    'league-yazrek': 'yazrek',
  } satisfies Record<(typeof leagueSectionIds)[number], LeagueTab>),
);

/**
 * Where an id leads. "hotkeys" gives its section without a tab; "league-schedule" gives the
 * section "league" with the tab "schedule".
 */
export interface SettingsPlace {
  readonly section: SettingsSection;
  /**
   * Undefined for each id that isn't in `tabsById`, the plain "league" included; which tab opens
   * then isn't decided here.
   */
  readonly tab?: LeagueTab;
}

/** The groups that have something to show. */
export function shownSettingsGroups(): typeof settingsGroups {
  // A section without a panel is kept in any case. One with a panel, such as "automations" with
  // "sequences", is kept only if the registry knows that panel. The registry is asked on each call
  // and not when the module loads, so a panel that is registered later still counts.
  const isThere = ({ panel }: SettingsSection) => panel === undefined || getDockPanel(panel) !== undefined;
  // Builds new group objects and leaves `settingsGroups` as it is; the section objects inside are
  // the same ones. The sections are filtered before the groups, since a group can only turn out
  // empty afterwards. If "sequences" isn't registered, the second group goes from three sections
  // to two and stays; a group left with none is dropped.
  return settingsGroups
    .map((group) => ({ ...group, sections: group.sections.filter(isThere) }))
    .filter(({ sections }) => sections.length > 0);
}

/** What an id such as "hotkeys" or "league-schedule" leads to; null for what isn't there. */
export function settingsPlace(id: string): SettingsPlace | null {
  // As a Map, it finds nothing for words such as "constructor", which a plain object would answer
  // with an inherited member.
  const tab = tabsById.get(id);
  // Looks among the shown sections and not in the whole table, so a link to a section whose panel
  // is missing gets null, just as the navigation doesn't offer it.
  const sections = shownSettingsGroups().flatMap((group) => group.sections);
  // A tab's id isn't the id of a section: "league-classes" has the tab "classes", so "league" is
  // looked for. "themes" has no tab and is looked for as it stands.
  const section = sections.find((one) => one.id === (tab ? 'league' : id));
  // Unknown ids end here as null, so callers have to check before they read `section`.
  return section ? { section, tab } : null;
}
