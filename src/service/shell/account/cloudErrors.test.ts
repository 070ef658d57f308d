/*
 * Pins both ways of sorting a failure, by code or status and by free text, with one row for each
 * input and its expected class.
 */
import { expect, test } from 'vitest';
import { classifyCloudError, classifyErrorMessage } from './cloudErrors.ts';

test.each([
  [null, 'ok'],
  [204, 'ok'],
  ['403', 'auth'],
  ['signedOut', 'auth'],
  [429, 'network'],
  ['503', 'network'],
  ['timeout', 'network'],
  [422, 'schema'],
  ['bad response', 'schema'],
  [404, 'other'],
  ['VERSION_CONFLICT', 'other'],
] as const)('%s is "%s"', (code, kind) => {
  expect(classifyCloudError(code)).toBe(kind);
});

// "position 0" holds no three-digit status, so that row gets as far as the word JSON.
test.each([
  ['the sheet answered with HTTP 500', 'network'],
  ['TypeError: fetch failed', 'network'],
  ['Unauthorized', 'auth'],
  ['Unexpected token < in JSON at position 0', 'schema'],
  ['no such tab', 'other'],
] as const)('"%s" is "%s"', (text, kind) => {
  expect(classifyErrorMessage(text)).toBe(kind);
});
