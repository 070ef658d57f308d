// A saved layout may name panels that this version doesn't have, and the dock refuses the whole layout for one of them.
import type { SerializedDockview } from 'dockview-react';

type GridNode = SerializedDockview['grid']['root'];
type FloatingGroup = NonNullable<SerializedDockview['floatingGroups']>[number];
type GroupState = NonNullable<FloatingGroup['data']>;

export interface PrunedLayout {
  readonly layout: SerializedDockview;
  /** Ids of the panels that were taken out. */
  readonly dropped: readonly string[];
}

/** Throws when the layout has another form. */
export function pruneLayout(saved: SerializedDockview, exists: (id: string) => boolean): PrunedLayout {
  const ids = Object.keys(saved.panels);
  const isKept = (id: string) => Object.hasOwn(saved.panels, id) && exists(id);
  const root = pruneNode(saved.grid.root, isKept);
  const floating = (saved.floatingGroups ?? []).flatMap((group): FloatingGroup[] => {
    if (group.grid) {
      const nested = pruneNode(group.grid.root, isKept);
      return nested ? [{ ...group, grid: { ...group.grid, root: nested } }] : [];
    }
    const data = group.data && pruneGroup(group.data, isKept);
    return data ? [{ ...group, data }] : [];
  });
  return {
    layout: {
      grid: { ...saved.grid, root: root ?? { type: 'branch', data: [] } },
      panels: Object.fromEntries(Object.entries(saved.panels).filter(([id]) => isKept(id))),
      ...(saved.activeGroup !== undefined && { activeGroup: saved.activeGroup }),
      ...(floating.length > 0 && { floatingGroups: floating }),
    },
    dropped: ids.filter((id) => !isKept(id)),
  };
}

/** Null when nothing is left of it. */
function pruneNode(node: GridNode, isKept: (id: string) => boolean): GridNode | null {
  if (node.type === 'leaf') {
    const data = pruneGroup(node.data as GroupState, isKept);
    return data && { ...node, data };
  }
  const data = (node.data as GridNode[]).flatMap((child) => pruneNode(child, isKept) ?? []);
  return data.length > 0 ? { ...node, data } : null;
}

function pruneGroup(group: GroupState, isKept: (id: string) => boolean): GroupState | null {
  const views = group.views.filter(isKept);
  const [first] = views;
  if (first === undefined) return null;
  const { locked: _, ...rest } = group;
  const activeView =
    group.activeView !== undefined && views.includes(group.activeView) ? group.activeView : first;
  return { ...rest, views, activeView };
}
