/*
 * Checks that references to custom fields are found at any place in a document, without repeats,
 * and that those no table can serve are reported.
 */
import { expect, test } from 'vitest';
import { customFieldRefs, missingCustomFields } from './customFieldRefs.ts';
import type { CustomDataCollection } from './types.ts';

const bonus = { scope: 'car', selector: { type: 'row' }, field: 'custom.number.cd-t.cd-bonus' };
/**
 * Wraps the binding in so many arrays; with 0 it is the document itself.
 */
const within = (levels: number): unknown => (levels === 0 ? bonus : [within(levels - 1)]);

test('finds each field once for each scope, wherever a document reads it', () => {
  const documents = [
    { elements: [{ binding: bonus, visible: { all: [{ binding: { ...bonus, scope: 'session' } }] } }] },
    { list: { type: 'customData', binding: bonus }, note: { scope: 'car', field: 'position' } },
  ];
  const ref = { type: 'number', collectionId: 'cd-t', fieldId: 'cd-bonus' };
  expect(customFieldRefs(documents)).toEqual([
    { ...ref, scope: 'car' },
    { ...ref, scope: 'session' },
  ]);
  // The document itself is depth 0, so 64 arrays put the binding on the last level that is
  // visited.
  expect(customFieldRefs(within(64))).toHaveLength(1);
  expect(customFieldRefs(within(65))).toHaveLength(0);
});

// The ids match in each row, so only the type or the scope can make the field missing.
test.each([
  ['driver', 'number', 0],
  ['driver', 'text', 1],
  ['broadcast', 'number', 1],
] as const)('a field of a %s table of type %s: %s missing', (scope, type, missing) => {
  const fields = [{ id: 'cd-bonus', name: 'Bonus', type }];
  const collection: CustomDataCollection = { id: 'cd-t', name: 'Table', scope, fields, rows: {} };
  expect(missingCustomFields(bonus, [collection])).toHaveLength(missing);
});
