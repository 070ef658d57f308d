/*
 * Checks how placeOn turns a key the hook names by its sign into its place, with a small table
 * instead of Windows.
 */
import { expect, test } from 'vitest';
import { placeOn } from './keyPlaces.ts';

/** Where Windows says that a German keyboard has these. */
const german: Readonly<Record<number, number>> = { 65: 30, 89: 44, 90: 21, 186: 26, 189: 53 };

// Z has character code 90, which the table puts at 21. Q is code 81, which it lacks, so the 0
// falls back to the hook's own 16.
test.for([
  ['A', 30, 30],
  ['the key that types Z', 44, 21, 'Z'],
  ['ü', 39, 26, 'Semicolon'],
  ['an arrow', 57419, 57419, 'ArrowLeft'],
  ['a key that Windows does not find', 16, 16, 'Q'],
] as const)('%s', ([name, keycode, place, keyName = name]) => {
  expect(placeOn((virtualKey) => german[virtualKey] ?? 0)(keycode, keyName)).toBe(place);
});
