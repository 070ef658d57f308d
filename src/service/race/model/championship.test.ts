/*
 * Runs the championship builder as a whole on one small race and checks the payload it returns.
 * Three cars run for 10, 6 and 4 points, and the fixture's one stored round has them in reverse
 * order, so confirmed and projected points are easy to tell apart. The tests patch the hub's data,
 * the league's services or the session, and many compare rows of driver, confirmed points and
 * projected points. The helper makes a fresh builder for each projection, so nothing carries over;
 * the test of warnings keeps one builder, because there its memory is what counts.
 */
import { expect, it } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { LeagueServices } from '../../league/contracts.ts';
import type { LiveRoundEvent } from '../../league/season/contracts.ts';
import { defaultHubMeta, type HubMeta } from '../hubMeta.ts';
import { championshipBuilder } from './championship.ts';

/** Drivers 100, 101 and 102 run in this order. */
const race: SimState = {
  ...emptySimState(),
  subSessionId: 9,
  sessionNum: 2,
  sessionKind: 'race',
  cars: [simCar(0), simCar(1), simCar(2)],
};

/**
 * The stored round pays 10 to 102, 6 to 101 and 4 to 100. A patch replaces whole keys of the
 * config, so a test that changes the points has to spread the existing ones to keep this scale.
 */
function championship(patch: Partial<ChampionshipStore['config']> = {}): ChampionshipStore {
  const { config } = emptyChampionshipStore();
  const points = { ...config.points, positionPoints: [10, 6, 4] };
  return { config: { ...config, name: 'Cup', points, ...patch }, rounds: [raceRound([102, 101, 100])] };
}

/**
 * Without a league the builder falls back to its default of no services at all. The patch is
 * spread last, so it can also replace the championship, even with null.
 */
function project(patch: Partial<HubMeta>, league?: LeagueServices, state = race) {
  const payload = championshipBuilder(league)(state, {
    ...defaultHubMeta,
    championship: championship(),
    ...patch,
  });
  const points = payload.standings?.drivers.map((row) => [
    row.custId,
    row.confirmedPoints,
    row.projectedPoints,
  ]);
  // Sorted by driver ID, so that expectations don't depend on places in the table. Without
  // standings, points is undefined.
  return { payload, points: points?.sort(([a = 0], [b = 0]) => a - b) };
}

/**
 * What comes out when the running race adds nothing: projected equals confirmed.
 */
const confirmedOnly = [
  [100, 4, 4],
  [101, 6, 6],
  [102, 10, 10],
];

// Driver 100 leads but has no confirmed points, so his row goes. 101 still gets the 6 points of
// second place and 102 the 4 of third, not 10 and 6, because hiding happens after scoring. Just
// the ranks close up.
it('keeps the points of those behind a driver who is hidden, and doesn’t bring him into the table', () => {
  const excludedEntities = { drivers: [], classes: [], custIds: [100] };
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, { excludedEntities });
  const patch = { sceneConfig, championship: { ...championship(), rounds: [] } };
  const { points, payload } = project(patch);
  expect(points).toEqual([
    [101, 0, 6],
    [102, 0, 4],
  ]);
  expect(payload.standings?.drivers.map(({ rank }) => rank)).toEqual([1, 2]);
});

// A single one of these is enough: finals has neither name, entries nor rounds, and the last store
// has nothing but a round. A blank store gives standings of null, not an empty table.
it('waits off air with a championship that has just been made, until it has a name, a driver, a qualifier or a round', () => {
  const blank = emptyChampionshipStore();
  const said = (patch: Partial<typeof blank.config>) => ({ ...blank, config: { ...blank.config, ...patch } });
  const named = said({ name: 'Cup' });
  const finals = said({ qualifiesFrom: [{ championshipId: 'cup', topN: 8 }] });
  const isOnAir = (store: ChampionshipStore) => project({ championship: store }).payload.standings !== null;
  expect([blank, named, finals, { ...blank, rounds: championship().rounds }].map(isOnAir)).toEqual([
    false,
    true,
    true,
    true,
  ]);
});

// The car brings a name from the session too, so the override has to win over both the car and the
// entry.
it('names drivers as the operator has them named on air, whatever the entry list says', () => {
  const entry = { custId: 101, displayName: 'Entered', carNumber: '1', team: 'Blue' };
  const onAirOverrides = { 101: { name: 'On Air', team: 'Red', setAt: '' } };
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, { onAirOverrides });
  const { payload } = project({ sceneConfig, championship: championship({ entries: [entry] }) });
  const row = payload.standings?.drivers.find(({ custId }) => custId === 101);
  expect(row).toMatchObject({ displayName: 'On Air', team: 'Red' });
});

