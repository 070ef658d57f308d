/*
 * Runs each graphic stored beside this test through the validation, as a test named after its
 * file.
 */
import { globSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';

test.each(globSync('tests/graphics/*.json'))('%s can be stored and published', (file) => {
  expect(validateGraphicDoc(JSON.parse(readFileSync(file, 'utf8')))).toMatchObject({ ok: true });
});
