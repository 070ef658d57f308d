import type { GraphicElement } from '#common/document/format/elements.ts';
import { elementsIn } from '../doc/elements.ts';
import type { BuilderController } from '../graphic/builder.ts';

/** What can be reached with keys: of the graphic what is seen of it, of a row all. */
export function reachable(builder: BuilderController): readonly GraphicElement[] {
  const { selection, hiddenIds } = builder.get();
  const { listId } = selection;
  const all = elementsIn(builder.draft, listId);
  return listId === undefined ? all.filter(({ id, off }) => !off && !hiddenIds.has(id)) : all;
}

export function selectAll(builder: BuilderController): void {
  const { listId } = builder.get().selection;
  const free = reachable(builder).filter(({ locked }) => listId !== undefined || !locked);
  const ids = free.map(({ id }) => id);
  if (ids.length > 0) builder.select(ids, listId);
}
