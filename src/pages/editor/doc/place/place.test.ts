/*
 * Exercises placing end to end: edits run on template documents or on small hand-made ones, and
 * the resulting frames, order, motion and visibility are compared. Many cases go through
 * addElements, either onto a card or, with a listId in the selection, into the row of a list.
 * Others cover aligning, swapping, dragging and widening columns, moving the whole graphic, and
 * the spot finders directly. Where one edit builds on another, its result is passed on explicitly.
 * Text widths come from a made-up ruler, which keeps the expected numbers free of real fonts.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement, GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { Frame, Point } from '#common/document/format/style.ts';
import { intersects } from '#common/lib/rects.ts';
import { session, trigger, when } from '#common/templates/kit/data.ts';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';
import { faultOf } from '../check.ts';
import type { Edit } from '../edit.ts';
import { elementsIn, patchStyle, type Selection } from '../elements.ts';
import { growTexts } from '../growTexts.ts';
import { newElement } from '../newElement.ts';
import { rowBox } from '../siblings.ts';
import { addElements } from './addElements.ts';
import { align, distribute } from './align.ts';
import { findTextSpot } from './findTextSpot.ts';
import { findFreeSpot, placeAround } from './freeSpot.ts';
import { rowClusters, widenText } from './rowSlots.ts';
import { canvasPlacement, movePlacement } from './screenPlace.ts';
import { dragSelected, swapRowClusters } from './swapRowClusters.ts';
import { textRuler } from './textRuler.ts';

const texts = textRuler({
  styles: [],
  // Each character is half the font size wide: 12 characters at 20 px take 120 px. Widths expected
  // further down rest on this factor.
  widthOf: (words, { fontSize }) => words.length * fontSize * 0.5,
  sampleOf: (element) => (element.type === 'text' ? element.text : 'Hiro Eskerly'),
});

function template(id: string): GraphicDoc {
  const found = findTemplate(id);
  if (!found) throw new Error(`no template "${id}"`);
  return createOverlayFromTemplate(found, id);
}

/**
 * An edit gives back a refusal, a document with its selection, or a bare document. The last keeps
 * the selection that was passed in. A refusal throws, so a test that expects one has to call the
 * edit directly.
 */
function edited(doc: GraphicDoc, edit: Edit, selection: Selection = { ids: [] }) {
  const next = edit(doc, selection);
  if ('refused' in next) throw new Error(next.refused);
  return 'doc' in next ? next : { doc: next, selection };
}

test('five new texts stand free on the card, set like those that are there', () => {
  let doc = template('qorLowerThird');
  // Panels are left out because texts are meant to stand on them; what a new text could hide is
  // the rest.
  const before = doc.elements.filter(({ type }) => type !== 'panel');
  const added: GraphicElement[] = [];
  for (let count = 0; count < 5; count++) {
    doc = edited(doc, addElements([newElement('text')], { texts })).doc;
    const text = doc.elements.at(-1);
    if (text) added.push(text);
  }
  expect(faultOf(doc)).toBeNull();
  // Each new text is held against what the template had and the ones added before it, but not
  // against itself, which would intersect.
  const hidden = added.filter((text, index) =>
    [...before, ...added.slice(0, index)].some(({ frame }) => intersects(frame, text.frame)),
  );
  expect(hidden).toEqual([]);
  const sizes = new Set(before.map(({ style }) => style?.fontSize));
  expect(added.filter(({ style }) => !sizes.has(style?.fontSize))).toEqual([]);
});

test('a panel comes behind the chosen texts when they stand on nothing, and else beside them', () => {
  const text = (id: string, frame: Frame) => ({ ...newElement('text'), id, frame });
  const elements = [
    text('a', { x: 200, y: 300, w: 400, h: 50 }),
    text('b', { x: 200, y: 350, w: 300, h: 30 }),
  ];
  const doc: GraphicDoc = { id: 'd', slug: 'd', name: 'D', box: { w: 1920, h: 1080 }, elements };
  const chosen = { ids: ['a', 'b'] };
  const add = addElements([newElement('panel')], { texts });
  const next = edited(doc, add, chosen).doc;
  expect(next.elements.map(({ type }) => type)).toEqual(['panel', 'text', 'text']);
  // The two texts together span x 200 to 600 and y 300 to 380; the panel reaches 20 px beyond them
  // at the sides and 12 px above and below.
  expect(next.elements[0]?.frame).toEqual({ x: 180, y: 288, w: 440, h: 104 });
  const second = edited(next, add, chosen).doc;
  // Now the texts have a panel under them, so the same edit appends the new one at the end instead
  // of slipping it behind.
  expect(second.elements.map(({ type }) => type)).toEqual(['panel', 'text', 'text', 'panel']);
});

test('a new layer comes in with the others where all come alike, unless it has a way of its own', () => {
  const slide = { kind: 'slide', from: 'left', durationMs: 300, easing: 'ease-out' } as const;
  const panel = (more: object): GraphicElement => ({ ...newElement('panel'), ...more });
  const entranceIn = (others: readonly GraphicElement[], made = panel({})) => {
    const doc: GraphicDoc = { id: 'd', slug: 'd', name: 'D', box: { w: 1920, h: 1080 }, elements: others };
    return edited(doc, addElements([made])).doc.elements.at(-1)?.enter;
  };
  const late = { ...slide, delayMs: 80 };
  const fade = { kind: 'fade', durationMs: 200 };
  // The two slides differ only in their delay and count as alike; the new panel takes the later
  // one, delay included. A different kind among the others, or one layer without an entrance,
  // leaves it with none.
  expect(entranceIn([panel({ enter: slide }), panel({ enter: late })])).toEqual(late);
  expect(entranceIn([panel({ enter: slide })], panel({ enter: fade }))).toEqual(fade);
  expect(entranceIn([panel({ enter: slide }), panel({ enter: fade })])).toBeUndefined();
  expect(entranceIn([panel({ enter: slide }), panel({})])).toBeUndefined();
});

