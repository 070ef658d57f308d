/*
 * Imports each non-test .ts module below this folder and lists those that fail to load.
 */
import { globSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

test('all race logic can be asked without a browser', async () => {
  const folder = import.meta.dirname;
  const files = globSync('**/*.ts', { cwd: folder, exclude: (name) => name.endsWith('.test.ts') });
  // Without this, a glob that matches nothing would pass.
  expect(files.length).toBeGreaterThan(50);
  const asked = await Promise.allSettled(files.map((file) => import(join(folder, file))));
  expect(files.filter((_, index) => asked[index]?.status === 'rejected')).toEqual([]);
});
