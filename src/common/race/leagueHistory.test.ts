/*
 * Runs the league history helpers on small made-up seasons. historyOf turns short rows into a full
 * history, and most tests share one of four races and two drivers, so a changed row there shifts
 * the expected numbers of several tests. The championship test builds its own standings instead.
 */
import { expect, test } from 'vitest';
import type { LeagueHistory, LeagueHistoryResult } from '../domain/live/payloads.ts';
import { normalizeStatCardData } from '../domain/scene/norvane/history.ts';
import {
  championshipModel,
  historyLapText,
  historyStatusText,
  historyUsable,
  lastEntryOf,
  mostFrequentDrivers,
} from './leagueHistoryCards.ts';
import { careerStats, headToHeadStats, lastHereStats } from './leagueHistoryStats.ts';

type Row = [race: number, custId: number, finish: number, more?: Partial<LeagueHistoryResult>];

/** Four races: at Ring, Hill, Ring and Ring, the last one in a season of its own. */
function historyOf(rows: readonly Row[]): LeagueHistory {
  const races = ['Ring', 'Hill', 'Ring', 'ring '].map((trackName, i) => ({
    ...{ id: `r${i}`, seasonId: i < 3 ? 'old' : 'new', trackName },
    ...{ trackId: trackName === 'Hill' ? 8 : 0, round: i, startsAt: null, name: `Race ${i}` },
  }));
  // Each row can override the defaults: class place and start equal the finish, so a winner also
  // has the pole unless told otherwise. The car number is race index, then driver: '22' is Bo in
  // race 2.
  return {
    status: 'ready',
    leagueId: 'l',
    leagueName: 'L',
    fetchedAt: null,
    checkedAt: null,
    seasons: [{ id: 'old', name: 'Season 1' }],
    races,
    drivers: [
      { custId: 1, name: 'Ana' },
      { custId: 2, name: 'Bo' },
    ],
    results: rows.map(([race, custId, finish, more]) => ({
      ...{
        race,
        custId,
        finish,
        classPos: finish,
        start: finish,
        lapsLed: 0,
        bestLapMs: null,
        fastestLap: false,
      },
      status: 'running',
      carClass: '',
      carNumber: `${race}${custId}`,
      team: '',
      ...more,
    })),
  };
}

/**
 * Races 1 and 2 hold rows with finish 1 but status dsq or dns, so going by the finish alone would
 * count wins that the tests below rule out.
 */
const history = historyOf([
  [0, 1, 1, { bestLapMs: 90_000, lapsLed: 5 }],
  [0, 2, 2, { bestLapMs: 89_000 }],
  [1, 1, 9, { status: 'dnf' }],
  [1, 2, 1, { status: 'dsq' }],
  [2, 2, 1, { bestLapMs: 91_000 }],
  [2, 1, 1, { status: 'dns' }],
  [3, 1, 4, { start: 1 }],
]);

test('a track remembers its latest races, its most frequent winner and its record', () => {
  const record = lastHereStats(history, { trackName: 'RING', trackId: 77 }, 1, 'all');
  // RING finds races 0, 2 and 3 by name, despite case, a trailing space and another id. The podium
  // is empty because race 3 holds only Ana's fourth place.
  expect(record).toMatchObject({
    totalVisits: 3,
    visits: [{ raceIdx: 3, podium: [], pole: [{ name: 'Ana' }] }],
    // One win each: the later one counts.
    mostWins: { name: 'Bo', wins: 1, carNumber: '22' },
    lapRecord: { name: 'Bo', bestLapMs: 89_000, raceIdx: 0 },
  });
  expect(lastHereStats(history, { trackName: '', trackId: 8 }, 3, 'latest')).toBeNull();
  expect(
    lastHereStats(history, { trackName: 'Ring', trackId: 0 }, 3, { seasonId: 'old' })?.visits,
  ).toMatchObject([
    { raceIdx: 2, seasonName: 'Season 1', fastest: { name: 'Bo' } },
    { raceIdx: 0, podium: [{ finish: 1, drivers: [{ name: 'Ana' }] }, { finish: 2 }] },
  ]);
});

