/*
 * Checks the three-way merge of tables that two windows have edited from a common `base`. The
 * second argument is this window's state and the third the other's, so swapping them shows which
 * rules favour the own side and which treat both alike.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { mergeTables } from './mergeTables.ts';

const table = (change: Partial<CustomDataCollection> = {}): CustomDataCollection => ({
  id: 'cd-a',
  name: 'Drivers',
  scope: 'driver',
  fields: [
    { id: 'cd-nick', name: 'Nickname', type: 'text' },
    { id: 'cd-stars', name: 'Stars', type: 'number' },
  ],
  rows: { 101: { 'cd-nick': 'Ace', 'cd-stars': 3 }, 102: { 'cd-nick': 'Bee' } },
  ...change,
});
const base = [table()];
/**
 * Replaces whole rows and keeps the others, so a row given here has to list each cell that should
 * stay.
 */
const withRows = (rows: CustomDataCollection['rows']) => [table({ rows: { ...table().rows, ...rows } })];

test('two cells of one row that two windows change both stay; of one cell the own change does', () => {
  // In row 101 both sides change the nickname, and the own 'Ace!' wins. The stars are still 3 here
  // as in the base, so the other side's 5 is taken.
  const mine = withRows({ 101: { 'cd-nick': 'Ace!', 'cd-stars': 3 }, 103: { 'cd-nick': 'New' } });
  const theirs = withRows({ 101: { 'cd-nick': 'Acé', 'cd-stars': 5 }, 104: { 'cd-stars': 1 } });
  expect(mergeTables(base, mine, theirs)[0]?.rows).toEqual({
    101: { 'cd-nick': 'Ace!', 'cd-stars': 5 },
    102: { 'cd-nick': 'Bee' },
    103: { 'cd-nick': 'New' },
    104: { 'cd-stars': 1 },
  });
});

test('what one window removes goes, unless the other has worked on it', () => {
  const { 101: first, 102: second } = table().rows as Record<number, Record<string, string | number>>;
  const mine = [table({ rows: { 101: first ?? {} } })];
  expect(mergeTables(base, mine, base)[0]?.rows).toEqual({ 101: first });
  expect(mergeTables(base, base, mine)[0]?.rows).toEqual({ 101: first });
  // Row 102 gets stars that the base lacks. It differs from the base, so removing the row, or even
  // the whole table, on the other side doesn't take it away.
  const worked = withRows({ 102: { ...second, 'cd-stars': 9 } });
  expect(mergeTables(base, mine, worked)).toEqual(worked);
  expect(mergeTables(base, [], worked)).toEqual(worked);
  expect(mergeTables(base, [], base)).toEqual([]);
});

test('a field that went in one window takes its cells along, also those that the other has just filled', () => {
  const [nick] = table().fields;
  const without = [
    table({ fields: [nick as never], rows: { 101: { 'cd-nick': 'Ace' }, 102: { 'cd-nick': 'Bee' } } }),
  ];
  // The new 2 would survive as a cell that one side added, but its field is gone from the merged
  // table, so the cell is dropped too.
  const filled = withRows({ 102: { 'cd-nick': 'Bee', 'cd-stars': 2 } });
  expect(mergeTables(base, filled, without)).toEqual(without);
});

test('a name that changed on one side, and tables that each side has added', () => {
  const added = (id: string) => table({ id, name: id, rows: {} });
  // Only this side has changed the name, so 'Stars' stays. The table that the other side added
  // comes last.
  const merged = mergeTables(base, [table({ name: 'Stars' }), added('cd-b')], [table(), added('cd-c')]);
  expect(merged.map(({ name }) => name)).toEqual(['Stars', 'cd-b', 'cd-c']);
});