test('what comes onto a panel that is wiped in waits until its place is there, and goes before it', () => {
  const wipe = { kind: 'wipe', from: 'left', durationMs: 400 } as const;
  const ground = (more: object): GraphicElement => ({
    ...newElement('panel'),
    frame: { x: 0, y: 0, w: 1920, h: 1080 },
    ...{ enter: wipe, exit: wipe, ...more },
  });
  const motionOn = (panel: GraphicElement, frame: Frame) => {
    const doc: GraphicDoc = { id: 'd', slug: 'd', name: 'D', box: { w: 1920, h: 1080 }, elements: [panel] };
    const next = edited(doc, addElements([{ ...newElement('image'), frame }])).doc.elements.at(-1);
    return [next?.enter?.delayMs, next?.exit?.kind];
  };
  const logo = { x: 720, y: 460, w: 480, h: 160 };
  // At an even pace the wipe's edge passes the logo's right side, at 1200 of 1920 px, after 0.625
  // × 400 = 250 ms.
  expect(motionOn(ground({}), logo)).toEqual([250, 'fade']);
  // From the bottom, the edge has to reach the logo's top at y 460: 620 of 1080 px take 230 ms,
  // and the panel's own delay of 100 comes on top.
  expect(motionOn(ground({ enter: { ...wipe, from: 'bottom', delayMs: 100 } }), logo)).toEqual([330, 'fade']);
  // Almost as wide as the panel, the picture would have to wait until nearly the end of the wipe;
  // it gets no delay and leaves with a wipe like the panel.
  expect(motionOn(ground({}), { ...logo, x: 0, w: 1900 })).toEqual([undefined, 'wipe']);

  // The next one beside the panel doesn't wait for it.
  const card = ground({ frame: { x: 60, y: 60, w: 900, h: 300 } });
  const waits = {
    ...newElement('image'),
    frame: { ...logo, x: 400, y: 80 },
    enter: { ...wipe, delayMs: 250 },
  };
  const doc: GraphicDoc = {
    ...{ id: 'd', slug: 'd', name: 'D', box: { w: 1920, h: 1080 } },
    elements: [card, { ...waits, exit: { kind: 'fade', durationMs: 100 } }],
  };
  // The point lies outside the card, which ends at x 960 and y 360. The new panel shares the
  // card's wipe and takes neither the picture's delay nor its fade.
  const beside = edited(doc, addElements([newElement('panel')], { at: { x: 1500, y: 800 } })).doc;
  expect(beside.elements.at(-1)).toMatchObject({ enter: wipe, exit: wipe });
  expect(beside.elements.at(-1)?.enter).not.toHaveProperty('delayMs');
});

test('a text beside one on a large part of the card stands there, too, and the card keeps its size', () => {
  const doc = template('qorLowerThird');
  // The first element stands for the card, so its width tells whether the card grew.
  const widthOf = ({ elements }: GraphicDoc) => elements[0]?.frame.w;
  const beside = doc.elements.find((element) => element.type === 'text' && element.text === 'CAR');
  const next = edited(doc, addElements([newElement('text')], { texts }), { ids: [beside?.id ?? ''] }).doc;
  expect(widthOf(next)).toBe(widthOf(doc));
  expect(next.elements.at(-1)?.frame.x).toBeGreaterThan(446);
});

test('the first text on a headline is as small as its height wants, and the headline stays', () => {
  const doc = template('qorLowerThird');
  const head = { ...newElement('panel'), frame: { x: 48, y: 300, w: 380, h: 32 } };
  const on: GraphicDoc = { ...doc, elements: [...doc.elements, head] };
  const { elements } = edited(on, addElements([newElement('text')], { texts }), { ids: [head.id] }).doc;
  // The new text comes last, right after the strip that was appended before it.
  const [strip, text] = elements.slice(-2);
  expect(strip?.frame).toEqual(head.frame);
  expect(text && text.frame.y + text.frame.h).toBeLessThanOrEqual(332);
});

test('a text on a circle stands in its middle, and the circle stays round', () => {
  const doc = template('qorLowerThird');
  const frame = { x: 40, y: 300, w: 75, h: 75 };
  const medal = { ...newElement('panel'), frame, style: { radius: 37.5 } };
  const on: GraphicDoc = { ...doc, box: { w: 1920, h: 1080 }, elements: [...doc.elements, medal] };
  const next = edited(on, addElements([newElement('text')], { texts }), { ids: [medal.id] }).doc;
  const [circle, text] = next.elements.slice(-2);
  expect(circle?.frame).toEqual(frame);
  expect(text).toMatchObject({ frame: { x: 40, w: 75 }, style: { align: 'center' } });
  // Twice the text's middle against twice the circle's, 2 × 337.5 = 675. One unit of slack is half
  // a pixel, as frames in whole pixels can't always hit such a middle.
  expect(text && Math.abs(2 * text.frame.y + text.frame.h - 675)).toBeLessThanOrEqual(1);
});

