/*
 * Pins one exact text: capital Z sorts before a, and NaN or undefined in a list becomes null.
 */
import { expect, test } from 'vitest';
import { canonicalJson } from './canonicalJson.ts';

test('writes the same text for the same content', () => {
  const value = { b: 1, a: [true, null, undefined, Number.NaN], Z: 'ä"', c: undefined, e: { y: 0.5, x: {} } };
  expect(canonicalJson(value)).toBe('{"Z":"ä\\"","a":[true,null,null,null],"b":1,"e":{"x":{},"y":0.5}}');
});
