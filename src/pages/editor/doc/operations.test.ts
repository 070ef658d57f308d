// Every operation over all templates: what it leaves must be a graphic that the service takes.
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { deleteSelected, duplicateSelected, moveSelected, setLocked, zorder } from './arrange.ts';
import { addBackground } from './background.ts';
import { faultOf } from './check.ts';
import type { Edit } from './edit.ts';
import type { Selection } from './elements.ts';
import { align, alignToBox, distribute } from './place/align.ts';
import { swapRowClusters } from './place/swapRowClusters.ts';
import { scaleSelected } from './scale.ts';
import { unwrapStack } from './stacks/unwrapStack.ts';
import { wrapInStack, wrapPanelContents } from './stacks/wrapInStack.ts';
import { applyTextRole } from './textStyles.ts';
import { tidyGraphic } from './tidy.ts';
import { separateVector } from './vectors.ts';
import { walkElements } from './walk.ts';

const graphics = templateRegistry.map((entry) => createOverlayFromTemplate(entry, entry.id));

/** What the service says of the graphic after the operation, as the editor makes it. */
function faultAfter(edit: Edit, doc: GraphicDoc, selection: Selection): string | null {
  const edited = edit(doc, selection);
  if ('refused' in edited) return null;
  const next = 'doc' in edited ? edited.doc : edited;
  return faultOf(tidyGraphic(next, doc));
}

interface Case {
  readonly edit: Edit;
  /** Once for each graphic, with all that it holds; else once for each element. */
  readonly onAll?: true;
  /** Faults that are told and leave the graphic as it is. */
  readonly refused?: string;
}

/** One of its options would place a layer of the stack elsewhere. */
const inQuickSetting = 'quick_control_option_invalid';

const operations: Readonly<Record<string, Case>> = {
  deleteSelected: { edit: deleteSelected },
  duplicateSelected: { edit: duplicateSelected },
  moveSelected: { edit: moveSelected(7, -9), onAll: true },
  'smaller, a half': { edit: scaleSelected({ x: 0, y: 0 }, 0.5), onAll: true },
  'larger, as far as there is room': { edit: scaleSelected({ x: 0, y: 0 }, 3) },
  zorder: { edit: zorder('back'), onAll: true },
  setLocked: { edit: setLocked(true) },
  align: { edit: align('hcenter'), onAll: true },
  alignToBox: { edit: alignToBox('right') },
  distribute: { edit: distribute('h'), onAll: true },
  applyTextRole: { edit: applyTextRole('data'), onAll: true },
  'a column to the right': { edit: swapRowClusters(1) },
  addBackground: { edit: addBackground, onAll: true },
  'a layer into a stack': { edit: wrapInStack, refused: inQuickSetting },
  'a panel that grows with its texts': { edit: wrapPanelContents, refused: inQuickSetting },
  unwrapStack: { edit: unwrapStack },
  'a drawing into its shapes': { edit: separateVector(String) },
};

test.each(Object.entries(operations))('%s', (_, { edit, onAll, refused }) => {
  const faults = graphics.flatMap((doc) => {
    const ids = doc.elements.map(({ id }) => id);
    const selections: Selection[] = onAll
      ? [{ ids }]
      : walkElements(doc).map(({ element, listId }) => ({ ids: [element.id], ...(listId && { listId }) }));
    return selections.flatMap((selection) => {
      const fault = faultAfter(edit, doc, selection);
      return fault && fault !== refused ? [`${doc.name}, ${JSON.stringify(selection)}: ${fault}`] : [];
    });
  });
  expect(faults).toEqual([]);
});
