import type { GraphicDoc } from '#common/document/format/document.ts';
import { newFault } from '../check.ts';
import type { Edited } from '../edit.ts';
import type { Selection } from '../elements.ts';

type Placed = Extract<Edited, { readonly selection: Selection }>;

/**
 * What comes into the row of a list, or into the graphic itself where the row can't take it. Whoever edits the row is told
 * so, and why when neither can.
 */
export function rowOrGraphic(
  before: GraphicDoc,
  { listId }: Selection,
  inRow: Placed | undefined | null,
  inGraphic: () => Placed,
): Placed {
  if (inRow && newFault(before, inRow.doc) === null) return inRow;
  const placed = inGraphic();
  if (!inRow || listId === undefined) return placed;
  return newFault(before, placed.doc) === null
    ? { ...placed, note: 'control.builder.rowEdit.blockTopLevel' }
    : inRow;
}
