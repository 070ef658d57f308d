/*
 * Pins which titles a query finds, in which order, and which letters are marked. The table of
 * titles goes through `find`, which keeps just the ranked items; the other tests call the parser,
 * the ranking, the distance and the highlighter directly.
 */
import { expect, test } from 'vitest';
import { editDistance, parseSearchQuery, rankSearchResults, searchHighlightRanges } from './fuzzySearch.ts';

const find = (query: string, ...titles: string[]) =>
  rankSearchResults(titles, query, (title) => [title]).map(({ item }) => item);

// biome-ignore format: one case a line
test.each<[string, string, string[], string[]]>([
  ['American spelling', 'colour tyres', ['Tire colors', 'Colour'], ['Tire colors']],
  ['accents and double s', 'strasse café', ['Straße am Cafe'], ['Straße am Cafe']],
  ['words run together', 'trackmap', ['Track map', 'Map'], ['Track map']],
  ['the beginning of a word, mistyped', 'qualy', ['Qualifying', 'Race'], ['Qualifying']],
  ['swapped letters', 'podimu', ['Podium', 'Grid'], ['Podium']],
  ['no near misses beside the word itself', 'fuel', ['Full', 'Fuel'], ['Fuel']],
  ['no typing errors in short words', 'rad', ['Red'], []],
  ['each word must be somewhere', 'driver podium', ['Driver card', 'Podium'], []],
  ['plurals', 'entries', ['Entry list'], ['Entry list']],
  ['the title that begins with it first, then the order given', 'card', ['Battle card', 'Driver card', 'Card'], ['Card', 'Battle card', 'Driver card']],
  ['nothing typed', ' – ', ['Podium'], []],
])('%s', (_, query, titles, found) => {
  // The order counts, too: for "card" the bare "Card" moves ahead of two titles given before it,
  // and those keep their order.
  expect(find(query, ...titles)).toEqual(found);
});

test('words that say nothing count when there are no others', () => {
  expect(parseSearchQuery('How to').tokens).toEqual(['how', 'to']);
  expect(parseSearchQuery('how to pit').tokens).toEqual(['pit']);
});

test('a text of less weight stands behind', () => {
  const items = [{ title: 'Bug', key: 'ticker' }, { title: 'Ticker' }];
  // "Bug" is given first and holds the word only in its key, so weight alone puts it second.
  // "Ticker" has no key: its second text is undefined and must do no harm.
  const ranked = rankSearchResults(items, 'ticker', ({ title, key }) => [title, { text: key, weight: 0.6 }]);
  expect(ranked.map(({ item }) => item.title)).toEqual(['Ticker', 'Bug']);
});

test('the distance stops counting beyond its limit', () => {
  // Two swapped neighbours count as one error. "abcdef" is four letters away from "ab", yet 3
  // comes back; with a limit of 1, four wrong letters give 2, one more than the limit.
  expect([
    editDistance('abcd', 'abdc'),
    editDistance('abcdef', 'ab'),
    editDistance('aaaa', 'bbbb', 1),
  ]).toEqual([1, 3, 2]);
});

test.each([
  ['Laps led', 'lap', '[Lap]s led'],
  ['Die Straße', 'strasse', 'Die [Straße]'],
  ['Tyre colours', 'color tire', '[Tyre] [colours]'],
  ['Fuel and full', 'fuel', '[Fuel] and full'],
  ['Full', 'fuel', '[Full]'],
  ['Leaderboard', 'leader board', '[Leaderboard]'],
  ['Grid', '–', 'Grid'],
])('in "%s" the search for "%s" marks %s', (text, query, marked) => {
  const ranges = searchHighlightRanges(text, query);
  // Brackets go in from the last range to the first, so that the places of earlier ones still
  // hold. This needs ranges in ascending order without overlap: in "Tyre colours" 5 to 12 is
  // marked before 0 to 4.
  const shown = ranges.reduceRight(
    (rest, [start, end]) => `${rest.slice(0, start)}[${rest.slice(start, end)}]${rest.slice(end)}`,
    text,
  );
  expect(shown).toBe(marked);
});
