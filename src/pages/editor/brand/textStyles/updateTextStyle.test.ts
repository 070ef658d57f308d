/*
 * Checks that updateTextStyle brings patches into a storable form and returns the same list when
 * nothing changes.
 */
import { expect, test } from 'vitest';
import { isTextStyle, type TextStyle } from '#common/domain/themes/textStyles.ts';
import { updateTextStyle } from './updateTextStyle.ts';

const style: TextStyle = { id: 'a', name: 'Headline', role: 'display', fontSize: 44, italic: true };
const other: TextStyle = { id: 'b', name: 'Label', role: 'label' };

// The size 900 is clamped to 400, the spacing keeps two decimals, undefined removes its field, and
// the name is trimmed before it is cut to 40 letters.
test.each([
  [{ fontSize: 900 }, { ...style, fontSize: 400 }],
  [{ letterSpacing: -0.333 }, { ...style, letterSpacing: -0.33 }],
  [
    { fontSize: undefined, italic: undefined },
    { id: 'a', name: 'Headline', role: 'display' },
  ],
  [{ name: `  ${'x'.repeat(50)}` }, { ...style, name: 'x'.repeat(40) }],
] as const)('%j is stored as a look may hold it', (patch, expected) => {
  const [changed, untouched] = updateTextStyle([style, other], 'a', patch);
  expect(changed).toEqual(expected);
  expect(isTextStyle(changed)).toBe(true);
  expect(untouched).toBe(other);
});

// A blank name, no number, an equal value and an unknown id: toBe asks for the same array, not an
// equal one.
test.each([
  ['a', { name: '   ' }],
  ['a', { fontSize: Number.NaN }],
  ['a', { fontSize: 44 }],
  ['gone', { fontSize: 20 }],
])('%s keeps its list with %j: there is nothing to undo', (id, patch) => {
  const styles = [style, other];
  expect(updateTextStyle(styles, id, patch)).toBe(styles);
});
