// The texts of the pages. Code that is loaded on demand brings its English with it: its main file calls `addTexts` with
// the "texts.en.json" beside it. Every other language is one file for each floor of pages, fetched when it is first needed.
import { catalogues as allFiles } from 'virtual:texts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBroadcastOutputPage } from '../boot/pageKind.ts';
import sharedTexts from './texts.en.json' with { type: 'json' };

export type Language = NonNullable<SceneConfig['language']>;
export type Texts = Readonly<Record<string, string>>;

/** In their own words, in the order of menus. */
export const languageOptions: readonly { value: Language; label: string }[] = [
  { value: 'en', label: 'English' },
  { value: 'de', label: 'Deutsch' },
  { value: 'es', label: 'Español' },
  { value: 'pt-BR', label: 'Português (Brasil)' },
];

const english = new Map(Object.entries(sharedTexts));
/** Texts that aren't in the files of their language. */
const others = new Map<Language, Texts>();
const catalogues = new Map<Language, Texts>();
const loaded = listeners<void>();

/** Brings the texts of the code that is being loaded. Those of other languages than English mostly have files. */
export function addTexts(texts: Texts, language: Language = 'en'): void {
  if (language !== 'en') others.set(language, { ...others.get(language), ...texts });
  else for (const [key, text] of Object.entries(texts)) english.set(key, text);
}

/** English where the language lacks the text or is still on its way; the key where English lacks it too. */
export function translateIn(
  language: Language,
  key: string,
  vars: Readonly<Record<string, string | number>> = {},
): string {
  const text = catalogues.get(language)?.[key] ?? others.get(language)?.[key] ?? english.get(key) ?? key;
  return text.replace(/\{(\w+)\}/g, (placeholder, name) =>
    Object.hasOwn(vars, name) ? String(vars[name]) : placeholder,
  );
}

/** The text for so many; `{n}` and `{count}` both stand for the number. */
export function pluralText(
  language: Language,
  count: number,
  keys: { readonly one: string; readonly other: string },
  vars: Parameters<Translate>[1] = {},
): string {
  const isOne = new Intl.PluralRules(language).select(count) === 'one';
  return translateIn(language, isOne ? keys.one : keys.other, { n: count, count, ...vars });
}

/** Undefined until it is loaded, and for English. */
export function catalogueOf(language: Language): Texts | undefined {
  return catalogues.get(language);
}

/** Hears every catalogue that has been loaded. */
export const onCatalogue = loaded.subscribe;

/** The files of a language; those of pages on air come first. */
type Files = readonly (() => Promise<{ default: Texts }>)[];

const pending = new Map<Language, Promise<void>>();
const complete = new Set<Language>();
const RETRY_MS = 3000;

/** Never fails: without its catalogue a language shows English. */
export function loadLocaleCatalogue(
  language: Language | undefined,
  files: Readonly<Record<string, Files | undefined>> = allFiles,
): Promise<void> {
  const wanted = language && files[language]?.slice(0, isBroadcastOutputPage() ? 1 : undefined);
  if (!wanted || complete.has(language)) return Promise.resolve();
  const running = pending.get(language) ?? fetchCatalogue(language, wanted);
  pending.set(language, running);
  return running;
}

const warned = new Set<Language>();

/** What has come shows at once. */
async function fetchCatalogue(language: Language, files: Files): Promise<void> {
  try {
    for (const load of files) {
      const first = await load().catch(() => null);
      if (!first) {
        if (!warned.has(language)) {
          console.warn(`[i18n] the ${language} catalogue failed to load; showing English and retrying once`);
        }
        warned.add(language);
        await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      }
      const { default: texts } = first ?? (await load());
      catalogues.set(language, { ...catalogues.get(language), ...texts });
      loaded.emit();
    }
    complete.add(language);
  } catch {
    // English stays.
  } finally {
    pending.delete(language);
  }
}
