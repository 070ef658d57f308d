import { textHash } from '../lib/textHash.ts';

/** The scope of league data for those who don't keep leagues apart. */
export const defaultDataScope = 'default';

/** Scope ids are parts of file names. */
export function isDataScopeId(value: unknown): value is string {
  return typeof value === 'string' && value.length <= 40 && /^[a-z0-9]+(?:-+[a-z0-9]+)*$/.test(value);
}

const SLUG_LENGTH = 32;

/**
 * The id of a league, made of its name; it is part of file names. A name that is too long for it, or has other letters, has a
 * number of its own in it: on another machine, too, only a league of the same name has the same id.
 */
export function leagueSlug(name: string, taken: ReadonlySet<string>): string {
  const plain = name
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '');
  const words = plain.replace(/[^a-z0-9]+/g, '-').replace(/^-|-$/g, '');
  const isWhole = words.length <= SLUG_LENGTH && isDataScopeId(words) && !/[^a-z0-9\P{L}]/u.test(plain);
  const slug =
    isWhole && words !== defaultDataScope && !isAnyLeague(words)
      ? words
      : `${shortened(words, SLUG_LENGTH - NUMBER_LENGTH) || anyLeague}-${textHash(plain.trim()).toString(36)}`;
  if (!taken.has(slug)) return slug;
  for (let number = 2; number <= 999; number++) {
    if (!taken.has(`${slug}-${number}`)) return `${slug}-${number}`;
  }
  return `${slug}-${Date.now().toString(36)}`.slice(0, 40);
}

/** What leagues were called whose names have none of these letters: it says nothing of which league it is. */
const anyLeague = 'league';
export const isAnyLeague = (id: string) => /^league(?:-\d{1,3})?$/.test(id);

const shortened = (words: string, length: number) => words.slice(0, length).replace(/-$/, '');

/** With its hyphen. */
const NUMBER_LENGTH = 8;
