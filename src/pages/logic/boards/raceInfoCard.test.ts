/*
 * Checks how settings and facts become the rows, partner mark, season strip and location line of
 * the race information card. The row tests share a translator that returns bare fact keys and one
 * table of measured values, so order and replacement show directly in the expected strings. The
 * last test follows typed texts: each change is laid over the settings, and the result is then
 * read back for a given track. The tests pass nothing on to one another.
 */
import { expect, test } from 'vitest';
import {
  type RaceInfo,
  type RaceInfoFact,
  raceInfoTextChange,
  raceInfoTextsFor,
  trackOfTexts,
} from '#common/domain/scene/raceInfo.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import {
  billboardMark,
  featuredRaceInfoRows,
  raceInfoSectionRows,
  seasonStripItems,
  venueLocation,
} from './raceInfoCard.ts';

/**
 * Strips the prefix, so a label reads as its fact: 'overlay.raceInfo.row.skies' becomes 'skies'.
 */
const t = (key: string) => key.replace('overlay.raceInfo.row.', '');
const values = { airTemp: '21°C', skies: 'CLEAR', length: '5.89 km', format: 'LAPS' };

test("facts stand in the operator's order, with his texts in place of measured ones", () => {
  const rows = ['skies', 'length', 'wind', 'airTemp'] as const;
  // A text of blanks counts as none, so airTemp keeps its measured 21°C. Wind has no measured
  // value and gets its row from the text alone.
  const overrides = { airTemp: ' ', wind: 'CALM' };
  const written = (list: { label: string; value: string }[]) =>
    list.map((row) => `${row.label} ${row.value}`);
  // Length has a value too, but belongs to another section than the weather.
  expect(written(raceInfoSectionRows(rows, overrides, 'weather', values, t))).toEqual([
    'skies CLEAR',
    'wind CALM',
    'airTemp 21°C',
  ]);
  // Format has a value but is not among the rows, so it goes before the cap of 2 counts. Skies
  // would be third and is cut.
  const featured = featuredRaceInfoRows(rows, ['format', 'airTemp', 'length', 'skies'], {}, values, t, 2);
  expect(written(featured)).toEqual(['airTemp 21°C', 'length 5.89 km']);
});

test.each([
  ['venue', 'a', true, '/a.png'],
  ['venue', 'b', true, undefined],
  ['venue', null, true, undefined],
  ['venue', 'a', false, undefined],
  // Its settings don't show there: nobody could take it off.
  ['classic', 'a', true, undefined],
] as const)(
  'in the layout %s partner %s (%s) ends the card with %s',
  (presetId, partnerId, enabled, logo) => {
    // Partner a has a logo and b an empty one, which must give no mark at all.
    const partners = ['/a.png', ''].map((url, at) => ({
      id: 'ab'.charAt(at),
      name: '',
      logo: url,
      knockout: true,
    }));
    const { venue } = defaultSceneConfig.raceInfo;
    const billboard = { ...venue.billboard, enabled, partnerId };
    expect(billboardMark({ presetId, venue: { ...venue, billboard } }, partners)?.logo).toBe(logo);
  },
);

test('the season strip knows where the season stands', () => {
  // Without a track the spread adds nothing, so the round has no trackId key, as seasonStripItems
  // expects.
  const round = (n: number, trackId: number | undefined, completed: boolean) => ({
    round: n,
    date: '',
    completed,
    ...(trackId && { trackId }),
  });
  // Round 2 has no track and gets no item: four rounds, three states.
  const rounds = [round(1, 47, true), round(2, undefined, true), round(3, 12, true), round(4, 47, false)];
  const states = (trackId: number) => seasonStripItems(rounds, trackId).map((item) => item.state);
  // Track 47 comes twice; the open round 4 is the current one, not the completed round 1.
  expect(states(47)).toEqual(['done', 'done', 'current']);
  // Being current outweighs being completed, as round 3 shows.
  expect(states(12)).toEqual(['done', 'current', 'next']);
  expect(states(99)).toEqual(['done', 'done', 'next']);
});

test('the place of the race is written by hand or taken from the track', () => {
  const session = { trackCity: 'Marle', trackCountry: 'Italy' };
  expect(venueLocation(session, { locationText: '' }, 'de')).toBe('Marle, Italien');
  // An empty city must leave no comma before the country.
  expect(venueLocation({ ...session, trackCity: '' }, { locationText: '' }, 'en-GB')).toBe('Italy');
  expect(venueLocation(session, { locationText: ' At the lake ' }, 'de')).toBe('At the lake');
});

test('what was typed of a track and its weather is not told of the next one', () => {
  const { raceInfo } = defaultSceneConfig;
  // The change holds just the fields to replace, so it is spread over the earlier texts and gives
  // new settings.
  const type = (
    texts: RaceInfo,
    trackId: number,
    ...typed: [RaceInfoFact | 'location', string]
  ): RaceInfo => ({
    ...texts,
    ...raceInfoTextChange(texts, trackId, ...typed),
  });
  const told = (texts: RaceInfo, trackId: number) => {
    const { overrides, venue } = raceInfoTextsFor(texts, trackId);
    return { ...overrides, ...(venue.locationText && { location: venue.locationText }) };
  };
  // Overrides that did not come through raceInfoTextChange are told for track 8 as well.
  const older = { ...raceInfo, overrides: { altitude: '90 m' } };
  expect(told(older, 8)).toEqual({ altitude: '90 m' });
  let texts = type(type(raceInfo, 7, 'altitude', '1,200 m'), 7, 'location', 'In the hills');
  // The distance typed at track 8 is told at both tracks, while altitude and location stay with
  // track 7 and are still there when it is asked for again.
  texts = type(texts, 8, 'distance', '45 min + 1 lap');
  expect(told(texts, 7)).toEqual({
    altitude: '1,200 m',
    distance: '45 min + 1 lap',
    location: 'In the hills',
  });
  expect(told(texts, 8)).toEqual({ distance: '45 min + 1 lap' });
  expect(told(type(texts, 8, 'skies', 'RAIN'), 8)).toEqual({ distance: '45 min + 1 lap', skies: 'RAIN' });
  // A location typed while a mock source ran is still told on track 8.
  const madeUp = trackOfTexts({ trackId: 990001, source: 'mock' });
  expect(told(type(raceInfo, madeUp, 'location', 'At the lake'), 8)).toEqual({ location: 'At the lake' });
});
