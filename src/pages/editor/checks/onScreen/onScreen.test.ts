/*
 * Checks the rules for graphics that share the picture, by calling the functions directly with
 * small made-up boxes, conditions and documents. The first part is about whether two conditions
 * can hold at once, and where a graphic could move to cover less. Then come the overlap finding
 * with its mend, the list of what else is on screen, and the advice about popups and popouts. Many
 * documents hold only the fields that the function under test reads and are cast to the full type,
 * so a function that starts to read another field needs it added here.
 */
import { expect, test } from 'vitest';
import type { GraphicDesign, GraphicDoc } from '#common/document/format/document.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { standings } from '#common/templates/kit/elements.ts';
import { builtinDesign } from '../../doc/builtinDesign.ts';
import { drawnParts, onScreenGraphics, placementOf } from './board.ts';
import { checkPopoutMissing, checkPopupAlways } from './broadcastChecks.ts';
import { findClearSpot } from './clearSpot.ts';
import { checkOverlap, coveredBy } from './overlap.ts';
import { canMeet } from './together.ts';

type Test = readonly [op: string, value?: VisibilityCondition['all'][number]['value']];

// Each row is one pair on the same field. Numbers and numeric strings compare as equal. Below 3
// and above 2 can meet although no whole lap lies between them, so numbers aren't taken as whole.
// A pair that can't be compared, like a range and a text search, counts as able to meet.
test.each<[Test, Test, boolean]>([
  [['isSet'], ['isEmpty'], false],
  [['eq', 3], ['eq', '3'], true],
  [['eq', 'green'], ['eq', 'caution'], false],
  [['in', ['none', 'green']], ['eq', 'caution'], false],
  [['in', ['none', 'green']], ['in', ['green', 'white']], true],
  [['eq', 3], ['neq', 3], false],
  [['eq', 3], ['gt', 3], false],
  [['eq', 3], ['gte', 3], true],
  [['lt', 3], ['gt', 2], true],
  [['lt', 3], ['gte', 3], false],
  [['between', [1, 4]], ['gt', 4], false],
  [['between', [1, 4]], ['contains', 'x'], true],
])('%j and %j can hold together: %s', (a, b, expected) => {
  // `value` is left out altogether for operators without one, instead of being set to undefined.
  const when = ([op, value]: Test): VisibilityCondition => ({
    all: [{ binding: { scope: 'session', field: 'lap' }, op, ...(value !== undefined && { value }) }],
  });
  expect(canMeet([when(a)], [when(b)])).toBe(expected);
  // The answer mustn't depend on which graphic is asked first.
  expect(canMeet([when(b)], [when(a)])).toBe(expected);
  // What is held goes on while the next begins.
  expect(canMeet([{ ...when(a), holdMs: 500 }], [when(b)])).toBe(true);
  // Null stands for always or unknown, and so can meet anything.
  expect(canMeet(null, [when(b)])).toBe(true);
});

const margin = { x: 64, y: 64 };

test('a tower moves along its side, a strip along the foot, and what covers nothing stays', () => {
  const tower = { x: 100, y: 100, w: 300, h: 800 };
  // The right end is 1920 - 64 - 300 = 1556, hence 1456 from x 100. The free place at x 516 is
  // nearer, but a tower there stands at no side.
  expect(findClearSpot(tower, [{ x: 0, y: 0, w: 500, h: 300 }], margin)).toMatchObject({
    by: { x: 1456 },
    isFree: true,
  });
  // It stands within the margin already, at 24 instead of 64, and isn't pushed out: the limits
  // widen to where the box is.
  expect(findClearSpot({ ...tower, x: 24 }, [], margin)).toBeNull();
  // Everything is covered wherever it goes, so no move is worth proposing.
  expect(findClearSpot(tower, [{ x: 0, y: 0, w: 1920, h: 1080 }], margin)).toBeNull();
  const strip = { x: 600, y: 950, w: 700, h: 100 };
  const card = { x: 500, y: 900, w: 300, h: 180 };
  // The card ends at 800, and 16 px are kept free: 816 - 600 = 216. Going up to y 784 would take
  // only 166 px but leave the foot.
  expect(findClearSpot(strip, [card], margin)).toEqual({ by: { x: 216, y: 0 }, isFree: true });
  // A board in the middle only leaves the end of the tower's rows.
  const board = { x: 560, y: 150, w: 800, h: 850 };
  const rows = { x: 48, y: 120, w: 520, h: 570 };
  // The rows end at 568, so the board goes to 584. It is taller than wide, yet needn't go to a
  // side, because 24 px is within the 48 it may be nudged.
  expect(findClearSpot(board, [rows], margin)).toEqual({ by: { x: 24, y: 0 }, isFree: true });
  // The title of a tower is shorter than its rows: it keeps its distance from both.
  const tall = [
    { x: 64, y: 130, w: 448, h: 30 },
    { x: 64, y: 192, w: 460, h: 806 },
  ];
  // Beside the title x 528 would be free, but only 4 px from the rows. That adds 32 to its way of
  // 464, and 496 loses against the 476 to x 540.
  expect(findClearSpot({ x: 64, y: 896, w: 900, h: 120 }, tall, margin)?.by).toEqual({ x: 476, y: 0 });
  // Rather a little near to its neighbour than at the other edge of the picture.
  const top = { x: 470, y: 64, w: 930, h: 100 };
  const beside = [
    { x: 48, y: 64, w: 432, h: 700 },
    { x: 1430, y: 64, w: 400, h: 200 },
  ];
  // Between 480 and 1430 there are 950 px for a width of 930, so 16 px on both sides can't be had.
  // x 484 costs 14 + 32 = 46, x 496 costs 26 + 32 = 58.
  expect(findClearSpot(top, beside, margin)).toEqual({ by: { x: 14, y: 0 }, isFree: true });
  // No place is free: it lies where it covers least.
  const full = { x: 0, y: 0, w: 1920, h: 880 };
  const rest = { x: 600, y: 880, w: 1320, h: 200 };
  // At x 64 it still covers 164 by 100 px of `rest`, which is less than half of the 700 by 100 it
  // covers now, so the move is offered with `isFree` false.
  expect(findClearSpot({ ...strip, x: 1000 }, [full, rest], margin)).toEqual({
    by: { x: 64 - 1000, y: 0 },
    isFree: false,
  });
});

