/*
 * Tests how a text is found, how catalogues are fetched in parts and retried, and how numbers and
 * times are written. The maps in translate.ts keep their content from test to test, so the loading
 * tests mostly take a language code of their own, cast to `Language`, and hand in their own
 * loaders. Texts must be added in English first: a file is fetched only when its key is among the
 * English ones.
 */
import { expect, test, vi } from 'vitest';
import { formatClock, formatFixed, formatLicence, formatLocale, formatWhen } from './locale.ts';
import sharedTexts from './texts.en.json' with { type: 'json' };
import {
  addTexts,
  catalogueOf,
  type Language,
  loadLocaleCatalogue,
  pluralText,
  type Texts,
  translateIn,
} from './translate.ts';

// Other tests read the real languages.
const dutch = 'nl' as Language;
const danish = 'da' as Language;

const car = { one: 'test.car', other: 'test.cars' };
// One text has {n}, the other {count}: `pluralText` has to fill both.
addTexts({ 'test.car': '{n} car', 'test.cars': '{count} cars in {place}', 'test.new': 'New {what}' });

/** A language with one file for each record. */
const filesOf =
  (...files: Readonly<Record<string, string>>[]) =>
  async () => ({
    default: files.map((texts) => [Object.keys(texts)[0] ?? '', async () => ({ default: texts })] as const),
  });

test('shows the language, else English, else the key', async () => {
  expect(translateIn(dutch, 'overlay.leader')).toBe('LEADER');
  const load = { nl: filesOf({ 'test.cars': '{count} auto’s in {place}' }) };
  // The second call comes while the first is still fetching, so it gets the same promise from
  // `running` and nothing is fetched twice.
  const both = [loadLocaleCatalogue(dutch, load), loadLocaleCatalogue(dutch, load)];
  expect(both[0]).toBe(both[1]);
  await Promise.all(both);
  expect(translateIn(dutch, 'test.new', { what: 1 })).toBe('New 1');
  // A variable that isn't given leaves its placeholder in the text.
  expect(translateIn(dutch, 'test.new', {})).toBe('New {what}');
  expect(translateIn(dutch, 'test.none')).toBe('test.none');
  // Dutch has only "test.cars" here. 0 and 2 use it, while 1 asks for "test.car" and falls back to
  // English.
  expect([0, 1, 2].map((n) => pluralText(dutch, n, car, { place: 'Q2' }))).toEqual([
    '0 auto’s in Q2',
    '1 car',
    '2 auto’s in Q2',
  ]);
});

// The plural follows the language, not the number 1 alone: in Brazilian Portuguese 0 and 1.5 count
// as one. Counts given as strings are parsed for the choice but shown as they came: "1.340" is
// read as 1340 and takes "starts".
test.each([
  ['en', 1, 2, '1 start, 2 wins'],
  ['pt-BR', 2, 0, '2 starts, 0 win'],
  ['de', '1.000', '1', '1.000 starts, 1 win'],
  ['pt-BR', '1.340', 1.5, '1.340 starts, 1,5 win'],
] as const)('in %s %s and %s have words of their own', (language, starts, wins, text) => {
  addTexts({ 'test.career': '{starts} {starts|start|starts}, {wins} {wins|win|wins}' });
  expect(translateIn(language, 'test.career', { starts, wins })).toBe(text);
});

test('a catalogue that fails to load is tried once more; then English stays, until it is asked for again', async () => {
  vi.useFakeTimers();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const load = vi.fn(() => Promise.reject(new Error('no network')));
  // The calls add up over both rounds: each round tries twice, and a failed one leaves `running`,
  // so the next request starts afresh. The 5000 ms cover the wait of 3000 ms between two tries.
  for (const attempts of [2, 4]) {
    const loading = loadLocaleCatalogue(danish, { da: load });
    // Connections that other tests left open would go on trying for ever.
    await vi.advanceTimersByTimeAsync(5000);
    await loading;
    expect(load).toHaveBeenCalledTimes(attempts);
  }
  // The warning is given once for a language, although two rounds failed.
  expect(warn).toHaveBeenCalledOnce();
  await loadLocaleCatalogue(danish, { da: filesOf({ 'test.new': 'Ny' }) });
  expect(catalogueOf(danish)).toEqual({ 'test.new': 'Ny' });
});

