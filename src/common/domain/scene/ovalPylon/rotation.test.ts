import { expect, it } from 'vitest';
import { pylonPageAt } from './rotation.ts';

it.each([
  [0, null, 3, 0],
  [5999, null, 3, 0],
  [6000, null, 3, 1],
  [18_000, null, 3, 0],
  // A page's clock may run behind the one that set the anchor.
  [-1, null, 3, 2],
  [6000, 2, 3, 2],
  [6000, 2, 2, 1],
  [6000, null, 1, 0],
  [6000, 1, 0, 0],
])(
  'after %d ms, pinned to %s, the tower shows of %d pages page %d',
  (sinceAnchorMs, pinnedPage, pages, page) => {
    const rotation = { paused: pinnedPage !== null, pinnedPage, anchorMs: 1000 };
    expect(pylonPageAt(1000 + sinceAnchorMs, rotation, pages, 6000)).toBe(page);
  },
);
