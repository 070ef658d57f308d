// The search of all boxes that look for things by their words. It forgives accents, British and American spelling,
// plurals and small typing errors.
import { normalizeSearchText } from '#common/lib/searchText.ts';

/** A text to look in; the first one of an item is its title. A text without a weight counts fully. */
export type SearchText =
  string | null | undefined | { readonly text: string | null | undefined; readonly weight: number };

/**
 * The phrase is only normalized and keeps its stop words, since it is compared with whole titles.
 * The tokens are folded as well and matched word by word.
 */
export interface SearchQuery {
  readonly phrase: string;
  /** Its words without those that say nothing. */
  readonly tokens: readonly string[];
}

export interface SearchResult<T> {
  readonly item: T;
  readonly score: number;
}

/**
 * The words are folded and without duplicates; the phrase stays unfolded like the query's, so that
 * the two can be compared.
 */
interface PreparedText {
  readonly words: readonly string[];
  /** All words without blanks between them: "trackmap" finds "Track map". */
  readonly compact: string;
  readonly phrase: string;
}
type WeightedText = PreparedText & { readonly weight: number };

/** From here on a word matches by itself, not by a typing error. */
const STRONG = 50;
/**
 * At this many texts the whole cache is emptied, which bounds its memory.
 */
const CACHE_SIZE = 4000;

const stopWords = new Set(
  [
    'a an the of to and or in on for with my how do i is where what can',
    'der die das den dem des ein eine und oder auf für mit wie wo',
    'el la los las un una de del al y o en con para por mi cómo',
    'os as um uma da do das dos e em no na com meu minha como',
  ]
    .flatMap((words) => words.split(' '))
    .map(normalizeSearchText),
);

export function parseSearchQuery(text: string): SearchQuery {
  const phrase = normalizeSearchText(text);
  const words = wordsOf(phrase);
  const telling = words.filter((word) => !stopWords.has(word));
  // A query of nothing but stop words keeps them, so "how to" still searches. Only an empty phrase
  // leaves no tokens.
  return { phrase, tokens: telling.length > 0 ? telling : words };
}

/** How well the texts answer the query; 0 for not at all. */
export function scoreSearchText(query: SearchQuery, texts: readonly SearchText[]): number {
  // The strict set is empty: without other items to compare with, near misses count.
  return score(query, prepareAll(texts), new Set());
}

/** What answers the query, the best first. */
export function rankSearchResults<T>(
  items: readonly T[],
  query: string | SearchQuery,
  textsOf: (item: T) => readonly SearchText[],
): SearchResult<T>[] {
  const parsed = typeof query === 'string' ? parseSearchQuery(query) : query;
  // An empty query finds nothing rather than everything.
  if (parsed.tokens.length === 0) return [];
  const prepared = items.map((item) => ({ item, texts: prepareAll(textsOf(item)) }));
  // Weights play no part here: a strong match in a light text also shows that the word exists.
  const isFound = (token: string) =>
    prepared.some(({ texts }) => texts.some((text) => text && textScore(token, text) >= STRONG));
  // Where a word is really there, near misses elsewhere are none of its matches.
  const strict = new Set(parsed.tokens.filter((token) => typoTolerance(token) > 0 && isFound(token)));
  // The sort is stable, so items with equal scores keep the order they came in.
  return prepared
    .map(({ item, texts }) => ({ item, score: score(parsed, texts, strict) }))
    .filter((result) => result.score > 0)
    .sort((a, b) => b.score - a.score);
}

/** The letters of the text that answer the query, as [start, end) in their order. */
export function searchHighlightRanges(text: string, query: string | SearchQuery): [number, number][] {
  const { tokens } = typeof query === 'string' ? parseSearchQuery(query) : query;
  const ranges = tokens.flatMap((token) => {
    const found = [...text.matchAll(/[\p{L}\p{M}\p{N}]+/gu)]
      .map(({ 0: raw, index }) => {
        const word = normalizeSearchText(raw).replaceAll(' ', '');
        const value = word === '' ? 0 : wordScore(token, foldWordForm(word));
        // An offset in the normalized word fits the raw one only if both are equally long.
        // Otherwise, or when the token isn't literally in it, the whole word is marked: "color"
        // marks all six letters of "colour", "track" only the first five of "Tracks".
        const at = word.length === raw.length ? word.indexOf(token) : -1;
        const start = index + Math.max(at, 0);
        return { value, start, end: at < 0 ? index + raw.length : start + token.length };
      })
      .filter(({ value }) => value > 0);
    // Beside the word itself, near misses are none.
    const isStrict = found.some(({ value }) => value >= STRONG);
    return isStrict ? found.filter(({ value }) => value >= STRONG) : found;
  });
  const merged: [number, number][] = [];
  for (const { start, end } of ranges.sort((a, b) => a.start - b.start)) {
    const last = merged.at(-1);
    // Ranges are sorted by start, so comparing with the last one is enough. Touching ones join
    // too: [0, 3) and [3, 5) become [0, 5).
    if (last && start <= last[1]) last[1] = Math.max(last[1], end);
    else merged.push([start, end]);
  }
  return merged;
}

