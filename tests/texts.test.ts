// What people read stands in files "texts.<language>.json" beside the code that shows it.
import { globSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const languages = ['en', 'de', 'es', 'pt-BR'];
type Texts = Record<string, string>;

const english = new Map(globSync('src/**/texts.en.json').map((file) => [file, readTexts(file)]));
const keys = new Set([...english.values()].flatMap((texts) => Object.keys(texts)));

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

test('the code asks for texts that exist', () => {
  const files = globSync('src/**/*.{ts,tsx}').filter((file) => !/\.test\.tsx?$/.test(file));
  const unknown = files.flatMap((file) =>
    askedKeys(readFileSync(file, 'utf8'))
      .filter((key) => !keys.has(key))
      .map((key) => `${file}: ${key}`),
  );
  expect(unknown).toEqual([]);
});

function readTexts(file: string): Texts {
  return JSON.parse(readFileSync(file, 'utf8'));
}

/** Undefined for a text that doesn't exist, else its placeholders in a fixed order. */
function placeholders(text: string | undefined): string | undefined {
  return text === undefined ? undefined : [...new Set(text.match(/\{\w+\}/g))].sort().join();
}

/** Keys written out in calls of `t` and `translateIn`; those put together at run time can't be seen here. */
function askedKeys(code: string): string[] {
  return [...code.matchAll(/(?:\bt\(|\btranslateIn\([^,]+,)\s*'([^']+)'/g)].map((match) => match[1] ?? '');
}