test('the heading of a tower stays as wide as the tower, however many texts come onto it', () => {
  let doc = template('timingTower');
  const [heading, title] = doc.elements;
  // The title stays the chosen element in each round, so three texts in turn look for room on the
  // same heading.
  for (let count = 0; count < 3; count++)
    doc = edited(doc, addElements([newElement('text')], { texts }), { ids: [title?.id ?? ''] }).doc;
  expect(doc.elements.find(({ id }) => id === heading?.id)?.frame).toEqual(heading?.frame);
});

test('what finds no room on a small graphic comes beside it, as near to the pointer as it can', () => {
  const strip: GraphicDoc = {
    ...{ id: 'strip', slug: 'strip', name: 'Strip', box: { w: 900, h: 200 }, anchor: { x: 60, y: 800 } },
    elements: [{ ...newElement('panel'), frame: { x: 0, y: 0, w: 890, h: 200 } }],
  };
  const circle = { ...newElement('panel'), frame: { x: 0, y: 0, w: 160, h: 160 }, style: { radius: 80 } };
  const view = { x: 0, y: 0, w: 900, h: 200 };
  const placed = (pointer: Point | null) =>
    edited(strip, addElements([circle], { view, pointer })).doc.elements.map(({ frame: { x, y } }) => [x, y]);
  // The pointer counts from the corner of the graphic: 1000, −400 is 1060, 400 on the picture, and
  // a circle of 160 px centred there begins at 980, 320. The card's frame now begins at its former
  // anchor, so it hasn't moved on the picture.
  expect(placed({ x: 1000, y: -400 })).toEqual([
    [60, 800],
    [980, 320],
  ]);
  const [card, beside] = placed(null);
  expect(card).toEqual([60, 800]);
  // Without a pointer the middle of the view decides: 60 + 450 − 80 = 430. The circle ends 16 px
  // above the card: 800 − 16 − 160 = 624.
  expect(beside).toEqual([430, 624]);
});

test('what finds no room in what is seen comes beside it, not over what stands there', () => {
  const tower = { ...newElement('panel'), frame: { x: 64, y: 120, w: 460, h: 540 } };
  const doc: GraphicDoc = { id: 't', slug: 't', name: 'T', box: { w: 1920, h: 1080 }, elements: [tower] };
  const chart = { ...newElement('chart'), frame: { x: 0, y: 0, w: 720, h: 360 } };
  // Right of the tower, which ends at 524, the view has 276 px left, too little for a chart of
  // 720.
  const view = { x: 0, y: 90, w: 800, h: 600 };
  const [, placed] = edited(doc, addElements([chart], { view })).doc.elements;
  expect(placed && intersects(placed.frame, tower.frame)).toBe(false);
});

test('a plate keeps its size when the first text comes onto it', () => {
  const frame = { x: 64, y: 62, w: 128, h: 42 };
  const plate = { ...newElement('panel'), frame };
  const doc: GraphicDoc = { id: 'p', slug: 'p', name: 'P', box: { w: 1920, h: 1080 }, elements: [plate] };
  const style = { fontSize: 44 };
  // Eight letters at 44 px measure 176 with the ruler, wider than the plate's 128. The text's
  // frame must end inside the plate all the same, and the plate may not grow for it.
  const headline = { ...newElement('text'), text: 'Headline', style } as GraphicElement;
  const next = edited(doc, addElements([headline], { texts, keepsStyle: true }), { ids: [plate.id] }).doc;
  const [kept, text] = next.elements;
  expect(kept?.frame).toEqual(frame);
  expect(text && text.frame.x >= 64 && text.frame.x + text.frame.w <= 192).toBe(true);
  expect(text && text.frame.y >= 62 && text.frame.y + text.frame.h <= 104).toBe(true);
});

test('a list comes onto the board that has room for it, below the title, and else beside it', () => {
  const board = { ...newElement('panel'), frame: { x: 600, y: 180, w: 700, h: 600 } };
  const title = { ...newElement('text'), frame: { x: 620, y: 200, w: 400, h: 50 } };
  const added = (h: number) => {
    const list = { ...newElement('repeater'), frame: { x: 0, y: 0, w: 420, h } };
    const doc = { ...template('blank'), elements: [board, title] };
    return edited(doc, addElements([list], { texts })).doc.elements.at(-1)?.frame;
  };
  // Centred on the board, 600 + (700 − 420) / 2 = 740, and 16 px under the title, which ends at
  // 250.
  expect(added(200)).toEqual({ x: 740, y: 266, w: 420, h: 200 });
  // Below the title 530 px remain, not enough for 590. The fallback is the board's own frame,
  // which meets itself, so a missing list fails the test as well.
  expect(intersects(added(590) ?? board.frame, board.frame)).toBe(false);
});

