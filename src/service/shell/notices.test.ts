/*
 * Collects the notices from the packages really installed in this repository, so it needs a
 * finished install.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { collectNotices } from './notices.ts';

test('every package that a show runs on is named with its terms, and tools for developers are not', async () => {
  const notices = await collectNotices(join(import.meta.dirname, '..', '..', '..'));
  const headings = notices.match(/^## .*$/gm)?.join() ?? '';
  // The space ends the name before its version: "react " is not satisfied by react-dom.
  for (const name of ['react ', 'ws ', '@fontsource/kanit ', 'sharp ']) expect(headings).toContain(name);
  expect(headings).not.toContain('vitest ');
  expect(notices).toContain('SIL OPEN FONT LICENSE');
  expect(notices).not.toContain('Licence: unknown');
});
