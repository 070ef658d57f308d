/*
 * Checks how names of designs are kept apart and recognised as untitled, and how the least font
 * size of a text is fitted to its actual size.
 */
import { expect, test } from 'vitest';
import type { TextElement } from '#common/document/format/elements.ts';
import { uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { isUntitled } from './designNames.ts';
import { fitMinFontSizes } from './minFontSizes.ts';

test('a name is taken whatever its letters and blanks, and gets the next free number', () => {
  const designs = [
    { id: 'a', name: 'Lap chart' },
    { id: 'b', name: 'lap chart 2' },
  ];
  // Both the plain name and number 2 are taken when case and outer blanks are ignored, so 3
  // follows.
  expect(uniqueDesignName('Lap Chart ', designs)).toBe('Lap Chart 3');
  // The third argument exempts the design with that id, so it can keep its own name.
  expect(uniqueDesignName('Lap chart', designs, 'a')).toBe('Lap chart');
  expect(uniqueDesignName(' Tower ', designs)).toBe(' Tower ');
  expect(['Untitled', ' ', 'Unbenannte Grafik 2', ' Untitled'].map((name) => isUntitled({ name }))).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

// The least size comes down to whole pixels within the font size: 12.6 with 14 gives 12. At 5 px
// it is dropped altogether.
test.each([
  [18, 24, 18],
  [12.6, 14, 12],
  [5, 8, undefined],
  [20, 14, 14],
])('a text of %d px that may shrink to %d px shrinks to %s', (fontSize, minFontPx, least) => {
  const text: TextElement = {
    ...{
      id: 'a',
      type: 'text',
      text: 'A',
      frame: { x: 0, y: 0, w: 1, h: 1 },
      style: { fontSize },
      minFontPx,
    },
  };
  const [fitted] = fitMinFontSizes([text]);
  expect((fitted as TextElement).minFontPx).toBe(least);
});
