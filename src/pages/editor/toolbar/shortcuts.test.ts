/*
 * Checks that the sheet's list names the keys of each operation, of the clipboard operations and
 * of grouping.
 */
import { expect, test } from 'vitest';
import { GROUP_KEYS } from '../doc/groups.ts';
import { operations } from '../doc/operations.ts';
import { clipboardOperations } from '../graphic/clipboardOperations.ts';
import { graphicShortcuts } from './shortcuts.ts';

test('the sheet lists the keys of all operations', () => {
  const listed = graphicShortcuts.flatMap(({ keys, shift }) => {
    // "Mod + Shift + Z or Mod + Y" gives "Mod+Shift+Z", "or" and "Mod+Y"; the stray "or" matches
    // no keys.
    const plain = keys.replaceAll(' + ', '+').split(' ');
    return shift ? [...plain, ...plain.map((one) => one.replace('Mod+', 'Mod+Shift+'))] : plain;
  });
  const used = [GROUP_KEYS, ...[...operations, ...clipboardOperations].flatMap(({ keys }) => keys ?? [])];
  expect(used.filter((keys) => !listed.includes(keys))).toEqual([]);
});
