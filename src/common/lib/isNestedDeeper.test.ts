/*
 * Three levels pass and a fourth does not; brackets within strings don't count, even past escaped
 * quotes.
 */
import { expect, test } from 'vitest';
import { isNestedDeeper } from './isNestedDeeper.ts';

test.each([
  ['[[1], {"a": []}]', false],
  ['[[[[]]]]', true],
  ['{"a": {"b": [{}]}}', true],
  [String.raw`["[[[[", "\"[[[[", "\\"]`, false],
  ['', false],
])('%s is nested deeper than three times: %s', (json, expected) => {
  expect(isNestedDeeper(json, 3)).toBe(expected);
});
