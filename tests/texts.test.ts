// What people read stands in files "texts.<language>.json" beside the code that shows it. The code names each text by
// its key: "overlay.leader". These tests read the sources, since a missing text shows only when its page is on air.
import { globSync, readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { expect, test } from 'vitest';
import { BASE_COMMANDS } from '#common/domain/control/commands.ts';

const languages = ['en', 'de', 'es', 'pt-BR'];
/** Every page has these. */
const SHARED = join('src', 'pages', 'core', 'texts');
type Texts = Record<string, string>;

const english = new Map(globSync('src/**/texts.en.json').map((file) => [file, readTexts(file)]));
const fileOf = new Map(
  [...english].flatMap(([file, texts]) => Object.keys(texts).map((key) => [key, file] as const)),
);
const keys = [...fileOf.keys()];
const roots = [...new Set(keys.map((key) => key.split('.')[0]))].join('|');
const asked =
  /(?:\bt\(|\btranslateIn\([^,()]+,|\b(?:label|title|text|hint)Key(?::|=\{?))\s*(['"`])([\w.-]+)(?:\1|\$\{)/g;
const written = new RegExp(`(['"\`])((?:${roots})\\.[\\w.-]*)(?:\\1|\\$\\{)`, 'g');
const sources = globSync('src/**/*.{ts,tsx}')
  .filter((file) => !/\.test\.tsx?$/.test(file))
  .map((file) => ({ file, code: readFileSync(file, 'utf8').replace(/^\s*(\/\/|\/?\*).*$/gm, '') }));

test('every text exists in all languages, with the same placeholders', () => {
  const wrong = [...english].flatMap(([file, texts]) =>
    languages.flatMap((language) => {
      const translated = readTexts(file.replace('.en.json', `.${language}.json`));
      return [...new Set([...Object.keys(texts), ...Object.keys(translated)])]
        .filter((key) => placeholders(texts[key]) !== placeholders(translated[key]))
        .map((key) => `${file}: ${key} (${language})`);
    }),
  );
  expect(wrong).toEqual([]);
});

test('a key stands in one file only', () => {
  const all = [...english.values()].flatMap((texts) => Object.keys(texts));
  expect(all.filter((key, index) => all.indexOf(key) !== index)).toEqual([]);
});

test('on air the word for qualifying means nothing else: neither a result nor the order of cars', () => {
  const wrong = languages.flatMap((language) => {
    const files = [...english.keys()].map((file) => readTexts(file.replace('.en.json', `.${language}.json`)));
    const texts: Texts = Object.assign({}, ...files);
    const word = texts['overlay.session.qualifying'];
    return keys
      .filter((key) => key.startsWith('overlay.') && !/quali/i.test(key) && texts[key] === word)
      .map((key) => `${key} (${language})`);
  });
  expect(wrong).toEqual([]);
});

test('the code brings its own English with it', () => {
  const brought = new Set(
    sources.flatMap(({ file, code }) =>
      [...code.matchAll(/import \w+ from '([^']*texts\.en\.json)'/g)].map((match) =>
        resolve(dirname(file), match[1] ?? ''),
      ),
    ),
  );
  expect([...english.keys()].filter((file) => !brought.has(resolve(file)))).toEqual([]);
});

test('pages ask for texts that exist, and that are loaded with them', () => {
  const wrong = sources
    .filter(({ file }) => file.startsWith(join('src', 'pages')))
    .flatMap(({ file, code }) =>
      namedKeys(code)
        .filter((key) => !isLoaded(key, file))
        .map((key) => `${file}: ${key}`),
    );
  expect(wrong).toEqual([]);
});

test('tables that pages share name texts that exist', async () => {
  const families = new Set(keys.map(familyOf));
  const named = new Set<string>();
  const seen = new Set<unknown>();
  function collect(value: unknown) {
    if (typeof value !== 'object' || value === null || seen.has(value)) return;
    seen.add(value);
    for (const [name, item] of Object.entries(value)) {
      if (typeof item === 'string' && /^(label|title|text|hint)Key$/.test(name)) named.add(item);
      else collect(item);
    }
  }
  for (const file of globSync('src/common/domain/**/*.ts')) {
    if (!file.endsWith('.test.ts')) collect(await import(resolve(file)));
  }
  // A family comes with the first page that shows it, and then whole.
  const missing = [...named].filter((key) => families.has(familyOf(key)) && !fileOf.has(key));
  expect(missing).toEqual([]);
});

function readTexts(file: string): Texts {
  return JSON.parse(readFileSync(file, 'utf8'));
}

/** Undefined for a text that doesn't exist, else its placeholders in a fixed order. */
function placeholders(text: string | undefined): string | undefined {
  return text === undefined ? undefined : [...new Set(text.match(/\{\w+\}/g))].sort().join();
}

/**
 * Everything written like a key: what is handed to `t`, `translateIn` or a property such as `labelKey`, and any other
 * text that begins as keys do. Keys put together at run time end where their variable part begins: "overlay.wetness.".
 */
function namedKeys(code: string): string[] {
  const found = [asked, written].flatMap((form) => [...code.matchAll(form)].map((match) => match[2] ?? ''));
  return [...new Set(found)].filter(
    (text) => !BASE_COMMANDS.some(({ id }) => id === text || (text.endsWith('.') && id.startsWith(text))),
  );
}

/** A text in another folder may be missing where only this file is loaded: shared ones belong to all pages. */
function isLoaded(key: string, user: string): boolean {
  const below = key.endsWith('.') ? keys.filter((known) => known.startsWith(key)) : [];
  // The variable part is one word, unless there are only longer keys.
  const children = below.filter((known) => !known.slice(key.length).includes('.'));
  const wanted = children.length > 0 ? children : key.endsWith('.') ? below : [key];
  return (
    wanted.length > 0 &&
    wanted.every((known) => {
      const folder = dirname(fileOf.get(known) ?? 'nowhere');
      return folder.startsWith(SHARED) || user.startsWith(join(folder, '/'));
    })
  );
}

function familyOf(key: string): string {
  return key.slice(0, key.lastIndexOf('.'));
}