function score(
  { phrase, tokens }: SearchQuery,
  texts: readonly (WeightedText | null)[],
  strict: ReadonlySet<string>,
): number {
  // Without tokens the average below would be 0/0.
  if (tokens.length === 0) return 0;
  const values = tokens.map((token) =>
    Math.max(
      0,
      ...texts.map((text) => {
        const value = text ? textScore(token, text) : 0;
        // The bar is applied before the weight, so a strong match in a light text passes even if
        // its weighted value is below 50.
        return value < STRONG && strict.has(token) ? 0 : value * (text?.weight ?? 0);
      }),
    ),
  );
  // Every token must be found in some text; a single miss rules the item out.
  if (values.includes(0)) return 0;
  const average = values.reduce((sum, value) => sum + value, 0) / values.length;
  // The title's weight doesn't scale its bonus. For "track map" the title "Track map" gets 100 on
  // average, plus 6 for its shortness, 60 for the same phrase and 10 for both words: 176.
  const [title] = texts;
  return average + (title ? titleBonus(phrase, tokens, title) : 0);
}

function titleBonus(phrase: string, tokens: readonly string[], title: PreparedText): number {
  let bonus = Math.max(0, 8 - title.words.length);
  if (title.phrase === phrase) bonus += 60;
  else if (title.phrase.startsWith(phrase)) bonus += 35;
  else if (phrase.length >= 3 && title.phrase.includes(phrase)) bonus += 20;
  return tokens.every((token) => textScore(token, title) >= STRONG) ? bonus + 10 : bonus;
}

function textScore(token: string, { words, compact }: PreparedText): number {
  let best = 0;
  for (const word of words) {
    best = Math.max(best, wordScore(token, word));
    if (best === 100) return best;
  }
  // Reaching over word borders counts 55: more than any typing error and above STRONG, but less
  // than a match inside one word.
  const isAcrossWords = best < 55 && token.length >= 4 && words.length > 1 && compact.includes(token);
  return isAcrossWords ? 55 : best;
}

/**
 * The tests run from the best kind of match to the weakest and the first that fits decides, so
 * their order matters.
 */
function wordScore(token: string, word: string): number {
  if (word === token) return 100;
  if (isSamePlural(token, word)) return 95;
  if (word.startsWith(token)) return token.length === 1 ? 60 : 85;
  if (token.length >= 3 && word.includes(token)) return 60;
  const tolerance = typoTolerance(token);
  if (tolerance === 0) return 0;
  const whole = editDistance(token, word, tolerance);
  // A slip in the whole word beats one in its beginning: "trcak" gets 45 for "track".
  if (whole <= tolerance) return whole === 1 ? 45 : 35;
  if (word.length <= token.length) return 0;
  // The word may be half typed and wrong at once: "trakc" is one swap from the start of "trackmap"
  // and gets 40. A token here has at least four letters and the word is longer, so the list is
  // never empty.
  const beginnings = [token.length - 1, token.length, token.length + 1]
    .filter((length) => length >= 3 && length <= word.length)
    .map((length) => editDistance(token, word.slice(0, length), tolerance));
  const nearest = Math.min(...beginnings);
  if (nearest > tolerance) return 0;
  return nearest === 1 ? 40 : 30;
}

/**
 * Both sides are reduced, so it doesn't matter which one is the plural: "city" and "cities" meet
 * at "city".
 */
function isSamePlural(a: string, b: string): boolean {
  return (
    a[0] === b[0] &&
    Math.abs(a.length - b.length) <= 3 &&
    Math.max(a.length, b.length) >= 4 &&
    singularForm(a) === singularForm(b)
  );
}

function singularForm(word: string): string {
  if (word.length < 4) return word;
  if (word.length >= 5 && word.endsWith('ies')) return `${word.slice(0, -3)}y`;
  if (/(?:ss|sh|ch|x|z)es$/.test(word)) return word.slice(0, -2);
  // An s after s, u or i stays, which leaves "glass", "status" and "axis" whole.
  return /[^sui]s$/.test(word) ? word.slice(0, -1) : word;
}

