/*
 * Pins down the numbers behind the budget of a graphic: the rows a list counts for, the animations
 * that can run at once, when the last entrance begins and what the walk reports around an element.
 * Small builders make elements with one shared frame, and the cases override the fields they are
 * about. The numbers rest on lists of ten rows and a fade with a delay of 50 ms, so changing those
 * defaults shifts them.
 */
import { expect, test } from 'vitest';
import type { GraphicElement, RepeaterElement } from './elements.ts';
import { forEachElement } from './forEachElement.ts';
import { countAnimatedInstances, introCascadeMs } from './motionBudget.ts';
import { repeaterRowCount } from './rowCounts.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
const fade = { kind: 'fade', durationMs: 300, delayMs: 50 } as const;
const panel = (more = {}): GraphicElement => ({ id: 'p', type: 'panel', frame, ...more });
const repeater = (more: Partial<RepeaterElement>): GraphicElement => ({
  id: 'r',
  type: 'repeater',
  frame,
  list: { type: 'standingsAll' },
  rowCount: 10,
  rowHeight: 10,
  row: [],
  ...more,
});
const stack = (children: GraphicElement[]): GraphicElement => ({
  id: 's',
  type: 'stack',
  direction: 'row',
  frame,
  childStagger: { stepMs: 20 },
  children,
});

// The kind of list caps the rows asked for: 3 neighbours on both sides and the one in the middle
// make 7. A count that is no number gives 0 rather than spreading NaN into the sums.
test.each<[RepeaterElement['list'], number, number]>([
  [{ type: 'standingsAll' }, 50, 40],
  [{ type: 'focusedNeighbours', n: 3 }, 10, 7],
  [{ type: 'topN', n: 3 }, 10, 3],
  [{ type: 'triggered' }, 10, 4],
  [{ type: 'standingsAll' }, Number.NaN, 0],
])('%j with %d rows counts %d', (list, rowCount, rows) => {
  expect(repeaterRowCount({ list, rowCount })).toBe(rows);
});

const card = { w: 100, h: 50, row: [panel({ enter: fade })] };
const popout = { style: 'column', stats: ['gap'], card } as const;
// With 10 rows, a moving card with one moving cell costs 2: 10 cards make 20, the focused one 2,
// and the 8 that a trigger shows at most 16.
test.each<[string, GraphicElement, number]>([
  ['a panel at rest', panel({ enter: { kind: 'none', durationMs: 0 } }), 0],
  ['one that comes and glows', panel({ enter: fade, emphasis: { kind: 'glow' } }), 1],
  ['a list that comes, and a cell in each row', repeater({ enter: fade, row: [panel({ exit: fade })] }), 11],
  [
    'rows that come, go and shine',
    repeater({ rowEnter: fade, rowExit: fade, rowSweep: { periodMs: 1, stepMs: 1 } }),
    30,
  ],
  ['a card on each row', repeater({ popout }), 20],
  ['a card on the focused row', repeater({ popout: { ...popout, card: { ...card, rows: 'focused' } } }), 2],
  ['cards of a trigger', repeater({ popout: { ...popout, card: { ...card, show: 'trigger' } } }), 16],
  [
    'a light over a stack',
    stack([panel({ style: { sheen: { color: { raw: 'red' }, periodMs: 2000 } } })]),
    1,
  ],
])('%s: %s animations', (_name, element, count) => {
  expect(countAnimatedInstances({ elements: [element] })).toBe(count);
});

test('the last element of a cascade decides when the graphic is there', () => {
  const two = [panel({ enter: fade }), panel({ enter: fade })];
  // Without a stagger the delay of 50 ms is left out as well.
  expect(introCascadeMs({ elements: two })).toBe(0);
  expect(introCascadeMs({ elements: two, stagger: { stepMs: 100 } })).toBe(150);
  // The stack begins 100 ms late, its second child 20 ms after the first.
  expect(introCascadeMs({ elements: [panel(), stack(two)], stagger: { stepMs: 100 } })).toBe(170);
  // The rows have their own step, so the list cascades though the graphic has no stagger: 50 +
  // 1800 = 1850.
  const rows = repeater({ rowEnter: fade, rowStagger: { stepMs: 200 } });
  expect(introCascadeMs({ elements: [rows] })).toBe(50 + 9 * 200);
});

test('the walk knows lists and stacks around an element', () => {
  const seen: unknown[] = [];
  const inner = stack([panel({ id: 'cell' })]);
  forEachElement(
    [repeater({ row: [inner], groupBy: 'class', groupHeader: [panel({ id: 'head' })] })],
    (el, walk) => seen.push([el.id, walk.inRepeater, walk.stackDepth, walk.rowMultiplier]),
  );
  // The list starts the stack depth again at 0 and multiplies by its 10 rows. The order matters
  // too: parents first, the group header after the row.
  expect(seen).toEqual([
    ['r', false, 0, 1],
    ['s', true, 0, 10],
    ['cell', true, 1, 10],
    ['head', true, 0, 10],
  ]);
});
