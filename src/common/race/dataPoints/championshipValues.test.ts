/*
 * Checks how a championship's standings become the values and driver orders that graphics read.
 * Hand-made tables come from `table` and go to championshipDriverValues or
 * championshipOrderCustIds directly, or through resolveRepeaterRows and resolveDataPoint where it
 * matters whether a list row or a car asks. Two cases instead let championshipStandings work out
 * the table from finished rounds plus one live round, so that flags such as `eliminated` are
 * computed and not set by hand. Each case builds its own standings, so the tests can run in any
 * order.
 */
import { expect, test } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { defaultChampionshipConfig } from '../../domain/league/points.ts';
import { championshipStandings } from '../../league/points/standings.ts';
import type { ChampionshipRound, StandingsTable } from '../../league/points/types.ts';
import {
  championshipDriverValues,
  championshipOrderCustIds,
  championshipSessionValues,
} from './championshipValues.ts';
import { resolveRepeaterRows } from './repeaterRows.ts';
import { resolveDataPoint } from './resolveDataPoint.ts';

type Row = [custId: number, rank: number, points: number, carClass?: string];

/**
 * The projected rank is 10 minus the rank, so it runs against the confirmed order and a mix-up of
 * the two shows at once. Ranks of 10 and above give a projected rank of 0 or less, which counts as
 * no rank; cases with such ranks must not read the projected place.
 */
function table(rows: readonly Row[], cutLine: number | null = null): StandingsTable {
  const drivers = rows.map(([custId, rank, points, carClass]) => ({
    custId,
    rank,
    carClass,
    confirmedRank: rank,
    projectedRank: 10 - rank,
    confirmedPoints: points,
    projectedPoints: points,
  }));
  // The cast is needed because the rows hold few of the real members. What they lack reads as
  // undefined: `eliminated` then counts as still in, and `beforeRace` falls back to the row
  // itself.
  return { cutLine, projected: false, drivers } as unknown as StandingsTable;
}

// The id -1 is truthy, so the lookup by id finds the row. The same id on a car must still give
// null.
test('a driver entered by hand has values in the table, but lends them to no car', () => {
  const championship = { championshipId: '', standings: table([[-1, 1, 40]]) };
  const [row] = resolveRepeaterRows({ type: 'championshipStandings' }, { championship });
  const points = { scope: 'championship', field: 'points', selector: { type: 'row' } } as const;
  expect(resolveDataPoint(points, { championship, row })).toBe(40);
  expect(resolveDataPoint(points, { championship, rowCar: simCar(0, { custId: -1 }) })).toBeNull();
});

// Driver 3 lacks 120 - 95 = 25 points to the best GT3. Measured against the LMP car it would be
// 105. Driver 2 leads the class, so there is a gap of 0 but nobody ahead.
test('points are compared within the class', () => {
  const standings = table([
    [1, 1, 200, 'LMP'],
    [2, 2, 120, 'GT3'],
    [3, 3, 95, 'GT3'],
  ]);
  expect(championshipDriverValues(standings, 3)).toMatchObject({
    pointsGapToLeader: 25,
    pointsGapToNext: 25,
  });
  expect(championshipDriverValues(standings, 2)).toMatchObject({
    pointsGapToLeader: 0,
    pointsGapToNext: null,
  });
  expect(championshipDriverValues(standings, 4)).toBeNull();
});

// The flag is set on the row in both runs, so it is the missing line alone that turns it into
// null.
test('nobody is above or below a cut that there is none of', () => {
  const withCut = (cutLine: number | null) => {
    const standings = table([[1, 1, 40]], cutLine);
    for (const driver of standings.drivers) driver.aboveCut = true;
    return championshipDriverValues(standings, 1)?.aboveCut;
  };
  expect([withCut(8), withCut(null)]).toEqual([true, null]);
});

// With no points at all the cut line is dropped, whatever `qualifyTop` says. Once the live race
// gives points, driver 2 stands first, which is exactly the line of 1.
test('before the season’s first points nobody is above the cut, and its first race moves nobody', () => {
  const config = { ...defaultChampionshipConfig(), qualifyTop: 1 };
  config.entries = [1, 2].map((custId) => ({ custId, displayName: '', carNumber: '', team: '' }));
  const firstOf = (live: ChampionshipRound | null) =>
    championshipDriverValues(championshipStandings(config, [], live, new Map()), live ? 2 : 1);
  expect(firstOf(null)).toMatchObject({ aboveCut: null, cutStatus: 'none', pointsToCut: null });
  expect(firstOf(raceRound([2, 1]))).toMatchObject({ aboveCut: true, cutStatus: 'onCut', moverDelta: 0 });
});

