// Once a window has shown a graphic, its sheets hold for the whole window: no class may mean something in both.
import { globSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

/** Parts of the programme that windows draw on purpose. */
const borrowed = /^(air|dcam|picture|st)-/;

const read = (pattern: string) =>
  globSync(pattern).map((file) => [file, readFileSync(file, 'utf8')] as const);

/** Classes that a sheet styles wherever they stand. */
function classesAlone(css: string): string[] {
  const rules = css.replace(/\/\*.*?\*\//gs, '').matchAll(/([^{};]+)\{/g);
  const selectors = [...rules].flatMap(([, selector = '']) =>
    selector.replace(/\([^()]*\)/g, '()').split(','),
  );
  return selectors.flatMap((selector) => /^\s*\.([\w-]+)\s*$/.exec(selector)?.[1] ?? []);
}

/** The class names of elements, as far as they stand in quotes. */
function classesGiven(source: string): string[] {
  const names = source.matchAll(/className=(?:"([^"]*)"|\{`([^`]*)`\}|\{([^{}]*)\})/g);
  const quoted = (code: string) => Array.from(code.matchAll(/'([^']*)'/g), ([, text]) => text).join(' ');
  return [...names].flatMap(([, plain = '', template = '', code = '']) => {
    const filled = template.replace(/\$\{([^{}]*)\}/g, (_, inner: string) => quoted(inner));
    return [plain, filled, quoted(code)].join(' ').match(/[\w-]+/g) ?? [];
  });
}

test('no element of a window has a class that a graphic styles', () => {
  const ofGraphics = new Map(
    read('src/pages/overlays/**/*.css').flatMap(([file, css]) =>
      classesAlone(css).map((name) => [name, file] as const),
    ),
  );
  const windows = [
    'control',
    'core/ui',
    'editor',
    'forms',
    'partners',
    'rally',
    'search',
    'settings',
    'video',
  ];
  const given = windows.flatMap((folder) =>
    read(`src/pages/${folder}/**/*.tsx`).flatMap(([file, source]) =>
      classesGiven(source).map((name) => ({ name, file })),
    ),
  );
  expect([ofGraphics.size, given.length].every((count) => count > 500)).toBe(true);
  const shared = given.filter(({ name }) => ofGraphics.has(name) && !borrowed.test(name));
  expect(shared.map(({ name, file }) => `${name}: ${file} and ${ofGraphics.get(name)}`)).toEqual([]);
});

test('no two graphics style the same class', () => {
  const sheetsOf = new Map<string, Set<string>>();
  for (const [file, css] of read('src/pages/overlays/**/*.css'))
    for (const name of classesAlone(css)) sheetsOf.set(name, (sheetsOf.get(name) ?? new Set()).add(file));
  const shared = [...sheetsOf].filter(([, sheets]) => sheets.size > 1);
  expect(shared.map(([name, sheets]) => `${name}: ${[...sheets].join(' and ')}`)).toEqual([]);
});
