import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';

const pages = join('src', 'pages');
const shared = ['core/ui/*.tsx', 'overlays/kit/**/*.tsx'];
/** They draw nothing of their own. */
const unseen = ['LayoutMoves', 'FerroCoverZone'];

test('every shared building block can be found in the kit', () => {
  const reached = new Set(globSync(join(pages, 'samples/**/*.{ts,tsx}')));
  for (const file of reached) for (const other of importsOf(file)) reached.add(other);
  const blocks = shared.flatMap((files) => globSync(join(pages, files))).filter((f) => !f.includes('.test.'));
  const missing = blocks.filter((file) => !reached.has(file) && !unseen.some((name) => file.includes(name)));
  expect(missing).toEqual([]);
});

/** A set grows while it is walked through, so this follows all that the kit shows. */
function importsOf(file: string): string[] {
  const code = /\.tsx?$/.test(file) ? readFileSync(file, 'utf8') : '';
  return [...code.matchAll(/(?:from|import\() ?'(\.[^']+)'/g)].map(([, path = '']) =>
    join(dirname(file), path),
  );
}