test('a small graphic makes room for a large piece, and nothing moves on the picture', () => {
  const strip: GraphicDoc = {
    id: 'strip',
    slug: 'strip',
    name: 'Strip',
    box: { w: 900, h: 160 },
    anchor: { x: 56, y: 860 },
    elements: [{ ...newElement('panel'), frame: { x: 10, y: 20, w: 500, h: 100 } }],
  };
  const tower = { ...newElement('repeater'), frame: { x: 0, y: 0, w: 460, h: 700 } };
  // The point is 290, 420 on the picture, and a tower of 460 by 700 centred there begins at 60,
  // 70. As 700 px don't fit into a box 160 high, the box becomes the whole picture, and the
  // panel's frame takes up the old anchor: 10 + 56 and 20 + 860.
  const next = edited(strip, addElements([tower], { at: { x: 234, y: -440 } })).doc;
  expect(next).toMatchObject({
    box: { w: 1920, h: 1080 },
    elements: [{ frame: { x: 66, y: 880, w: 500, h: 100 } }, { frame: { x: 60, y: 70, w: 460, h: 700 } }],
  });
  expect(next).not.toHaveProperty('anchor');
});

test('the plate of a logo keeps its size when a text comes after the logo', () => {
  const { w, h } = { w: 1920, h: 1080 };
  const logo = { ...newElement('image'), id: 'logo', frame: { x: 760, y: 250, w: 400, h: 240 } };
  const plate = panel('plate', { x: 736, y: 238, w: 448, h: 264 });
  const elements = [panel('background', { w, h }), plate, logo];
  const doc = { box: { w, h }, elements } as unknown as GraphicDoc;
  const next = edited(doc, addElements([newElement('text')], { texts }), { ids: ['logo'] }).doc;
  // Neither background, plate nor logo may change, so the text has to find its place outside the
  // plate.
  expect(next.elements.slice(0, 3)).toEqual(elements);
  expect(intersects(next.elements[3]?.frame ?? plate.frame, plate.frame)).toBe(false);
});

test('a picture fits into the row of a tower, and a value stands on its line', () => {
  const doc = template('timingTower');
  const list = doc.elements.find(({ type }) => type === 'repeater');
  if (list?.type !== 'repeater') throw new Error('no list');
  // Hides the ruler of the same name: these edits run without one, so a value's width comes from
  // its own frame instead of its words.
  const texts = list.row.filter(({ type }) => type === 'dataText');
  for (const type of ['image', 'dataText', 'panel'] as const) {
    const next = edited(doc, addElements([newElement(type)]), { ids: [], listId: list.id });
    const { frame } = elementsIn(next.doc, list.id).find(({ id }) => id === next.selection.ids[0]) ?? {};
    if (!frame) throw new Error(`no ${type} in the row`);
    expect(frame.y >= 0 && frame.y + frame.h <= list.rowHeight).toBe(true);
    expect(frame.x >= 0 && frame.x + frame.w <= list.frame.w).toBe(true);
    // Only a value has to share a top edge with the row's texts; pictures and panels are placed by
    // the height of the row.
    if (type === 'dataText') expect(texts.map((text) => text.frame.y)).toContain(frame.y);
    expect(faultOf(next.doc)).toBeNull();
  }
});

test.each(['timingTower', 'qorLeaderboard', 'tamsarLeaderboard'])(
  'columns that come into the row of %s cover nothing and stay in it; a full row says so',
  (id) => {
    let doc = template(id);
    const list = doc.elements.find(({ type }) => type === 'repeater') as RepeaterElement;
    const taken = ['teamName', 'carClass', 'bestLapTimeSec', 'country', 'pitStops', 'lap'].map((field) => {
      const binding = { scope: 'car', selector: { type: 'row' }, field };
      // The empty style leaves the font size to the row.
      const column = { ...newElement('dataText'), binding, style: {} } as GraphicElement;
      // Called directly, as a refusal is an expected result here. The document then stays as it
      // was last accepted, and the remaining fields are tried on that.
      const next = addElements([column], { texts })(doc, { ids: [], listId: list.id });
      if ('refused' in next) return next.refused;
      doc = 'doc' in next ? next.doc : next;
      const cells = elementsIn(doc, list.id).filter(({ type }) => type === 'dataText');
      // Cells are told apart by their frame objects, so that none is compared with itself.
      const cover = cells.filter(({ frame }) =>
        cells.some((o) => o.frame !== frame && intersects(o.frame, frame)),
      );
      expect(cover).toEqual([]);
      expect(Math.max(...cells.map(({ frame }) => frame.x + frame.w))).toBeLessThanOrEqual(list.frame.w);
      return 'in';
    });
    // The first column must come in, and the row must refuse at least one of the others; a row
    // that took all six would fail the next check.
    expect(taken[0]).toBe('in');
    expect(new Set(taken)).toEqual(new Set(['in', 'control.myData.place.rowFull']));
  },
);

test.each(['timingTower', 'qorLeaderboard', 'tamsarLeaderboard'])(
  'what is let go in the row of %s stands in front of the column below it',
  (id) => {
    const doc = template(id);
    const list = doc.elements.find(({ type }) => type === 'repeater') as RepeaterElement;
    const box = rowBox(list) ?? list.frame;
    const order = (row: readonly GraphicElement[]) => rowClusters({ row, ...box }).flatMap(({ ids }) => ids);
    const columns = rowClusters({ row: list.row, ...box });
    // Every drop starts from the untouched template, so an earlier photo can't shift the columns
    // for the next one.
    const landed = columns.map(({ a }) => {
      const at = { x: list.frame.x + a + 1, y: list.frame.y };
      const next = edited(doc, addElements([newElement('driverPhoto')], { at, texts }), {
        ids: [],
        listId: list.id,
      });
      const [photo = ''] = next.selection.ids;
      const ids = order(elementsIn(next.doc, list.id));
      // What follows the photo in the order of the columns has to be the first element of the
      // column it was dropped on.
      return ids[ids.indexOf(photo) + 1];
    });
    expect(landed).toEqual(columns.map(({ ids }) => ids[0]));
  },
);

