/*
 * Checks how a view is chosen and kept: `nextFit` records what is fitted, `placeStage` turns that
 * record into a scale and a place, and the other helpers compare the record with later states of
 * the graphic. The documents are built from bare frames, so expected numbers can be worked out by
 * hand.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Frame } from '#common/document/format/style.ts';
import { clusterToFit, type Fit, grownSince, isSmallerNow, nextFit, placeStage } from './fit.ts';

const graphic = (frames: Readonly<Record<string, Frame>>, more: Partial<GraphicDoc> = {}): GraphicDoc => ({
  id: 'one',
  slug: 'one',
  name: 'One',
  box: { w: 1920, h: 1080 },
  elements: Object.entries(frames).map(([id, frame]) => ({ id, type: 'panel', frame })),
  ...more,
});
const at = (x: number, y: number, w = 100, h = 50): Frame => ({ x, y, w, h });
/**
 * `b` lies within `a`, so the bounds of both are those of `a`.
 */
const lowerThird = { a: at(100, 900, 600, 100), b: at(120, 920) };
const whole = { all: at(0, 0, 1920, 1080) };
const none: ReadonlySet<string> = new Set();
/**
 * Requests are compared by identity: passing this same object again asks for nothing new, while a
 * fresh `{}` does.
 */
const request = {};

test('a lower third opens large enough to work on, also over a full background', () => {
  const doc = graphic({ ...whole, ...lowerThird });
  const fit = nextFit(null, { doc, hidden: none, zoom: 'graphic', request });
  expect(fit.bounds).toEqual(lowerThird.a);
  // The margins of 32 leave 1200 by 836 pixels. The width allows 1200 / 600 = 2, the height 8.36;
  // the smaller one counts, and 2 is also the upper limit of a fit.
  expect(placeStage('graphic', { w: 1264, h: 900 }, doc, fit).scale).toBe(2);
});

test('a picture to post is fitted as a whole, whatever stands on it', () => {
  const box = { w: 1080, h: 1080 };
  // Without `canvas`, the lower third would be picked out as a cluster and fitted alone.
  const doc = graphic({ ...whole, ...lowerThird }, { box, canvas: box });
  const fit = nextFit(null, { doc, hidden: none, zoom: 'graphic', request });
  expect(fit.bounds).toEqual({ x: 0, y: 0, ...box });
});

test('the whole picture is in view around a graphic of its own size', () => {
  const doc = graphic(lowerThird, { box: { w: 1200, h: 200 }, anchor: { x: 60, y: 860 } });
  const fit = nextFit(null, { doc, hidden: none, zoom: 'fit', request });
  // The margins of 14 leave 960 by 540 for 1920 by 1080, hence 0.5. The anchor puts the corner of
  // the picture at -60, -860 from the graphic, which at this scale adds 30 and 430.
  const { scale, left, top } = placeStage('fit', { w: 988, h: 568 }, doc, fit);
  expect([scale, left, top]).toEqual([0.5, 14 + 30, 14 + 430]);
});

test('the view stays while the graphic is edited, and follows when another takes its place', () => {
  const show = (doc: GraphicDoc, change: object = {}, before: Fit | null = null) =>
    nextFit(before, { doc, hidden: none, zoom: 'graphic', request, ...change });
  const first = show(graphic(lowerThird));
  // By identity, as a new fit always makes new bounds: the case `opened` has equal numbers and
  // still counts as a new view.
  const isKept = (doc: GraphicDoc, change?: object) => show(doc, change, first).bounds === first.bounds;
  expect({
    moved: isKept(graphic({ ...lowerThird, b: at(900, 20) })),
    added: isKept(graphic({ ...lowerThird, c: at(0, 0) })),
    emptied: isKept(graphic({})),
    replaced: isKept(graphic({ x: at(0, 0), y: at(9, 9) })),
    opened: isKept(graphic(lowerThird, { id: 'two' })),
    asked: isKept(graphic(lowerThird), { request: {} }),
  }).toEqual({
    moved: true,
    added: true,
    emptied: true,
    replaced: false,
    opened: false,
    asked: false,
  });
  expect(show(graphic(lowerThird), { request: { maxScale: 1 } }, first)).toMatchObject({
    bounds: lowerThird.a,
    maxScale: 1,
  });
});

test('the graphic has grown once it draws something beyond what was fitted, and fills little of it after its first element', () => {
  const doc = graphic(lowerThird);
  const fit = nextFit(null, { doc, hidden: none, zoom: 'graphic', request });
  expect(grownSince(fit, doc, none)).toBeNull();
  expect(grownSince(fit, graphic({ ...lowerThird, b: at(300, 950) }), none)).toBeNull();
  // The new element starts at y 700 and the lower third ends at 1000, so the height grows to 300.
  expect(grownSince(fit, graphic({ ...lowerThird, c: at(100, 700) }), none)).toEqual(at(100, 700, 600, 300));

  // An empty graphic is fitted as the whole picture. Then 600 by 100 is below 70 per cent of it
  // both ways, while a graphic measured against its own bounds never is.
  const empty = nextFit(null, { doc: graphic({}), hidden: none, zoom: 'graphic', request });
  expect([isSmallerNow(fit, doc, none), isSmallerNow(empty, doc, none)]).toEqual([false, true]);
});

// The limit is 35 per cent of the picture, about 726,000 square pixels. The lower third takes
// 60,000, the spread pair 1900 by 1050, nearly two million. The background is left out because it
// covers the whole box.
test.each([
  ['a lower third', graphic({ ...whole, ...lowerThird }), ['a', 'b']],
  ['spread over the picture', graphic({ a: at(0, 0), b: at(1800, 1000) }), null],
  ['a graphic with a place of its own', graphic(lowerThird, { anchor: { x: 9, y: 0 } }), null],
  ['one smaller than the picture', graphic(lowerThird, { box: { w: 900, h: 1080 } }), null],
  ['one element alone', graphic({ a: at(0, 0) }), null],
])('what belongs together on a full picture: %s', (_, doc, ids) => {
  const cluster = clusterToFit(doc, none);
  expect(cluster && [...cluster]).toEqual(ids);
});
