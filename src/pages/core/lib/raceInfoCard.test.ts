/*
 * Checks what the race information card and its neighbours show: rows of facts, the season strip,
 * the place, the partners' marks and the sectors in view. The functions are pure, so each test
 * builds small lists and compares the chosen entries and their order. A shared `t` and `values`
 * stand for translation and measured facts in the tests of the rows.
 */
import { expect, test } from 'vitest';
import { defaultSceneConfig } from '../../../common/domain/scene/sceneConfig.ts';
import { billboardMark, partnerMarks } from './partnerMarks.ts';
import {
  featuredRaceInfoRows,
  raceInfoSectionRows,
  seasonStripItems,
  venueLocation,
} from './raceInfoCard.ts';
import { sectorWindowStart } from './sectorWindow.ts';

/**
 * Cuts the common prefix off, so that a row's label is its bare key.
 */
const t = (key: string) => key.replace('overlay.raceInfo.row.', '');
const values = { airTemp: '21°C', skies: 'CLEAR', length: '5.89 km', format: 'LAPS' };

test("facts stand in the operator's order, with his texts in place of measured ones", () => {
  const rows = ['skies', 'length', 'wind', 'airTemp'] as const;
  const overrides = { airTemp: ' ', wind: 'CALM' };
  const written = (list: { label: string; value: string }[]) =>
    list.map((row) => `${row.label} ${row.value}`);
  // A blank override counts as none, so the measured temperature stays, while the wind, never
  // measured, gets its text. The length is missing because it isn't a weather fact.
  expect(written(raceInfoSectionRows(rows, overrides, 'weather', values, t))).toEqual([
    'skies CLEAR',
    'wind CALM',
    'airTemp 21°C',
  ]);
  // Here the second list sets the order, and the first only says what is allowed: "format" isn't
  // in it and is passed over. The limit of 2 then cuts off the skies.
  const featured = featuredRaceInfoRows(rows, ['format', 'airTemp', 'length', 'skies'], {}, values, t, 2);
  expect(written(featured)).toEqual(['airTemp 21°C', 'length 5.89 km']);
});

test('the season strip knows where the season stands', () => {
  const round = (n: number, trackId: number | undefined, completed: boolean) => ({
    round: n,
    date: '',
    completed,
    ...(trackId && { trackId }),
  });
  const rounds = [round(1, 47, true), round(2, undefined, true), round(3, 12, true), round(4, 47, false)];
  const states = (trackId: number) => seasonStripItems(rounds, trackId).map((item) => item.state);
  // Track 47 is visited twice; the round still to be driven is the current one, not the completed
  // first.
  expect(states(47)).toEqual(['done', 'done', 'current']);
  // Round 3 is completed, yet it is current, since the session stands at its track.
  expect(states(12)).toEqual(['done', 'current', 'next']);
  expect(states(99)).toEqual(['done', 'done', 'next']);
});

test('the place of the race is written by hand or taken from the track', () => {
  const session = { trackCity: 'Marle', trackCountry: 'Italy' };
  expect(venueLocation(session, { locationText: '' })).toBe('Marle, Italy');
  // A missing city leaves no stray comma.
  expect(venueLocation({ ...session, trackCity: '' }, { locationText: '' })).toBe('Italy');
  expect(venueLocation(session, { locationText: ' At the lake ' })).toBe('At the lake');
});

test('partners show their marks in the order asked for; a billboard needs a logo', () => {
  const partner = (id: string, logo: string) => ({ id, name: id, logo, knockout: true });
  const partners = [partner('a', '/a.png'), partner('b', '')];
  // The unknown x is skipped, but b keeps its mark without a logo; only a billboard insists on
  // one.
  expect(partnerMarks(['b', 'x', 'a'], partners).map((mark) => mark.partnerId)).toEqual(['b', 'a']);
  const card = (partnerId: string | null, enabled = true) => {
    // The defaults are copied level by level, so the shared object isn't changed for other tests.
    const { venue } = defaultSceneConfig.raceInfo;
    return { venue: { ...venue, billboard: { ...venue.billboard, enabled, partnerId } } };
  };
  expect(billboardMark(card('a'), partners)).toMatchObject({ logo: '/a.png', scale: 1, caption: '' });
  expect([card('b'), card(null), card('a', false)].map((one) => billboardMark(one, partners))).toEqual([
    null,
    null,
    null,
  ]);
});

// Sectors count from 0, and six fit in view with the driven one last once it passes the sixth: 6 −
// 5 = 1, 8 − 5 = 3. Before that, the view starts at 0.
test.each([
  [3, 2, 0],
  [6, 5, 0],
  [9, 0, 0],
  [9, 6, 1],
  [9, 8, 3],
])('of %s sectors with %s being driven, the first in view is %s', (count, sector, start) => {
  expect(sectorWindowStart(count, sector)).toBe(start);
});
