/*
 * Checks the standings by running small made-up seasons through the standings functions and
 * comparing chosen columns of the table. Rounds are written as finishing orders of driver ids, so
 * the expected points follow from the place values, which are 25, 18 and 15 for the first three
 * unless a case sets others. Most cases pass no live round and read confirmed points; the
 * projection has a test of its own. The later tests cover what the point sums can't show: classes,
 * declared positions, changed ids, qualifiers from other championships, and names taken from the
 * cars in the race.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { defaultChampionshipConfig } from '../../domain/league/points.ts';
import { withKnownIds } from './entryIds.ts';
import { championshipStandings, liveCarsById, standingsWithQualifiers } from './standings.ts';
import type { ChampionshipConfig, ChampionshipEntry, ChampionshipRound, PointsRules } from './types.ts';

/**
 * An empty map of live cars, so that names, numbers and countries can come only from entries and
 * stored rounds.
 */
const nobody = liveCarsById([]);

/**
 * The rules are merged one level deeper than the rest, so a case names just the rule that it tests
 * and the other defaults stay. `points` is written last, so a `points` inside `patch` would be
 * overridden.
 */
function championship(points: Partial<PointsRules>, patch: Partial<ChampionshipConfig> = {}) {
  const config = defaultChampionshipConfig();
  return { ...config, ...patch, points: { ...config.points, ...points } };
}

/**
 * The car number equals the id unless patched. Tests that find a driver by his car depend on that,
 * such as car 7 for driver 7.
 */
function entry(custId: number, patch: Partial<ChampionshipEntry> = {}): ChampionshipEntry {
  return { custId, displayName: `Driver ${custId}`, carNumber: String(custId), team: '', ...patch };
}

/** [driver, rank, points] in the order of the table. */
function ranking(rounds: readonly ChampionshipRound[], config: ChampionshipConfig) {
  // No live round is passed, so the confirmed points are the whole result here.
  return championshipStandings(config, rounds, null, nobody).drivers.map((row) => [
    row.custId,
    row.rank,
    row.confirmedPoints,
  ]);
}

/**
 * Turns the usual order round: driver 1 gets only 15 here. With one drop he must lose a 25
 * instead, which leaves 25 + 15 = 40 and shows that the final is kept even as his worst round.
 */
const final = raceRound([3, 2, 1], {}, { finalRound: true });