test('a graphic moves in its own pixels, and gives way to nobody who gives way to it', () => {
  const other = { key: 'relative', name: 'Relative', driver: false, when: null, region: null };
  const rect = { x: 500, y: 900, w: 300, h: 180 };
  const own = {
    parts: [{ x: 600, y: 950, w: 700, h: 100 }],
    scale: { x: 0.5, y: 0.5 },
    region: null,
    when: null,
  };
  const finding = checkOverlap('g', own, [{ ...other, parts: [rect] }], margin);
  expect(finding?.text).toMatchObject({ vars: { names: 'Relative' } });
  const doc = {
    id: 'g',
    box: { w: 100, h: 100 },
    elements: [] as unknown,
    anchor: { x: 1, y: 1 },
  } as GraphicDoc;
  // 216 px of the picture are 432 of the graphic at half scale, added to the anchor's 1.
  expect(finding?.mends?.[0]?.apply(doc).anchor).toEqual({ x: 433, y: 1 });
  const region = { region: 'lowerThird', priority: 50 } as const;
  // The same boxes as above, but both now claim the same region with the same priority, and the
  // overlap is no longer told.
  expect(checkOverlap('g', { ...own, region }, [{ ...other, parts: [rect], region }], margin)).toBeNull();
  // It stands free between the layers of the graphic.
  const around = [
    { ...rect, x: 0 },
    { ...rect, x: 1600 },
  ];
  // The parts end at 300 and begin again at 1600. One box around both would contain the other
  // graphic, so this fails if parts are merged.
  expect(checkOverlap('g', { ...own, parts: around }, [{ ...other, parts: [rect] }], margin)).toBeNull();
  // As long as the place of anything isn't known, it moves nowhere.
  expect(checkOverlap('g', own, [{ ...other, parts: [rect] }], null)?.mends).toEqual([]);
});

test('a strap over the foot of a card covers it, one that only touches it doesn’t', () => {
  const card = { x: 48, y: 672, w: 360, h: 196 };
  const strap = (y: number) => ({ x: 120, y, w: 900, h: 130 });
  const own = { parts: [], region: null, when: null, scale: { x: 1, y: 1 } };
  const other = { ...own, key: 'sector-info', name: 'Sectors', driver: false, parts: [card] };
  const covers = (y: number) => coveredBy({ ...own, parts: [strap(y)] }, [other]).length;
  // The card ends at 868: an overlap of 10 px counts, one of 2 px doesn't.
  expect([covers(858), covers(866)]).toEqual([1, 0]);

  // A small part of a long tower, but the end of each row.
  const board = { ...own, parts: [{ x: 560, y: 150, w: 800, h: 850 }] };
  const tower = (w: number) => ({ ...other, parts: [{ x: 48, y: 120, w, h: 570 }] });
  // The board begins at 560, the towers end at 568 and 562. So 8 px off the end of the rows count
  // although they are a sliver of the area, and 2 px don't.
  expect([520, 514].map((w) => coveredBy(board, [tower(w)]).length)).toEqual([1, 0]);
});

