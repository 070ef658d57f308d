/*
 * Covers the edits of a look's team table and the badges drawn for its rows. The edits share one
 * small table and leave it unchanged, so each test can compare against its original entries.
 * Results are read back through teamRows or straight from the parts of the table, and a large
 * table is also put through the validation of theme documents.
 */
import { expect, test } from 'vitest';
import { validateThemeDoc } from '#common/document/theme/validateThemeDoc.ts';
import { demoCars } from '../../../core/live/demoField.ts';
import { monogramLogo } from './monogramLogo.ts';
import {
  addTeam,
  badgeTeams,
  changeTeam,
  paintTeams,
  removeTeam,
  sampleTeams,
  teamRows,
} from './teamTable.ts';

/**
 * The part by class name never appears as a row; it is here to show that edits carry it over. One
 * team has neither colour nor logo, since an empty entry is a row, too.
 */
const table = {
  byCarNumber: { 7: { color: '#ff0000' } },
  byTeam: { Solvay: { color: '#00ff00', logo: 'data:image/png;base64,AAAA' }, 'Kestrel & Sons': {} },
  byClassName: { PRO: { color: '#0000ff' } },
};
const solvay = { kind: 'byTeam', key: 'Solvay' } as const;

test('a row that moves takes its colour and logo along, and never the place of another', () => {
  const renamed = changeTeam(table, solvay, { key: 'Solvay Racing' });
  expect(renamed?.byTeam).toEqual({ 'Solvay Racing': table.byTeam.Solvay, 'Kestrel & Sons': {} });
  // Compared by identity: a refused change gives back the table it was given, not an equal copy.
  expect(changeTeam(table, solvay, { key: 'Kestrel & Sons' })).toBe(table);
  const asCar = changeTeam(table, solvay, { kind: 'byCarNumber', key: '12' });
  expect(asCar?.byCarNumber).toEqual({ 7: { color: '#ff0000' }, 12: table.byTeam.Solvay });
  expect(asCar?.byClassName).toBe(table.byClassName);
  expect(teamRows(removeTeam(table, solvay)).map(({ key }) => key)).toEqual(['7', 'Kestrel & Sons']);
});

test('a new row is for the first car without one', () => {
  const numbers = (cars: readonly string[]) => Object.keys(addTeam(table, cars).byCarNumber ?? {});
  // 7 has a row already, so 31 is the first free one and 2 is not reached.
  expect(numbers(['7', '31', '2'])).toEqual(['7', '31']);
  // JavaScript lists whole-number keys in ascending order, so the new 1 stands before 7 although
  // its row was added last.
  expect(numbers([])).toEqual(['1', '7']);
});

test('colours go round when there are more rows, and forty badges can be stored', () => {
  const painted = paintTeams(table, ['#111111', '#222222']);
  // The third row has index 2, and 2 % 2 is 0, which is the first colour again.
  expect(teamRows(painted).map(({ color }) => color)).toEqual(['#111111', '#222222', '#111111']);
  // The number keeps the names apart; sampleTeams gathers them in a set, where equal ones would
  // become a single row.
  const teams = Array.from({ length: 40 }, (_, at) => ({ ...demoCars[0], team: `"Team" <${at}>` }));
  const look = { id: 'a', name: 'A', base: 'road', fontId: 'saira' };
  const teamTable = badgeTeams(sampleTeams(teams as typeof demoCars, ['#abcdef']));
  expect(teamRows(teamTable)).toHaveLength(40);
  expect(validateThemeDoc({ ...look, teamTable }).ok).toBe(true);
});

// White gets dark ink. A value that is no colour falls back to the usual one, and a number is kept
// whole in smaller type.
test.each([
  ['Team Solvay', '#ffffff', ['TS', 'font-size="40"', 'fill="#0c1016"']],
  ['204', 'no colour!', ['204', 'font-size="33"', 'fill="#3aa0ff"']],
])('the badge of %s on %s', (key, colour, parts) => {
  const svg = decodeURIComponent(monogramLogo(key, colour));
  for (const part of parts) expect(svg).toContain(part);
});
