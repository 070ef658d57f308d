// Which card stands in the dock under the pylon tower. The settings hold every kind once.
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import type { PylonDock } from '#common/domain/scene/ovalPylon/dock.ts';

/** A fired card covers the held one; neither shows unless the operator has put its kind into the dock. */
export function shownDockKind(
  fired: DockKind | null,
  held: DockKind | null,
  { items }: Pick<PylonDock, 'items'>,
): DockKind | null {
  return [fired, held].find((kind) => kind && items.includes(kind)) ?? null;
}

/** The card after the one fired last, round and round; that one itself only when no other will do. */
export function nextDockKind(
  { items, fire }: Pick<PylonDock, 'items' | 'fire'>,
  accepts: (kind: DockKind) => boolean = () => true,
): DockKind | null {
  const after = fire ? items.indexOf(fire.kind) + 1 : 0;
  return [...items.slice(after), ...items.slice(0, after)].find(accepts) ?? null;
}
