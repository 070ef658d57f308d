/*
 * Searches the style sheets of all pages for one costly form of selector and lists each find with
 * its file.
 */
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

const pages = join(import.meta.dirname, '../..');
/**
 * Finds `:has()` followed by a child that is named by `*` or by its position alone: `.a:has(.b) >
 * *` matches, `.a:has(.b) > .c` doesn't. Brackets inside `:has()` may nest one level deep.
 */
const child = /:has\((?:[^()]|\([^()]*\))*\)\s*[>+~ ]\s*(?:\*|:(?:first|last|nth|only)[^\s,{]*)\s*(?=[,{])/g;

test('no rule makes the browser work out the styles of the whole page with every change', () => {
  const slow = globSync('**/*.css', { cwd: pages }).flatMap((file) =>
    [...readFileSync(join(pages, file), 'utf8').matchAll(child)].map(([rule]) => `${file}: ${rule}`),
  );
  expect(slow, 'after ":has()" name the class of the child, or ask the child itself').toEqual([]);
});
