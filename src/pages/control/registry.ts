// What the panels of the control window show. A panel is offered everywhere (dock, menus, search, windows of its own)
// as soon as its line stands here; saved layouts may name panels that this version doesn't have.
import type { ComponentType } from 'react';
import { PANELS, type PanelDef, type PanelId } from '#common/domain/control/panels.ts';
import { deployment } from '#common/domain/deployment.ts';
import texts from '../core/texts/panels/texts.en.json' with { type: 'json' };
import { addTexts } from '../core/texts/translate.ts';
import { type IconName, navIconSet } from '../core/ui/icons.ts';

addTexts(texts);

export interface DockPanel extends PanelDef {
  readonly id: PanelId;
  readonly icon: IconName;
  readonly load: () => Promise<ComponentType>;
  /** In a window of its own it draws the lamp itself, as large as that of the control window. */
  readonly hasLamp?: true;
}

/** May have nothing to show. */
type Optional = 'discord';

// biome-ignore format: one panel a line
const panelLoaders: { readonly [I in Exclude<PanelId, Optional>]: DockPanel['load'] } & { readonly [I in Optional]?: DockPanel['load'] } = {
  'live-timing': () => import('./director/table/LiveTimingPanel.tsx').then((m) => m.LiveTimingPanel),
  director: () => import('./director/panel/DirectorControls.tsx').then((m) => m.DirectorControls),
  program: () => import('./monitor/ProgramMonitor.tsx').then((m) => m.ProgramMonitor),
  overlays: () => import('./board/OverlaysBoardPanel.tsx').then((m) => m.OverlaysBoardPanel),
  'running-order': () => import('./standings/RunningOrderPanel.tsx').then((m) => m.RunningOrderPanel),
  stewards: () => import('./stewards/StewardsMessagePanel.tsx').then((m) => m.StewardsMessagePanel),
  'race-admin': () => import('./race-admin/RaceAdminPanel.tsx').then((m) => m.RaceAdminPanel),
  'auto-race-control': () => import('./race-control/AutoRaceControlPanel.tsx').then((m) => m.AutoRaceControlPanel),
  'auto-director': () => import('./auto-director/AutoDirectorPanel.tsx').then((m) => m.AutoDirectorPanel),
  sequences: () => import('./sequences/SequencesPanel.tsx').then((m) => m.SequencesPanel),
  stings: () => import('./stings/StingsDockPanel.tsx').then((m) => m.StingsDockPanel),
  bumpers: () => import('./media/BumpersPanel.tsx').then((m) => m.BumpersPanel),
  'incident-log': () => import('./incident-log/IncidentLogPanel.tsx').then((m) => m.IncidentLogPanel),
  'session-events': () => import('./events/SessionEventsPanel.tsx').then((m) => m.SessionEventsPanel),
  results: () => import('./events/ResultsPanel.tsx').then((m) => m.ResultsPanel),
  battles: () => import('./events/BattlesPanel.tsx').then((m) => m.BattlesPanel),
  'race-report': () => import('./report/RaceReportSection.tsx').then((m) => m.RaceReportSection),
  clips: () => import('./clips/ClipsPanel.tsx').then((m) => m.ClipsPanel),
  'clip-queue': () => import('./clips/ClipQueuePanel.tsx').then((m) => m.ClipQueuePanel),
  'track-map': () => import('./track-map/TrackMapPanel.tsx').then((m) => m.TrackMapPanel),
  relative: () => import('./relative/RelativePanel.tsx').then((m) => m.RelativePanel),
  spotter: () => import('./relative/SpotterPanel.tsx').then((m) => m.SpotterPanel),
  'driver-grid': () => import('./driver-grid/DriverGridPanel.tsx').then((m) => m.DriverGridPanel),
  'oval-race': () => import('./oval/OvalRacePanel.tsx').then((m) => m.OvalRacePanel),
  camera: () => import('./camera/CameraPanel.tsx').then((m) => m.CameraPanel),
  'league-schedule': () => import('./schedule/LeagueSchedulePanel.tsx').then((m) => m.LeagueSchedulePanel),
  'flag-test': () => import('./test-panel/FlagTestPanel.tsx').then((m) => m.FlagTestPanel),
  // Without an address there is nothing to open.
  ...(deployment.discordUrl && { discord: () => import('./discord/DiscordPanel.tsx').then((m) => m.DiscordPanel) }),
  'cloud-timing': () => import('./cloud-timing/CloudTimingPanel.tsx').then((m) => m.CloudTimingPanel),
  'steward-chat': () => import('./steward-chat/StewardChatPanel.tsx').then((m) => m.StewardChatPanel),
  'data-link': () => import('./data-link/DataLinkPanel.tsx').then((m) => m.DataLinkPanel),
  endurance: () => import('./standings/EnduranceInfoPanel.tsx').then((m) => m.EnduranceInfoPanel),
  'theme-editor': () => import('../editor/EditorsWindow.tsx').then((m) => m.EditorsWindow),
};