test('a thin bar stays a bar in a row, however long it was', () => {
  const list = { ...newElement('repeater'), id: 'list' };
  const doc: GraphicDoc = {
    id: 'list',
    slug: 'list',
    name: 'List',
    box: { w: 1920, h: 1080 },
    elements: [list],
  };
  const bar = { ...newElement('panel'), frame: { x: 0, y: 0, w: 6, h: 400 } };
  const next = edited(doc, addElements([bar]), { ids: [], listId: 'list' });
  const { frame } = elementsIn(next.doc, 'list').find(({ id }) => id === next.selection.ids[0]) ?? {};
  // At 6 px it is under the 12 px up to which insertIntoRow keeps a decoration as a strip at the
  // left. Only its height is fitted to the row, so the 400 px don't shrink the width.
  expect(frame).toMatchObject({ x: 0, w: 6 });
});

test('a large panel lies on the ground of a row, behind all the rest', () => {
  const row = [panel('ground', { w: 460, h: 32 }), panel('strip', { w: 5, h: 32 })];
  const list = panel('list', { w: 460, h: 32 }, { type: 'repeater', rowHeight: 32, rowCount: 1, row });
  const doc = { box: { w: 1920, h: 1080 }, elements: [list] } as unknown as GraphicDoc;
  const next = edited(doc, addElements([newElement('panel')]), { ids: [], listId: 'list' });
  const ids = elementsIn(next.doc, 'list').map(({ id }) => id);
  // The panel goes in before the first element that isn't a full-width ground, here the strip. At
  // the very bottom the ground would hide it.
  expect(ids).toEqual(['ground', next.selection.ids[0], 'strip']);
});

test('the values of a row leave a tag and its words in front where they are, and follow each other', () => {
  // The helper gives the id and a whole frame, and the type is set again afterwards, or the text
  // would turn into a panel.
  const text = (frame: Partial<Frame>) => ({ ...newElement('text'), ...panel('words', frame), type: 'text' });
  const row = [
    panel('card', { w: 640, h: 96 }),
    panel('tag', { w: 148, h: 96 }),
    text({ x: 8, y: 32, w: 132, h: 32 }),
  ];
  const list = panel('list', { w: 640, h: 96 }, { type: 'repeater', rowHeight: 96, rowCount: 1, row });
  const doc = { box: { w: 1920, h: 1080 }, elements: [list] } as unknown as GraphicDoc;
  const value = (field: string) => {
    const binding = { scope: 'car', selector: { type: 'row' }, field };
    return { ...newElement('dataText'), binding, frame: { x: 0, y: 0, w: 60, h: 32 } } as GraphicElement;
  };
  const added = ['carNumber', 'driverName'].reduce(
    (before, field) => edited(before, addElements([value(field)]), { ids: [], listId: 'list' }).doc,
    doc,
  );
  // The tag ends at 148, so the number begins 8 px later at 156; the name follows after its 60 px
  // and another 8, at 224. Without a ruler both keep their width of 60.
  expect(elementsIn(added, 'list').map(({ frame }) => frame.x)).toEqual([0, 0, 8, 156, 224]);
});

test('what stands on another line of a high row keeps its width when a text joins the first', () => {
  const text = (id: string, frame: Partial<Frame>) =>
    ({ ...newElement('text'), id, frame: { ...size, ...frame } }) as GraphicElement;
  const row = [text('place', { x: 14, y: 12, w: 70, h: 44 }), text('name', { x: 14, y: 64, w: 244, h: 30 })];
  const list = panel('list', { w: 272, h: 132 }, { type: 'repeater', rowHeight: 132, rowCount: 1, row });
  const doc = { box: { w: 1920, h: 1080 }, elements: [list] } as unknown as GraphicDoc;
  const next = edited(doc, addElements([newElement('text')]), { ids: [], listId: 'list' }).doc;
  // The new text takes the line of the first one, y 12 to 56. The name begins at 64 and is out of
  // the way; if it counted, its 244 of 272 px would leave next to no room.
  expect(elementsIn(next, 'list').slice(0, 2)).toEqual(row);
});

test('what a row can’t take stands in the graphic, and whoever edits the row is told', () => {
  const doc = template('timingTower');
  const listId = doc.elements.find(({ type }) => type === 'repeater')?.id ?? '';
  const inRow = (type: 'chart' | 'panel') => addElements([newElement(type)])(doc, { ids: [], listId });
  // The note is the sign that the element went elsewhere than into the row being edited; a panel,
  // which the row takes, brings none.
  expect(inRow('chart')).toMatchObject({ note: 'control.builder.rowEdit.blockTopLevel' });
  expect(inRow('panel')).not.toHaveProperty('note');
});

const size = { w: 20, h: 10 };
const box = { w: 200, h: 200 };

test('free room is found above or below rather than aside, and none where there is none', () => {
  const wanted = { x: 90, y: 95 };
  // With nothing in the way the very same object comes back, neither copied nor rounded.
  expect(findFreeSpot(wanted, size, { box, obstacles: [] })).toBe(wanted);
  const spot = findFreeSpot(wanted, size, { box, obstacles: [{ x: 80, y: 90, w: 40, h: 20 }] });
  // With 16 px kept free, the obstacle is cleared by 31 px straight up or down, against 46 px
  // aside, which count one and a half times, as 69.
  expect(spot?.x).toBe(90);
  expect(findFreeSpot(wanted, size, { box, obstacles: [{ x: 0, y: 0, w: 200, h: 200 }] })).toBeNull();
});

