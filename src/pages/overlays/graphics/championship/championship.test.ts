/*
 * Checks the rules behind the championship graphics without drawing anything: which table is
 * shown, how drivers are ranked in classes and playoffs, and how rows, columns and numbers are
 * laid out. Rows come from `driver` and `field`, and most tables are the shared `standings` with a
 * few values spread over it. Several tests send one table through more than one function, since
 * the plate, the designed data points and the boards must agree about who is compared with whom.
 * The expected values are small enough to be worked out by hand.
 */
import { expect, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { moverShown } from '#common/league/points/ranking.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import { standingsOnAir } from '#common/league/points/standingsOnAir.ts';
import type { ChampionshipRound, DriverStandingsRow, StandingsTable } from '#common/league/points/types.ts';
import { championshipDriverValues } from '#common/race/dataPoints/championshipValues.ts';
import { raceRound } from '../../../../../tests/lib/raceRound.ts';
import { championshipBands } from '../../../logic/race/championshipBubble.ts';
import { columnCount, splitColumns } from './boardLayout.ts';
import { boardLines } from './boardLines.ts';
import { listColumns, listSizes } from './cardLayout.ts';
import {
  pointsShown,
  selectChampionshipTable,
  shownStandings,
  splitClasses,
  standingsBeforeRace,
  stillIn,
  titleOf,
  titleTables,
} from './championshipTable.ts';
import { driverStanding } from './driverStanding.ts';
import { wordsOf } from './leagueWords.ts';
import { formatPoints, formatPointsGap } from './pointsText.ts';

/**
 * Points fall as the rank grows: rank 1 has 99 confirmed and 199 projected, rank 2 has 98 and 198.
 * The id is 100 plus the rank, which is how tests recognise a driver after sorting. `aboveCut`
 * assumes a cut at 10, whatever the table says, and the patch wins over all of it.
 */
function driver(rank: number, patch: Partial<DriverStandingsRow> = {}): DriverStandingsRow {
  return {
    rank,
    custId: 100 + rank,
    displayName: `Driver ${rank}`,
    carNumber: String(rank),
    team: '',
    confirmedPoints: 100 - rank,
    projectedPoints: 200 - rank,
    confirmedRank: rank,
    projectedRank: rank,
    moverDelta: 0,
    wins: 0,
    bestFinish: 0,
    roundsCounted: 0,
    droppedPoints: 0,
    aboveCut: rank <= 10,
    advancing: null,
    eliminated: false,
    ...patch,
  };
}

const field = (count: number) => Array.from({ length: count }, (_, index) => driver(index + 1));

/**
 * Projected, and with a cut below all three of its drivers. Tests that need another state spread
 * their own values over a copy.
 */
const standings: StandingsTable = {
  name: 'Cup',
  phase: 'regular',
  currentStage: null,
  currentStageLabel: null,
  cutLine: 10,
  projected: true,
  drivers: field(3),
  teams: [],
};

test('the endurance table shows crews, then what another championship has', () => {
  // Third before the race and first in it, which makes the `moverDelta` of 2 expected below,
  // though the crew itself carries none.
  const place = { rank: 1, confirmedPoints: 9, projectedPoints: 9, confirmedRank: 3, projectedRank: 1 };
  const crew = {
    ...place,
    carNumber: '7',
    team: 'Reef',
    primary: { custId: 5, name: 'A. Berg' },
    coDrivers: [{ custId: 6, name: 'B. Moor' }],
    rounds: [9],
  };
  const team = { ...place, teamKey: 'reef', displayName: 'Reef', moverDelta: 0 };
  const settings = { table: 'endurance' } as const;
  const own = { ...standings, cars: { name: '', rounds: [], rows: [crew] } };
  const crews = selectChampionshipTable(settings, { standings: own });
  expect(crews?.rows[0]).toMatchObject({ displayName: 'A. Berg / B. Moor', custId: 5, moverDelta: 2 });
  expect(crews?.standings.cutLine).toBeNull();

  // A championship of its own, used only when the standings bring no crews. Its rows are teams and
  // no driver's, hence the id of -1.
  const other = { championshipId: 'e', standings: { ...standings, name: 'Hours', teams: [team] } };
  const teams = selectChampionshipTable(settings, { standings, endurance: other });
  expect(teams).toMatchObject({ kind: 'teams', standings: { name: 'Hours' }, rows: [{ custId: -1 }] });
  // With neither crews nor another championship there is no table at all, rather than an empty
  // one.
  expect(selectChampionshipTable(settings, { standings })).toBeNull();
});

test('classes that score by themselves have a title each', () => {
  const carClass = ['LMP2', 'GT3', 'LMP2', 'GT3'];
  // The class ranks come to 1, 1, 2, 2, so 101 and 103 are the LMP2 title and 102 and 104 the GT3
  // one.
  const drivers = carClass.map((name, index) =>
    driver(index + 1, { carClass: name, classRank: 1 + Math.floor(index / 2) }),
  );
  const shownFor = (custId: number | null) =>
    titleOf(titleTables(drivers), custId).rows.map((row) => [row.custId, row.rank]);
  expect(shownFor(104)).toEqual([
    [102, 1],
    [104, 2],
  ]);
  // Without a driver to go by, the first title is taken.
  expect(shownFor(null)).toEqual([
    [101, 1],
    [103, 2],
  ]);
  // Drivers without a class make one title together, whose class is null.
  expect(titleTables(field(3))).toEqual([{ carClass: null, rows: field(3) }]);
});

test('points of before the race stand in their own order', () => {
  // 102 has a confirmed rank of 0, meaning no place before the race, and drops out. The two who
  // share rank 1 are both marked as tied, and 101 comes third, beyond the cut of 2. Nobody has
  // moved yet in such a table, so the delta of 2 goes back to 0.
  const drivers = [
    driver(1, { confirmedRank: 3, moverDelta: 2 }),
    driver(2, { confirmedRank: 0 }),
    driver(3, { confirmedRank: 1 }),
    driver(4, { confirmedRank: 1 }),
  ];
  const before = standingsBeforeRace({ ...standings, cutLine: 2, drivers });
  expect(before.projected).toBe(false);
  expect(before.drivers.map((row) => [row.custId, row.rank, row.tied, row.aboveCut, row.moverDelta])).toEqual(
    [
      [103, 1, true, true, 0],
      [104, 1, true, true, 0],
      [101, 3, undefined, false, 0],
    ],
  );
});

test('the race that is being run decides nothing in a playoff whose points don’t move', () => {
  const config = defaultChampionshipConfig();
  const stage = (label: string, roundCount: number) => ({
    label,
    roundCount,
    advanceCount: 2,
    resetToBase: true,
  });
  const stages = [stage('Semi-final', 1), stage('Final', 2)];
  const playoff = { ...config.playoff, enabled: true, playoffSize: 4, seedBasePoints: 100, stages };
  const season = raceRound([1, 2, 3, 4, 5]);
  // Belongs to the second stage and to no round of the season. The order of finish is the
  // argument, so a live race can turn the table round.
  const final = (order: number[]) => raceRound(order, {}, { playoffStage: 1, seasonRound: null });
  const rounds = [season, { ...final([4, 3, 2, 1]), playoffStage: 0 }];
  // Once with no race of the final run, and once after the first of its two, so the live round
  // would be the first or the last of that stage.
  for (const raced of [rounds, [...rounds, final([3, 4])]]) {
    const tableOf = (live: ChampionshipRound | null) =>
      shownStandings(championshipStandings({ ...config, playoff }, raced, live, new Map()), {
        pointsMode: 'confirmed',
      });
    // Projected points may follow the live race and are left out, as are the teams. Everything
    // else, such as ranks, phase and who advances, has to be the same with and without it.
    const told = ({ drivers, teams: _, ...table }: StandingsTable) => ({
      ...table,
      drivers: drivers.map(({ projectedPoints: _, ...row }) => row),
    });
    expect(told(tableOf(final([4, 3, 2, 1])))).toEqual(told(tableOf(null)));
  }
});

test('whoever is out of a playoff has the points of an earlier stage: nobody is compared with them', () => {
  // The third driver is out, yet has 2075 points, more than the leader's 2025. Taken as the
  // reference, he would spoil each gap.
  const drivers = [
    driver(1, { confirmedPoints: 2025, advancing: true }),
    driver(2, { confirmedPoints: 2018, advancing: true }),
    driver(3, { confirmedPoints: 2075, advancing: false, eliminated: true }),
  ];
  const final: StandingsTable = { ...standings, phase: 'playoff', cutLine: 1, projected: false, drivers };
  expect(stillIn(drivers).map(({ rank }) => rank)).toEqual([1, 2]);
  // In order: the leader's points and the distance to the cut on the plate, then both gaps as data
  // points. For the second driver, 2018 against 2025 is -7 on the plate but 7 as a data point: the
  // two have opposite signs.
  const gaps = drivers.map(({ custId }) => {
    const plate = driverStanding(final, custId, { pointsMode: 'auto' });
    const designed = championshipDriverValues(final, custId);
    return [plate?.leader?.points, plate?.toCut, designed?.pointsGapToLeader, designed?.pointsToCut];
  });
  expect(gaps).toEqual([
    [undefined, 0, 0, 0],
    [2025, -7, 7, 7],
    [undefined, null, null, null],
  ]);
});

test('a title is decided only once its last race counts for good, and then nobody goes further', () => {
  // The third is out by the running race but was still in before it, as `beforeRace` says.
  const drivers = [
    driver(1, { advancing: true }),
    driver(2, { advancing: true }),
    // The running race would put him out.
    driver(3, {
      advancing: false,
      eliminated: true,
      beforeRace: {
        ...{ wins: 0, bestFinish: 0, roundsCounted: 0, droppedPoints: 0 },
        index: 2,
        advancing: true,
        eliminated: false,
      },
    }),
  ];
  const final = { ...standings, phase: 'complete', cutLine: 1, drivers } as const;
  // While the points are projected, 'complete' is only what the race would bring about, so the
  // table goes back to the playoff and all three are still in it.
  expect(standingsOnAir(final)).toMatchObject({ phase: 'playoff', cutLine: 1 });
  expect(stillIn(standingsOnAir(final).drivers).map(({ advancing }) => advancing)).toEqual([
    true,
    true,
    true,
  ]);
  // The same table with points that count for good: the cut goes, and `advancing` is null for
  // everybody, as there is no next stage.
  const decided = standingsOnAir({ ...final, projected: false });
  expect(decided).toMatchObject({ phase: 'complete', cutLine: null });
  expect(decided.drivers.map(({ advancing }) => advancing)).toEqual([null, null, null]);
});

test('points follow the race only where they are to, and nobody without points moves', () => {
  const row = driver(1, { confirmedPoints: 0, projectedPoints: 25, moverDelta: 4 });
  // Each mode gives a pair, first for a projected table and then for a confirmed one. Only 'auto'
  // goes by the table; the other two modes ignore it.
  const shown = (pointsMode: 'auto' | 'confirmed' | 'projected') =>
    [true, false].map((isProjected) => pointsShown(row, { pointsMode }, isProjected));
  expect([shown('auto'), shown('confirmed'), shown('projected')]).toEqual([
    [25, 0],
    [0, 0],
    [25, 25],
  ]);
  // The row has a delta of 4, but without confirmed points there was no real place to move from.
  expect(moverShown(row)).toBe(0);
});

test('long tables stand in columns, sooner over the whole picture', () => {
  const settings = { columns: 'auto', density: 'full', expandTop: 0 } as const;
  const lengths = (count: number, isTakeover: boolean) =>
    splitColumns(field(count), columnCount(count, settings, isTakeover)).map((column) => column.length);
  // Over the race a column takes 24 full rows, so 30 need two columns and 60 need three; a
  // takeover takes 19, so 20 already need two.
  expect(lengths(30, false)).toEqual([15, 15]);
  expect(lengths(60, false)).toEqual([20, 20, 20]);
  expect(lengths(20, true)).toEqual([10, 10]);
  expect(lengths(20, false)).toEqual([20]);
  // Three columns are asked for, but 4 / 3 rounds up to 2 rows each, and these fill only two. No
  // empty column is made.
  expect(splitColumns(field(4), 3).map((column) => column.length)).toEqual([2, 2]);
});

test('the cut is told by bands, or by a line of its own after everybody who shares it', () => {
  // Two drivers share rank 10, so there is no 11 and the next is 12.
  const rows = [...field(9), driver(10), driver(10, { custId: 1 }), driver(12), driver(13)];
  const kinds = (bands: ReturnType<typeof championshipBands<DriverStandingsRow>>) =>
    boardLines([rows], { cutLine: 10, bands, mode: 'grouped', expandTop: 0 })[0]
      ?.map((line) => (line.kind === 'row' ? line.row.rank : line.kind === 'band' ? line.band : 'cut'))
      .join(' ');
  // Without bands the line of the cut follows the second of the two tens, since it must not part
  // drivers who share a place.
  expect(kinds(null)).toBe('1 2 3 4 5 6 7 8 9 10 10 cut 12 13');
  const bands = championshipBands({
    rows,
    cutLine: 10,
    bubbleSize: 2,
    pointsOf: (row) => row.confirmedPoints,
  });
  // A bubble of 2 takes in ranks 9 to 12 here, both tens among them. The bands tell where the cut
  // is, so it gets no line of its own.
  expect(kinds(bands)).toBe('in 1 2 3 4 5 6 7 8 bubble 9 10 10 12 out 13');
});

test('each class counts from its own leader, and shares no place with another class', () => {
  // The first two share rank 1 across classes, which is no tie within either, so the mark has to
  // go. The third has no class and appears in neither list. The second GT4 car goes from rank 4 to
  // 2.
  const rows = ['GT4', 'GT3', undefined, 'GT4'].map((carClass, index) =>
    driver(index < 2 ? 1 : index + 1, { carClass, ...(index < 2 && { tied: true as const }) }),
  );
  expect(
    splitClasses(rows).map(({ name, rows: own }) => [name, own.map(({ rank, tied }) => [rank, tied])]),
  ).toEqual([
    [
      'GT4',
      [
        [1, undefined],
        [2, undefined],
      ],
    ],
    ['GT3', [[1, undefined]]],
  ]);
});

test('no class changes places with another because the race has turned their leaders round', () => {
  // GT4 leads in the race, but GT3 had the better confirmed rank. The 0 of the third driver stands
  // for no rank and must not pass for the best one.
  const rows = [
    driver(1, { carClass: 'GT4', confirmedRank: 2 }),
    driver(2, { carClass: 'GT3', confirmedRank: 1 }),
    driver(3, { carClass: 'GT4', confirmedRank: 0 }),
  ];
  expect(splitClasses(rows).map(({ name }) => name)).toEqual(['GT3', 'GT4']);
  // Nobody was in the table before its first race.
  const first = rows.map((row) => ({ ...row, confirmedRank: 0 }));
  // With all ranks at 0 there is nothing to go by from before the race; still the order isn't
  // simply that of the rows, where GT4 comes first.
  expect(splitClasses(first).map(({ name }) => name)).toEqual(['GT3', 'GT4']);
});

test('places won and lost count within the class', () => {
  // The race has put two cars of another class between them, and turned the last two round.
  const rows = [
    driver(1, { carClass: 'GT3', confirmedRank: 1 }),
    driver(2, { carClass: 'GT4', confirmedRank: 4 }),
    driver(3, { carClass: 'GT4', confirmedRank: 5 }),
    driver(4, { carClass: 'GT3', confirmedRank: 3 }),
    driver(5, { carClass: 'GT3', confirmedRank: 2 }),
  ];
  // Within GT3 the confirmed ranks 1, 3, 2 are now places 1, 2, 3, so the middle car has won one
  // and the last has lost one. In the whole table that middle car fell from 3 to 4, which would
  // show as a loss.
  expect(splitClasses(rows).map(({ rows: own }) => own.map(({ moverDelta }) => moverDelta))).toEqual([
    [0, 1, -1],
    [0, 0],
  ]);
});

test('gaps and thousands are written as the operator and the language want', () => {
  const format = { gapFormat: 'unsigned', thousands: false, language: 'de' } as const;
  const signed = { ...format, gapFormat: 'signed' } as const;
  // The first argument is the one compared with: 250 - 238 is 12 behind, and whoever is ahead gets
  // a minus. Signed gaps turn this round, as the next line shows, and 0 has no sign in either.
  expect([238, 250, 260].map((points) => formatPointsGap(250, points, format))).toEqual(['12', '0', '-10']);
  expect([238, 250, 260].map((points) => formatPointsGap(250, points, signed))).toEqual(['-12', '0', '+10']);
  expect([true, false].map((thousands) => formatPoints(1250, { ...format, thousands }))).toEqual([
    '1.250',
    '1250',
  ]);
  // A gap that can't be worked out is left blank rather than written as a number.
  expect(formatPointsGap(Number.NaN, 3, signed)).toBe('');
  // German writes a comma, and the subtraction gives slightly less than 7.7 in floating point, so
  // it has to be rounded.
  expect(formatPointsGap(27.5, 19.8, signed)).toBe('-7,7');
});

test('a list keeps within its card, whatever the field, and no column ends in a header', () => {
  for (const count of [1, 13, 29, 63]) {
    for (const textScale of [0.8, 1, 2.2]) {
      // For 63 lines at 2.2, a column holds 732 / 24 = 30 lines, less one for a header that moves
      // on, which makes 3 columns. Each then counts 21 + 1 lines, and 732 / 22 gives rows of 33.
      const { columns, rowH } = listSizes(count, {
        height: 472,
        most: 732,
        tallest: 28,
        width: 420,
        textScale,
      });
      // The added line is the header that may have moved over from the column before: 22 rows of
      // 33 are 726, within the 732.
      expect((Math.ceil(count / columns) + (columns > 1 ? 1 : 0)) * rowH).toBeLessThanOrEqual(732);
    }
  }
  // An even split would be three and three, with the header 0 at the foot of the first column. It
  // goes on to the second, which grows to four.
  const columns = listColumns([1, 2, 0, 4, 5, 6], 2, (line) => line === 0);
  expect(columns).toEqual([
    [1, 2],
    [0, 4, 5, 6],
  ]);
});

test('the league’s words, however they were typed', () => {
  // Spaces at the ends and doubled ones between words must not leave empty words behind.
  expect(wordsOf('  northern   gt  cup ')).toEqual(['NORTHERN', 'GT', 'CUP']);
  expect(wordsOf(null)).toEqual([]);
});
