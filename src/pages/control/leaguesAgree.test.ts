// One championship, told by every graphic, list and page: none of them may contradict another one, nor the rules.
import { expect, test } from 'vitest';
import { calculationSources, type SourceSubject } from '#common/document/data/calculationSources.ts';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import { standingsBlock, standingsCardPayload } from '#common/league/points/standingsPayloads.ts';
import type {
  ChampionshipConfig,
  ChampionshipRound,
  PointsRules,
  RoundRow,
  StandingsTable,
} from '#common/league/points/types.ts';
import {
  championshipDriverValues,
  championshipOrderCustIds,
  championshipSessionValues,
} from '#common/race/dataPoints/championshipValues.ts';
import { championshipModel } from '#common/race/leagueHistoryCards.ts';
import { raceRound } from '../../../tests/lib/raceRound.ts';
import { simCar } from '../../../tests/lib/simCar.ts';
import { withRaceCounted } from '../overlays/custom/lists/championshipOverride.ts';
import {
  pointsShown,
  shownStandings,
  splitClasses,
  titleTables,
} from '../overlays/graphics/championship/championshipTable.ts';
import { driverStanding } from '../overlays/graphics/championship/driverStanding.ts';
import { type LeagueCellContext, leagueCells } from '../overlays/graphics/looks/leagueCells.ts';
import { projectedPointsGain } from '../overlays/timing/pylon/resultRows.ts';
import { championshipStandingsGroups } from '../settings/championship/standingsGroups.ts';

/** The same league for the same number. */
function dice(seed: number) {
  // Beyond 32 bits for most seeds but still an exact integer; the bit operations in roll cut it
  // down to 32.
  let state = seed * 2_654_435_761;
  const roll = (sides: number) => {
    // Math.imul multiplies in 32 bits, where a plain product would lose its low digits, and | 0
    // wraps the sum back into that range.
    state = (Math.imul(state ^ (state >>> 15), 2_246_822_519) + 0x9e3779b9) | 0;
    // >>> 0 makes the number non-negative, so the remainder lies between 0 and sides - 1: roll(3)
    // gives 0, 1 or 2.
    return ((state ^ (state >>> 13)) >>> 0) % sides;
  };
  // An empty list gives undefined in spite of the cast, as the remainder by 0 is NaN.
  const pick = <Item>(items: readonly Item[]) => items[roll(items.length)] as Item;
  // Every item draws its sort key once, beforehand. Drawing inside the comparison would make it
  // contradict itself and tie the result to how the engine sorts.
  const shuffled = <Item>(items: readonly Item[]) =>
    items
      .map((item) => ({ item, at: roll(1_000_000) }))
      .sort((a, b) => a.at - b.at)
      .map(({ item }) => item);
  return { roll, pick, shuffled };
}

const classNames = ['GT3', 'GT4', 'LMP2'];

/**
 * All draws come from one sequence, so the order of the calls is part of the league: a roll added
 * in the middle changes everything after it for the same seed.
 */
