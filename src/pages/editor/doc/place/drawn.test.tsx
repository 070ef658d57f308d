/*
 * Checks the computed bounds of styled elements against what the DOM measures, then the bounds of
 * a whole graphic. A real node is laid out and removed again for each style, so this needs a DOM
 * with layout and transforms.
 */
import { expect, test } from 'vitest';
import type { StyleSpec } from '#common/document/format/style.ts';
import { elementStyleCss } from '../../../overlays/custom/look/elementStyle.ts';
import { contentBounds } from './contentBounds.ts';
import { drawnBounds } from './drawn.ts';

const frame = { x: 120, y: 80, w: 200, h: 60 };

test.each<StyleSpec>([
  {},
  { rotate: 30 },
  { rotate: -20, skewX: 15, transformOrigin: 'top-left' },
  { flipX: true, skewY: 10, transformOrigin: 'right' },
  { tiltY: 50, perspective: 400, rotate: 10 },
])('%o: an element is where the browser draws it', (style) => {
  const node = document.createElement('div');
  const { x, y, w, h } = frame;
  // Fixed, so that left and top count from the viewport, as getBoundingClientRect does.
  const place = { position: 'fixed', left: `${x}px`, top: `${y}px`, width: `${w}px`, height: `${h}px` };
  Object.assign(node.style, place, elementStyleCss(style));
  document.body.append(node);
  const { left, top, width, height } = node.getBoundingClientRect();
  node.remove();
  const drawn = drawnBounds(frame, style);
  for (const [side, seen] of Object.entries({ x: left, y: top, w: width, h: height }))
    expect(drawn[side as 'x']).toBeCloseTo(seen, 1);
});

test('a graphic takes what it shows of the picture, from its own corner', () => {
  const panel = { id: 'a', type: 'panel', frame, style: { rotate: 90 } } as const;
  const hidden = { ...panel, id: 'b', off: true, frame: { ...frame, x: 900 } };
  const bounds = contentBounds({ anchor: { x: 1000, y: 0 }, elements: [panel, hidden] });
  // Turned about its middle at x 220, the panel is 60 wide, from 190 to 250; the anchor adds 1000.
  // The hidden one would widen this.
  expect(bounds?.x).toBeCloseTo(1190);
  expect(bounds?.w).toBeCloseTo(60);
});