test('a graphic of another size is in a picture of its own', () => {
  const graphic = (id: string, more = {}) =>
    ({ id, name: id, elements: [], ...more }) as unknown as GraphicDoc;
  const published = [
    graphic('wide'),
    graphic('upright', { canvas: { w: 1080, h: 1920 }, canvasOnAir: true }),
  ];
  const config = { ...defaultSceneConfig, features: { 'custom:wide': true, 'custom:upright': true } };
  const board = { config, published, linked: {}, builtIn: {}, nameOf: () => null };
  // Both are switched on in the features, so only the size of the canvas can keep the upright one
  // out.
  const others = onScreenGraphics(board, { id: 'open', overlayKey: null });
  expect(others.map(({ key }) => key)).toEqual(['custom:wide']);
});

test('race information lies in nobody’s way between two of its cards', () => {
  const rect = { x: 200, y: 100, w: 1500, h: 860 };
  const names = (active: boolean) => {
    const { raceInfo } = defaultSceneConfig;
    const features = { 'race-info': true };
    const config = { ...defaultSceneConfig, features, raceInfo: { ...raceInfo, active } };
    const board = { config, published: [], linked: {}, builtIn: { 'race-info': rect }, nameOf: () => null };
    return onScreenGraphics(board, { id: 'open', overlayKey: null }).map(({ key }) => key);
  };
  // The feature stays on in both cases; only `active` differs.
  expect([names(true), names(false)]).toEqual([['race-info'], []]);
});

test('a design in the place of an overlay that is usually drawn smaller stands where it is drawn', () => {
  const rect = { x: 864, y: 100, w: 400, h: 300 };
  // With the default layout, the usual offset and scale cancel out, whatever they are.
  expect(placementOf(defaultSceneConfig, 'leaderboard').place(rect)).toEqual(rect);
  const layout = { ...defaultSceneConfig.layout, 'custom:g': { x: 10, scale: 0.5 } };
  // This key has no usual layout, so its own counts in full: 10 + 864 * 0.5 = 442.
  expect(placementOf({ layout }, 'custom:g').place(rect)).toEqual({ x: 442, y: 50, w: 200, h: 150 });
});

test('the built-in tower brings the values beside its rows into a graphic; a list of its own has none at first', () => {
  const doc = (elements: unknown) => ({ id: 'tower', elements }) as GraphicDoc;
  const built = builtinDesign('qor-broadcast', 'leaderboard')?.elements;
  expect(checkPopoutMissing(doc(built), 'leaderboard')).toBeNull();
  const list = { id: 'rows', type: 'repeater' };
  expect(checkPopoutMissing(doc([list]), 'leaderboard')).toMatchObject({ items: [{ id: 'rows' }] });
});

test('a popup stays up when nothing in it waits', () => {
  const panel = { id: 'panel', type: 'panel' };
  const cards = { id: 'cards', type: 'repeater', list: { type: 'triggered', trigger: 'pit' } };
  const isTold = (elements: unknown) =>
    checkPopupAlways({ id: 'popup', elements } as GraphicDoc, true) !== null;
  // The triggered list has no rows until it is fired, so it counts as waiting even without a
  // condition.
  expect([isTold([panel]), isTold([cards])]).toEqual([true, false]);
});

test('the cards that come out beside the rows of a list take their place, too', () => {
  const frame = { x: 48, y: 100, w: 460, h: 700 };
  const card = { w: 220, h: 36, gap: 6, show: 'trigger', trigger: 'pit', row: [] } as const;
  const popout = { style: 'column', stats: ['last'], card } as const;
  const list = standings('list', [48, 100, 460, 700], [10, 36], [], { popout });
  // The cards begin at 48 + 460 + 6 = 514 and are as tall as the whole list, since any row can
  // bring one out.
  expect(drawnParts({ elements: [list] }, {})).toEqual([frame, { ...frame, x: 514, w: 220 }]);
});

test.each([
  ['leaderboard', { x: 48, y: 100, w: 420, h: 500 }],
  ['horizontal-leaderboard', { x: 48, y: 896, w: 1824, h: 136 }],
  ['driver-card', { x: 48, y: 910, w: 560, h: 122 }],
  ['status', { x: 700, y: 40, w: 520, h: 50 }],
])('%s in a graphic takes what it draws, where it draws it', (key, drawn) => {
  const design = builtinDesign('qor-broadcast', key) as GraphicDesign;
  // In the frame of its own design the overlay must come out exactly where it is drawn on the
  // picture.
  expect(drawnParts(design, { [key]: drawn })).toEqual([drawn]);
  const [element] = design.elements;
  if (!element || key.endsWith('leaderboard')) return;
  const whole = { ...element, frame: { x: 0, y: 0, w: 1920, h: 1080 } };
  // Stretched to the whole picture, the frame must not shift or enlarge what is drawn. The two
  // leaderboards are left out of this part.
  expect(drawnParts({ elements: [whole] }, { [key]: drawn })).toEqual([drawn]);
});
