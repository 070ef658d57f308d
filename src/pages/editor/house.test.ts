// Which folder of the editors may use which, so that no subject grows into another. Nothing on air loads any of it.
import { globSync, readFileSync } from 'node:fs';
import { join, normalize, sep } from 'node:path';
import { expect, test } from 'vitest';

/** Each folder uses those of its own line and of the lines above it. Of the subjects each stands alone. */
const house = {
  base: ['state', 'api', 'doc'],
  open: ['graphic', 'look', 'data'],
  shared: ['style', 'values', 'rules', 'media', 'brand', 'preview', 'checks', 'publish'],
  // biome-ignore format: one line for the subjects of the graphic, one for what is around it
  subjects: [
    'canvas', 'inspector', 'elements', 'lists', 'appearance', 'motion', 'popups', 'raceDay', 'components', 'sizes', 'groups',
    'templates', 'tables', 'broadcast', 'bundles', 'pictures', 'guides', 'tools',
  ],
  pages: ['studio', 'toolbar', 'hub', 'classic', ''],
};
const lines = Object.values(house);
const lineOf = (folder: string) => lines.findIndex((folders) => folders.includes(folder));

const pages = join('src', 'pages');
const editors = join(pages, 'editor') + sep;
const sharedWords = join(editors, 'editorTexts.ts');
const imports = globSync('src/pages/**/*.{ts,tsx}')
  .filter((file) => !/\.test\.tsx?$/.test(file))
  .flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/(from|import|import\()\s*'(\.[^']+)'/g)].map(
      ([, word, path]) => ({
        from: file,
        to: normalize(join(file, '..', path ?? '')),
        isLazy: word === 'import(',
      }),
    ),
  );

/** The folder of the editors in which the file stands; '' for the page itself. */
function folderOf(file: string): string {
  const [first = '', ...rest] = file.slice(editors.length).split(sep);
  return rest.length > 0 ? first : '';
}

test('a folder uses only those of its own line and above, and a subject no other', () => {
  const wrong = imports
    .filter(({ from, to }) => from.startsWith(editors) && to.startsWith(editors) && to !== sharedWords)
    .filter(({ from, to }) => {
      const [user, used] = [folderOf(from), folderOf(to)];
      if (user === used) return false;
      const [line, usedLine] = [lineOf(user), lineOf(used)];
      return (
        line < 0 || usedLine < 0 || usedLine > line || (usedLine === line && house.subjects.includes(user))
      );
    });
  expect(wrong.map(({ from, to }) => `${from} uses ${to}`)).toEqual([]);
});

test('the README says of each folder what it holds', () => {
  const told = readFileSync(join(editors, 'README.md'), 'utf8').matchAll(/^\| `(\w+)` \|/gm);
  expect([...told].map(([, folder]) => folder)).toEqual(lines.flat().filter(Boolean));
});

test('only desks open the editors, and load them when they do', () => {
  const isDesk = (file: string) =>
    /^(control|settings|partners|search|samples)$/.test(file.split(sep)[2] ?? '');
  const wrong = imports.filter(
    ({ from, to, isLazy }) =>
      to.startsWith(editors) &&
      !from.startsWith(editors) &&
      !(isDesk(from) && (isLazy || from.includes('partners'))),
  );
  expect(wrong.map(({ from, to }) => `${from} uses ${to}`)).toEqual([]);
  expect(imports.some(({ from }) => from.startsWith(editors))).toBe(true);
});