function leagueOf(seed: number) {
  const { roll, pick, shuffled } = dice(seed);
  // Four to twelve drivers, numbered from 101.
  const drivers = Array.from({ length: 4 + roll(9) }, (_, index) => 101 + index);
  const classes = classNames.slice(0, 1 + roll(3));
  // With a single class the drivers carry none at all, which is the case of a league without
  // classes. With several, chance may still put everybody into the same one.
  const classOf = new Map(drivers.map((custId) => [custId, classes.length > 1 ? pick(classes) : '']));
  // The lists are short on purpose: with up to twelve drivers, places beyond their end occur and
  // fall to tailPoints. 10.5 brings in points that aren't whole.
  const points: PointsRules = {
    ...defaultChampionshipConfig().points,
    positionPoints: pick([
      [25, 18, 15, 12, 10],
      [3, 2, 2, 1],
      [10.5, 6, 3],
    ]),
    tailPoints: roll(2),
    fastestLapPoints: roll(3),
    dnfPoints: pick([null, 0]),
    dropWorst: roll(3),
    sharedTies: roll(2) === 0,
    scoreByClass: classes.length > 1 && roll(2) === 0,
  };
  // About one driver in five is not on the entry list but can still start, so the table has to
  // cope with drivers it learns of from a race.
  const entered = drivers.filter(() => roll(5) > 0);
  // An entry without a class lacks the carClass key altogether, just as the rows of the races do.
  const config: ChampionshipConfig = {
    ...defaultChampionshipConfig(),
    name: 'Cup',
    points,
    qualifyTop: roll(2) * 3,
    entries: entered.map((custId) => ({
      ...{
        custId,
        displayName: `Driver ${custId}`,
        carNumber: `${custId - 100}`,
        team: `Team ${custId % 4}`,
      },
      ...(classOf.get(custId) && { carClass: classOf.get(custId) }),
    })),
  };
  const race = (index: number): ChampionshipRound => {
    // Each driver misses about one race in six, which gives the dropped results something to work
    // on.
    const starters = shuffled(drivers).filter(() => roll(6) > 0);
    // Undefined if nobody starts; then there are no rows to mark either.
    const fastest = pick(starters);
    // Counts the finishers of each class while the rows are built in finishing order: GT3, GT4,
    // GT3 get the class places 1, 1 and 2.
    const inClass = new Map<string, number>();
    // Retired and disqualified drivers keep their place, and those behind them don't move up. One
    // row can be both.
    const rows = starters.map((custId, place): RoundRow => {
      const carClass = classOf.get(custId) ?? '';
      inClass.set(carClass, (inClass.get(carClass) ?? 0) + 1);
      return {
        ...{ custId, team: '', finishPos: place + 1, classPos: inClass.get(carClass) ?? 0, startPos: 0 },
        ...{ lapsLed: 0, fastestLap: custId === fastest, pointsOverride: null },
        ...{ dnf: roll(8) === 0, dsq: roll(12) === 0 },
        ...(carClass && { carClass }),
      };
    });
    const at = { seasonRound: index, playoffStage: null, recordedAt: '' };
    return { ...at, roundId: `r${index}`, label: `Round ${index}`, rows };
  };
  // None to five rounds, so leagues that haven't begun are among them.
  const rounds = Array.from({ length: roll(6) }, (_, index) => race(index + 1));
  // The number 90 keeps the id of the running race apart from those of the rounds, which end at 5.
  return { config, rounds, live: roll(2) === 0 ? race(90) : null };
}

/** What the rules give, without any of the program's own reckoning. */
function pointsByRules({ points }: ChampionshipConfig, rounds: readonly ChampionshipRound[], custId: number) {
  // Deliberately written without the scoring functions it is compared with; sharing one would let
  // the same error stand on both sides.
  const { positionPoints, tailPoints, fastestLapPoints, dnfPoints, dropWorst, scoreByClass } = points;
  // A missed round scores 0 and stays in the list, so it can be one of those that are dropped.
  const scores = rounds.map(({ rows }) => {
    const row = rows.find((one) => one.custId === custId);
    // Disqualification also costs the point for the fastest lap, which a retired driver keeps.
    if (!row || row.dsq) return 0;
    const place = scoreByClass ? row.classPos : row.finishPos;
    // null for dnfPoints scores a retired driver by his place, while 0 gives him nothing for it.
    // With [3, 2, 2, 1] the fifth place is past the list and gets tailPoints.
    const forPlace = row.dnf && dnfPoints !== null ? dnfPoints : (positionPoints[place - 1] ?? tailPoints);
    return forPlace + (row.fastestLap ? fastestLapPoints : 0);
  });
  // Drops the worst only where more rounds were run than are dropped: with dropWorst 2, scores of
  // 7, 3 and 0 leave 7, but 7 and 3 both count.
  const counted = scores
    .sort((a, b) => b - a)
    .slice(0, scores.length - (scores.length > dropWorst ? dropWorst : 0));
  return counted.reduce((sum, score) => sum + score, 0);
}

