import { expect, test } from 'vitest';
import type { SelectionKind } from '../doc/selectionKind.ts';
import { foldToolbar, toolbarEntriesFor, toolbarWidth } from './foldToolbar.ts';

const GAP = 4;
const idsOf = (entries: readonly { readonly id: string }[]) => entries.map(({ id }) => id);

/** In which order the tools leave the bar while it gets narrower. */
function leaving(kind: SelectionKind): string[] {
  const entries = toolbarEntriesFor(kind, { dataConnected: true });
  const gone: string[] = [];
  for (let room = toolbarWidth(entries, GAP); room >= 0; room--) {
    const { visible, overflow } = foldToolbar(entries, room, GAP);
    gone.push(...idsOf(overflow).filter((id) => !gone.includes(id)));
    expect(visible.at(-1)?.id).toBe('more');
  }
  return gone;
}

test.each<[SelectionKind, string]>([
  [
    'text',
    'case italic bold position angle opacity rules effects languages animate data align colour size font',
  ],
  [
    'dataText',
    'ifEmpty case italic bold position angle opacity rules steadyNumbers animate format align colour size font data',
  ],
  [
    'texts',
    'case italic bold position angle opacity alignBottom alignVMiddle alignTop alignRight alignHCenter alignLeft colour size font',
  ],
  ['multi', 'position angle opacity alignBottom alignVMiddle alignTop alignRight alignHCenter alignLeft'],
])('of %s the finest leave first, and what it is about last', (kind, order) => {
  expect(leaving(kind).join(' ')).toBe(order);
});

test('a tool is there only where it does something', () => {
  expect(idsOf(toolbarEntriesFor('multi', {}))).not.toContain('distributeH');
  expect(idsOf(toolbarEntriesFor('multi', { canDistribute: true }))).toContain('distributeH');
  expect(idsOf(toolbarEntriesFor('text', {}))).not.toContain('data');
  expect(toolbarEntriesFor('other', {})).toEqual([]);
});