// Each case holds a title, the rounds, the rules that differ from the defaults, and the expected
// rows as driver, rank and points. In the case of the missed round, driver 1 has 25, nothing and
// 18; the drop takes the empty round and leaves 43. Driver 2 has 18, 25 and 25 and loses the 18,
// which leaves 50. In the penalty case, driver 1 has 50 + 18 + 18, drops an 18 and then loses 10,
// which gives 58; a doubled penalty would give 48.
it.each<[string, ChampionshipRound[], Partial<PointsRules>, number[][]]>([
  // 25 + 18 against 18 + 25 + nothing: one win each, one second place each.
  [
    'the lower id decides between identical seasons',
    [raceRound([2, 1]), raceRound([1, 2])],
    {},
    [
      [1, 1, 43],
      [2, 2, 43],
    ],
  ],
  [
    'a win beats steady places with the same points',
    [raceRound([1, 2, 3]), raceRound([4, 2, 3, 1])],
    { positionPoints: [4, 2, 1] },
    [
      [1, 1, 4],
      [4, 2, 4],
      [2, 3, 4],
      [3, 4, 2],
    ],
  ],
  [
    'third places decide when wins and seconds are equal',
    [raceRound([1, 2, 3, 4]), raceRound([2, 1, 4, 3]), raceRound([5, 6, 2, 7, 8, 1])],
    { positionPoints: [5, 3, 0, 0, 0, 0], tailPoints: 0 },
    [
      [2, 1, 8],
      [1, 2, 8],
      [5, 3, 5],
      [6, 4, 3],
      [3, 5, 0],
      [4, 6, 0],
      [7, 7, 0],
      [8, 8, 0],
    ],
  ],
  [
    'nothing is dropped from two rounds of two',
    [raceRound([1, 2]), raceRound([1, 2])],
    { dropWorst: 2 },
    [
      [1, 1, 50],
      [2, 2, 36],
    ],
  ],
  [
    'a missed round is the first to go',
    [raceRound([1, 2]), raceRound([2]), raceRound([2, 1])],
    { dropWorst: 1 },
    [
      [2, 1, 50],
      [1, 2, 43],
    ],
  ],
  [
    'the final counts, whatever it was',
    [raceRound([1, 2, 3]), raceRound([1, 2, 3]), final],
    { dropWorst: 1, dropExempt: { finalRound: true, bonuses: false, dsqRounds: false } },
    [
      [1, 1, 40],
      [3, 2, 40],
      [2, 3, 36],
    ],
  ],
  [
    'a disqualification cannot be dropped',
    [raceRound([1, 2]), raceRound([1, 2], { 1: { dsq: true } }), raceRound([1, 2])],
    { dropWorst: 1, dropExempt: { finalRound: false, bonuses: false, dsqRounds: true } },
    [
      [2, 1, 36],
      [1, 2, 25],
    ],
  ],
  [
    'bonuses outlive the round they were won in',
    [raceRound([1, 2], { 1: { startPos: 1 } }), raceRound([1, 2]), raceRound([1, 2])],
    { dropWorst: 1, polePoints: 3, dropExempt: { finalRound: false, bonuses: true, dsqRounds: false } },
    [
      [1, 1, 53],
      [2, 2, 36],
    ],
  ],
  [
    'a round for bonuses only is neither scored nor dropped',
    [raceRound([1, 2]), raceRound([2, 1], { 2: { startPos: 1 } }, { pointsOff: true })],
    { dropWorst: 1, polePoints: 3 },
    [
      [1, 1, 25],
      [2, 2, 21],
    ],
  ],
  [
    'penalty points are neither multiplied nor dropped',
    [
      raceRound([1, 2], { 1: { licencePoints: -10 } }, { multiplier: 2 }),
      raceRound([2, 1]),
      raceRound([2, 1]),
    ],
    { dropWorst: 1 },
    [
      [2, 1, 61],
      [1, 2, 58],
    ],
  ],
  [
    'tenths that add up to the same are the same',
    [raceRound([1, 2]), raceRound([2, 1, 3], { 3: { pointsOverride: 0.3 } })],
    { positionPoints: [0.2, 0.1], sharedTies: true },
    [
      [1, 1, 0.3],
      [2, 1, 0.3],
      [3, 1, 0.3],
    ],
  ],
])('%s', (_, rounds, rules, expected) => {
  // The order of the rows is compared too, so a right total in the wrong place fails.
  expect(ranking(rounds, championship(rules))).toEqual(expected);
});

/** A round that gives each driver these points. */
function pointsRound(points: Record<number, number>, patch: Partial<ChampionshipRound> = {}) {
  // Whole-number keys of an object come out in ascending order, so the finishing order is that of
  // the ids, however the literal is written.
  const custIds = Object.keys(points).map(Number);
  const rows = Object.fromEntries(custIds.map((custId) => [custId, { pointsOverride: points[custId] }]));
  return raceRound(custIds, rows, patch);
}

// A shared rank uses up the places behind it: 50, 40, 40, 30, 30 gives 1, 2, 2, 4, 4. Classes
// count separately, so driver 2, alone in GT4, is first there, while drivers 4 and 5 share third
// in GT3.
it('lets equal totals share a rank, in the table and in each class', () => {
  const rounds = [pointsRound({ 1: 50, 2: 40, 3: 40, 4: 30, 5: 30 })];
  const entries = [1, 2, 3, 4, 5].map((id) => entry(id, { carClass: id === 2 ? 'GT4' : 'GT3' }));
  const { drivers } = championshipStandings(
    championship({ sharedTies: true, scoreByClass: true }, { entries }),
    rounds,
    null,
    nobody,
  );
  expect(drivers.map((row) => [row.rank, row.tied, row.classRank])).toEqual([
    [1, undefined, 1],
    [2, true, 1],
    [2, true, 2],
    [4, true, 3],
    [4, true, 3],
  ]);
});