/** What further stands in the frame of the control window. */
export const framePieces = {
  /** Chooses the league of the stream; in the top bar. */
  tonight: () => import('../settings/setups/TonightSwitch.tsx').then((m) => m.TonightSwitch),
  /** Listens to the operator's keys; also in the windows of single panels. Shows nothing. */
  hotkeys: () => import('./director/hotkeys/HotkeyRuntime.tsx').then((m) => m.HotkeyRuntime),
  /** What the automatic director does; at the left of the notices. */
  automation: () => import('./automation/cockpit/AutomationCockpit.tsx').then((m) => m.AutomationCockpit),
} satisfies Record<string, () => Promise<ComponentType>>;

/**
 * What counts or acts by itself. It must happen once, however many windows are open on whichever machines: the control
 * window that the service has chosen mounts these, on the machine with the race. They show nothing.
 */
// biome-ignore format: one watcher a line
export const showWatchers: readonly (() => Promise<ComponentType>)[] = [
  () => import('./race-control/RaceControlWatcher.tsx').then((m) => m.RaceControlWatcher),
  () => import('./auto-director/AutoDirectorWatcher.tsx').then((m) => m.AutoDirectorWatcher),
  () => import('./stings/AiringsWatcher.tsx').then((m) => m.AiringsWatcher),
  () => import('./automation/cards/DockCardWatcher.tsx').then((m) => m.DockCardWatcher),
  () => import('./automation/triggers/SequenceTriggerWatcher.tsx').then((m) => m.SequenceTriggerWatcher),
  () => import('./automation/feeds/PartnerImpressionWatcher.tsx').then((m) => m.PartnerImpressionWatcher),
];

/** For one control window in each browser. They show nothing but questions that must be asked once. */
// biome-ignore format: one watcher a line
export const browserWatchers: readonly (() => Promise<ComponentType>)[] = [
  () => import('./report/RaceReportPrompt.tsx').then((m) => m.RaceReportPrompt),
  () => import('./automation/feeds/RelayFeedWatcher.tsx').then((m) => m.RelayFeedWatcher),
  () => import('../settings/setups/SetupWatcher.tsx').then((m) => m.SetupWatcher),
];

/** In menu order. */
export const dockPanels: readonly DockPanel[] = PANELS.flatMap((panel) => {
  const load = panelLoaders[panel.id];
  const lamp = panel.id === 'theme-editor' && ({ hasLamp: true } as const);
  return load ? [{ ...panel, icon: panelIcon(panel.id), load, ...lamp }] : [];
});

export type DockPanels = ReadonlyMap<string, DockPanel>;
export const dockPanelsById: DockPanels = new Map(dockPanels.map((panel) => [panel.id, panel]));

export function getDockPanel(id: string): DockPanel | undefined {
  return dockPanelsById.get(id);
}

function panelIcon(id: PanelId): IconName {
  const icons: Readonly<Record<string, IconName | undefined>> = navIconSet;
  return icons[id] ?? 'layout-dashboard';
}