/**
 * Keyed by the name of the graphic, so a failed comparison says which one differs.
 */
type Told = Record<string, readonly [place: number | string, points: number | string]>;
const pointsModes = ['auto', 'confirmed', 'projected'] as const;

/** The driver's place and points on each graphic that tells them. */
function toldOf(standings: StandingsTable, custId: number, pointsMode: (typeof pointsModes)[number]): Told {
  // The table as this mode shows it; shown.projected then tells pointsShown which of the two point
  // counts was meant.
  const shown = shownStandings(standings, { pointsMode });
  const pointsOf = (row: StandingsTable['drivers'][number]) =>
    pointsShown(row, { pointsMode }, shown.projected);
  const titles = titleTables(shown.drivers);
  // A driver found in no title gets an empty table, so the lookups below come out empty instead of
  // throwing.
  const title = titles.find(({ rows }) => rows.some((row) => row.custId === custId)) ?? {
    carClass: null,
    rows: [],
  };
  const onCards = title.rows.find((row) => row.custId === custId);
  // Given the untouched standings, since it applies the points mode by itself.
  const plate = driverStanding(standings, custId, { pointsMode });
  const history = { ...defaultSceneConfig.norvaneHistory };
  // Fifteen rows are more than the twelve drivers a league can have here, so nobody is missing
  // because the board is full.
  const board = championshipModel({ ...shown, drivers: [...title.rows] }, {
    ...history,
    championship: { ...history.championship, rows: 15 },
  } as never)?.rows.find((row) => row.custId === custId);
  // These cells are finished text. Below they are turned back into numbers, the rank without its
  // leading character.
  const cells = leagueCells(
    (['rank', 'points'] as const).map((key) => ({ source: 'record', key })),
    { car: simCar(0, { custId }), standing: plate } as unknown as LeagueCellContext,
  ).map(({ text }) => text);
  // Designs read the confirmed fields, so for the other modes they get a table in which the
  // running race already counts.
  const designed = championshipDriverValues(
    pointsMode === 'confirmed' ? standings : withRaceCounted(standings),
    custId,
  );
  // Before that the order is that of the entry list, which is no place to tell of a driver.
  const hasBegun = title.rows.some((row) => pointsOf(row) !== 0);
  // With several titles a design has to give the rank within the class; with one, the overall rank
  // is the same thing.
  const hasTitles = titles.length > 1;
  const split = splitClasses(shown.drivers)
    .flatMap(({ rows }) => rows)
    .find((row) => row.custId === custId);
  // Entries that don't apply are left out rather than left empty: the cards of a driver before
  // anybody has points, and the class tables where there is one title.
  return {
    'title cards': [onCards?.rank ?? '', onCards ? pointsOf(onCards) : ''],
    ...(hasBegun && {
      'driver cards': [plate?.row.rank ?? '', plate?.points ?? ''] as const,
      'the Norvane card': [Number(cells[0]?.slice(1)), Number(cells[1])] as const,
    }),
    'the Norvane board': [board?.rank ?? '', board?.points ?? ''],
    'a design in their place': [
      (hasTitles ? designed?.classRank : designed?.rank) as number,
      designed?.points as number,
    ],
    ...(hasTitles && split && { 'a table for each class': [split.rank, pointsOf(split)] as const }),
  };
}

/** Who lacks how much to the first of his title. */
function gapsOf(standings: StandingsTable, custId: number): readonly (number | null)[] {
  const plate = driverStanding(standings, custId, { pointsMode: 'auto' });
  // Null says the driver has no standing; 0 says he has nobody ahead to measure against.
  const gap = plate ? (plate.leader ? plate.leader.points - (plate.points ?? 0) : 0) : null;
  const designed = championshipDriverValues(withRaceCounted(standings), custId);
  // Rounded to thousandths so that the two ways of subtracting can't differ in the last digits.
  // The one && keeps null as null, which the multiplication would turn into 0 and so pass for a
  // leader.
  return [gap, designed?.pointsGapToLeader as number].map((one) => one && Math.round(one * 1000) / 1000);
}

