import type { StandingsCar } from '../domain/live/payloads.ts';
import type { NameFormat } from '../domain/scene/scalars.ts';

export interface DriverNameParts {
  first: string;
  /** With particles and suffixes: "van der Molen Jr". */
  last: string;
  /** The bare surname: "Molen". */
  core: string;
}

const suffixes = new Set(['jr', 'sr', 'ii', 'iii', 'iv']);
/** "Jr." belongs to the surname before it. */
export const isNameSuffix = (word: string): boolean => suffixes.has(word.toLowerCase().replace(/\.$/, ''));
const particles = new Set('van von de da di du del della der den des la le dos das do ter ten st'.split(' '));

const teamWord = /\b(racing|team|motorsports?|e-?sports?|sim-?racing)\b/i;

/**
 * What somebody is called, word by word, without what sim racers write round it: "[TTR]", "(GER)", "| TTR", "#16" or a
 * flag. A name of nothing else stays as it is.
 */
export function nameWords(name: string): string[] {
  const wordsOf = (text: string) => text.split(/\s+/).filter((word) => /[\p{L}\p{N}]/u.test(word));
  const parts = name
    .replace(/\[[^\]]*\]|\([^)]*\)|\{[^}]*\}/g, ' ')
    .split('|')
    .map(wordsOf);
  const drivers = parts.filter((part) => part.length > 0 && !teamWord.test(part.join(' ')));
  const isTag = (part: readonly string[]) => part.length === 1 && /^[\p{Lu}\p{N}]+$/u.test(part.join());
  const words = (drivers.length > 0 ? drivers : parts).reduce(
    (best, part) =>
      part.length > best.length || (part.length === best.length && isTag(best) && !isTag(part)) ? part : best,
    [],
  );
  const names = words.filter((word) => !/^#\d+$/.test(word));
  if (words.length === 0) return name.split(/\s+/).filter(Boolean);
  return names.length > 1 ? names : [...names, ...words.filter((word) => !names.includes(word))];
}

/** Names whose surname comes first, and which are short. */
const surnameFirst = /^[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}ー・ ]+$/u;

/** Short names have an initial written against the surname: "K.van der Molen". */
function wordsApart(name: string): string[] {
  return nameWords(name)
    .join(' ')
    .replace(/^(?:\p{L}\.)+(?=[^\s.](?!\.)|\p{L}\.$)/u, '$& ')
    .split(' ');
}

/** Middle names belong to neither part. */
export function splitDriverName(name: string): DriverNameParts {
  const words = wordsApart(name);
  const whole = words.join(' ');
  if (surnameFirst.test(whole)) return { first: '', last: whole, core: words[0] ?? '' };
  const bare = words.map((word) => word.toLowerCase().replace(/\.$/, ''));
  let end = words.length - 1;
  // Players call themselves "Racer 99": neither word tells alone who that is.
  while (end >= 1 && /^#?\d+$/.test(words[end] ?? '')) end--;
  const numbers = words.slice(end + 1);
  if (end < 1) return { first: '', last: whole, core: whole };
  while (end >= 2 && suffixes.has(bare[end] ?? '')) end--;
  let start = end;
  while (start >= 2 && particles.has(bare[start - 1] ?? '')) start--;
  // "de la Cruz" has no first name, "De Lune" has.
  if (start === 1 && words[0] === bare[0] && particles.has(words[0] ?? '')) start = 0;
  return {
    first: start > 0 ? (words[0] ?? '') : '',
    last: words.slice(start).join(' '),
    core: [words[end], ...numbers].join(' '),
  };
}

/** The surname with all that belongs to it, "von Hohenberg" or "Earnest Jr.", and every word before it. */
export function surnameApart(name: string): { lead: string; surname: string } {
  const words = wordsApart(name);
  const surname = splitDriverName(name).last;
  return { lead: words.slice(0, words.length - surname.split(' ').length).join(' '), surname };
}

/** "A. Berg / K. Lee" */
export const betweenNames = /\s*[/&+]\s*/;

/**
 * Lists that are sorted by surname say "Großkreutz, Jürgen", also of each driver of a car: as he is called, name by name.
 * Where one name after a comma never stands alone, the commas part the drivers of a car.
 */
export function spokenNames(list: readonly string[]): (names: string) => string {
  const turned = (name: string) => {
    const [last = '', first = '', ...others] = name.split(',').map((part) => part.trim());
    return last && first && !isNameSuffix(first) && others.length === 0 ? { last, first } : null;
  };
  const people = list.flatMap((names) => names.split(betweenNames));
  const isSorted = people.some((name) => turned(name)?.first.includes(' ') === false);
  const spoken = (name: string) => {
    const parts = turned(name);
    return parts ? `${parts.first} ${parts.last}` : name;
  };
  // "R&D Racing" stays as it is written.
  const withSigns = new RegExp(`(${betweenNames.source})`);
  return (names) => (isSorted ? names.split(withSigns).map(spoken).join('') : names);
}

/** "Q" for `"Quote" O'Neil`: some write nicknames in quotation marks. Empty for signs alone. */
export function initialOf(name: string): string {
  return /[\p{L}\p{N}]/u.exec(name)?.[0] ?? '';
}

/** "K.van der Molen"; the surname alone without a first name. */
export function shortDriverName(name: string): string {
  const { first, last } = splitDriverName(name);
  const initial = initialOf(first);
  return initial ? `${initial}.${last}` : last;
}

/** Everybody in the field, also team mates who don't drive at the moment. */
export function everyDriver(
  cars: readonly Pick<StandingsCar, 'driverName' | 'teamDrivers'>[],
): readonly string[] {
  return cars.flatMap(({ driverName, teamDrivers }) => [driverName, ...(teamDrivers ?? [])]);
}

/** Who shares the car with its driver of the moment. */
export function coDrivers({
  driverName,
  teamDrivers,
}: Pick<StandingsCar, 'driverName' | 'teamDrivers'>): string[] {
  const names = teamDrivers?.map((name) => name.trim()) ?? [];
  return names.filter((name) => name !== '' && name !== driverName.trim());
}

/** As the operator wants names shown; "surname3" is a code like "MOL". */
export function formatDriverName(name: string, format: NameFormat): string {
  if (format === 'fullname') return name.trim();
  if (format === 'shortname') return shortDriverName(name);
  const { last, core } = splitDriverName(name);
  return format === 'surname' ? last : codeOf(core);
}

/** "MOL", and "ONE" for O'Neil; "RA1" and "R12" for players who are all called "Racer". */
function codeOf(core: string): string {
  const number = / \d*?(\d{1,2})$/.exec(core)?.[1] ?? '';
  return (
    (
      lettersOf(core)
        .slice(0, 3 - number.length)
        .join('') + number
    ).toUpperCase() || core
  );
}

/** With the digits, but no signs: an accent belongs to its letter. */
export function lettersOf(name: string): readonly string[] {
  return name.match(/[\p{L}\p{N}]\p{M}*/gu) ?? [];
}
