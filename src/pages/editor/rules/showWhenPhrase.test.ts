/*
 * Checks the English sentence that showWhenPhrase gives for a condition: empty without one,
 * otherwise its tests joined by "and", or by "or" where the match is 'any'.
 */
import { expect, test } from 'vitest';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { showWhenPhrase } from './showWhenPhrase.ts';

type Test = VisibilityCondition['all'][number];
const flag: Test = { binding: { scope: 'session', field: 'flag' }, op: 'in', value: ['yellow', 'red'] };
const place: Test = {
  binding: { scope: 'car', field: 'position', selector: { type: 'focused' } },
  op: 'between',
  value: [2, 5],
};
const popup: Test = {
  binding: { scope: 'trigger', field: 'active', trigger: 'fastest-lap' },
  op: 'eq',
  value: true,
};
const radio: Test = { binding: { scope: 'session', field: 'radioTransmitCarIdx' }, op: 'gte', value: 0 };

// The last case leaves the value [2, 5] beside isSet, and its phrase must say nothing of the
// numbers.
test.each<[VisibilityCondition | undefined, string]>([
  [undefined, ''],
  [{ all: [place, popup] }, 'Position between 2 and 5 and “Fastest lap” shows'],
  [{ all: [radio] }, 'Somebody talks on the radio'],
  [{ all: [flag, { ...place, op: 'isSet' }], match: 'any' }, 'Flag one of Yellow, Red or Position known'],
])('conditions are told in the words of the broadcast: %#', (condition, phrase) => {
  // No triggers are passed, so “Fastest lap” has to come from the id 'fastest-lap' alone.
  expect(showWhenPhrase(condition, [], (key, vars) => translateIn('en', key, vars))).toBe(phrase);
});