test('every graphic, list and page tells the same of a league, and what its rules say', () => {
  for (let seed = 1; seed <= 150; seed += 1) {
    const { config, rounds, live } = leagueOf(seed);
    const standings = championshipStandings(config, rounds, live, new Map());
    const { drivers } = standings;
    // The seed in each message is enough to rebuild the failing league with leagueOf.
    const about = (what: string) => `league ${seed}: ${what}`;
    // The running race counts as one more round for the projected points, and it can change which
    // results are dropped.
    const withLive = live ? [...rounds, live] : rounds;
    // Drivers without classes who score together: one table, one leader.
    const isOneTitle = !config.points.scoreByClass && drivers.every(({ carClass }) => !carClass);

    for (const { custId, confirmedPoints, projectedPoints, confirmedRank } of drivers) {
      // First without the running race, then with it, in the order of confirmed and projected
      // points.
      const byRules = [rounds, withLive].map((counted) => pointsByRules(config, counted, custId));
      expect([confirmedPoints, projectedPoints], about(`points of ${custId}`)).toEqual(byRules);
      for (const pointsMode of pointsModes) {
        // Whoever drives his first race now isn't in the table before it.
        if (pointsMode === 'confirmed' && confirmedRank === 0) continue;
        const told = toldOf(standings, custId, pointsMode);
        const expected = told['title cards'];
        // Built from the keys that were told, so a graphic left out by toldOf isn't asked for, and
        // each one present must match the title cards.
        expect(told, about(`${custId}, ${pointsMode}`)).toEqual(
          Object.fromEntries(Object.keys(told).map((graphic) => [graphic, expected])),
        );
      }
      // Leagues whose drivers have classes but score together are passed over for the gaps.
      if (isOneTitle || config.points.scoreByClass) {
        const [gap, designed] = gapsOf(standings, custId);
        expect(designed, about(`gap of ${custId}`)).toBe(gap);
      }
    }

    // What leaves the machine, and what stands in the settings, is the table without the race that runs.
    const before = shownStandings(standings, { pointsMode: 'confirmed' });
    // The yardstick for the rest of this round: reckoned with no running race at all, instead of
    // hiding one that was counted.
    const counted = championshipStandings(config, rounds, null, new Map());
    // Sorted by driver so that this compares values alone; the order has its own check right
    // after.
    const rowsOf = (table: Pick<StandingsTable, 'drivers'>) =>
      table.drivers
        .map(({ custId, confirmedPoints, wins, bestFinish, droppedPoints }) => ({
          ...{ custId, confirmedPoints, wins, bestFinish, droppedPoints },
        }))
        .sort((a, b) => a.custId - b.custId);
    expect(rowsOf(before), about('before the race')).toEqual(rowsOf(counted));
    const order = counted.drivers.map(({ custId }) => custId);
    expect(
      before.drivers.map(({ custId }) => custId),
      about('order before the race'),
    ).toEqual(order);
    expect(championshipOrderCustIds(standings, { order: 'confirmed' }), about('its list')).toEqual(order);
    // No block at all passes as an empty one, which matches only if the table has no drivers
    // either.
    expect(
      standingsBlock(counted, null, 0)?.rows.map(({ rank, custId, points }) => [rank, custId, points]) ?? [],
      about('the page of the league'),
    ).toEqual(counted.drivers.map(({ rank, custId, confirmedPoints }) => [rank, custId, confirmedPoints]));
    expect(
      standingsCardPayload(counted, null)?.standings.map(({ rank, points }) => [rank, points]) ?? [],
      about('the relay board'),
    ).toEqual(counted.drivers.map(({ rank, confirmedPoints }) => [rank, confirmedPoints]));
    const groups = championshipStandingsGroups(counted, config.points.scoreByClass);
    // Goes through the titles and looks up the group of that name; a missing group gives undefined
    // and fails. The league without classes is found under ''.
    for (const { carClass, rows } of titleTables(counted.drivers))
      expect(
        groups
          .find(({ name }) => name === (carClass ?? ''))
          ?.rows.map(({ rank, driver }) => [rank, driver.custId]),
        about(`settings, ${carClass}`),
      ).toEqual(rows.map(({ rank, custId }) => [rank, custId]));
    // Once the race is counted, its confirmed order has to be the projected order of the table it
    // was made from.
    expect(
      championshipOrderCustIds(withRaceCounted(standings), { order: 'confirmed' }),
      about('lists'),
    ).toEqual(championshipOrderCustIds(standings, { order: 'projected' }));
    checkCalculations(standings, about);
  }
});