test('a career counts what the driver started, and averages what he finished', () => {
  // Race 2 was not started, which leaves three starts, yet its grid place is among the three
  // poles. The dnf is a start but stays out of the average: (1 + 4) / 2 is 2.5, and 2 of 3
  // finished gives 0.67.
  expect(careerStats(history, 1, 'all')).toEqual({
    ...{
      custId: 1,
      name: 'Ana',
      starts: 3,
      wins: 1,
      podiums: 1,
      top5: 2,
      poles: 3,
      fastestLaps: 0,
      lapsLed: 5,
    },
    bestFinish: 1,
    avgFinish: 2.5,
    finishRate: 0.67,
    seasons: 2,
    form: [
      { finish: 1, status: 'running' },
      { finish: 9, status: 'dnf' },
      { finish: 4, status: 'running' },
    ],
  });
  expect(careerStats(historyOf([[0, 1, 3, { status: 'dns' }]]), 1, 'all')).toBeNull();
  expect(careerStats(history, 2, 'latest')).toBeNull();
});

test('where classes race together, a driver has the places of his class', () => {
  const gt3 = { carClass: 'GT3' };
  const mixed = historyOf([
    [0, 3, 1, { carClass: 'LMP2' }],
    [0, 1, 2, { ...gt3, classPos: 1, start: 5 }],
    [0, 2, 3, { ...gt3, classPos: 2, start: 4 }],
  ]);
  expect(careerStats(mixed, 1, 'all')).toMatchObject({ wins: 1, poles: 0, bestFinish: 1 });
  // Bo started fourth overall but ahead of Ana's fifth, which makes it the class pole.
  expect(careerStats(mixed, 2, 'all')).toMatchObject({ wins: 0, poles: 1, bestFinish: 2 });
  expect(headToHeadStats(mixed, 1, 2, 'all')?.lastMeeting.a.finish).toBe(1);
  // Across classes the overall place 2 is told, not the class place 1.
  expect(headToHeadStats(mixed, 1, 3, 'all')?.lastMeeting.a.finish).toBe(2);
});

test('who was disqualified was behind the other', () => {
  // Only races 0 and 1 count: Ana did not start race 2, and Bo has no row in race 3. In race 1 a
  // ninth place with a dnf still beats a first with a dsq.
  expect(headToHeadStats(history, 1, 2, 'all')).toMatchObject({
    meetings: 2,
    aAhead: 2,
    bAhead: 0,
    lastMeeting: { raceIdx: 1, a: { finish: 9 }, b: { status: 'dsq' } },
  });
  expect(headToHeadStats(history, 1, 1, 'all')).toBeNull();
  expect(
    headToHeadStats(
      historyOf([
        [0, 1, 1],
        [1, 2, 1],
      ]),
      1,
      2,
      'all',
    ),
  ).toBeNull();
});

test('the championship card shows gaps to the leader or to the row above', () => {
  const drivers = [100, 90, 95].map((projectedPoints, i) => ({
    ...{ rank: i + 1, projectedPoints, confirmedPoints: i === 2 ? 0 : 80, moverDelta: 2 },
  }));
  // Reads the same drivers array at each call, so the Object.assign steps below add up and their
  // order matters.
  const standings = () => ({ name: 'Cup', projected: true, drivers }) as never;
  const gaps = (gapTo: string) =>
    championshipModel(standings(), normalizeStatCardData({ championship: { gapTo } }))?.rows.map(
      (row) => row.gap,
    );
  expect(gaps('leader')).toEqual([null, 10, 5]);
  // The third has 95 points and the row above 90: the gap stops at 0 instead of going to -5.
  expect(gaps('ahead')).toEqual([null, 10, 0]);
  // Out of the playoff only with the race that is being run.
  Object.assign(drivers[2] ?? {}, { eliminated: true, beforeRace: { eliminated: false } });
  expect(gaps('leader')).toEqual([null, 10, 5]);
  // His points are of an earlier stage.
  Object.assign(drivers[2] ?? {}, { beforeRace: { eliminated: true } });
  expect(gaps('leader')).toEqual([null, 10, null]);
  expect(championshipModel(standings(), normalizeStatCardData())?.rows.map((row) => row.mover)).toEqual([
    2, 2, 0,
  ]);
});

test('small readers of the history', () => {
  expect(historyUsable({ ...history, status: 'off' })).toBe(false);
  expect(lastEntryOf(history, 2)).toMatchObject({ carNumber: '22' });
  expect(mostFrequentDrivers(history, 1)).toEqual([1]);
  // 59,999.7 ms must be rounded before it is split into minutes, or it would read 0:60.000.
  expect([historyLapText(83_456), historyLapText(59_999.7)]).toEqual(['1:23.456', '1:00.000']);
  expect([
    historyStatusText({ finish: 4, status: 'running' }),
    historyStatusText({ finish: 4, status: 'dnf' }),
  ]).toEqual(['P4', 'DNF']);
});
