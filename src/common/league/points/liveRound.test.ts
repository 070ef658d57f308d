/*
 * Tests how a round is made from the cars on track and then fitted to a championship: capture at
 * the finish, live projection, fastest lap, guests of an official season and the closing of gaps.
 * Most cases build cars with simCar or rows with raceRound, where car 0 is driver 100, car 1 is
 * 101 and so on, and compare only the fields that matter. The report from entryReport.ts is tested
 * at the end with the same kind of season.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { emptyChampionshipStore } from '../../domain/league/points.ts';
import { entryStatusReport } from './entryReport.ts';
import {
  closeUpPositions,
  liveProjectionRound,
  markTopNFastestLap,
  officialEntriesOnly,
  roundFromFinish,
  unlistedFinishers,
} from './liveRound.ts';
import type { ChampionshipEntry, ChampionshipStore } from './types.ts';

/**
 * Gives each entry blank defaults first, so that a case names only what it is about. The mode
 * "official" is what the functions under test look for; a plain empty store serves as the
 * counterpart.
 */
function officialSeason(entries: Partial<ChampionshipEntry>[], dsqMovesUp = false): ChampionshipStore {
  const store = emptyChampionshipStore();
  store.config.cloudSeason = { mode: 'official', leagueId: 'l', seasonId: 's' };
  store.config.points.dsqMovesUp = dsqMovesUp;
  store.config.entries = entries.map((entry) => ({
    custId: 0,
    displayName: '',
    carNumber: '',
    team: '',
    ...entry,
  }));
  return store;
}

it('captures the classified field in its order', () => {
  // Drivers 103 and 105 drop out for their positions 999 and 0, and the fourth for his negative
  // custId. The lap of 79 came from qualifying and the 70 belongs to a car without a place, so 80
  // is the best that counts. Two cars have it, and the disqualified one gets nothing.
  const finish = roundFromFinish(
    [
      simCar(0, { position: 3, bestLapTimeSec: 80, carFlag: 'dsq' }),
      simCar(1, { position: 1, bestLapTimeSec: 79, bestLapFromQual: true, startPosition: 2, team: 'Hill' }),
      simCar(2, { position: 2, bestLapTimeSec: 80 }),
      simCar(3, { position: 999, bestLapTimeSec: 70 }),
      simCar(4, { position: 4, custId: -1 }),
      simCar(5, { position: 0 }),
    ],
    'Heat 1',
    77,
    '2026-01-01T00:00:00.000Z',
  );
  expect(finish.rows.map((row) => [row.custId, row.finishPos, row.startPos, row.team])).toEqual([
    [101, 1, 2, 'Hill'],
    [102, 2, 0, ''],
    [100, 3, 0, ''],
  ]);
  expect(finish.rows.map((row) => [row.fastestLap, row.dsq])).toEqual([
    [false, false],
    [true, false],
    // Had the fastest one.
    [false, true],
  ]);
});

it('projects only who races for the standings', () => {
  const round = liveProjectionRound([simCar(0), simCar(1, { isSpectator: true }), simCar(2)]);
  expect(round).toMatchObject({ roundId: 'live-projection', label: 'LIVE', seasonRound: 9999 });
  // The numbers show that the spectator 101 is gone and the other two keep their order.
  expect(round.rows.map((row) => row.custId)).toEqual([100, 102]);
});

it('moves the fastest lap to the first cars, and shares it between equals', () => {
  const laps = [82, 81, 81, 79];
  // The classes alternate: 100 and 102 are in one, 101 and 103 in the other.
  const cars = laps.map((bestLapTimeSec, index) => simCar(index, { bestLapTimeSec, classId: index % 2 }));
  const round = raceRound([100, 101, 102, 103], {
    100: { classPos: 1 },
    101: { classPos: 1 },
    102: { classPos: 2 },
    103: { classPos: 2, fastestLap: true },
  });
  const marked = (byClass: boolean, topN: number) =>
    markTopNFastestLap(round, cars, { topN, byClass })?.rows.map((row) => row.fastestLap);
  // The 79 was driven by the fourth car, so among the first three the two laps of 81 share the
  // mark.
  expect(marked(false, 3)).toEqual([false, true, true, false]);
  // With one car for each class, 100 and 101 have no rival and both are marked, even with 82 and
  // 81.
  expect(marked(true, 1)).toEqual([true, true, false, false]);
  // Without a setting the very same round comes back, not a copy.
  expect(markTopNFastestLap(round, cars, null)).toBe(round);
});

