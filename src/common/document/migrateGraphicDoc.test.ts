/*
 * Pins down that old text fallbacks become objects at every depth, including rows and stacks, and
 * that whatever needs no migration or can't be migrated is handed back untouched.
 */
import { expect, test } from 'vitest';
import { migrateGraphicDoc } from './migrateGraphicDoc.ts';

test('an older graphic keeps its fallbacks', () => {
  const old = (fallback: unknown) => ({ type: 'dataText', fallback });
  const nested = { type: 'repeater', row: [{ type: 'stack', children: [old('—'), old('none')] }] };
  expect(migrateGraphicDoc({ id: 'a', elements: [old(''), nested] })).toEqual({
    id: 'a',
    schemaVersion: 46,
    elements: [
      old({ mode: 'text', text: '' }),
      {
        type: 'repeater',
        row: [{ type: 'stack', children: [old({ mode: 'dash' }), old({ mode: 'text', text: 'none' })] }],
      },
    ],
  });
});

// toBe asks for the very same value, not an equal copy; at version 46 even a text fallback stays.
test.each([
  { schemaVersion: 46, elements: [{ type: 'dataText', fallback: '—' }] },
  { schemaVersion: 45, elements: [{ type: 'repeater' }] },
  { elements: 'none' },
  null,
])('%j comes back as it is', (value) => expect(migrateGraphicDoc(value)).toBe(value));