it('ranks drivers without an entry in the class that they raced in', () => {
  const round = pointsRound({ 1: 50, 2: 40, 3: 30, 4: 20 });
  // Odd ids race in GT3 and even ones in GT4, so driver 4 races in another class than the one he
  // is entered in.
  const rows = round.rows.map((row) => ({ ...row, carClass: row.custId % 2 ? 'GT3' : 'GT4' }));
  const config = championship({ scoreByClass: true }, { entries: [entry(4, { carClass: 'GT3' })] });
  const { drivers } = championshipStandings(config, [{ ...round, rows }], null, nobody);
  // Driver 4 is third in GT3, behind 1 and 3, because the class of his entry goes before the raced
  // one. By the raced class he would be second in GT4, behind driver 2.
  expect(drivers.map(({ custId, classRank }) => [custId, classRank])).toEqual([
    [1, 1],
    [2, 1],
    [3, 2],
    [4, 3],
  ]);
});

it('has whoever waits for his team-mate to get out in the class of their car', () => {
  const round = raceRound([1, 2, 3, 4, 8]);
  // Car 10 has one class besides a blank, and car 77 appears with two classes that contradict each
  // other. Nobody races car 7.
  const cars: Record<number, [carNumber: string, carClass: string]> = {
    1: ['1', 'GT3'],
    2: ['10', 'GT4'],
    3: ['77', 'GT3'],
    4: ['77', 'GT4'],
    // A file often tells no class of a substitute.
    8: ['10', ''],
  };
  const rows = round.rows.map((row) => {
    const [carNumber = '', carClass = ''] = cars[row.custId] ?? [];
    return { ...row, carNumber, carClass };
  });
  const waiting = [entry(5, { carNumber: '10' }), entry(6, { carNumber: '77' }), entry(7)];
  // The round is passed as the live one with nothing stored, so a class can be found only through
  // the race being run.
  const classesIn = (entries: ChampionshipEntry[]) => {
    const { drivers } = championshipStandings(championship({}, { entries }), [], { ...round, rows }, nobody);
    return [5, 6, 7].map((id) => drivers.find(({ custId }) => custId === id)?.carClass);
  };
  // Driver 5 gets GT4 from car 10, whose blank row doesn't count against it. Driver 6 gets nothing
  // because car 77 is ambiguous, and driver 7 nothing because his car is absent.
  expect(classesIn([entry(1), ...waiting])).toEqual(['GT4', undefined, undefined]);
  // Here the cars have other numbers than in the season.
  expect(classesIn([entry(1, { carNumber: '2' }), ...waiting])).toEqual([undefined, undefined, undefined]);
});

// The declared position settles the tie at 40 in favour of driver 3, and the two no longer share a
// rank although `sharedTies` is on. It doesn't outweigh points: driver 3 declares position 1 and
// still stands behind the 50 of driver 1.
it('seats drivers where the league declared them', () => {
  const config = championship(
    { sharedTies: true },
    { entries: [entry(3, { declaredPosition: 1 }), entry(4, { declaredPosition: 2 })] },
  );
  const rounds = [pointsRound({ 1: 50, 2: 40, 3: 40, 4: 20 })];
  expect(ranking(rounds, config)).toEqual([
    [1, 1, 50],
    [3, 2, 40],
    [2, 3, 40],
    [4, 4, 20],
  ]);
});

