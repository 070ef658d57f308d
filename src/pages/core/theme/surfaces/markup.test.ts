/*
 * Compares the table of drawings with the source text of the graphics. It reads the overlay table
 * for the file that each graphic is loaded from, gathers that file's code with all it imports
 * below the overlays folder, and searches it for each part's id in quotes. Nothing is rendered.
 */
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { designSurface, designSurfaceIds } from './designSurfaces.ts';

const overlays = join('src', 'pages', 'overlays');
const tablePath = join(overlays, 'overlayTable.ts');

test('every part that themes may restyle is marked in the markup of its graphic', () => {
  const table = readFileSync(tablePath, 'utf8');
  const loaders = [...table.matchAll(/^ {2}'?([\w-]+)'?: \(\) => import\('([^']+)'\)/gm)];
  const codeOf = new Map(loaders.map(([, key = '', path = '']) => [key, codeFrom(join(overlays, path))]));
  const unmarked = designSurfaceIds.flatMap((id) => {
    const { scene, slots } = designSurface(id);
    // Null: nobody draws it yet.
    const code = codeOf.get(scene) ?? null;
    const isMarked = (slot: string) =>
      code === null || code.includes(`'${slot}'`) || code.includes(`"${slot}"`);
    return slots.filter((slot) => !isMarked(slot.id)).map((slot) => `${id}: ${slot.id}`);
  });
  // Guards the pattern above: if it stopped matching the table, each graphic would count as
  // undrawn and the check below would pass on nothing.
  expect(codeOf.size).toBeGreaterThan(20);
  expect(unmarked).toEqual([]);
});

/** A set grows while it is walked through, so this follows all that the graphic is made of. */
function codeFrom(file: string): string {
  const files = new Set([file]);
  let code = '';
  for (const path of files) {
    const text = /\.tsx?$/.test(path) && existsSync(path) ? readFileSync(path, 'utf8') : '';
    code += text;
    for (const [, other = ''] of text.matchAll(/(?:from |import\()'(\.[^']+)'/g)) {
      const reached = join(dirname(path), other);
      // The overlay table imports the graphics, so following it would mix their code.
      if (reached.startsWith(overlays) && reached !== tablePath) files.add(reached);
    }
  }
  return code;
}
