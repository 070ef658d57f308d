/*
 * Checks that the colours of several layers are listed once each, and that replacing one reaches
 * fills and shadows of the selected layers alone.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { layerColours, replaceColour } from './layerColours.ts';

test('one colour becomes another in all selected layers, with its glow; each stays as strong as it was', () => {
  const bar = (id: string, raw: string, glow: string): GraphicElement => ({
    id,
    type: 'panel',
    frame: { x: 0, y: 0, w: 40, h: 6 },
    style: {
      fill: { kind: 'solid', color: { raw } },
      boxShadow: [{ x: 0, y: 0, blur: 12, spread: 0, color: { raw: glow } }],
    },
  });
  // The green is written in three ways: 46, 213, 115 is 2ED573 in decimal, and letter case doesn't
  // matter. The list keeps the first spelling and leaves opacity out, so the half-transparent
  // black appears as plain black.
  const elements = [
    bar('left', '#2ED573', 'rgba(46,213,115,0.45)'),
    bar('right', '#2ed573', 'rgba(0,0,0,0.5)'),
    bar('other', '#2ed573', '#000000'),
  ];
  const doc: GraphicDoc = { id: 'a', slug: 'a', name: 'A', box: { w: 100, h: 100 }, elements };
  // The third bar has the same green but is not selected, so it must come out unchanged.
  const chosen = elements.slice(0, 2);
  const [green, black, ...others] = layerColours(chosen);
  expect([green, black, others]).toEqual([{ raw: '#2ED573' }, { raw: '#000000' }, []]);
  if (!green) throw new Error('It has a colour');
  const next = replaceColour(green, { token: 'accent' })(doc, { ids: ['left', 'right'] });
  // The 0.45 moves from the code into `alpha` beside the token; the black glow doesn't match and
  // keeps its code.
  expect('elements' in next && next.elements.map(({ style }) => style)).toMatchObject([
    { fill: { color: { token: 'accent' } }, boxShadow: [{ color: { token: 'accent', alpha: 0.45 } }] },
    { fill: { color: { token: 'accent' } }, boxShadow: [{ color: { raw: 'rgba(0,0,0,0.5)' } }] },
    elements[2]?.style,
  ]);
});