test('in a playoff, too, graphics of one’s own and formulas tell what the others tell', () => {
  const config = defaultChampionshipConfig();
  const stage = { label: '', roundCount: 1, advanceCount: 2, resetToBase: true };
  // Three drivers enter and two advance from a stage, so in the second stage the third one is out.
  // That is why no projected gain is expected for him at the end.
  config.playoff = { ...config.playoff, enabled: true, playoffSize: 3, stages: [stage, stage] };
  // A playoff race has a stage and no season round; raceRound gets both so that it isn't scored as
  // part of the season.
  const race = (playoffStage: number) => raceRound([1, 2, 3, 4], {}, { playoffStage, seasonRound: null });
  const season = [raceRound([1, 2, 3, 4]), race(0)];
  // Three moments in turn: the first stage run, the second running live, and that same race
  // finished.
  for (const [rounds, live] of [
    [season, null],
    [season, race(1)],
    [[...season, race(1)], null],
  ] as const) {
    const standings = championshipStandings(config, rounds, live, new Map());
    const shown = withRaceCounted(standings);
    const { championshipCutLine, championshipPhase } = championshipSessionValues({
      championshipId: '',
      standings: shown,
    });
    const onAir = shownStandings(standings, { pointsMode: 'auto' });
    // The designs read the table with the race counted, the graphics the one shown on air; cut
    // line and phase must agree between the two.
    expect([championshipCutLine, championshipPhase]).toEqual([onAir.cutLine, onAir.phase]);
    expect(standingsCardPayload(standings, null)?.phase).toBe(onAir.phase);
    for (const { custId, advancing } of onAir.drivers) {
      const values = championshipDriverValues(shown, custId);
      const points = driverStanding(standings, custId, { pointsMode: 'auto' })?.points;
      expect([values?.points, values?.advancing], `${custId}`).toEqual([points, advancing]);
    }
    // There is no seed to name here, so the message is passed through as it is.
    checkCalculations(standings, (what) => what);
    // Also where a new stage puts its drivers back.
    if (live)
      expect([1, 2, 3].map((custId) => projectedPointsGain(standings, custId))).toEqual([25, 18, undefined]);
  }
});

function checkCalculations(standings: StandingsTable, about: (what: string) => string) {
  // A key without a source reads as undefined, so a renamed source shows up as a difference from
  // the values below.
  const read = (key: string, custId: number) =>
    calculationSources
      .find((source) => source.key === `championship.${key}`)
      ?.read({ championship: standings, custId } as unknown as SourceSubject);
  for (const { custId } of standings.drivers) {
    // Taken from the same table without counting the running race, so points, rank and gap are the
    // confirmed ones here.
    const values = championshipDriverValues(standings as ChampionshipPayload['standings'], custId);
    // Compared by position: the keys listed here and the values expected below have to stay in the
    // same order.
    expect(
      ['confirmedPoints', 'projectedPoints', 'confirmedRank', 'wins', 'confirmedPointsGap'].map((key) =>
        read(key, custId),
      ),
      about(`calculated values of ${custId}`),
    ).toEqual([
      values?.points,
      values?.projectedPoints,
      values?.rank,
      values?.wins,
      values?.pointsGapToLeader,
    ]);
  }
}
