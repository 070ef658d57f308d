// The panels of the control window's dock, in menu order. The pages add what each one shows.

export interface PanelDef {
  /**
   * Must differ from row to row, which the compiler doesn't check: PanelId would simply hold a
   * repeated id once.
   */
  id: string;
  /**
   * Key of a text, not the title itself. It need not follow the id: "endurance" uses
   * control.dock.panel.enduranceInfo, and "race-report" borrows a key of the settings navigation.
   */
  titleKey: string;
  /** Left out of the panel menus; other controls open it. */
  menuHidden?: true;
  /** Never added by itself to a restored layout that lacks it. */
  noAutoAdd?: true;
  /** For developers: left out of search and navigation. */
  dev?: true;
}

/**
 * "as const" keeps each id as a literal type, from which PanelId is made, while "satisfies" checks
 * each row against PanelDef without widening it. A row's type therefore has only the flags written
 * in it; code that reads menuHidden, noAutoAdd or dev from any row has to treat the rows as
 * PanelDef first.
 */
export const PANELS = [
  { id: 'program', titleKey: 'control.dock.panel.program', noAutoAdd: true },
  { id: 'overlays', titleKey: 'control.dock.panel.overlays' },
  { id: 'running-order', titleKey: 'control.dock.panel.runningOrder', menuHidden: true },
  { id: 'live-timing', titleKey: 'control.dock.panel.liveTiming' },
  { id: 'endurance', titleKey: 'control.dock.panel.enduranceInfo' },
  { id: 'cloud-timing', titleKey: 'control.dock.panel.cloudTiming', menuHidden: true },
  { id: 'data-link', titleKey: 'control.dock.panel.dataLink', menuHidden: true },
  { id: 'relative', titleKey: 'control.dock.panel.relative' },
  { id: 'driver-grid', titleKey: 'control.dock.panel.driverGrid' },
  { id: 'spotter', titleKey: 'control.dock.panel.spotter' },
  { id: 'battles', titleKey: 'control.dock.panel.battles' },
  { id: 'oval-race', titleKey: 'control.dock.panel.ovalRace' },
  { id: 'director', titleKey: 'control.dock.panel.director' },
  { id: 'auto-director', titleKey: 'control.dock.panel.autoDirector' },
  { id: 'camera', titleKey: 'control.dock.panel.camera', menuHidden: true },
  { id: 'clip-queue', titleKey: 'control.dock.panel.clipQueue', menuHidden: true },
  { id: 'track-map', titleKey: 'control.dock.panel.trackMap' },
  { id: 'incident-log', titleKey: 'control.dock.panel.incidentLog' },
  { id: 'session-events', titleKey: 'control.dock.panel.sessionEvents' },
  { id: 'results', titleKey: 'control.dock.panel.results' },
  { id: 'race-report', titleKey: 'control.settings.nav.raceReport', menuHidden: true },
  { id: 'clips', titleKey: 'control.dock.panel.clips' },
  { id: 'sequences', titleKey: 'control.dock.panel.sequences', menuHidden: true },
  { id: 'stewards', titleKey: 'control.dock.panel.stewards', menuHidden: true },
  { id: 'race-admin', titleKey: 'control.dock.panel.raceAdmin' },
  { id: 'auto-race-control', titleKey: 'control.dock.panel.autoRaceControl' },
  { id: 'bumpers', titleKey: 'control.dock.panel.bumpers', menuHidden: true },
  { id: 'stings', titleKey: 'control.dock.panel.stings', menuHidden: true },
  { id: 'league-schedule', titleKey: 'control.dock.panel.leagueSchedule', menuHidden: true },
  { id: 'steward-chat', titleKey: 'control.dock.panel.stewardChat' },
  { id: 'flag-test', titleKey: 'control.dock.panel.flagTest', dev: true },
  { id: 'discord', titleKey: 'control.dock.panel.discord' },
  { id: 'theme-editor', titleKey: 'control.dock.panel.themeEditor', menuHidden: true },
] as const satisfies readonly PanelDef[];

/**
 * Follows the table: a new row adds its id here, and removing or renaming one makes code that
 * still uses the old id as a PanelId fail to compile. Hidden and developer panels belong to it
 * too, such as "camera" and "flag-test".
 */
export type PanelId = (typeof PANELS)[number]['id'];