it('leaves guests out of an official season', () => {
  const cars = [0, 1, 2, 3].map((index) => simCar(index));
  // Driver 102 has no entry below and is the guest; 100 is disqualified from first place.
  const round = raceRound([100, 101, 102, 103], { 100: { dsq: true } });
  const entries = [{ custId: 100 }, { custId: 101, carClass: 'GT3', team: 'Hill' }, { custId: 103 }];
  const places = (store: ChampionshipStore) =>
    officialEntriesOnly(store, round)?.rows.map((row) => [row.custId, row.finishPos, row.classPos]);

  const onAir = { ...round, rows: round.rows.map((row) => ({ ...row, team: 'Hill by Acme' })) };
  const teams = officialEntriesOnly(officialSeason(entries), onAir)?.rows.map(({ team }) => team);
  // The entry's team replaces the one in the round for 101; the other two entries have an empty
  // team and leave it alone.
  expect(teams).toEqual(['Hill by Acme', 'Hill', 'Hill by Acme']);
  // The guest's third place stays open: 103 is still fourth.
  expect(places(officialSeason(entries))).toEqual([
    [100, 1, 1],
    [101, 2, 2],
    [103, 4, 4],
  ]);
  // In class 101 has nobody to inherit from.
  expect(places(officialSeason(entries, true))).toEqual([
    [101, 1, 2],
    [103, 3, 3],
    [100, 1, 1],
  ]);
  // When none of the finishers is entered the answer is null, not a round without rows.
  expect(officialEntriesOnly(officialSeason([{ custId: 5 }]), round)).toBeNull();

  // The pole of a driver who is disqualified in the race goes to nobody.
  const onGrid = raceRound([100, 101], { 100: { dsq: true, startPos: 1 }, 101: { startPos: 2 } });
  const grid = officialEntriesOnly(officialSeason(entries, true), onGrid)?.rows;
  // Moving up changes only the finish: 101 goes from 2 to 1 but keeps his start from 2.
  expect(grid?.map((row) => [row.custId, row.finishPos, row.startPos])).toEqual([
    [101, 1, 2],
    [100, 1, 1],
  ]);
  expect(officialEntriesOnly(emptyChampionshipStore(), round)).toBe(round);
  // Looks from the other side: the cars that officialEntriesOnly would leave out.
  expect(unlistedFinishers(officialSeason(entries), cars).map((car) => car.custId)).toEqual([102]);
  expect(unlistedFinishers(emptyChampionshipStore(), cars)).toEqual([]);
});

// A place closes up only if nobody holds it any more, and only once: [3] with two cars gone from 2
// becomes 2, not 1. The 0 of a car without a place must not move.
it.each([
  ['a free place is taken', [1, 3, 4, 5, 0], [2], [1, 2, 3, 4, 0]],
  ['a place that another car holds too is not free', [1, 2, 3], [2], [1, 2, 3]],
  ['two cars removed from one place free one', [3], [2, 2], [2]],
])('%s', (_, places, removed, expected) => {
  const rows = (finishPos: number[]) =>
    finishPos.flatMap((place) => raceRound([1], { 1: { finishPos: place } }).rows);
  // The same empty key for each row makes them one field.
  const closed = closeUpPositions(rows(places), rows(removed), () => '');
  expect(closed.map((row) => row.finishPos)).toEqual(expected);
});

it('reports who races against the entry list', () => {
  // Number 007 against 7 is no problem, so driver 100 counts among the six but gets no row.
  const season = officialSeason([
    { custId: 100, carNumber: '007' },
    { custId: 101, carNumber: ' 22 ' },
    { custId: 102, excluded: true },
    { custId: 103, excluded: true },
  ]);
  // The unplaced cars come first and with 10 before 9, to show that the report sorts them itself:
  // by place, then by number and not as text.
  const cars = [
    simCar(5, { position: 999, carNumber: '10' }),
    simCar(4, { position: 999, carNumber: '9' }),
    simCar(0, { carNumber: '7' }),
    simCar(1, { carNumber: '22', simCarNumber: '2' }),
    simCar(2),
    simCar(3),
    simCar(6, { isSpectator: true }),
  ];
  const report = entryStatusReport(season, cars, [
    { custId: 103, status: 'reserve' },
    { custId: 105, status: 'withdrawn' },
  ]);
  expect(report).toMatchObject({
    drivers: 6,
    notEntered: 1,
    otherNumber: 1,
    guests: 1,
    withdrawn: 1,
    reserves: 1,
  });
  // 101 is compared by his simCarNumber 2, not by the 22 that matches his entry. 105 has no entry
  // either, but withdrawn wins over notEntered.
  expect(report?.rows.map((row) => [row.custId, row.kind, row.entryNumber])).toEqual([
    [101, 'otherNumber', '22'],
    [102, 'guest', undefined],
    [103, 'reserve', undefined],
    [104, 'notEntered', undefined],
    [105, 'withdrawn', undefined],
  ]);
  expect(entryStatusReport(emptyChampionshipStore(), cars, null)).toBeNull();
});
