/*
 * Checks when live payloads give way to the invented race, and that this race holds together. The
 * first two tests send too little data through liveOrDemo and previewFallback and compare by
 * identity where readers rely on getting the same object again. The other two look at the numbers
 * of the field and at a league's roster laid over it.
 */
import { expect, test } from 'vitest';
import type { ChampionshipPayload, SessionPayload } from '#common/domain/live/payloads.ts';
import { championshipHasConfirmedPoints, liveOrDemo, previewFallback } from './demoData.ts';
import { demoCars, isDemoStandings } from './demoField.ts';
import { demoShowcaller, demoTopicPayload } from './demoPayloads.ts';
import { applyPreviewRoster } from './previewRoster.ts';

const { standings, session, director, championship } = demoTopicPayload;

test('the invented race fills in only what is missing', () => {
  const none = { cars: [] };
  expect(liveOrDemo('standings', none)).toBe(standings);
  expect(liveOrDemo('standings', null)).toBe(standings);
  // The demo has no payload for this topic, so the null that was passed in comes back.
  expect(liveOrDemo('history', null)).toBeNull();
  // A spread copy of a demo car counts as live, because isDemoStandings compares objects and not
  // their contents.
  const live = { cars: [{ ...demoCars[3] }] } as typeof standings;
  expect(liveOrDemo('standings', live)).toBe(live);
  expect([standings, live, none].map(({ cars }) => isDemoStandings(cars))).toEqual([true, false, false]);

  const theme = { ...session.theme, themeId: 'kelp' };
  // An empty track name marks a session that still waits. Its own theme must survive while the
  // rest comes from the demo.
  const waiting = { ...session, trackName: '', theme } as SessionPayload;
  const shown = liveOrDemo('session', waiting);
  expect(shown).toEqual({ ...session, theme });
  expect(liveOrDemo('session', waiting)).toBe(shown);
});

test('previews have a championship with points and a qualifying session in any case', () => {
  expect(championshipHasConfirmedPoints(championship)).toBe(true);
  // Standings exist here but nobody has points, which liveOrDemo would accept as live; only
  // previewFallback replaces them.
  const unscored: ChampionshipPayload = {
    championshipId: 'c1',
    standings: { ...championship.standings, drivers: [] } as unknown as ChampionshipPayload['standings'],
  };
  expect(previewFallback('championship', unscored)).toEqual(championship);
  expect(previewFallback('championship', unscored)).toBe(previewFallback('championship', unscored));
  expect(previewFallback('showcaller', { v: 1, sessionKey: '1:0', qualifying: null })).toBe(demoShowcaller);
  expect(previewFallback('director', { ...director, focusedCarIdx: null })).toBe(director);
});

test('the invented field is one that could race', () => {
  const [first, ...rest] = demoCars;
  expect(first).toMatchObject({
    bestLapTimeSec: 92.46,
    lastLapTimeSec: 92.61,
    gapToLeaderSec: null,
    classPosition: 1,
    startPosition: 2,
    bestQualLapTimeSec: 92.218,
    licString: 'A 4.00',
  });
  // This is demoCars[6], the first car of the second class: seventh overall, with a start offset
  // of 3, hence tenth on the grid.
  expect(rest[5]).toMatchObject({ classIntervalSec: null, classPosition: 1, startPosition: 10 });
  const gaps = rest.map(({ gapToLeaderSec }) => gapToLeaderSec ?? 0);
  expect(gaps).toEqual(gaps.toSorted((a, b) => a - b));
  expect(new Set(demoCars.map(({ team }) => team)).size).toBe(12);
});

test('a league sees its own drivers, teams and classes on the invented field', () => {
  const roster = {
    drivers: [
      { custId: 1, name: 'Ada' },
      { custId: 2, name: 'Ben' },
    ],
    teams: ['red kite racing'],
    classes: [9],
    focused: 2,
  };
  // Index 2 is the car in the picture, so the focused driver, Ben, is expected there and Ada on
  // the first car.
  const field = applyPreviewRoster(standings, session, 2, roster);
  const cars = field?.standings.cars ?? [];
  expect(field?.drivers).toBe(2);
  expect(cars.slice(0, 4).map(({ driverName }) => driverName)).toEqual([
    'Ada',
    demoCars[1]?.driverName,
    'Ben',
    demoCars[3]?.driverName,
  ]);
  // Cars 0 and 3 share an invented team, so one league team has to replace it on both.
  expect(cars.map(({ team }) => team === 'Red Kite Racing').flatMap((is, i) => (is ? [i] : []))).toEqual([
    0, 3,
  ]);
  expect(new Set(cars.map(({ classId }) => classId))).toEqual(new Set([9, 200]));
  expect(field?.session?.raceStats?.leaders.map(({ custId, name }) => [custId, name])).toEqual([
    [1, 'Ada'],
    [100_001, demoCars[1]?.driverName],
    [2, 'Ben'],
  ]);
  // Context is filed by customer id and has to move along when car 2 changes from 100_002 to 2.
  expect(field?.session?.driverContext?.[2]).toBe(session.driverContext?.[100_002]);
  expect(
    applyPreviewRoster(standings, session, 2, { ...roster, drivers: [], teams: [], classes: [] }),
  ).toBeNull();
});