// 100 gives up first place, so 101 is first but, having retired, gets the flat 1 point instead of
// 10. 102 is then second and gets 6 rather than 4. With no stored rounds the confirmed points stay
// at 0.
it('scores a car as the operator has marked it', () => {
  const manualStatus = [
    { custId: 100, status: 'dsq' as const },
    { custId: 101, status: 'dnf' as const },
  ];
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, { manualStatus });
  const cup = championship();
  const points = { ...cup.config.points, dnfPoints: 1 };
  const patch = { sceneConfig, championship: { config: { ...cup.config, points }, rounds: [] } };
  // The car behind the disqualified one moves up, as it does on air.
  expect(project(patch).points).toEqual([
    [100, 0, 0],
    [101, 0, 1],
    [102, 0, 6],
  ]);
});

it('scores whoever is racing as such, also where towed cars are out at once', () => {
  const cup = championship();
  // Makes a mistake visible: a running car wrongly taken for retired would get 1 point instead of
  // its 10, 6 or 4.
  const points = { ...cup.config.points, dnfPoints: 1 };
  const store = { config: { ...cup.config, points }, rounds: [] };
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, { towToDnfSec: 0 });
  expect(project({ sceneConfig, championship: store }).points).toEqual(
    project({ championship: store }).points,
  );
});

// The first expectation is the full sum, 4 + 10, 6 + 6 and 10 + 4. The cases after it keep the
// race out in different ways: by the kind of session, the grid, the league, a confirmed
// subsession, closed entries or a stored result.
it('adds the running race to the standings, unless it counts already or not at all', () => {
  expect(project({}).points).toEqual([
    [100, 4, 14],
    [101, 6, 12],
    [102, 10, 14],
  ]);
  const practice = { ...race, sessionKind: 'practice' as const };
  expect(project({}, {}, practice).points).toEqual(confirmedOnly);
  const onGrid = project({}, {}, { ...race, racePhase: 'pre' });
  expect(onGrid.points).toEqual(confirmedOnly);
  expect(onGrid.payload.standings?.projected).toBe(false);
  expect(project({}, { isRoundUnscored: () => true }).points).toEqual(confirmedOnly);
  expect(project({ championshipCloud: { confirmedSubsessions: [9] } }).points).toEqual(confirmedOnly);
  const closed = project({ championshipEntriesClosed: true });
  expect(closed.points).toEqual(confirmedOnly);
  expect(closed.payload.standings?.external).toBe(true);
  // Closed entries alone leave the phase as it is; it turns complete when the outside source says
  // that the season is over.
  const phaseWhen = (isOver: boolean) =>
    project({ championshipEntriesClosed: true, yazrekMeta: { isOver } }).payload.standings?.phase;
  expect([false, true].map(phaseWhen)).toEqual(['regular', 'complete']);

  const store = championship();
  // Both ids name session 2 of subsession 9, which is the race being run. The stored result
  // already gives 100 his 4 + 10 = 14; counting the running race as well would make it 24.
  for (const roundId of ['sheet-9-2', 'race-9-2']) {
    const stored = raceRound([100, 101, 102], {}, { roundId });
    expect(project({ championship: { ...store, rounds: [...store.rounds, stored] } }).points).toEqual([
      [100, 14, 14],
      [101, 12, 12],
      [102, 14, 14],
    ]);
  }
});

it('knows the drivers of a file without ids when they race, also in the championship that they qualify for', () => {
  // The ids -1, -2 and -3 belong to cars 100, 101 and 102, which have the same names and numbers.
  // The stored round pays 10 to -3, and that has to turn up under 102.
  const entries = [0, 1, 2].map((index) => {
    const { driverName: displayName, carNumber } = simCar(index);
    return { custId: -index - 1, displayName, carNumber, team: '' };
  });
  const cup = { ...championship({ entries }), rounds: [raceRound([-3, -2, -1])] };
  const raced = [
    [100, 4, 14],
    [101, 6, 12],
    [102, 10, 14],
  ];
  expect(project({ championship: cup }).points).toEqual(raced);
  // All three entries of the cup qualify, and they do so under negative ids. Since three rows are
  // expected, a qualifier listed beside his own car as a second driver would fail here.
  const qualifiesFrom = [{ championshipId: 'cup', topN: 3 }];
  const finals = { ...championship({ qualifiesFrom }), rounds: [raceRound([102, 101, 100])] };
  expect(project({ championship: finals, championshipsAll: { cup } }).points).toEqual(raced);
});

