// What the program says in English, where viewers have another language.
import { globSync, readFileSync } from 'node:fs';

/**
 * Searched from the working folder; `wordsIn` adds the language, as in `texts.de.json`.
 */
const rooms = ['overlays', 'logic', 'core/texts'].map((room) => `src/pages/${room}/**/texts`);
/**
 * By language, so that its tables are read only once.
 */
const known = new Map<string, (text: string) => boolean>();

/** Tells texts that only the English tables have. */
export function englishFor(language: string | null): (text: string) => boolean {
  if (!language || language === 'en') return () => false;
  const isEnglish = known.get(language) ?? among(wordsIn('en'), wordsIn(language));
  known.set(language, isEnglish);
  return isEnglish;
}

function among(english: ReadonlySet<string>, own: ReadonlySet<string>): (text: string) => boolean {
  // Texts spelt alike in both languages drop out, since nobody could tell them apart. The rest
  // must match as a whole, whatever the capitals; a sentence that merely contains an English word
  // doesn't count.
  const only = english.difference(own);
  return (text) => only.has(text.toLowerCase());
}

function wordsIn(language: string): ReadonlySet<string> {
  const files = globSync(rooms.map((room) => `${room}.${language}.json`));
  const tables = files.map((file) => JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>);
  const texts = tables.flatMap((table) => Object.values(table)).filter((text) => typeof text === 'string');
  return new Set(texts.map((text) => text.toLowerCase()));
}
