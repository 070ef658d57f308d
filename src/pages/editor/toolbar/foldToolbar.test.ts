/*
 * Checks the order in which tools leave a narrow bar, and that no tool is left out of all bars.
 */
import { expect, test } from 'vitest';
import { foldToolbar } from './foldToolbar.ts';
import { tools, toolsOf } from './tools.ts';

test.each([
  [100, 'abcd', ''],
  [70, 'abd', 'c'],
  [40, 'ab', 'cd'],
  [19, 'a', 'bcd'],
  [0, '', 'abcd'],
])('in %i px the finest leave first, from the right', (room, seen, folded) => {
  // Folds are a 0, b 0, c 3, d 1. All four need 4 × 16 + 3 × 4 = 76 px; without c it is 56.
  const entries = [0, 0, 3, 1].map((fold, index) => ({ id: 'abcd'.charAt(index), width: 16, fold }));
  const { visible, overflow } = foldToolbar(entries, room, 4);
  const ids = (list: typeof visible) => list.map(({ id }) => id).join('');
  expect([ids(visible), ids(overflow)]).toEqual([seen, folded]);
});

test('each tool stands in the bar of some selection: else nobody could reach it', () => {
  const placed = new Set<string>(Object.values(toolsOf).flat());
  expect(Object.keys(tools).filter((id) => !placed.has(id))).toEqual([]);
});