test('what comes into a full view lies in it, each a little further on', () => {
  const frames = [{ x: 0, y: 0, ...box }];
  const view = { x: 100, y: 100, w: 60, h: 60 };
  const next = (count: number) =>
    placeAround({ x: 130, y: 130 }, size, { box, frames: Array(count).fill(frames[0]), view });
  // A frame that covers the box leaves nothing free, so the places cascade. With six frames the
  // cascade is back at its start: 130 − 10 and 130 − 5. With seven, 24 is added both ways to give
  // 144, 149, and x is held at 140, where the 20 px still end inside the view.
  expect(next(6)).toEqual({ x: 120, y: 125 });
  expect(next(7)).toEqual({ x: 140, y: 149 });
});

/**
 * Stands at the corner, 10 by 10, unless told otherwise; the last argument can replace the type as
 * well, which makes a list or a value of it. Test bodies further up may use it because they run
 * after the module has loaded, but the next table is built at once and needs it declared first.
 */
const panel = (id: string, frame: Partial<Frame>, more = {}) =>
  ({ id, type: 'panel', frame: { x: 0, y: 0, w: 10, h: 10, ...frame }, ...more }) as GraphicElement;
const three = { box, elements: [panel('a', { x: 0 }), panel('b', { x: 15 }), panel('c', { x: 90 })] };
const ids = ['a', 'b', 'c'];

// From a to c there are 100 px; less three widths of 10 that leaves 35 for each gap, so b goes to
// 45. At the right all end at 100. In the locked case the selection also names c, which isn't in
// the document.
test.each<[what: string, edit: Edit, elements: GraphicElement[], places: number[]]>([
  ['at even distances', distribute('h'), three.elements, [0, 45, 90]],
  ['in line at the right', align('right'), three.elements, [90, 90, 90]],
  [
    'but for locked ones',
    align('left'),
    [panel('a', { x: 5 }), panel('b', { x: 50 }, { locked: true })],
    [5, 50],
  ],
])('elements stand %s', (_, edit, elements, places) => {
  const { doc } = edited({ ...three, elements } as unknown as GraphicDoc, edit, { ids });
  expect(doc.elements.map(({ frame }) => frame.x)).toEqual(places);
});

test('columns of a row change places and keep the gap between them', () => {
  const row = [panel('a', { x: 0, w: 30 }), panel('b', { x: 10 }), panel('c', { x: 40, w: 50 })];
  const list = panel('list', { w: 100 }, { type: 'repeater', rowHeight: 10, rowCount: 1, row });
  const doc = { box, elements: [list] } as unknown as GraphicDoc;
  const swapped = edited(doc, swapRowClusters(1), { ids: ['b'], listId: 'list' }).doc;
  // b lies inside a, so both form one column and move together by 60: c takes 50 px from 0, then
  // comes the gap of 10. The order of the array doesn't change, only the places.
  expect(elementsIn(swapped, 'list').map(({ frame }) => frame.x)).toEqual([60, 70, 0]);
  // Nothing stands left of the first column, so the same document comes back, not a copy.
  expect(swapRowClusters(-1)(doc, { ids: ['b'], listId: 'list' })).toBe(doc);
});

// An order means that the columns are sorted anew and don't overlap; null means that the element
// is simply moved by the given distance.
test.each([
  ['over the next one', 'number', [40, 0], ['place', 'name', 'number']],
  ['over all others', 'name', [-80, 0], ['name', 'place', 'number']],
  ['a little aside', 'number', [4, 0], ['place', 'number', 'name']],
  ['below the next one', 'number', [40, 20], null],
  ['without what stands in it, too', 'place', [40, 0], null],
  ['over a locked one', 'number', [-38, 0], null],
])('a column that is dragged %s', (what, id, [dx = 0, dy = 0], order) => {
  const cell = (id: string, x: number, w: number) => ({
    ...newElement('dataText'),
    id,
    frame: { x, y: 0, w, h: 20 },
  });
  // Taken from the wording of the case, so rewording it can unlock the cell.
  const locked = what.includes('locked');
  const row = [{ ...cell('place', 0, 30), locked }, cell('number', 40, 30), cell('name', 80, 120)];
  // This one lies within the dragged cell, from 20 to 30, and isn't selected, so only a part of
  // the column is dragged.
  if (id === 'place') row.push(cell('change', 20, 10));
  const list = panel('list', { w: 200 }, { type: 'repeater', rowHeight: 40, rowCount: 1, row });
  const doc = { box, elements: [list] } as unknown as GraphicDoc;
  const { elements } = {
    elements: elementsIn(edited(doc, dragSelected(dx, dy), { ids: [id], listId: 'list' }).doc, 'list'),
  };
  const now = elements.toSorted((a, b) => a.frame.x - b.frame.x);
  // Edges may meet, only a real overlap counts; the last one has no neighbour, hence Infinity.
  const touching = now.some(({ frame }, at) => frame.x + frame.w > (now[at + 1]?.frame.x ?? Infinity));
  if (order) expect([now.map((one) => one.id), touching]).toEqual([order, false]);
  else
    expect(elements.find((one) => one.id === id)?.frame).toMatchObject({
      x: (id === 'place' ? 0 : 40) + dx,
      y: dy,
    });
});

