import { expect, test } from 'vitest';
import { listPublishedGraphics } from './publishedGraphics.ts';

test('pictures for posts are not offered to the show', () => {
  const graphic = (id: string, more: object) => ({
    id,
    name: id,
    schemaVersion: 2,
    box: { x: 0, y: 0, w: 400, h: 100 },
    elements: [],
    ...more,
  });
  const published = [
    graphic('strap', {}),
    graphic('post', { canvas: { w: 1080, h: 1080 } }),
    graphic('upright', { canvas: { w: 1080, h: 1920 }, canvasOnAir: true }),
  ];
  const designs = {
    received: { graphics: { list: () => [] } },
    graphics: { published: { list: () => published } },
    bundles: { list: () => [] },
  };
  expect(listPublishedGraphics(designs as never).map(({ id }) => id)).toEqual(['strap', 'upright']);
});
