/*
 * Checks the rules behind the season graphics on plain rows, without rendering: who moved most,
 * who fights for the title, which place a driver has in a class view, and whether scores are fresh
 * enough to show. Rows come from one builder whose defaults each case overrides, so a test spells
 * out just the fields that matter to it. The freshness cases pass through the reader of the
 * service's record first, so they cover that reader and the rule together.
 */
import { expect, test } from 'vitest';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { moversOf } from './moversOf.ts';
import { placeInView } from './placeInView.ts';
import { fightFigures, titleFight } from './titleFight.ts';
import { readYazrekMeta } from './yazrekMeta.ts';
import { yazrekProvenance } from './yazrekProvenance.ts';

/**
 * Points fall as the rank grows (rank 3 has 97), and `custId` equals the rank, so tests can pin or
 * look up a driver by it.
 */
function driver(rank: number, patch: Partial<DriverStandingsRow> = {}): DriverStandingsRow {
  return {
    rank,
    custId: rank,
    displayName: `Driver ${rank}`,
    carNumber: String(rank),
    team: '',
    confirmedPoints: 100 - rank,
    projectedPoints: 100 - rank,
    confirmedRank: rank,
    projectedRank: rank,
    moverDelta: 0,
    wins: 0,
    bestFinish: 0,
    roundsCounted: 0,
    droppedPoints: 0,
    aboveCut: true,
    advancing: null,
    eliminated: false,
    ...patch,
  };
}

test('the biggest movers come first, and of equal ones the better placed', () => {
  const changes = new Map([
    [7, 3],
    [2, 3],
    [9, 5],
    [1, -2],
    [4, 0],
  ]);
  // 7 stands before 2 here though both gained 3, so the expected order can't come from the input.
  // Rank 5 has no change and rank 4 has 0: neither may land on a side.
  const drivers = [7, 2, 9, 1, 4, 5].map((rank) => driver(rank, { standingsChange: changes.get(rank) }));
  const ranks = (mode: 'both' | 'gains' | 'losses', rows = 3) => {
    const { gained, lost } = moversOf(drivers, { mode, rows });
    return [gained, lost].map((side) => side.map(({ rank }) => rank));
  };
  expect(ranks('both')).toEqual([[9, 2, 7], [1]]);
  expect(ranks('both', 1)).toEqual([[9], [1]]);
  expect([ranks('gains'), ranks('losses')]).toEqual([
    [[9, 2, 7], []],
    [[], [1]],
  ]);
});

test('pinned drivers fight on the side they were given; the best of the others fill up', () => {
  const drivers = [3, 1, 4, 2].map((rank) => driver(rank, { carClass: rank === 4 ? 'GT4' : 'GT3' }));
  const sides = (pinA: number | null, pinB: number | null, classFilter = '') => {
    const fight = titleFight(drivers, { pinA, pinB, classFilter });
    return fight && [fight.left.rank, fight.right.rank, fight.className];
  };
  expect(sides(null, null)).toEqual([1, 2, '']);
  expect(sides(null, 1)).toEqual([2, 1, '']);
  // Pinned on both sides, 3 keeps the left one and the leader fills the right.
  expect(sides(3, 3)).toEqual([3, 1, '']);
  expect(sides(99, 4)).toEqual([1, 4, '']);
  // The pinned 4 drives GT4, so the GT3 filter drops the pin.
  expect(sides(null, 4, 'GT3')).toEqual([1, 2, 'GT3']);
  // One GT4 driver makes no fight: the whole field is used and the class name stays empty.
  expect(sides(null, null, 'GT4')).toEqual([1, 2, '']);
  expect(titleFight([driver(1)], { pinA: null, pinB: null, classFilter: '' })).toBeNull();
});

test('a figure that one side has stands on both, so that they can be compared', () => {
  const winner = driver(1, { stats: { wins: 2, bestFinish: 0 } });
  const values = (row: DriverStandingsRow, other: DriverStandingsRow) =>
    fightFigures(row, other).map(({ value }) => value);
  expect(values(winner, driver(2, { bestFinish: 3 }))).toEqual([2, undefined]);
  expect(values(driver(2, { bestFinish: 3 }), winner)).toEqual([undefined, 3]);
});

test('in a class view only its own drivers have a place', () => {
  const drivers = ['GT3', 'GT4', 'GT3'].map((carClass, index) => driver(index + 1, { carClass }));
  // A class that nobody drives, as LMP2 here, falls back to the place in the whole table.
  const place = (custId: number, classFilter: string) => placeInView(drivers, custId, classFilter)?.place;
  expect([place(3, 'GT3'), place(2, 'GT3'), place(3, ''), place(3, 'LMP2'), place(9, '')]).toEqual([
    2,
    undefined,
    3,
    3,
    undefined,
  ]);
});

test('scores that lag too far behind, or that nobody has made, are not shown', () => {
  const shows = (roundsScored: number, hideWhenBehind: number, isActive = true) => {
    const provenance = { roundsRun: 5, roundsScored, roundsBehind: 5 - roundsScored };
    return yazrekProvenance({ isActive, meta: readYazrekMeta({ provenance }) }, hideWhenBehind).show;
  };
  // One round behind is already too many at a limit of 1, but not at 2. A limit of 0 lifts the
  // check, yet zero scored rounds still hide the scores.
  expect([shows(4, 1), shows(4, 2), shows(4, 0), shows(0, 0), shows(5, 1), shows(5, 1, false)]).toEqual([
    false,
    true,
    true,
    false,
    true,
    false,
  ]);
  expect(yazrekProvenance({ isActive: true, meta: readYazrekMeta(undefined) }, 0).show).toBe(false);
});
