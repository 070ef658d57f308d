// The texts of the pages. Code that is loaded on demand brings its English with it: its main file calls `addTexts` with
// the "texts.en.json" beside it. What that needs of the language of the broadcast follows by itself.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { TextVars } from '#common/lib/translateType.ts';
import { hasDecimalComma, readNumber, writeNumber } from './numbers.ts';
import sharedTexts from './texts.en.json' with { type: 'json' };
import { formatByteSize } from './units.ts';

export type Language = NonNullable<SceneConfig['language']>;
export type Texts = Readonly<Record<string, string>>;

/** In their own words, in the order of menus. */
export const languageOptions: readonly { value: Language; label: string }[] = [
  { value: 'en', label: 'English' },
  { value: 'de', label: 'Deutsch' },
  { value: 'es', label: 'Español' },
  { value: 'pt-BR', label: 'Português (Brasil)' },
];

/** In its own words: "Deutsch". */
export const languageName = (language: string): string =>
  languageOptions.find(({ value }) => value === language)?.label ?? language;

const english = new Map(Object.entries(sharedTexts));
/** Texts that aren't in the files of their language. */
const others = new Map<Language, Texts>();
const catalogues = new Map<Language, Texts>();
const loaded = listeners<void>();

/** Brings the texts of the code that is being loaded. Those of other languages than English mostly have files. */
export function addTexts(texts: Texts, language: Language = 'en'): void {
  if (language !== 'en') {
    others.set(language, { ...others.get(language), ...texts });
    return;
  }
  for (const [key, text] of Object.entries(texts)) english.set(key, text);
  for (const known of catalogues.keys()) void loadLocaleCatalogue(known);
}

/**
 * English where the language lacks the text or is still on its way; the key where English lacks it too. A text that
 * counts several things has the words for one and for more in it: "{wins} {wins|win|wins}".
 */
export function translateIn(language: Language, key: string, vars: TextVars = {}): string {
  const text = catalogues.get(language)?.[key] ?? others.get(language)?.[key] ?? english.get(key) ?? key;
  const hasComma = hasDecimalComma(language);
  return text.replace(/\{(\w+)(?:\|([^|{}]*)\|([^|{}]*))?\}/g, (placeholder, name, one, other) => {
    const value = Object.hasOwn(vars, name) ? vars[name] : placeholder;
    if (other !== undefined) return isOne(language, countOf(value, hasComma)) ? one : other;
    if (typeof value === 'object') return formatByteSize(value.bytes, hasComma);
    return typeof value === 'number' ? writeNumber(value, hasComma) : String(value);
  });
}

/** A count may come as the language writes it: "1.000" are a thousand in German. */
function countOf(value: TextVars[string] | undefined, decimalComma: boolean): number {
  const count = typeof value === 'string' ? readNumber(value, decimalComma) : value;
  return typeof count === 'number' ? count : Number.NaN;
}

/** The text for so many; `{n}` and `{count}` both stand for the number. */
export function pluralText(
  language: Language,
  count: number,
  keys: { readonly one: string; readonly other: string },
  vars: TextVars = {},
): string {
  return translateIn(language, isOne(language, count) ? keys.one : keys.other, { n: count, count, ...vars });
}

function isOne(language: Language, count: number): boolean {
  return new Intl.PluralRules(language).select(count) === 'one';
}

/** Undefined until it is loaded, and for English. */
export function catalogueOf(language: Language): Texts | undefined {
  return catalogues.get(language);
}

/** Hears every catalogue that has been loaded. */
export const onCatalogue = loaded.subscribe;

type Load = () => Promise<{ default: Texts }>;
/** The files of a language, each with keys that it has: a page needs the file when it has the English of such a key. */
type Files = readonly (readonly [key: string, load: Load])[];
/** `more` lists those that graphics never need. */
type LoadFiles = () => Promise<{ default: Files; more?: LoadFiles }>;

const languages: Readonly<Record<string, LoadFiles | undefined>> = {
  de: () => import('virtual:texts/de'),
  es: () => import('virtual:texts/es'),
  'pt-BR': () => import('virtual:texts/pt-BR'),
};

const running = new Map<Language, Promise<void>>();
/** For so many English texts the language has its own. */
const complete = new Map<Language, number>();

/**
 * Fetches the texts of all code that the page has so far; what comes later brings its own. Never fails: without its
 * texts a language shows English.
 */
export function loadLocaleCatalogue(language: Language | undefined, load = languages): Promise<void> {
  const files = language && load[language];
  if (!files || complete.get(language) === english.size) return Promise.resolve();
  const fetching = running.get(language) ?? fetchTexts(language, files);
  running.set(language, fetching);
  return fetching;
}

/** Longer nothing waits for its words: English is better than no graphic. A second try to fetch them has its time. */
const WORDS_MS = 5000;

/** Resolves as soon as no texts are on their way, so that what is shown then speaks its language at once. */
export async function textsArrived(): Promise<void> {
  if (running.size === 0) return;
  await Promise.race([
    Promise.all(running.values()),
    new Promise((resolve) => setTimeout(resolve, WORDS_MS)),
  ]);
}

async function fetchTexts(language: Language, load: LoadFiles): Promise<void> {
  try {
    let { default: files, more } = await loadTwice(language, load);
    let lacksFile = false;
    while (complete.get(language) !== english.size) {
      const wanted = english.size;
      const known = catalogues.get(language) ?? {};
      const missing = files.filter(([key]) => english.has(key) && !Object.hasOwn(known, key));
      if (missing.length > 0) {
        const loads = [...new Set(missing.map(([, loadFile]) => loadFile))];
        // Without one of them only its own graphics are in English.
        const texts = await Promise.all(
          loads.map((loadFile) => loadTwice(language, loadFile).catch(() => null)),
        );
        lacksFile ||= texts.includes(null);
        files = files.filter((file) => !missing.includes(file));
        catalogues.set(language, Object.assign({}, known, ...texts.map((file) => file?.default)));
        loaded.emit();
      } else if (more && [...english.keys()].some((key) => !Object.hasOwn(known, key))) {
        const others = await loadTwice(language, more);
        files = [...files, ...others.default];
        more = others.more;
      } else if (lacksFile) {
        // Asked for again with the next graphic.
        return;
      } else {
        complete.set(language, wanted);
      }
    }
  } catch {
    // English stays.
  } finally {
    running.delete(language);
  }
}

const RETRY_MS = 3000;
const warned = new Set<Language>();

async function loadTwice<T>(language: Language, load: () => Promise<T>): Promise<T> {
  const first = await load().catch(() => null);
  if (first) return first;
  if (!warned.has(language)) {
    console.warn(`[i18n] the ${language} catalogue failed to load; showing English and retrying once`);
  }
  warned.add(language);
  await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
  return load();
}
