/*
 * Plays a season of eight rounds against the real projection and compares every total with a
 * separate, simpler reckoning. The helpers at the top fix who finishes where, for which team and
 * under which number; both `reckon` and the faked league answer draw on them, so the two sides
 * start from the same facts. The first seven rounds are pulled one by one from the league, each
 * into the store that the last pull left. The eighth is live: a heat, then a feature whose order
 * is changed while the heat stays as it ended.
 */
import { expect, test } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { liveProjectionRound } from '#common/league/points/liveRound.ts';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { projectChampionship } from '../../race/model/championship.ts';
import { createOfficialSeasons } from './createOfficialSeasons.ts';
import { seasonScoring } from './seasonScoring.ts';

const TABLE = [10, 7, 5, 3, 2, 1];
const DROPS = 2;
const ROUNDS = 8;
const now = Date.parse('2026-06-06T19:00:00Z');
const drivers = [100, 101, 102, 103, 104, 105];
/** Another winner each time, and no round like the one before. */
const orderOf = (round: number) =>
  drivers.toSorted((a, b) => ((a * round * 7) % 11) - ((b * round * 7) % 11) || a - b);
/** Driver 101 is disqualified in round 3. */
const isDisqualified = (custId: number, round: number) => custId === 101 && round === 3;
/** Driver 102 joins the blue team for round 6. */
const teamOf = (custId: number, round: number) =>
  (custId === 102 && round >= 6) || custId > 102 ? 'Blue' : 'Red';
/** Driver 103 has another number from round 5 on. */
const numberOf = (custId: number, round: number) => (custId === 103 && round >= 5 ? '77' : String(custId));

/**
 * A disqualified driver scores nothing, but nobody moves up: in round 3, driver 101 is fifth and
 * loses 2 points, while driver 100 in sixth still gets 1.
 */
const pointsIn = (custId: number, round: number, order = orderOf(round)) =>
  isDisqualified(custId, round) ? 0 : (TABLE[order.indexOf(custId)] ?? 0);

/** The season by hand: the best rounds of each driver, and every point for the team that he drove for. */
function reckon(rounds: number, tonight: (custId: number) => number = () => 0, isLive = false) {
  // The live round counts towards the drops as well. After seven rounds and a live one there are
  // eight scores, of which the best six count.
  const total = rounds + (isLive ? 1 : 0);
  const scores = (custId: number) => [
    ...Array.from({ length: rounds }, (_, index) => pointsIn(custId, index + 1)),
    ...(isLive ? [tonight(custId)] : []),
  ];
  const sum = (values: readonly number[]) => values.reduce((all, value) => all + value, 0);
  // Sorted from the lowest, so the slice cuts the worst two. With one or two rounds nothing is
  // dropped, or no score would be left.
  const counted = (custId: number) =>
    sum(
      scores(custId)
        .sort((a, b) => a - b)
        .slice(total > DROPS ? DROPS : 0),
    );
  // Teams have no drops, and a score stays with the team of its own round: what driver 102 earned
  // up to round 5 remains with Red after the move. After round 1, Blue has 10 + 5 + 2 = 17 and Red
  // 7 + 3 + 1 = 11.
  const team = (name: string) =>
    sum(drivers.flatMap((custId) => scores(custId).filter((_, index) => teamOf(custId, index + 1) === name)));
  return {
    drivers: Object.fromEntries(drivers.map((custId) => [custId, counted(custId)])),
    teams: { Blue: team('Blue'), Red: team('Red') },
  };
}

/** As the league answers after its round. */
const seasonAfter = (rounds: number) => ({
  seasonId: 's',
  scoringSeq: rounds,
  rules: {
    version: 1,
    rules: {
      points: { positionPoints: TABLE, dropWorst: DROPS },
      teams: [
        { teamKey: 'red', displayName: 'Red' },
        { teamKey: 'blue', displayName: 'Blue' },
      ],
    },
  },
  entries: drivers.map((custId) => ({
    custId,
    displayName: `Driver ${custId}`,
    carNumber: numberOf(custId, rounds),
    team: teamOf(custId, rounds),
  })),
  rounds: Array.from({ length: rounds }, (_, index) => {
    const round = index + 1;
    // Each row carries the team of its own round, whereas the entries above tell only how things
    // stand after the latest one.
    const rows = drivers.map((custId) => [
      custId,
      { team: teamOf(custId, round), dsq: isDisqualified(custId, round) },
    ]);
    return raceRound(orderOf(round), Object.fromEntries(rows), { roundId: `${round}`, seasonRound: round });
  }),
  events: [
    {
      id: 'last',
      label: 'Final',
      round: ROUNDS,
      startsAt: new Date(now).toISOString(),
      format: 'sum',
      sessions: [
        { id: 'heat', name: 'Heat 1', kind: 'heat', order: 1, scored: true },
        { id: 'feature', name: 'Feature', kind: 'feature', order: 2, scored: true },
      ],
    },
  ],
});