test('names keep their room while other columns have some beyond their words, and get it once they are larger', () => {
  const cell = (field: string, x: number, w: number) => ({
    ...newElement('dataText'),
    id: field,
    fit: 'shrink',
    style: { fontSize: 20 },
    frame: { x, y: 0, w, h: 30 },
    binding: { scope: 'car', field, selector: { type: 'row' } },
  });
  // The columns end at 380 of 388 px, so a photo of 24 can't come in without taking from others.
  // The name needs 120 of its 125; the other two samples need 40 each, which leaves 40 and 120 to
  // spare.
  const row = [cell('carNumber', 0, 80), cell('driverName', 90, 125), cell('gapToLeaderSec', 220, 160)];
  const list = panel('list', { w: 388 }, { type: 'repeater', rowHeight: 30, rowCount: 1, row });
  const doc = { box, elements: [list] } as unknown as GraphicDoc;
  const ruler = {
    ...texts,
    sampleOf: (one: { id: string }) => (one.id === 'driverName' ? 'Hiro Eskerly' : '+1.2'),
  };
  const widths = (of: GraphicDoc) =>
    Object.fromEntries(elementsIn(of, 'list').map(({ id, frame }) => [id, frame.w]));

  const photo = { ...newElement('driverPhoto'), frame: { x: 0, y: 0, w: 24, h: 24 } };
  const added = edited(doc, addElements([photo], { texts: ruler }), { ids: [], listId: 'list' }).doc;
  expect(widths(added)).toMatchObject({ driverName: 125 });
  expect(rowClusters({ row: elementsIn(added, 'list'), w: 388, h: 30 })).toHaveLength(4);

  const larger = edited(doc, patchStyle({ fontSize: 30 }), { ids: ['driverName'], listId: 'list' }).doc;
  // At 30 px the name measures 180. What it gains over 125 moves the column after it to the right
  // by the same amount.
  const grown = growTexts(larger, doc, ruler);
  expect(widths(grown).driverName).toBeGreaterThanOrEqual(180);
  expect(elementsIn(grown, 'list').at(-1)?.frame).toMatchObject({
    x: 220 + (widths(grown).driverName ?? 0) - 125,
  });
});

// Each time the name asks for 40 px more from a column of 100. The last figure is what that column
// keeps, and both widths together stay at 225.
test.each([
  ['all beyond its words', 'car', 'carNumber', {}, 60],
  ['none of its padding', 'car', 'carNumber', { padding: 20 }, 84],
  ['none that the letters of numbers need', 'car', 'gapToLeaderSec', {}, 84],
  ['nothing where the operator writes the words', 'car', 'custom.text.cd-teams.cd-motto', {}, 100],
  ['nothing where a list brings words of any length', 'item', 'track', {}, 100],
])('a column gives a name %s', (_, scope, field, style, left) => {
  const cell = (id: string, frame: Partial<Frame>, more: object) =>
    panel(id, { h: 30, ...frame }, { type: 'dataText', ...more }) as DataTextElement;
  const name = cell('name', { w: 125 }, { binding: { scope: 'car', field: 'driverName' } });
  const value = { binding: { scope, field }, style: { fontSize: 20, ...style } };
  const row = [name, cell('value', { x: 130, w: 100 }, value)];
  const ruler = textRuler({
    styles: [],
    // Numbers are set twice as wide here, so four characters at 20 px take 80 instead of 40. The
    // gap column therefore keeps 84, 4 px beyond its words; for the car number, 40 and a padding
    // of 20 on either side come to the same 84.
    widthOf: (words, { fontSize }, isNumber) => words.length * fontSize * (isNumber ? 1 : 0.5),
    sampleOf: () => '+1.2',
  });
  const widened = widenText({ row, w: 230, h: 30, texts: ruler }, name, 40);
  expect(widened.map(({ frame }) => frame.w)).toEqual([225 - left, left]);
});

test('what gets room beside a name lies on no shorter line below it', () => {
  const doc = template('auroraTimingTower');
  const photo = { ...newElement('driverPhoto'), frame: { x: 0, y: 0, w: 24, h: 20 } };
  const ruler = { ...texts, sampleOf: () => '+1.2' };
  const added = edited(doc, addElements([photo], { texts: ruler }), { ids: [], listId: 'at-rows' });
  const [id] = added.selection.ids;
  const clusters = rowClusters({ row: elementsIn(added.doc, 'at-rows'), w: 484, h: 62 });
  // If the photo overlapped a line below, both would fall into one column, and its ids would hold
  // more than the photo's own.
  expect(clusters.find(({ ids }) => ids.includes(id ?? ''))?.ids).toEqual([id]);
});