// Three of four drivers enter the playoff, so driver 4 is out from its start. Driver 3 goes out
// only when the first stage's race is among the finished rounds, and driver 2 stays in while the
// last race is still live.
test('nobody is out of a playoff, or champion, before the race is over that decides it', () => {
  const config = defaultChampionshipConfig();
  const stage = { label: '', roundCount: 1, advanceCount: 2, resetToBase: true };
  config.playoff = { ...config.playoff, enabled: true, playoffSize: 3, stages: [stage, stage] };
  const race = (playoffStage: number) => raceRound([1, 2, 3, 4], {}, { playoffStage, seasonRound: null });
  const during = (rounds: ChampionshipRound[], live: ChampionshipRound) => {
    const standings = championshipStandings(config, [raceRound([1, 2, 3, 4]), ...rounds], live, new Map());
    const out = [1, 2, 3, 4].filter((custId) => championshipDriverValues(standings, custId)?.eliminated);
    return [championshipSessionValues({ championshipId: '', standings }).championshipPhase, out];
  };
  expect(during([], race(0))).toEqual(['playoff', [4]]);
  expect(during([race(0)], race(1))).toEqual(['playoff', [3, 4]]);
});

// Each pair holds what the list row is told, then what the car is told. With 0 points the car gets
// null while the row keeps its place; with 25 both agree. The projected place is 10 - 1 = 9.
test('a card tells a driver’s place once somebody has points; the table has its order before', () => {
  const toldOf = (field: 'rank' | 'projectedRank', points: number) => {
    const rank = { scope: 'championship', field, selector: { type: 'row' } } as const;
    const championship = { championshipId: '', standings: table([[1, 1, points]]) };
    const [row] = resolveRepeaterRows({ type: 'championshipStandings' }, { championship });
    return [
      resolveDataPoint(rank, { championship, row }),
      resolveDataPoint(rank, { championship, rowCar: simCar(0, { custId: 1 }) }),
    ];
  };
  expect([0, 25].map((points) => toldOf('rank', points))).toEqual([
    [1, null],
    [1, 1],
  ]);
  expect([0, 25].map((points) => toldOf('projectedRank', points))).toEqual([
    [9, null],
    [9, 9],
  ]);
});

// Drivers 2 and 3 are measured against the 47 points of the GT3 driver: 47 - 43 = 4 and 47 - 40 =
// 7. Grouped only with each other, driver 2 would wrongly lead.
test('a driver whose class nobody knows is compared with all others', () => {
  const standings = table([
    [1, 1, 47, 'GT3'],
    [2, 2, 43],
    [3, 3, 40],
  ]);
  const gapOf = (custId: number) => championshipDriverValues(standings, custId)?.pointsGapToLeader;
  expect([1, 2, 3].map(gapOf)).toEqual([0, 4, 7]);
});

test.each([
  [9, 'in', 0],
  [10, 'onCut', 0],
  [12, 'out', 12],
])('with the cut after place 10, place %s is %s', (custId, cutStatus, pointsToCut) => {
  const standings = table(
    [
      [9, 9, 60],
      [10, 10, 52],
      [12, 12, 40],
    ],
    10,
  );
  expect(championshipDriverValues(standings, custId)).toMatchObject({ cutStatus, pointsToCut });
});

// Nobody holds place 3, as two share place 2, so the reference is their 30.3 points: 30.3 - 18.2 =
// 12.1. Plain floating-point subtraction may leave a tiny remainder, which an exact match would
// reject.
test('who is out is told the points to the last driver inside, without the noise of fractions', () => {
  const standings = table(
    [
      [1, 1, 40],
      [2, 2, 30.3],
      [3, 2, 30.3],
      [4, 4, 18.2],
    ],
    3,
  );
  expect(championshipDriverValues(standings, 4)).toMatchObject({
    cutStatus: 'out',
    pointsToCut: 12.1,
    pointsGapToNext: 12.1,
  });
});

// Driver 9 has confirmed rank 0 and so appears only in the projected order, with rank 10. A
// `fromRank` of 2.7 counts as 2 and skips one row, not one rank: driver 7 stays although it shares
// rank 1. With the class filter the rows are 8 and 3, and skipping one leaves 3.
test.each([
  [{}, [8, 7, 3]],
  [{ order: 'projected' }, [3, 8, 7, 9]],
  [{ fromRank: 2.7 }, [7, 3]],
  [{ fromRank: 0 }, [8, 7, 3]],
  [{ carClass: 'GT3', fromRank: 2 }, [3]],
] as const)('%j gives the drivers %j', (list, custIds) => {
  const standings = table([
    [8, 1, 50, 'GT3'],
    [7, 1, 50],
    [3, 2, 40, 'GT3'],
    [9, 0, 0],
  ]);
  expect(championshipOrderCustIds(standings, list)).toEqual(custIds);
});
