/*
 * Runs the three pure functions behind the board's order through tables of cases. In the first
 * table each case lays a partial view over a shared default, calls boardRows, and compares the
 * keys as one line of text. The other two drop or step a key within a five-letter order and
 * compare the whole result, so an entry that gets lost or doubled fails too.
 */
import { expect, test } from 'vitest';
import { type BoardRow, type BoardView, boardRows, movedBefore, movedBy } from './boardRows.ts';

const row = (key: string, label: string): BoardRow => ({ key, label, name: label });
const rows = [
  row('ticker', 'Standings ticker'),
  row('hot-lap-cards', 'Hot-lap cards'),
  row('battle', 'Zweikampf'),
  row('movers', 'Movers'),
  row('custom:7', 'Yours: Grid girl'),
];
/**
 * Each case names only what differs from this view.
 */
const usual: BoardView = { compact: false, pinned: [], sort: 'az', filter: 'all', query: '', moving: false };
const config = { features: { movers: true, ticker: true, battle: false }, quickToggles: ['battle'] };

// biome-ignore format: one case a line
test.each<[string, Partial<BoardView>, string]>([
  ['by label, those of qualifying last', {}, 'movers ticker custom:7 battle | hot-lap-cards'],
  ['on first', { sort: 'on' }, 'movers ticker custom:7 battle | hot-lap-cards'],
  ['in the operator’s order', { sort: 'custom' }, 'ticker battle movers custom:7 | hot-lap-cards'],
  ['compact: on or pinned', { compact: true, pinned: ['custom:7'] }, 'movers ticker custom:7'],
  ['pinned anywhere', { filter: 'pinned', pinned: ['custom:7'] }, 'custom:7 battle'],
  ['what is off', { filter: 'off' }, 'custom:7 battle | hot-lap-cards'],
  ['for qualifying', { filter: 'qualifying' }, '| hot-lap-cards'],
  ['found by its key', { query: 'batle' }, 'battle'],
  ['arranging shows all of them in place', { moving: true, query: 'x', filter: 'on' }, 'ticker hot-lap-cards battle movers custom:7'],
])('%s', (_, view, expected) => {
  // The bar is written only when `others` has rows: "| hot-lap-cards" means that the main list
  // came back empty.
  const { rows: found, others } = boardRows(rows, { ...usual, ...view }, config);
  const keys = (list: readonly BoardRow[]) => list.map(({ key }) => key);
  expect([...keys(found), ...(others.length > 0 ? ['|', ...keys(others)] : [])].join(' ')).toBe(expected);
});

test.each([
  ['a', 'd', 'b c a d e'],
  ['d', 'b', 'a d b c e'],
  ['c', 'c', 'a b c d e'],
  ['b', 'gone', 'a c d e b'],
])('%s dropped on %s', (key, target, expected) => {
  expect(movedBefore([...'abcde'], key, target).join(' ')).toBe(expected);
});

// Steps count in the shown list "a c e", yet the key lands in the full order. For "a" by 1 the
// neighbour is "c", so "a" goes right behind it, past the hidden "b". By 9 is cut to the last
// shown place.
test.each([
  ['a', 1, 'b c a d e'],
  ['a', 9, 'b c d e a'],
  ['e', -1, 'a b e c d'],
  ['a', -1, 'a b c d e'],
])('%s moved by %i among the shown ones', (key, steps, expected) => {
  // "b" and "d" aren't shown.
  expect(movedBy([...'abcde'], [...'ace'], key, steps).join(' ')).toBe(expected);
});
