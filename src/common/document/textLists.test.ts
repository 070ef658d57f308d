/*
 * Feeds lists of message templates to the validator and compares either the tidied templates or
 * the first problem with its position. Most faulty rows start from one good item and change a
 * single field.
 */
import { expect, test } from 'vitest';
import { validateTextLists } from './textLists.ts';

/**
 * Blanks around the label and a line break with double blanks in the text, so that tidying has
 * something to do.
 */
const item = { id: 'unsafe', label: ' Unsafe ', text: '{cars}:\n  {penalty}  on lap {lap}' };

test('templates come back tidy', () => {
  expect(validateTextLists([item])).toEqual({
    templates: [{ id: 'unsafe', label: 'Unsafe', text: '{cars}: {penalty} on lap {lap}' }],
  });
  expect(validateTextLists([])).toEqual({ templates: [] });
});

// Problems of the whole list carry no index. The row with a blank label has an empty text too,
// which shows that the label is judged first.
test.each<[object, unknown]>([
  [{ problem: 'NOT_A_LIST' }, { 0: item }],
  [{ problem: 'TOO_MANY' }, Array(101).fill(item)],
  [{ problem: 'ID_DUPLICATE', index: 1 }, [item, item]],
  [{ problem: 'TEXT_EMPTY', index: 0 }, [null]],
  [{ problem: 'ID', index: 0 }, [{ ...item, id: 'a b' }]],
  [{ problem: 'LABEL_EMPTY', index: 0 }, [{ ...item, label: '  ', text: '' }]],
  [{ problem: 'LABEL_LONG', index: 0 }, [{ ...item, label: 'a'.repeat(61) }]],
  [{ problem: 'CONTROL_CHARS', index: 0 }, [{ ...item, text: 'a\u0007' }]],
  [{ problem: 'TEXT_EMPTY', index: 0 }, [{ ...item, text: 5 }]],
  [{ problem: 'TEXT_LONG', index: 0 }, [{ ...item, text: 'a'.repeat(301) }]],
  [
    { problem: 'UNKNOWN_PLACEHOLDER', placeholder: 'driver', index: 0 },
    [{ ...item, text: '{cars} {driver}' }],
  ],
  [{ problem: 'BRACES', index: 0 }, [{ ...item, text: '{cars} }' }]],
])('%j', (problem, value) => expect(validateTextLists(value)).toEqual(problem));
