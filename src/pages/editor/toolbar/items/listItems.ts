// Lists: what they show, and how their rows stand and move.
import type { ToolbarItems } from '../items.ts';
import { RowGapField, RowsField } from './ListFields.tsx';
import { opens, toolOf } from './makeItems.ts';

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  show: () => import('../../lists/ListSourcePicker.tsx').then((m) => m.ListSourcePicker),
  popOut: () => import('./ListPanels.tsx').then((m) => m.PopOutPanel),
  stagger: () => import('./ListPanels.tsx').then((m) => m.StaggerPanel),
};

export const listItems = {
  rows: toolOf(['repeater'], 'rows', { icon: 'list-numbers', Field: RowsField }),
  show: toolOf(['repeater'], 'show', opens('list-details', panels.show)),
  rowGap: toolOf(['repeater'], 'rowGap', { icon: 'spacing-vertical', Field: RowGapField }),
  popOut: (at) =>
    at.inRow ? null : toolOf(['repeater'], 'popOut', opens('list-details', panels.popOut))(at),
  editRow: toolOf(['repeater'], 'editRow', ({ id, row: [first] }, { builder }) => ({
    icon: 'pencil',
    hasWords: true,
    run: () => first && builder.select([first.id], id),
  })),
  stagger: toolOf(['repeater'], 'stagger', opens('player-play', panels.stagger)),
} satisfies ToolbarItems;
