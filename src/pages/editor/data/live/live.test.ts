import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { brokenFieldBindings } from './brokenFieldBindings.ts';
import { customDataChanges } from './customDataChanges.ts';
import { customDataChangeText } from './customDataChangeText.ts';

const points = { id: 'cd-p', name: 'Points', type: 'number' as const };
const town = { id: 'cd-t', name: 'Town', type: 'text' as const };
const names = { id: 'cd-n', name: 'Driver', type: 'text' as const };
/**
 * Row 3 has no cells on purpose: it can get a name in a new column, or a null, without counting as
 * changed.
 */
const drivers: CustomDataCollection = {
  id: 'cd-d',
  name: 'Drivers',
  scope: 'driver',
  fields: [points, town],
  rows: { 1: { 'cd-p': 5 }, 2: { 'cd-p': 3, 'cd-t': 'Rome' }, 3: {} },
};
const show: CustomDataCollection = {
  ...{ id: 'cd-b', name: 'Show', scope: 'broadcast', fields: [town], rows: { broadcast: { 'cd-t': 'A' } } },
};
const before = [drivers, show];

/**
 * Goes through the real English texts, so a changed wording in them shows up here.
 */
const linesOf = (after: readonly CustomDataCollection[]) =>
  customDataChanges(before, after).map((change) =>
    customDataChangeText(change, (key, vars) => translateIn('en', key, vars), 'en'),
  );

test.each<[string, readonly CustomDataCollection[], readonly string[]]>([
  ['nothing, though all of it was read anew', structuredClone(before), []],
  [
    'a column that is filled in for everybody',
    [
      { ...drivers, fields: [...drivers.fields, names], rows: { ...drivers.rows, 3: { 'cd-n': 'Jo' } } },
      show,
    ],
    ['Drivers has the drivers’ names now'],
  ],
  [
    'rows, where an empty cell and none are the same',
    [{ ...drivers, rows: { 1: { 'cd-p': 9 }, 3: { 'cd-t': null }, 4: {}, 5: {} } }, show],
    ['Drivers: 2 rows added, 1 row changed, 1 row removed'],
  ],
  [
    'another name, a changed column and one that has gone',
    [{ ...drivers, name: 'Grid', fields: [{ ...points, unit: 'count' }] }, show],
    ['Drivers is called Grid now', 'Column removed from Grid: Town', 'Column changed in Grid: Points'],
  ],
  [
    'the one row of the broadcast, and a table that has gone',
    [{ ...show, rows: { broadcast: { 'cd-t': 'B' } } }],
    ['Show: Town', 'Drivers is removed'],
  ],
])('before tables go on air it is said: %s', (_, after, lines) => {
  expect(linesOf(after)).toEqual(lines);
});

test('a column that something shows is missed when it goes, or tells something else', () => {
  const user = { kind: 'graphic', id: 'g', name: 'Title fight' };
  // Only Points is in use, so losing Town is never reported.
  const usersOf = ({ fieldId }: { fieldId: string }) => (fieldId === 'cd-p' ? [user] : []);
  const broken = (...fields: CustomDataCollection['fields']) =>
    brokenFieldBindings([before], [{ ...drivers, fields }, show], usersOf).map(({ field }) => field);
  // Another name and the unit 'scalar' leave the field's meaning as it was; 'seconds' in the next
  // check changes it, and the field counts as lost although the column is still there.
  expect(broken({ ...points, name: 'Score', unit: 'scalar' })).toEqual([]);
  expect(broken({ ...points, unit: 'seconds' }, town)).toEqual(['Points']);
  expect(broken(town)).toEqual(['Points']);
  // The graphic was made for the column as it waits to go on air.
  const counted = [{ ...drivers, fields: [{ ...points, unit: 'count' as const }] }, show];
  expect(brokenFieldBindings([counted, before], counted, usersOf)).toEqual([]);
  // With every table gone there is no new table name to tell, so 'Drivers' comes from the earlier
  // one.
  expect(brokenFieldBindings([before], [], usersOf)).toEqual([
    { table: 'Drivers', field: 'Points', users: [user] },
  ]);
});