const raced = (order: readonly number[], patch: Partial<SimState>): SimState => ({
  ...emptySimState(),
  subSessionId: 9,
  sessionKind: 'race',
  cars: order.map((custId, index) => simCar(index, { custId, team: teamOf(custId, ROUNDS) })),
  ...patch,
});

test('a season of eight rounds stands as reckoned by hand after each, and moves with every place of the last', async () => {
  let rounds = 0;
  const link = { mode: 'official', leagueId: 'l', seasonId: 's' };
  // The faked call reads `rounds` when it is asked, so raising the counter is all it takes for the
  // league to have a new round.
  const season = createOfficialSeasons({
    hosted: { mock: false, call: async () => ({ ok: true, body: seasonAfter(rounds) }) },
    env: { mockHeat: null, mockCars: null },
    now: () => now,
  });
  const empty = emptyChampionshipStore();
  let store = { ...empty, config: { ...empty.config, cloudSeason: link } } as typeof empty;
  const standings = (
    state: SimState,
    finishes: Parameters<typeof projectChampionship>[0]['finishes'] = [],
  ) => {
    // Read anew each time, as is `store`, so that the table follows the latest pull.
    const cloud = season.state('c', link);
    const input = { store, all: null, state, cloud, finishes, entriesClosed: false, now };
    const { standings: table } = projectChampionship(input, seasonScoring);
    return {
      numbers: table.drivers.map(({ custId, carNumber }) => `${custId} ${carNumber}`),
      drivers: Object.fromEntries(table.drivers.map((row) => [row.custId, row.projectedPoints])),
      teams: Object.fromEntries(table.teams.map((row) => [row.displayName, row.projectedPoints])),
    };
  };

  for (rounds = 1; rounds < ROUNDS; rounds += 1) {
    const pulled = await season.pull('c', store);
    if (!pulled.ok || pulled.unchanged) throw new Error('no season');
    // Each pull has to bring something new, and is confirmed before the next one starts from its
    // store.
    pulled.applied();
    store = pulled.store;
    expect(standings(emptySimState())).toMatchObject(reckon(rounds));
  }
  // The number comes from the entries, which have had 77 for this driver since round 5.
  expect(standings(emptySimState()).numbers).toContain('103 77');

  const heatOrder = orderOf(ROUNDS);
  const heat = raced(heatOrder, { sessionNum: 2, roundLabel: 'HEAT 1' });
  const inHeat = (custId: number) => pointsIn(custId, ROUNDS, heatOrder);
  // The loop has left `rounds` at 8 although only seven were pulled, hence `ROUNDS - 1` here and
  // below.
  expect(standings(heat)).toMatchObject(reckon(ROUNDS - 1, inHeat, true));
  const round = liveProjectionRound(heat.cars);
  // The heat as it ended, under the same subsession; without it the feature would be projected
  // with no heat points to add to.
  const finishes = [{ subSessionId: 9, sessionNum: 2, label: 'HEAT 1', round, storeRoundIds: [] }];
  for (const order of [heatOrder.toReversed(), drivers, drivers.toReversed()]) {
    const feature = raced(order, { sessionNum: 3, roundLabel: 'FEATURE' });
    // Heat and feature add up to one score before the drops. The heat order of round 8 is 100 to
    // 105, so with the feature reversed driver 100 gets 10 + 1 = 11, and with the same order again
    // 20.
    const tonight = (custId: number) => inHeat(custId) + pointsIn(custId, ROUNDS, order);
    expect(standings(feature, finishes)).toMatchObject(reckon(ROUNDS - 1, tonight, true));
  }
});
