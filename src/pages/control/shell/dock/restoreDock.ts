// Puts the dock back as the operator left it, and in line with the panels that this version has.
import type { DockviewApi } from 'dockview-react';
import type { PanelId } from '../../../../common/domain/control/panels.ts';
import type { Translate } from '../../../../common/lib/translateType.ts';
import { dockPanels, getDockPanel } from '../../registry.ts';
import { addDockPanel, applyDockPreset, type DockPresetId, isDockPreset } from './dockPresets.ts';
import type { DockStorage } from './dockStorage.ts';
import { pruneLayout } from './pruneLayout.ts';

/** Never fails: what can't be restored gives way to the default arrangement. Returns the arrangement in use. */
export function restoreDock(api: DockviewApi, storage: DockStorage, t: Translate): DockPresetId {
  const known = storage.known();
  const dropped = loadLayout(api, storage.layout());
  if (dropped) {
    addNewPanels(api, known, t);
    // The version lacks all that stood here; a dock that the operator has emptied stays empty.
    if (api.totalPanels === 0 && dropped.length > 0) applyDockPreset(api, t);
    // They come back by themselves with a version that has them.
    for (const id of dropped) known.delete(id);
  } else {
    applyDockPreset(api, t);
  }
  storage.saveKnown([...known, ...api.panels.map(({ id }) => id)]);
  const preset = storage.preset();
  return dropped && isDockPreset(preset) ? preset : 'default';
}

/** The panels that this version lacks; null when there is no usable layout. */
function loadLayout(api: DockviewApi, text: string | null): readonly string[] | null {
  if (!text) return null;
  try {
    const { layout, dropped } = pruneLayout(JSON.parse(text), (id) => getDockPanel(id) !== undefined);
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

function addNewPanels(api: DockviewApi, known: ReadonlySet<string>, t: Translate): void {
  for (const { id, noAutoAdd } of dockPanels) {
    if (noAutoAdd || known.has(id) || api.getPanel(id)) continue;
    const group = api.getPanel(neighbours[id] ?? '')?.group ?? widestGroup(api);
    addDockPanel(api, t, id, group ? { position: { referenceGroup: group }, inactive: true } : {});
  }
}

function widestGroup(api: DockviewApi) {
  return api.groups.reduce<(typeof api.groups)[number] | undefined>(
    (widest, group) => (widest && widest.width >= group.width ? widest : group),
    undefined,
  );
}
