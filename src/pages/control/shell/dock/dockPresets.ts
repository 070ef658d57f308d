// The arrangements of the dock that the application brings.
import type { DockviewApi } from 'dockview-react';
import type { PanelId } from '#common/domain/control/panels.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { DockPanels } from '../../registry.ts';

interface PresetGroup {
  /** In tab order. */
  readonly panels: readonly PanelId[];
  /** On that side of the first group, in px; the first group has none. */
  readonly side?: { readonly direction: 'left' | 'right' | 'below'; readonly size: number };
}

/** The widget, and what can stand in it. */
export interface Dock {
  readonly api: DockviewApi;
  /**
   * Decides what can be opened: ids that aren't in it are passed over.
   */
  readonly panels: DockPanels;
  readonly t: Translate;
}

export type ApplyPreset = (dock: Dock) => void;

/**
 * The size is a width at the left and right, and a height below.
 */
const leftOf = (size: number) => ({ direction: 'left', size }) as const;
const rightOf = (size: number) => ({ direction: 'right', size }) as const;
const below = (size: number) => ({ direction: 'below', size }) as const;

/**
 * The third group is placed below live-timing, so it splits that group's column only, and the one
 * at the right keeps its full height. The function preset is hoisted, so it can be called above
 * its declaration.
 */
export const applyDockPreset = preset([
  { panels: ['live-timing', 'track-map'] },
  { panels: ['incident-log', 'race-admin', 'session-events', 'clips', 'results'], side: rightOf(520) },
  { panels: ['director', 'overlays'], side: below(250) },
]);

export const applyDirectorDockPreset = preset([
  { panels: ['director', 'track-map'] },
  { panels: ['relative', 'battles', 'spotter'], side: leftOf(300) },
  { panels: ['incident-log', 'clips'], side: rightOf(320) },
]);

export const applyTimingDockPreset = preset([
  { panels: ['live-timing'] },
  { panels: ['relative', 'battles', 'spotter'], side: leftOf(320) },
  { panels: ['endurance', 'session-events', 'results'], side: rightOf(340) },
]);

export const applyRaceAdminDockPreset = preset([
  { panels: ['race-admin', 'incident-log'] },
  { panels: ['live-timing'], side: leftOf(620) },
  { panels: ['endurance', 'session-events', 'results'], side: rightOf(340) },
]);

/**
 * The satisfies clause checks the values but keeps the exact keys, from which DockPresetId is
 * made.
 */
export const dockPresets = {
  default: applyDockPreset,
  director: applyDirectorDockPreset,
  timing: applyTimingDockPreset,
  raceAdmin: applyRaceAdminDockPreset,
} as const satisfies Record<string, ApplyPreset>;
export type DockPresetId = keyof typeof dockPresets;

export function isDockPreset(id: unknown): id is DockPresetId {
  // Looks at own keys only, so a text such as 'toString' isn't taken for a preset.
  return typeof id === 'string' && Object.hasOwn(dockPresets, id);
}

/**
 * Leaves out id, component and title, so that a place can't overwrite them when it is spread last.
 */
type Place = Pick<
  Parameters<DockviewApi['addPanel']>[0],
  'position' | 'initialWidth' | 'initialHeight' | 'inactive'
>;

/** Nothing happens for a panel that this version doesn't have. */
export function addDockPanel({ api, panels, t }: Dock, id: string, place: Place = {}): void {
  const panel = panels.get(id);
  if (panel) api.addPanel({ id, component: id, title: t(panel.titleKey), ...place });
}

/** Fills an empty dock. The first group's first panel is the active one. */
function preset(groups: readonly PresetGroup[]): ApplyPreset {
  return (dock) => {
    // The first panel that was really placed, which needn't be from the first group listed.
    let anchor: string | undefined;
    for (const { panels, side } of groups) {
      // If live-timing is missing from the timing preset, its group is skipped. Then relative
      // opens the dock as the anchor, its 320 px go unused, and endurance stands 340 px wide at
      // its right.
      const [first, ...others] = panels.filter((id) => dock.panels.has(id));
      if (!first) continue;
      addDockPanel(dock, first, anchor && side ? besideAnchor(anchor, side) : {});
      for (const id of others) {
        // Inactive, so that the group's first panel stays in front while the others line up behind
        // it.
        addDockPanel(dock, id, {
          position: { referencePanel: first, direction: 'within' },
          inactive: true,
        });
      }
      // Set once, so that all later groups are placed beside the same panel and not beside one
      // another.
      anchor ??= first;
    }
    // Never an empty desk.
    if (!anchor) addDockPanel(dock, 'program');
    // Comes last, because the first panel of each later group was added as an active one.
    dock.api.getPanel(anchor ?? 'program')?.api.setActive();
  };
}

/**
 * For below and 250 it gives an initialHeight of 250, for right and 520 an initialWidth of 520.
 */
function besideAnchor(referencePanel: string, { direction, size }: NonNullable<PresetGroup['side']>): Place {
  return {
    position: { referencePanel, direction },
    ...(direction === 'below' ? { initialHeight: size } : { initialWidth: size }),
  };
}