it('counts races of the same event that the season has not confirmed yet', () => {
  const heat = raceRound([100], {}, { roundId: 'live-earlier-1' });
  // liveOpen keeps the running session in play although subsession 9 is confirmed. For 100 that
  // makes 4 + 10 from the heat = 14 confirmed, and 10 more for leading now = 24.
  const plan = { rounds: [heat], liveOpen: true, livePoleGiven: true };
  const heat1 = { subSessionId: 9, sessionNum: 1, label: 'HEAT 1', round: heat, storeRoundIds: [] };
  const subsessionFinishes = [heat1];
  const during = project(
    { subsessionFinishes, championshipCloud: { confirmedSubsessions: [9] } },
    { liveRoundPlan: () => plan, capturedRounds: () => [] },
  );
  expect(during.points?.[0]).toEqual([100, 14, 24]);

  // No race is running here, so the last captured round becomes the projected part and the one
  // before it counts as confirmed: the heat lifts 100 to 14, and the second round takes 101 from 6
  // to 16.
  const after = project(
    { subsessionFinishes },
    { capturedRounds: () => [heat, raceRound([101], {}, { roundId: 'live-between-9' })] },
    { ...race, sessionKind: 'unknown' },
  );
  expect(after.points).toEqual([
    [100, 14, 14],
    [101, 6, 16],
    [102, 10, 10],
  ]);

  // isOfOtherLeague keeps the running race out. finishesOnAir empties the list of finishes, and
  // capturedRounds isn't even asked then.
  const ofOtherLeague = project(
    { subsessionFinishes },
    {
      isOfOtherLeague: () => true,
      finishesOnAir: () => [],
      capturedRounds: ({ finishes }) => finishes.map(({ round }) => round),
    },
  );
  expect(ofOtherLeague.points).toEqual(confirmedOnly);
});

it('counts the races of one evening one after the other, also before the operator does, and none after the final', () => {
  const cup = championship();
  const stage = { label: 'Final', roundCount: 1, advanceCount: 1, resetToBase: true };
  // The stored round is the first of two regular ones, so one uncounted race is enough to reach
  // the cut. The best two then start the final from 50 points.
  const rules = { enabled: true, cutoffAfterRound: 2, playoffSize: 2, seedBasePoints: 50, stages: [stage] };
  const season = { ...cup, config: { ...cup.config, playoff: { ...cup.config.playoff, ...rules } } };
  // Pays 10 to 101, 6 to 100 and 4 to 102. It is recorded just now unless a test says otherwise,
  // because an old race, such as the one of 2020 below, isn't counted with this evening.
  const ended = (sessionNum: number, recordedAt = new Date().toISOString()) => ({
    ...{
      subSessionId: 9,
      sessionNum,
      label: 'Race',
      storeRoundIds: season.rounds.map(({ roundId }) => roundId),
    },
    round: raceRound([101, 100, 102, 103], {}, { seasonRound: 9999, recordedAt }),
  });
  const guest = { custId: 103, carNumber: '44', driverName: 'Guest' };
  const second = (
    finishes: HubMeta['subsessionFinishes'],
    championshipId = 'cup',
    championship: ChampionshipStore = season,
  ) =>
    project({
      championship,
      championshipId: 'cup',
      subsessionFinishes: finishes,
      waitingRaces: [0, 1, 3].map((sessionNum) => ({
        championshipId,
        roundKey: `9-${sessionNum}`,
        drivers: [guest],
      })),
    });
  // Of 16 : 14 : 10 points the best two race for the title.
  const final = [
    [100, 0, 0],
    [101, 50, 56],
    [102, 50, 54],
    [103, 0, 0],
  ];
  // The running race is the final now: 101 is second for 50 + 6 and 102 third for 50 + 4. 100
  // leads it but hasn't qualified, so he gets nothing.
  expect(second([ended(1)]).points).toEqual(final);
  const stillRegular = [
    [100, 4, 14],
    [101, 6, 12],
    [102, 10, 14],
  ];
  expect(second([ended(1)], 'other').points).toEqual(stillRegular);
  expect(second([ended(1, '2020-01-01T20:00:00Z')]).points).toEqual(stillRegular);
  // ended(0) completes the regular rounds and ended(1) is the final, which 101 wins for 50 + 10.
  // ended(3) and the running race come after it and add nothing.
  const { points, payload } = second([ended(0), ended(1), ended(3)]);
  expect([points, payload.standings?.phase]).toEqual([
    [
      [100, 0, 0],
      [101, 50, 60],
      [102, 50, 54],
      [103, 0, 0],
    ],
    'complete',
  ]);
  // 103 isn't among the cars any more, so his name and number have to come from the drivers of the
  // waiting race.
  expect(payload.standings?.drivers.at(-1)).toMatchObject({ displayName: 'Guest', carNumber: '44' });

  // Who was entered without his number, has raced and left, is no second driver.
  const entry = { custId: -44, displayName: 'Guest', carNumber: '44', team: '' };
  const entered = { ...season, config: { ...season.config, entries: [entry] } };
  const rows = second([ended(0)], 'cup', entered).payload.standings?.drivers ?? [];
  expect(rows.filter(({ displayName }) => displayName === 'Guest')).toHaveLength(1);
});

