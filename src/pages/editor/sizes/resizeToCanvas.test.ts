/*
 * Checks resizeToCanvas in two ways. Every registered template is resized to every canvas size and
 * tested for rules that must hold everywhere: the result is valid, and nothing changes places
 * vertically. Small graphics made of plain panels then pin down exact numbers for the placing,
 * shrinking, parting and merging of groups, for texts, and for what a copy keeps of its source.
 */
import { expect, test } from 'vitest';
import { canvasSizes, docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { faultOf } from '../doc/check.ts';
import { resizeToCanvas } from './resizeToCanvas.ts';

const story = { w: 1080, h: 1920 };

function panel(id: string, x: number, y: number, w: number, h: number): GraphicElement {
  return { id, type: 'panel', frame: { x, y, w, h } };
}

function graphic(elements: readonly GraphicElement[], rest: Partial<GraphicDoc> = {}): GraphicDoc {
  return { id: 'a', slug: 'a', name: 'A', box: { w: 1920, h: 1080 }, elements, ...rest };
}

/**
 * Keyed by id, so the order of the elements plays no part in the comparison.
 */
const framesOf = ({ elements }: GraphicDoc) =>
  Object.fromEntries(elements.map(({ id, frame: { x, y, w, h } }) => [id, [x, y, w, h]]));

test('the service takes every template in every size', () => {
  // Collects all faults with template and size instead of stopping at the first, so a failure
  // names each case.
  const faults = templateRegistry.flatMap((entry) => {
    const source = createOverlayFromTemplate(entry, entry.id);
    return canvasSizes
      .map((size) => [entry.id, size.w, size.h, faultOf(resizeToCanvas(source, size).doc)])
      .filter(([, , , fault]) => fault !== null);
  });
  expect(faults).toEqual([]);
});

test('what stands above something still does, in every template and size', () => {
  const isAbove = (a: Frame, b: Frame) => a.y + a.h <= b.y;
  const turned = templateRegistry.flatMap((entry) => {
    const source = createOverlayFromTemplate(entry, entry.id);
    return canvasSizes.flatMap((size) => {
      const { elements } = resizeToCanvas(source, size).doc;
      // Pairs elements by their index, which relies on the copy keeping their order.
      const frames = source.elements.map(({ frame }, index) => ({
        was: frame,
        now: elements[index]?.frame ?? frame,
      }));
      const isTurned = frames.some((a) => frames.some((b) => isAbove(a.was, b.was) && isAbove(b.now, a.now)));
      return isTurned ? [`${entry.id} ${size.w}x${size.h}`] : [];
    });
  });
  expect(turned).toEqual([]);
});

test('groups keep their side of the picture, shrink only where they must, and part where they would meet', () => {
  const source = graphic([
    panel('ground', -10, 0, 1940, 1080),
    panel('tower', 60, 40, 400, 800),
    panel('bar', 60, 1000, 1500, 60),
    panel('label', 1500, 40, 300, 60),
    panel('on-tower', 70, 60, 100, 40),
  ]);
  const { doc, report } = resizeToCanvas(source, story);
  // The label keeps its 120 px to the right edge: 1080 - 300 - 120 = 660. The bar keeps its 20 px
  // to the bottom: 1920 - 39 - 20 = 1861.
  expect(framesOf(doc)).toEqual({
    ground: [-10, 0, 1100, 1920],
    // It goes on standing above the start of the bar.
    tower: [54, 40, 400, 800],
    'on-tower': [64, 60, 100, 40],
    // 972 px are between the margins.
    bar: [54, 1861, 972, 39],
    label: [660, 40, 300, 60],
  });
  expect(report).toEqual({ minScale: expect.closeTo(972 / 1500), textHeld: 0 });

  // Nor do steps get narrower with the floor that they stand on.
  const podium = graphic([panel('floor', 0, 940, 1920, 140), panel('step', 490, 760, 940, 180)]);
  // The step fits between the margins and stays 940 wide, centred at (1080 - 940) / 2 = 70. With
  // the floor's factor of 1080 / 1920 it would be about 529.
  expect(framesOf(resizeToCanvas(podium, story).doc)).toEqual({
    floor: [0, 1780, 1080, 140],
    step: [70, 1600, 940, 180],
  });

  const crowded = graphic([panel('left', 60, 900, 700, 120), panel('right', 1200, 900, 660, 100)]);
  // Both would stand at y 1740 and overlap from x 360 to 760. The larger one stays; the other
  // moves up to 1740 - 16 - 100 = 1624.
  expect(framesOf(resizeToCanvas(crowded, story).doc)).toEqual({
    left: [60, 1740, 700, 120],
    right: [360, 1624, 660, 100],
  });
});

test('what would get mixed up shrinks as one: cars stay above their names, and round medals round', () => {
  // The medal is centred above its car: 200 + 50 is half of 500.
  const column = (id: string, x: number) => [
    { ...panel(`medal ${id}`, x + 200, 100, 100, 100), style: { radius: 50 } },
    panel(`car ${id}`, x, 300, 500, 300),
    panel(`name ${id}`, x, 640, 500, 60),
  ];
  const source = graphic([...column('2', 100), ...column('1', 710), ...column('3', 1320)]);
  const frames = framesOf(resizeToCanvas(source, story).doc);
  // Compared in tens of px, so that rounded frames hardly matter.
  const middle = (name: string) => {
    const [x = 0, , w = 0] = frames[name] ?? [];
    return Math.round((x + w / 2) / 10);
  };
  for (const id of ['1', '2', '3']) {
    const [, , w, h] = frames[`medal ${id}`] ?? [];
    expect([w, middle(`medal ${id}`), middle(`name ${id}`)]).toEqual([
      h,
      middle(`car ${id}`),
      middle(`car ${id}`),
    ]);
  }
  // The three cars must still form one row.
  const [, top, , height] = frames['car 1'] ?? [];
  expect([frames['car 2']?.[1], frames['car 3']?.[1]]).toEqual([top, top]);
  expect(frames['name 1']?.[1]).toBeGreaterThan(Number(top) + Number(height));
});

test('a small graphic moves as one, texts stay readable, and copies tell what they come from', () => {
  const text: GraphicElement = {
    id: 'text',
    type: 'text',
    text: 'Words',
    frame: { x: 0, y: 0, w: 1600, h: 40 },
    style: { fontSize: 24 },
  };
  const source = graphic([text], { box: { w: 1600, h: 100 }, anchor: { x: 160, y: 940 } });
  const hanging = { ...source, box: { w: 900, h: 260 }, anchor: { x: 56, y: 908 } };
  // The box hung 88 px over the lower edge and still does: 1748 + 260 = 1920 + 88.
  expect(resizeToCanvas(hanging, story).doc.anchor).toEqual({ x: 56, y: 1748 });
  const nearlyFilling = { ...hanging, box: { w: 880, h: 100 }, anchor: { x: 127, y: 900 } };
  // A distance of 127 would bring it nearer to the other edge, so it is centred: (1080 - 880) / 2
  // = 100.
  expect(resizeToCanvas(nearlyFilling, story).doc.anchor).toMatchObject({ x: 100 });

  const { doc, report } = resizeToCanvas(source, story);
  // The scale is 972 / 1600 = 0.6075, which makes the box 61 high. The font would drop from 24 to
  // about 14.6 and is held at 20; the height of 33 matches 40 * 20 / 24.
  expect(doc).toMatchObject({
    name: 'A 1080x1920',
    canvas: story,
    variantOf: 'a',
    anchor: { x: 54 },
    box: { w: 972, h: 61 },
    elements: [{ style: { fontSize: 20 }, frame: { w: 972, h: 33 }, fit: 'shrink' }],
  });
  expect(report.textHeld).toBe(1);

  const back = resizeToCanvas({ ...doc, canvasOnAir: true }, { w: 1920, h: 1080 }).doc;
  // Back at the default size neither a canvas nor the on-air flag is stored, and variantOf still
  // names the first graphic, not the copy in between.
  expect([docCanvas(back), back.canvas, back.canvasOnAir, back.variantOf]).toEqual([
    ...[{ w: 1920, h: 1080 }, undefined, undefined, 'a'],
  ]);
  expect(back.id).not.toBe(doc.id);
  expect(() => resizeToCanvas(source, { w: 100, h: 100 })).toThrow('canvas_invalid');
});
