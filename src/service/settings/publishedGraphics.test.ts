/*
 * Passes made-up records through listPublishedGraphics and checks which come out and how they are
 * marked.
 */
import { expect, test } from 'vitest';
import { listPublishedGraphics } from './publishedGraphics.ts';

const graphic = (id: string, more: object) => ({
  id,
  name: id,
  schemaVersion: 2,
  box: { x: 0, y: 0, w: 400, h: 100 },
  elements: [],
  ...more,
});

function listed(published: readonly object[]) {
  const designs = {
    received: { graphics: { list: () => [] } },
    graphics: { published: { list: () => published } },
    bundles: { list: () => [] },
  };
  // The stub has no more than the lists that this path calls; the cast lets it stand in for the
  // whole store.
  return listPublishedGraphics(designs as never);
}

test('pictures for posts are not offered to the show', () => {
  // Two of them have a canvas; canvasOnAir is what keeps "upright" in the list.
  const published = [
    graphic('strap', {}),
    graphic('post', { canvas: { w: 1080, h: 1080 } }),
    graphic('upright', { canvas: { w: 1080, h: 1920 }, canvasOnAir: true }),
  ];
  expect(listed(published).map(({ id }) => id)).toEqual(['strap', 'upright']);
});

test('the show knows which graphics are stings, and takes those of before for none', () => {
  const stings = listed([graphic('doors', { isSting: true }), graphic('strap', {})]);
  // The key is left out unless it is exactly true, hence undefined and not false.
  expect(stings.map(({ isSting }) => isSting)).toEqual([true, undefined]);
});
