// The pages stand in floors: each folder uses those below it, and fetches with `import()` what stands above.
import { globSync, readFileSync } from 'node:fs';
import { join, normalize, sep } from 'node:path';
import { expect, test } from 'vitest';

/**
 * The order is the rule: a folder may use those before it. "core" is 0 and may use no other,
 * "boot" is 12 and may use them all.
 */
const floors = [
  ...['core', 'logic', 'overlays', 'forms', 'control', 'settings', 'editor'],
  ...['partners', 'search', 'video', 'rally', 'samples', 'boot'],
];
const pages = join('src', 'pages') + sep;
/**
 * "src/pages/editor/a.ts" gives 6; a folder that is not in the list gives -1.
 */
const floorOf = (file: string) => floors.indexOf(file.slice(pages.length).split(sep)[0] ?? '');

const files = globSync('src/pages/*/**/*.{ts,tsx}').filter((file) => !/\.test\.tsx?$/.test(file));

test('no folder of the pages uses one that stands above it', () => {
  // A new folder must be entered above. With -1 its files could not be judged by the comparison
  // below.
  expect(files.filter((file) => floorOf(file) < 0)).toEqual([]);
  // Finds relative paths after "from" or a bare "import"; "import(" does not match, so fetching
  // upwards stays allowed.
  const imports = files.flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/(?:^import|\bfrom)\s+'(\.[^']+)'/gm)].map(([, path = '']) => ({
      file,
      used: normalize(join(file, '..', path)),
    })),
  );
  // Some use downwards must be found, or a broken search would pass with an empty list.
  expect(imports.some(({ file, used }) => floorOf(file) > floorOf(used))).toBe(true);
  const wrong = imports.filter(
    ({ file, used }) => used.startsWith(pages) && floorOf(used) > floorOf(file) && floorOf(used) >= 0,
  );
  expect(wrong.map(({ file, used }) => `${file} uses ${used}`)).toEqual([]);
});