test('without one of its files a language has the words of all others, and asks for that one again', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  addTexts({ 'test.tower': 'Tower', 'test.grid': 'Grid' });
  const swedish = 'sv' as Language;
  const grid = vi.fn(async () => ({ default: { 'test.grid': 'Startfält' } as Texts }));
  // Two failures use up both tries of the first request; from the third call on the file loads.
  grid.mockRejectedValueOnce(new Error('gone')).mockRejectedValueOnce(new Error('gone'));
  const tower = async () => ({ default: { 'test.tower': 'Torn' } });
  const files = [['test.tower', tower] as const, ['test.grid', grid] as const];
  const load = { sv: async () => ({ default: files }) };
  const words = () => ['test.tower', 'test.grid'].map((key) => translateIn(swedish, key));
  const loading = loadLocaleCatalogue(swedish, load);
  await vi.runAllTimersAsync();
  await loading;
  expect(words()).toEqual(['Torn', 'Grid']);
  // The language wasn't marked complete, so this call fetches again. "test.tower" is already
  // known, so only the file of "test.grid" is loaded.
  await loadLocaleCatalogue(swedish, load);
  expect(words()).toEqual(['Torn', 'Startfält']);
});

test('code can bring other languages too, before and after their files arrive', async () => {
  const finnish = 'fi' as Language;
  addTexts({ 'test.new': 'Uusi' }, finnish);
  expect(translateIn(finnish, 'test.new')).toBe('Uusi');
  // The catalogue that arrives lacks "test.new"; the word brought by code is kept in a map of its
  // own and still found.
  await loadLocaleCatalogue(finnish, { fi: filesOf({ 'overlay.leader': 'Kärki' }) });
  expect(translateIn(finnish, 'test.new')).toBe('Uusi');
  expect(translateIn(finnish, 'overlay.leader')).toBe('Kärki');
  expect(translateIn(dutch, 'test.new', { what: 1 })).toBe('New 1');
});

test('a language has the texts of the code that the page has, and follows when more code comes', async () => {
  const load = { pl: filesOf({ 'test.new': 'Nowy' }, { 'test.late': 'Późno' }) };
  const polish = 'pl' as Language;
  await loadLocaleCatalogue(polish, load);
  // The file of "test.late" is left out, as English has no such key yet.
  expect(catalogueOf(polish)).toEqual({ 'test.new': 'Nowy' });
  addTexts({ 'test.late': 'Late' });
  // One more English text makes the stored count differ from `english.size`, so the language is no
  // longer complete. `addTexts` itself reloads with the default loaders, which have no Polish,
  // hence this call.
  await loadLocaleCatalogue(polish, load);
  expect(translateIn(polish, 'test.late')).toBe('Późno');
  // Without a second argument the real files of the language are loaded.
  await loadLocaleCatalogue('pt-BR');
  expect(translateIn('pt-BR', 'overlay.leader')).toBe('LÍDER');
});

test("the files of windows are asked for once a page has words that those of graphics don't have", async () => {
  // A page of its own: other tests have loaded texts, too.
  vi.resetModules();
  const page = await import('./translate.ts');
  // One file with every shared text: all English keys of the fresh module are then known, and
  // `more` has no reason to be called.
  const ofGraphics = filesOf({ ...sharedTexts });
  const more = vi.fn(filesOf({ 'test.window': 'Okno' }));
  const load = async () => ({ ...(await ofGraphics()), more });
  const [czech, slovak] = ['cs' as Language, 'sk' as Language];
  await page.loadLocaleCatalogue(czech, { cs: load });
  expect(more).not.toHaveBeenCalled();
  page.addTexts({ 'test.window': 'Window' });
  await page.loadLocaleCatalogue(czech, { cs: load });
  // Czech comes back for `more` in a second request; Slovak gets both lists in a single one.
  await page.loadLocaleCatalogue(slovak, { sk: load });
  expect([czech, slovak].map((language) => page.translateIn(language, 'test.window'))).toEqual([
    'Okno',
    'Okno',
  ]);
});

test('writes numbers and times as the language does', () => {
  expect(formatFixed(formatLocale('de'), 1234.5, 2)).toBe('1.234,50');
  expect(formatFixed(formatLocale('en'), 0.5)).toBe('1');
  // Spanish by default in `Intl` leaves four digits ungrouped; here the point is expected.
  expect(formatFixed(formatLocale('es'), 9000)).toBe('9.000');
  expect(formatLicence(formatLocale('de'), 'C 3.66 ')).toBe('C 3,66');
  const size = { bytes: 1.5 * 1024 ** 2 };
  expect([translateIn('de', '{size}', { size }), translateIn('en', '{size}', { size })]).toEqual([
    '1,5 MB',
    '1.5 MB',
  ]);
  // Months count from 0, so 2 is March. On the same day `formatWhen` gives the time alone, for the
  // day before also the date.
  const now = new Date(2026, 2, 5, 14, 5);
  const british = formatLocale('en');
  expect(formatClock(british, now)).toBe('14:05');
  expect(formatWhen(british, new Date(2026, 2, 5, 9, 1), now)).toBe('09:01');
  expect(formatWhen(british, new Date(2026, 2, 4, 9, 1), now)).toBe('4 Mar, 09:01');
  expect(formatWhen(british, Number.NaN, now)).toBe('');
});