it('shows what the running race would change', () => {
  const config = championship(
    {},
    {
      qualifyTop: 1,
      entries: [
        entry(1, { displayCarNumber: '01', displayTeam: 'Works', team: 'works-a' }),
        entry(2, { stats: { wins: 7, roundsCounted: 9, bestFinish: 0 } }),
        entry(9, { excluded: true }),
        // A line that is still empty.
        entry(-2_000_001, { displayName: '', carNumber: '' }),
      ],
    },
  );
  // The excluded winner keeps his place in the scoring: driver 1 gets 18 for second and then 25,
  // which makes 43, and driver 2 gets 15 + 18 = 33.
  const rounds = [raceRound([9, 1, 2]), raceRound([1, 2], {}, { roundId: 'r2' })];
  const live = raceRound([2, 3, 9], {
    2: { pointsOverride: 40, team: ' Hill ' },
    3: { excluded: false },
  });
  const table = championshipStandings(
    config,
    rounds,
    live,
    new Map([
      [2, { displayName: 'Driver 2', carNumber: '22' }],
      [3, { displayName: 'Guest', carNumber: '33' }],
    ]),
  );
  // Driver 2 goes from 33 to 73 and passes driver 1, so the movers are 1 and -1 and the cut
  // follows the projected order. His entered 7 wins and 9 rounds replace the counted ones, while a
  // best finish of 0 counts as not entered. The guest had no rank before, so his mover is 0. The
  // excluded driver and the empty line get no row.
  expect(table).toMatchObject({ phase: 'regular', projected: true, cutLine: 1 });
  expect(
    table.drivers.map((row) => [
      row.rank,
      row.displayName,
      row.carNumber,
      row.team,
      row.confirmedPoints,
      row.projectedPoints,
      row.moverDelta,
      row.aboveCut,
      row.wins,
      row.bestFinish,
      row.roundsCounted,
    ]),
  ).toEqual([
    [1, 'Driver 2', '22', 'Hill', 33, 73, 1, true, 7, 1, 9],
    [2, 'Driver 1', '01', 'Works', 43, 43, -1, false, 1, 1, 3],
    [3, 'Guest', '33', '', 0, 18, 0, false, 0, 2, 3],
  ]);
});

it('leaves equal drivers where they are when a race tells their ids', () => {
  const typed = {
    config: championship({}, { entries: [entry(-8, { carNumber: '8' }), entry(-7, { carNumber: '7' })] }),
    rounds: [raceRound([-8, -7]), raceRound([-7, -8])],
  };
  // The new ids reverse the numeric order on purpose: -8 becomes 100 and -7 becomes 900. If the
  // lower id alone decided the tie at 43, the two would swap.
  const raced = withKnownIds(typed, [
    { custId: 100, carNumber: '8', driverName: 'Driver -8' },
    { custId: 900, carNumber: '7', driverName: 'Driver -7' },
  ]);
  const playoff = { ...raced.config.playoff, enabled: true, playoffSize: 2 };
  // A single playoff round is enough to switch to the playoff table. Drivers 5 and 6 race it, so
  // the two qualifiers still stand as the regular season left them.
  const inPlayoff = [...raced.rounds, raceRound([5, 6], {}, { playoffStage: 0 })];
  const orders = [
    ranking(typed.rounds, typed.config),
    ranking(raced.rounds, raced.config),
    ranking(inPlayoff, { ...raced.config, playoff }).slice(0, 2),
  ].map((rows) => rows.map(([custId]) => custId));
  expect(orders).toEqual([
    [-7, -8],
    [900, 100],
    [900, 100],
  ]);
});

// The first source gives 1 and 2, the third gives 2 and 4, and driver 2 enters once. The source
// that doesn't exist is skipped, and driver 8 is absent because the qualified field replaces the
// stored entries.
it('fills the field with the best of other championships, each driver once', () => {
  const am = { config: championship({}), rounds: [raceRound([1, 2, 3])] };
  const pro = { config: championship({}), rounds: [raceRound([2, 4, 5])] };
  const finals = championship(
    {},
    {
      entries: [entry(8)],
      qualifiesFrom: [
        { championshipId: 'am', topN: 2 },
        { championshipId: 'gone', topN: 5 },
        { championshipId: 'pro', topN: 2 },
      ],
    },
  );
  const { drivers } = standingsWithQualifiers({ config: finals, rounds: [] }, { am, pro }, null, nobody);
  expect(drivers.map((row) => row.custId)).toEqual([1, 2, 4]);
});

it('takes what the league does not know of a driver from the race', () => {
  // A name that is just `#` and the id counts as no name, so the one from the race replaces it.
  // Without a live car it stays as the last resort.
  const config = championship({}, { entries: [entry(3, { displayName: '#3' })] });
  const shownAmong = (cars: Parameters<typeof liveCarsById>[0]) => {
    const [row] = championshipStandings(config, [raceRound([3])], null, liveCarsById(cars)).drivers;
    return [row?.displayName, row?.country];
  };
  expect(shownAmong([{ custId: 3, driverName: 'Kim', carNumber: '7', country: 'NO' }])).toEqual([
    'Kim',
    'NO',
  ]);
  expect(shownAmong([])).toEqual(['#3', undefined]);
});