/** How many typing errors the word may hold. */
function typoTolerance(token: string): number {
  // Words with a digit must fit exactly: "cam12" is no near miss of "cam13".
  if (token.length < 4 || /\p{N}/u.test(token)) return 0;
  return token.length >= 8 ? 2 : 1;
}

/** Letters changed, left out, added, or swapped with their neighbour. More than `limit` counts as one more. */
export function editDistance(a: string, b: string, limit = 2): number {
  if (a === b) return 0;
  // The distance is at least the difference in length, so the table can be skipped.
  if (Math.abs(a.length - b.length) > limit) return limit + 1;
  let beforeLast: number[] = [];
  // Row 0: making the first j letters of b out of nothing takes j additions.
  let last = Array.from({ length: b.length + 1 }, (_, index) => index);
  for (let i = 1; i <= a.length; i++) {
    const row = [i];
    for (let j = 1; j <= b.length; j++) {
      const change = a[i - 1] === b[j - 1] ? 0 : 1;
      let cost = Math.min((last[j] ?? 0) + 1, (row[j - 1] ?? 0) + 1, (last[j - 1] ?? 0) + change);
      // A swap reaches two rows back, which is why beforeLast is kept.
      const isSwap = i > 1 && j > 1 && a[i - 1] === b[j - 2] && a[i - 2] === b[j - 1];
      if (isSwap) cost = Math.min(cost, (beforeLast[j - 2] ?? 0) + 1);
      row.push(cost);
    }
    // Costs don't fall below the smallest of a finished row, not even by a swap, so the answer is
    // settled here.
    if (Math.min(...row) > limit) return limit + 1;
    beforeLast = last;
    last = row;
  }
  return last[b.length] ?? limit + 1;
}

const cache = new Map<string, PreparedText | null>();

/**
 * Empty texts stay as null in their place; dropping them would make the second text the title.
 */
function prepareAll(texts: readonly SearchText[]): (WeightedText | null)[] {
  return texts.map((entry) => {
    const { text, weight } = typeof entry === 'object' && entry ? entry : { text: entry, weight: 1 };
    const prepared = text ? prepare(text) : null;
    // The weight goes on a copy, because the cached entry is shared by all who use the same text
    // with other weights.
    return prepared && { ...prepared, weight };
  });
}

function prepare(text: string): PreparedText | null {
  const known = cache.get(text);
  // Null is a known answer too, for a text without anything to search; only undefined means not
  // seen yet.
  if (known !== undefined) return known;
  const phrase = normalizeSearchText(text);
  const words = wordsOf(phrase);
  // The compact form is joined from all words, repeated ones included, so that neighbours stay
  // neighbours.
  const prepared = phrase === '' ? null : { words: [...new Set(words)], compact: words.join(''), phrase };
  if (cache.size >= CACHE_SIZE) cache.clear();
  cache.set(text, prepared);
  return prepared;
}

function wordsOf(phrase: string): string[] {
  // Splitting an empty phrase would give one empty word, and as a token that is the beginning of
  // every word.
  return phrase === '' ? [] : phrase.split(' ').map(foldWordForm);
}

/** British and American forms of one word become the same. */
const folds: readonly (readonly [RegExp, string])[] = [
  [/^(col|behavi|fav|hon|neighb|arm|flav|lab|rum|harb|hum|vap|vig|sav)our/, '$1or'],
  [/^(cent|met|lit|theat|fib|calib|spect)re([sd]?)$/, '$1er$2'],
  [/^licen[cs]e/, 'license'],
  [/^defen[cs]e/, 'defense'],
  [/^offen[cs]e/, 'offense'],
  [/^catalogue/, 'catalog'],
  [/^dialogue/, 'dialog'],
  [/^programme/, 'program'],
  [/^grey/, 'gray'],
  [/^tyre/, 'tire'],
  [/^kerb/, 'curb'],
  [/^analys(e|ed|es|ing)$/, 'analyz$1'],
];

/**
 * Query and texts both pass through here, so the result only has to agree, not to be good
 * spelling: "promise" becomes "promize" on both sides. Under six letters the ending stays, as in
 * "rise".
 */
function foldWordForm(word: string): string {
  const folded = folds.reduce((text, [form, other]) => text.replace(form, other), word);
  return folded.length >= 6 ? folded.replace(/is(e|ed|es|er|ers|ing|ation|ations)$/, 'iz$1') : folded;
}