it('scores the running race as the event of the official season does', () => {
  const { points } = championship().config;
  const event: LiveRoundEvent = {
    id: 'round-5',
    label: 'Round 5',
    round: 5,
    playoffStage: null,
    multiplier: 1,
    bonusesApply: true,
    pointsOff: false,
    format: 'sum',
    rankFrom: 'sum',
    endurance: false,
    final: false,
    sessions: [],
  };
  // The list of liveEvents may be empty but has to be there: without it scoreLiveRound returns the
  // round before it asks matchSeasonEvent.
  const championshipCloud = {
    liveEvents: [],
    liveRounds: { events: [event], rules: { points } },
    liveSplit: 2,
  };
  const league: LeagueServices = {
    matchSeasonEvent: () => ({ id: 'round-5' }),
    confirmEarlierSessions: (season) => ({ ...season, label: 'Heat confirmed' }),
    scoreMultiSessionRound: (season, round, rules, split) => {
      // Checks the hand-over: the event arrives as confirmEarlierSessions returned it, along with
      // the season's rules and split. The multiplier of 2 then gives 100 his 4 + 2 × 10 = 24; with
      // no matching event it stays at 14.
      expect([season, rules, split]).toEqual([{ ...event, label: 'Heat confirmed' }, { points }, 2]);
      return { ...round, multiplier: 2 };
    },
  };
  expect(project({ championshipCloud }, league).points?.[0]).toEqual([100, 4, 24]);
  expect(project({ championshipCloud }, { ...league, matchSeasonEvent: () => null }).points?.[0]).toEqual([
    100, 4, 14,
  ]);
});

// A championship that could be projected is set as well, so the official table has to win over it.
it('shows the table of the season itself where it gives one', () => {
  const { payload } = project({});
  const fallbackStandings = payload.standings && { ...payload.standings, name: 'Official' };
  const source = { state: 'ready', standingsVersion: 3 } as const;
  const official = project({ championshipCloud: { fallbackStandings, source } }).payload;
  expect(official).toMatchObject({ standings: { name: 'Official' }, cloudSource: source });
  expect(project({ championship: null }).payload).toEqual({ standings: null, championshipId: '' });
});

it('adds the endurance championship that the operator chose, from its own season where there is one', () => {
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, {
    championshipOverlay: { enduranceChampionshipId: 'endurance' },
  });
  const championshipsAll = { endurance: championship({ name: 'Endurance' }) };
  const own = project({ sceneConfig, championshipsAll }).payload.endurance;
  expect(own).toMatchObject({ championshipId: 'endurance', standings: { name: 'Endurance' } });
  // This table is built without a live round, so the race on track must not show in it.
  expect(own?.standings.drivers.every((row) => row.projectedPoints === row.confirmedPoints)).toBe(true);
  const standings = { ...(own as NonNullable<typeof own>).standings, name: 'Official' };
  const enduranceFallback = { championshipId: 'endurance', standings };
  const official = project({ sceneConfig, championshipsAll, enduranceFallback }).payload.endurance;
  expect(official?.standings.name).toBe('Official');
  expect(project({ sceneConfig }).payload).not.toHaveProperty('endurance');
});

it('warns once about each set of cars without an entry', () => {
  const warnings: string[] = [];
  // One builder serves all the runs, since it remembers the last set of cars it warned about.
  const build = championshipBuilder({}, (_level, message) => warnings.push(message));
  const entries = [{ custId: 100, displayName: 'Kim', carNumber: '1', team: '' }];
  const store = championship({ entries, cloudSeason: { mode: 'official', leagueId: 'l', seasonId: 's' } });
  const meta = { ...defaultHubMeta, championship: store };
  const run = (...cars: SimState['cars']) => build({ ...race, cars }, meta);

  expect(run(simCar(0), simCar(1), simCar(2)).unmatchedLive).toMatchObject({ count: 2 });
  // The same two cars in another order make the same set, so no second warning follows.
  run(simCar(0), simCar(2), simCar(1));
  expect(run(simCar(0))).not.toHaveProperty('unmatchedLive');
  run(simCar(0), simCar(1, { carNumber: '', driverName: '' }));
  expect(warnings).toEqual([
    '[championship] 2 cars in the session matched no season entry of "Cup" and are left out of the projection (no one moves up): #2 (iRacing ID 101), #3 (iRacing ID 102)',
    '[championship] 1 car in the session matched no season entry of "Cup" and is left out of the projection (no one moves up): #? (iRacing ID 101)',
  ]);
});