test('a small graphic moves on the picture, and a large one moves what is in it', () => {
  const small = { box, elements: [panel('a', {})] } as unknown as GraphicDoc;
  const moved = edited(small, movePlacement({ x: 40.4, y: 5000 })).doc;
  // The place is rounded to whole pixels and held within the picture, whose height is 1080. At 0,
  // 0 the anchor is dropped rather than stored as zeros.
  expect(moved.anchor).toEqual({ x: 40, y: 1080 });
  expect(edited(moved, movePlacement({ x: 0, y: 0 })).doc).not.toHaveProperty('anchor');

  const picture = { w: 1920, h: 1080 };
  const large = {
    box: picture,
    elements: [panel('ground', picture), panel('a', { x: 100, w: 50 }), panel('b', { x: 200, w: 50 })],
  } as unknown as GraphicDoc;
  expect(canvasPlacement(large)).toMatchObject({ mode: 'layers', rect: { x: 100, w: 150 }, ids: ['a', 'b'] });
  const { elements } = edited(large, movePlacement({ x: 5000, y: 0 })).doc;
  // The ground fills the picture and is left out. a and b move as one block of 150 px, which stops
  // at 1920 − 150 = 1770, and they keep their distance of 100.
  expect(elements.map(({ frame }) => frame.x)).toEqual([0, 1770, 1870]);
});

test('what is put on one of several cards comes and goes with that one', () => {
  // The first two lie on the same place, as halving their index gives 0 for both; the one without
  // a condition stands 500 px further right.
  const cards = ['flag', 'lap', 'none'].map((id, index) => ({
    ...newElement('panel'),
    id,
    frame: { x: 20 + 500 * Math.floor(index / 2), y: 20, w: 400, h: 200 },
    ...(id !== 'none' && { visible: when(trigger(id, 'active'), 'eq', true) }),
  }));
  const doc: GraphicDoc = { id: 'a', slug: 'a', name: 'A', box: { w: 960, h: 400 }, elements: cards };
  for (const { id, visible } of cards) {
    const made = edited(doc, addElements([newElement('text')], { texts }), { ids: [id] }).doc;
    expect(made.elements.at(-1), id).toMatchObject({ type: 'text' });
    // For the card without a condition this expects undefined: a text there is shown without one,
    // too.
    expect(made.elements.at(-1)?.visible, id).toEqual(visible);
  }
  // One that has no room left grows.
  const [, lap] = cards;
  const beside = { ...newElement('panel'), frame: { x: 20, y: 300, w: 100, h: 60 } };
  // This text fills the card but for 10 px all round and shares its condition, so nothing else
  // fits without growing.
  const full = { ...newElement('text'), frame: { x: 30, y: 30, w: 380, h: 180 }, visible: lap?.visible };
  const grown = edited(
    { ...doc, elements: [beside, lap, full] as GraphicElement[] },
    addElements([newElement('text')], { texts }),
  );
  expect(grown.doc.elements[1]?.frame.w).toBeGreaterThan(400);
  expect(grown.doc.elements.at(-1)?.visible).toEqual(lap?.visible);
  // A card that changes its colour for a moment keeps what stands on it.
  const [flash, , card] = cards;
  // The flash covers the whole card. As the card beneath has no condition, the new text takes none
  // from the flash.
  const elements = [card, { ...flash, frame: card?.frame }] as GraphicElement[];
  const made = edited({ ...doc, elements }, addElements([newElement('text')], { texts }));
  expect(made.doc.elements.at(-1)?.visible).toBeUndefined();
});

test('a new layer comes and goes with the card, and one with a moment of its own keeps it', () => {
  const shows = (id: string) => when(trigger(id, 'active'), 'eq', true);
  const popup = { id: 'lap', source: session('fastestLapEventId'), holdMs: 5000 };
  const begun: GraphicDoc = {
    id: 'card',
    slug: 'card',
    name: 'Card',
    box: { w: 900, h: 400 },
    elements: [],
    triggers: [popup],
  };
  // The graphic has a trigger and no layers yet; the first panel gets that trigger's condition,
  // and so does the text after it.
  const card = edited(
    edited(begun, addElements([newElement('panel')])).doc,
    addElements([newElement('text')], { texts }),
  );
  expect(card.doc.elements.map(({ visible }) => visible)).toEqual([shows('lap'), shows('lap')]);
  const pits = when(session('flag'), 'eq', 'caution');
  const next = edited(card.doc, addElements([{ ...newElement('panel'), visible: pits }])).doc;
  expect(next.elements.at(-1)?.visible).toEqual(pits);
  const added = (doc: GraphicDoc) =>
    edited(doc, addElements([newElement('panel')])).doc.elements.at(-1)?.visible;
  // Two layers follow the trigger and the third only its own condition, so they share nothing that
  // a new one could take.
  expect(added(next)).toBeUndefined();
  // The layer in the pits waits for the card's moment, too.
  const both = { all: [...shows('lap').all, ...pits.all] };
  const elements = next.elements.toSpliced(-1, 1, { ...newElement('panel'), visible: both });
  // Only the part common to the layers is handed on; the condition for the pits stays behind.
  expect(added({ ...next, elements })).toEqual(shows('lap'));
});

test('a text below another one begins where that begins, to the pixel', () => {
  const photo = { x: 120, y: 833, w: 160, h: 160 };
  const name = { x: 296, y: 827, w: 326, h: 53 };
  const spot = findTextSpot(
    { w: 374, h: 53 },
    {
      area: { x: 138, y: 827, w: 533, h: 142 },
      obstacles: [photo, name],
      texts: [{ frame: name, alignsRight: false }],
      target: { x: 638, y: 827 },
    },
  );
  // The area's right edge offers 671 − 374 = 297, one pixel off the name's 296 and nearer to the
  // target. It would win by about 0.2, but starting just beside a line costs 1. At y 827 the text
  // would lie over the name, so it goes below.
  expect(spot).toEqual({ x: 296, y: 886, alignRight: false });
});
