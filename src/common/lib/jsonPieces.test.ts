/*
 * Joins the pieces of a large value and compares them, once parsed, with what JSON.stringify
 * gives.
 */
import { expect, test } from 'vitest';
import { jsonPieces } from './jsonPieces.ts';

test('its pieces hold what the usual JSON does, and none of them is large', () => {
  // The leading colon makes the cut after 65,536 characters split an emoji: each half is written
  // as an escape, and parsing joins them again.
  const picture = {
    id: 'a',
    dataUrl: `:${'x"😀'.repeat(20_000)}`,
    size: undefined,
    at: new Date(0),
    odd: [undefined],
  };
  const graphic = { id: 'g', assets: Array(3).fill(picture), 'a "name"': null };
  const reply = { ok: true, none: undefined, empty: {}, overlays: [graphic, graphic, []] };
  const pieces = [...jsonPieces(reply)];
  expect(JSON.parse(pieces.join(''))).toEqual(JSON.parse(JSON.stringify(reply)));
  expect(Math.max(...pieces.map((piece) => piece.length))).toBeLessThan(130_000);
  expect([...jsonPieces('text'), ...jsonPieces([])]).toEqual(['"text"', '[]']);
});
