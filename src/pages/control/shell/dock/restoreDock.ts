// Puts the dock back as the operator left it, and in line with the panels that this version has.
import type { DockviewApi } from 'dockview-react';
import type { PanelId } from '#common/domain/control/panels.ts';
import { addDockPanel, applyDockPreset, type Dock, type DockPresetId, isDockPreset } from './dockPresets.ts';
import type { DockStorage } from './dockStorage.ts';
import { pruneLayout } from './pruneLayout.ts';

/** Never fails: what can't be restored gives way to the default arrangement. Returns the arrangement in use. */
export function restoreDock(dock: Dock, storage: DockStorage): DockPresetId {
  const { api } = dock;
  const known = storage.known();
  const dropped = loadLayout(dock, storage.layout());
  if (dropped) {
    addNewPanels(dock, known);
    // The version lacks all that stood here; a dock that the operator has emptied stays empty.
    if (api.totalPanels === 0 && dropped.length > 0) applyDockPreset(dock);
    // They come back by themselves with a version that has them.
    for (const id of dropped) known.delete(id);
  } else {
    applyDockPreset(dock);
  }
  // Both, or panels that are new now would be taken for closed ones at the next start.
  storage.saveLayout(api.toJSON());
  storage.saveKnown([...known, ...api.panels.map(({ id }) => id)]);
  const preset = storage.preset();
  return dropped && isDockPreset(preset) ? preset : 'default';
}

/** The panels that this version lacks; null when there is no usable layout. */
function loadLayout({ api, panels }: Dock, text: string | null): readonly string[] | null {
  if (!text) return null;
  try {
    const { layout, dropped } = pruneLayout(JSON.parse(text), (id) => panels.has(id));
    api.fromJSON(layout);
    return dropped;
  } catch (error) {
    console.warn('[QOR] the saved arrangement of panels is damaged:', error);
    try {
      api.clear();
    } catch {
      // The default arrangement takes its place all the same.
    }
    return null;
  }
}

/** Beside which panel a new one appears, as a tab in the background. */
const neighbours: { readonly [I in PanelId]?: PanelId } = {
  endurance: 'live-timing',
  'driver-grid': 'live-timing',
  'oval-race': 'live-timing',
  results: 'live-timing',
  'race-report': 'live-timing',
  'league-schedule': 'live-timing',
  clips: 'director',
  sequences: 'director',
  'data-link': 'director',
  'theme-editor': 'director',
  'steward-chat': 'director',
};

function addNewPanels(dock: Dock, known: ReadonlySet<string>): void {
  const { api, panels } = dock;
  for (const { id, noAutoAdd } of panels.values()) {
    if (noAutoAdd || known.has(id) || api.getPanel(id)) continue;
    const group = api.getPanel(neighbours[id] ?? '')?.group ?? widestGroup(api);
    addDockPanel(dock, id, group ? { position: { referenceGroup: group }, inactive: true } : {});
  }
}

function widestGroup(api: DockviewApi) {
  return api.groups.reduce<(typeof api.groups)[number] | undefined>(
    (widest, group) => (widest && widest.width >= group.width ? widest : group),
    undefined,
  );
}
