// The panels that the operator has closed: a command brings the last one back where it stood.
import { addDockPanel, type Dock } from './dockPresets.ts';

/** This window's; null in windows without a dock. */
let dock: Dock | null = null;
let closed: { readonly id: string; readonly groupId: string }[] = [];

/** Returns the end of it. */
export function followClosedPanels(of: Dock): { dispose(): void } {
  dock = of;
  const subscription = of.api.onDidRemovePanel(({ id, group }) => {
    closed = [...closed.filter((panel) => panel.id !== id), { id, groupId: group.id }];
  });
  return {
    dispose() {
      subscription.dispose();
      if (dock === of) dock = null;
    },
  };
}

/** False without a dock, and when no panel was closed. */
export function reopenLastPanel(): boolean {
  if (!dock) return false;
  const { api, panels } = dock;
  const last = closed.findLast(({ id }) => panels.has(id) && !api.getPanel(id));
  if (!last) return false;
  const isThere = api.getGroup(last.groupId) !== undefined;
  addDockPanel(dock, last.id, isThere ? { position: { referenceGroup: last.groupId } } : {});
  return true;
}
