// A saved layout may name panels that this version doesn't have, and the dock refuses the whole layout for one of them.
import type { SerializedDockview } from 'dockview-react';

type GridNode = SerializedDockview['grid']['root'];
type FloatingGroup = NonNullable<SerializedDockview['floatingGroups']>[number];
type GroupState = NonNullable<FloatingGroup['data']>;

/** Between groups, in px. */
export const DOCK_GAP = 6;

export interface PrunedLayout {
  readonly layout: SerializedDockview;
  /** Ids of the panels that were taken out. */
  readonly dropped: readonly string[];
}

/** Throws when the layout is damaged: the dock would take parts of it in, and then be damaged itself. */
export function pruneLayout(saved: SerializedDockview, exists: (id: string) => boolean): PrunedLayout {
  const { width, height, orientation } = saved.grid;
  check(isSize(width) && isSize(height) && ['HORIZONTAL', 'VERTICAL'].includes(orientation));
  const placed = new Set<string>();
  /** Each panel stands in one place. */
  const isKept = (id: string) => {
    check(Object.hasOwn(saved.panels, id) && !placed.has(id));
    placed.add(id);
    return exists(id);
  };
  const root = pruneNode(saved.grid.root, isKept);
  const floatingGroups = (saved.floatingGroups ?? []).flatMap((group): FloatingGroup[] => {
    if (group.grid) {
      const nested = pruneNode(group.grid.root, isKept);
      return nested ? [{ ...group, grid: { ...group.grid, root: nested } }] : [];
    }
    const data = group.data && pruneGroup(group.data, isKept);
    return data ? [{ ...group, data }] : [];
  });
  return {
    layout: {
      grid: { width, height, orientation, root: root ?? { type: 'branch', data: [] } },
      panels: Object.fromEntries(Object.entries(saved.panels).filter(([id]) => placed.has(id) && exists(id))),
      floatingGroups,
      ...(typeof saved.activeGroup === 'string' && { activeGroup: saved.activeGroup }),
    },
    dropped: [...placed].filter((id) => !exists(id)),
  };
}

/** Null when nothing is left of it. */
function pruneNode(node: GridNode, isKept: (id: string) => boolean): GridNode | null {
  check(node.size === undefined || isSize(node.size));
  if (node.type === 'leaf') {
    const data = pruneGroup(node.data as GroupState, isKept);
    return data && { ...node, data };
  }
  const children = node.data as GridNode[];
  // Saved without their part of the gaps, which the dock takes off again: the splitters would creep at each start.
  const gaps = (DOCK_GAP * (children.length - 1)) / children.length;
  const data = children.flatMap((child) => {
    const kept = pruneNode(child, isKept);
    return kept ? [{ ...kept, ...(kept.size !== undefined && { size: kept.size + gaps }) }] : [];
  });
  return data.length > 0 ? { ...node, data } : null;
}

function pruneGroup(group: GroupState, isKept: (id: string) => boolean): GroupState | null {
  check(typeof group.id === 'string');
  const views = group.views.filter(isKept);
  const [first] = views;
  if (first === undefined) return null;
  // Locked groups would take no further panels.
  const { locked: _, ...rest } = group;
  const isFrontKept = group.activeView !== undefined && views.includes(group.activeView);
  return { ...rest, views, activeView: isFrontKept ? group.activeView : first };
}

function isSize(value: unknown): boolean {
  return typeof value === 'number' && Number.isFinite(value) && value >= 0;
}

function check(isSound: boolean): asserts isSound {
  if (!isSound) throw new Error('not an arrangement of panels');
}
