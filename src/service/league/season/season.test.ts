/*
 * Checks how a league's season is scored, matched to the race being run and read from the backend,
 * with small hand-made seasons and no network. The builders give complete defaults, and a test
 * patches just the fields it is about. Scores in the expectations come from the points of an empty
 * store, which give 25, 18 and 15 for the first three places. Time is a fixed value that is handed
 * in, so the results do not depend on the day of the run.
 */
import { expect, test } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { scoreRound } from '#common/league/points/roundScore.ts';
import type { ChampionshipStore, RoundRow } from '#common/league/points/types.ts';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { aggregateSessions } from './aggregateSessions.ts';
import { aggregateSplitSessions } from './aggregateSplitSessions.ts';
import type { AppliedSeason } from './applySeasonPull.ts';
import type { LiveEvent, LiveRoundEvent, LiveRoundSession, SeasonOnAir, SeasonRules } from './contracts.ts';
import { createOfficialSeasons } from './createOfficialSeasons.ts';
import { isRoundUnscored } from './isRoundUnscored.ts';
import { capturedRounds, liveRoundPlan } from './liveRounds.ts';
import { matchSeasonEvent } from './matchSeasonEvent.ts';
import type { PulledEvent } from './readSeasonPull.ts';
import { scoreMultiSessionRound } from './scoreMultiSessionRound.ts';
import { createSeasonPullCache } from './seasonPullCache.ts';
import { seasonSchedule } from './seasonSchedule.ts';
import { findMainSession } from './sessionLabels.ts';
import { currentRoundInfo } from './tonightRound.ts';

const rules: SeasonRules = { points: emptyChampionshipStore().config.points };
/**
 * The ids stand in finishing order; the second argument changes single rows by driver id.
 */
const rowsOf = (ids: readonly number[], rows: Readonly<Record<number, Partial<RoundRow>>> = {}) =>
  raceRound(ids, rows).rows;
const race = (id: string, rows: readonly RoundRow[], patch = {}) => ({
  sessionId: id,
  pointsTable: null,
  split: null,
  rows,
  ...patch,
});
/** Driver, place, points. */
const table = ({ rows }: { rows: readonly RoundRow[] }) =>
  rows.map(({ custId, finishPos, basePoints }) => [custId, finishPos, basePoints]);

test('the races of a round count together, by their points or by the places in them', () => {
  const races = [race('heat', rowsOf([1, 2, 3])), race('feature', rowsOf([1, 3, 2]))];
  // Driver 1 has 25 + 25. Drivers 2 and 3 both have 18 + 15 = 33, and 3, who was ahead in the
  // feature, stands first of the two.
  expect(table(aggregateSessions(races, 'sum', rules, 'sum'))).toEqual([
    [1, 1, 50],
    [3, 2, 33],
    [2, 3, 33],
  ]);
  // With `sum_rank` the sums only set the order, and the points are then given once for the place
  // in the round: 25, 18, 15.
  expect(table(aggregateSessions(races, 'sum_rank', rules, 'sum'))).toEqual([
    [1, 1, 25],
    [3, 2, 18],
    [2, 3, 15],
  ]);
  const upset = [race('heat', rowsOf([1, 2, 3])), race('feature', rowsOf([2, 1, 3]))];
  // Drivers 1 and 2 have 43 points each, and with `race` the winner of the feature is placed
  // first.
  expect(table(aggregateSessions(upset, 'sum', rules, 'race')).map(([id, place]) => [id, place])).toEqual([
    [2, 1],
    [1, 2],
    [3, 3],
  ]);
});

test('disqualified, tied, short of laps, from a table that is gone: each as the rules say', () => {
  const dsq = { 3: { dsq: true } };
  const once = aggregateSessions(
    [race('a', rowsOf([1, 3])), race('b', rowsOf([1, 3], dsq))],
    'sum',
    rules,
    'sum',
  );
  // Driver 3 keeps the 18 points of race a and gets nothing for race b. One clean race is enough
  // not to be disqualified from the round, but `dsqInRound` still tells of it.
  expect(once.rows[1]).toMatchObject({ custId: 3, dsq: false, dsqInRound: true, basePoints: 18 });
  // Here the disqualification is in the only race, so it holds for the whole round.
  const twice = aggregateSessions([race('a', rowsOf([1, 3], dsq))], 'sum', rules, 'sum');
  expect(twice.rows[1]).toMatchObject({ custId: 3, dsq: true, basePoints: 0 });

  // Two drivers finish first. Both have rank 1 with `tied`, and the next one is third, not second.
  const shared = aggregateSessions(
    [race('a', rowsOf([1, 2, 3], { 2: { finishPos: 1 } }))],
    ...(['sum', rules, 'sum'] as const),
  );
  expect(shared.breakdown.map(({ rank, tied }) => [rank, tied])).toEqual([
    [1, true],
    [1, true],
    [3, undefined],
  ]);

  // 9 of 20 laps are 45 percent, below the 50 that are asked for: the driver stays in the
  // breakdown, unclassified and without points.
  const laps = { 1: { laps: 20 }, 2: { laps: 9 } };
  const half = { points: { ...rules.points, minLapsPct: 50 } };
  const short = aggregateSessions([race('a', rowsOf([1, 2], laps))], 'sum', half, 'sum');
  expect(short.breakdown[1]).toMatchObject({ custId: 2, roundPoints: 0, flags: ['unclassified'] });

  // A session may name a points table that the rules don't have. It scores 0 and is marked with
  // `tableMissing`; the standard points do not step in.
  const unknown = aggregateSessions([race('a', rowsOf([1]), { pointsTable: 'gone' })], 'sum', rules, 'sum');
  expect(unknown.breakdown[0]?.sessions).toEqual([{ sessionId: 'a', pos: 1, points: 0, tableMissing: true }]);
});

test('the second field of a split race follows the first; who moved up counts there alone', () => {
  const licence = { 4: { licencePoints: -2 } };
  // Driver 4 races in both fields: third in the first, winner of the second.
  const { rows, breakdown } = aggregateSplitSessions(
    [race('one', rowsOf([1, 2, 4]), { split: 1 }), race('two', rowsOf([4, 5], licence), { split: 2 })],
    ...(['sum', rules, 'sum'] as const),
  );
  expect(rows.map(({ custId, finishPos }) => [custId, finishPos])).toEqual([
    [1, 1],
    [2, 2],
    [4, 3],
    [5, 4],
  ]);
  // The 15 points are those for third place in the first field, so the win in the second adds
  // none. The licence points from the second race are kept all the same.
  expect(rows[2]).toMatchObject({ basePoints: 15, licencePoints: -2 });
  // Driver 4 has a single entry, under field 1 with `promoted`. Driver 5 is thus the only one left
  // for field 2 and follows in place 4.
  expect(breakdown.map(({ split, flags }) => [split, flags])).toEqual([
    [1, []],
    [1, []],
    [1, ['promoted']],
    [2, []],
  ]);
});

/**
 * Scored, not confirmed and without rows unless patched, which is how a session looks before the
 * league has its result.
 */
function session(id: string, patch: Partial<LiveRoundSession> = {}): LiveRoundSession {
  return {
    ...{
      id,
      name: id,
      kind: 'race',
      order: 1,
      scored: true,
      pointsTable: null,
      split: null,
      confirmed: false,
    },
    ...patch,
  };
}
const heat = session('heat', { name: 'Race 1', kind: 'heat' });
const feature = session('feature', { name: 'Race 2', kind: 'feature', order: 2 });
/**
 * With the format `sessions` the heat and the feature are rounds of their own; a test that wants
 * them as one patches the format.
 */
const event = (patch: Partial<LiveRoundEvent> = {}): LiveRoundEvent => ({
  id: 'e',
  label: 'Round 3',
  round: 3,
  playoffStage: null,
  multiplier: 2,
  bonusesApply: true,
  pointsOff: false,
  format: 'sessions',
  rankFrom: 'sum',
  endurance: false,
  final: false,
  sessions: [heat, feature],
  ...patch,
});
const liveEvent: LiveEvent = {
  id: 'e',
  subsessionId: null,
  startsAt: '2026-06-06T18:00:00Z',
  round: 3,
  name: 'Saltmere',
  status: 'scheduled',
  pointsOff: false,
  hasConfirmed: false,
  poleGiven: false,
  poleFirstRace: true,
  heats: [{ name: 'Race 1', scored: true }],
};
const now = Date.parse('2026-06-06T19:00:00Z');
/**
 * Only drivers 1 and 2 are entered, so any other id in a finish is a stranger to the championship.
 */
const official: ChampionshipStore = {
  config: {
    ...emptyChampionshipStore().config,
    entries: [1, 2].map((custId) => ({ custId, displayName: `D${custId}`, carNumber: '', team: '' })),
    cloudSeason: { mode: 'official', leagueId: 'l', seasonId: 's' },
  },
  rounds: [],
};
/**
 * A finish as captured from the simulator, in subsession 9 like `context`; the empty
 * `storeRoundIds` says that no stored round belongs to it.
 */
const finish = (sessionNum: number, label: string, ids: readonly number[]) => ({
  subSessionId: 9,
  sessionNum,
  label,
  round: raceRound(ids),
  storeRoundIds: [],
});
const seasonWith = (patch: Partial<LiveRoundEvent>): SeasonOnAir => ({
  liveEvents: [liveEvent],
  liveRounds: { events: [event(patch)], rules },
});
const context = { store: official, subSessionId: 9, now };

test('a heat counts while the feature runs, and gives the pole; a stranger in it does not', () => {
  const finishes = [finish(2, 'HEAT 1', [7, 1, 2])];
  // Session 3 is running and the finish is of session 2, so the heat comes back as an earlier
  // round beside the live one.
  const plan = liveRoundPlan({ ...context, sessionNum: 3, finishes, cloud: seasonWith({}) });
  expect(plan).toMatchObject({ liveOpen: true, livePoleGiven: true });
  // Driver 7 won the heat but is not entered. His row is dropped, and the rows of 1 and 2 move up
  // in the list.
  expect(plan.rounds).toMatchObject([
    {
      roundId: 'live-earlier-2',
      label: 'Round 3 - Race 1',
      multiplier: 2,
      rows: [{ custId: 1 }, { custId: 2 }],
    },
  ]);
  const nothing = { rounds: [], livePoleGiven: false };
  // Neither an event without points nor a heat that the league has confirmed may add a round. A
  // confirmed heat is already among the league's results and would count twice.
  for (const patch of [{ pointsOff: true }, { sessions: [{ ...heat, confirmed: true }, feature] }])
    expect(liveRoundPlan({ ...context, sessionNum: 3, finishes, cloud: seasonWith(patch) })).toMatchObject(
      nothing,
    );
  // The program may have been started after a heat that the league has confirmed.
  const late = seasonWith({ sessions: [{ ...heat, confirmed: true }, feature] });
  const isOpen = (roundLabel: string) =>
    liveRoundPlan({ ...context, sessionNum: 3, finishes: [], cloud: late, roundLabel }).liveOpen;
  // With no finish captured, the label alone tells which session runs: the confirmed heat is
  // closed to live points, the feature is open.
  expect([isOpen('HEAT 1'), isOpen('FEATURE')]).toEqual([false, true]);
  // Two heats and a label without a number: nothing says which heat was finished, so none is
  // counted.
  const two = { sessions: [heat, { ...heat, id: 'heat 2' }, feature] };
  const unclear = [finish(2, 'HEAT', [1, 2])];
  expect(
    liveRoundPlan({ ...context, sessionNum: 3, finishes: unclear, cloud: seasonWith(two) }),
  ).toMatchObject(nothing);
});

test('between the races and after the last one the event stands as one round, till the league has it', () => {
  // `sum` makes the heat and the feature one round, so one entry is expected however many finishes
  // there are.
  const cloud = seasonWith({ format: 'sum' });
  const finishes = [finish(2, 'HEAT 1', [1, 2]), finish(3, 'FEATURE', [2, 1])];
  const points = (captured: typeof finishes, at = context) =>
    capturedRounds({ ...at, finishes: captured, cloud }).map((round) => [
      round.roundId,
      [...scoreRound(round, rules.points)],
    ]);
  // The event's multiplier of 2 is applied to the heat: 25 becomes 50 and 18 becomes 36.
  expect(points(finishes.slice(0, 1))).toEqual([
    [
      'live-between-9',
      [
        [1, 50],
        [2, 36],
      ],
    ],
  ]);
  // Both drivers have a win and a second place, (25 + 18) * 2 = 86. The winner of the feature is
  // listed first.
  expect(points(finishes)).toEqual([
    [
      'live-between-9',
      [
        [2, 86],
        [1, 86],
      ],
    ],
  ]);
  // Subsession 0 stands for a simulator that has left the event. The round outlives that, but not
  // a whole day: 24 hours later it is gone.
  const gone = { ...context, subSessionId: 0 };
  expect(points(finishes, gone)).toHaveLength(1);
  expect(points(finishes, { ...gone, now: now + 24 * 3_600_000 })).toEqual([]);
});

test.each(['sum', 'sessions'] as const)('a playoff race counts for its stage, by %s', (format) => {
  // Both formats are run because they take different ways through `scoreMultiSessionRound`: `sum`
  // builds a combined round, while `sessions` returns early with the flags alone.
  const cloud = seasonWith({ format, playoffStage: 1 });
  const finishes = [finish(2, 'HEAT 1', [1, 2])];
  expect(capturedRounds({ ...context, finishes, cloud })).toMatchObject([{ playoffStage: 1 }]);
  const unscored = event({ format, playoffStage: 1, pointsOff: true });
  const live = scoreMultiSessionRound(unscored, raceRound([1, 2]), rules, null, 'HEAT 1');
  expect(live.playoffStage).toBe(1);
  // Points for the pole are set to 0, so that the two zeros speak for the points of the race
  // alone.
  expect([...scoreRound(live, { ...rules.points, polePoints: 0 }).values()]).toEqual([0, 0]);
});

test('an event without a round of its own names no winner of another', () => {
  const pulled = (id: string, round: number | null, status = 'scheduled') =>
    ({ id, round, status, startsAt: null, label: id, sessions: [] }) as unknown as PulledEvent;
  const events = [pulled('off', 1, 'cancelled'), pulled('two', 2), pulled('final', null)];
  // Winners are looked up by round number. The final has none and is second in the schedule once
  // the cancelled event is gone, so counting places would wrongly give it Kim, the winner of round
  // 2.
  const schedule = seasonSchedule(events, undefined, new Map([[2, 'Kim']]));
  expect(schedule.map(({ name, extra }) => [name, extra || ''])).toEqual([
    ['two', 'Kim'],
    ['final', ''],
  ]);
});

test('drivers of one car share the places of an endurance race', () => {
  // The cup puts drivers 1 and 2 into car 7; driver 3 is in no crew.
  const cup = { name: 'Cup', drivers: { 7: [1, 2] } };
  // Two scored sessions of an endurance event are combined although the format is `sessions`.
  // Session one is confirmed, so with no label the live rows go to session two.
  const stints = event({
    endurance: true,
    sessions: [session('one', { confirmed: true, rows: rowsOf([1, 3]) }), session('two', { order: 2 })],
  });
  const round = scoreMultiSessionRound(
    stints,
    raceRound([2, 3]),
    { ...rules, enduranceCup: cup },
    null,
    null,
  );
  expect(round.endurance).toBe(true);
  // Driver 3 was second twice, 18 + 18 = 36. Drivers 1 and 2 each won the one session they drove,
  // 25, and as a crew they hold place 2 together.
  expect(round.rows.map(({ custId, finishPos }) => [custId, finishPos])).toEqual([
    [3, 1],
    [1, 2],
    [2, 2],
  ]);
});

test.each([
  ['CONSOLATION 1', 'Consolation'],
  ['CONSOLATION', 'B-Main'],
  ['A-MAIN', 'Race 2'],
  ['HEAT 1', undefined],
  ['RACE', undefined],
])('%s is the session %s', (label, name) => {
  // The first case has a session with the very name, which must win over B-Main. In the others
  // B-Main is the only lesser race, and the feature, named Race 2, answers to A-MAIN by its kind.
  const names = name === 'Consolation' ? ['Consolation', 'B-Main'] : ['B-Main'];
  const sessions = [...names.map((main) => session(main)), feature];
  expect(findMainSession(sessions, label)?.name).toBe(name);
});

test('tonight is the event of the day in the league, the second one once it has started', () => {
  const timeZone = 'Pacific/Auckland';
  // Saturday evening there, and after midnight.
  const early = { ...liveEvent, id: 'early', startsAt: '2026-06-06T06:00:00Z', timeZone };
  // Auckland is twelve hours ahead of UTC in June: the three events start at 18:00 and 22:00 on
  // Saturday and at 00:30 on Sunday.
  const late = { ...liveEvent, id: 'late', startsAt: '2026-06-06T10:00:00Z', timeZone };
  const next = { ...liveEvent, id: 'next', startsAt: '2026-06-06T12:30:00Z', timeZone };
  const at = (time: string, events = [early, late, next]) =>
    matchSeasonEvent(events, 9, Date.parse(`2026-06-06T${time}:00Z`))?.id;
  // A minute before the second start the first event still holds, a minute after it no longer
  // does. At 12:01 it is Sunday there, and the event of the new day is taken before it starts.
  expect([at('05:00'), at('09:59'), at('10:01'), at('12:01')]).toEqual(['early', 'early', 'late', 'next']);

  const tomorrow = { ...next, startsAt: '2026-06-07T06:00:00Z' };
  // Now the next event is at 18:00 on Sunday. One minute past midnight the late race is still
  // tonight's; at 11:30 in the morning it no longer is.
  expect([at('12:01', [late, tomorrow]), at('23:30', [late, tomorrow])]).toEqual(['late', 'next']);

  // The event is tied to subsession 5 while the simulator is in 9, so being the event of the day
  // is not enough.
  const elsewhere = [{ ...early, subsessionId: 5 }];
  expect(at('06:30', elsewhere)).toBeUndefined();
  // A race for fun after the league's is none of next week's.
  const nextWeek = { ...next, startsAt: '2026-06-13T06:00:00Z' };
  expect(at('06:30', [...elsewhere, nextWeek])).toBeUndefined();
  const moment = { subSessionId: 9, now: Date.parse('2026-06-06T06:30:00Z') };
  // The operator is warned and told the start in the time zone of the event: 06:00 UTC reads as
  // 6:00 pm.
  expect(currentRoundInfo(elsewhere, moment)).toMatchObject({
    warn: 'other-subsession',
    by: null,
    date: 'Sat 6 June, 6:00 pm',
  });
  expect(currentRoundInfo([{ ...late, status: 'cancelled' }], moment)).toMatchObject({ warn: 'unscheduled' });
});

test('a race that runs on past the start of the next event stays with its own', () => {
  const early = { ...liveEvent, id: 'early', startsAt: '2026-06-06T17:30:00Z' };
  const late = { ...liveEvent, id: 'late', startsAt: '2026-06-06T18:35:00Z' };
  const link = { mode: 'official', leagueId: 'l', seasonId: 's' };
  const cache = createSeasonPullCache('x');
  // A fresh read carries no subsession for either event, just as the league would send it while it
  // knows of none.
  const read = () => cache.applied('c', link, { liveEvents: [early, late] } as unknown as AppliedSeason);
  const at = (time: string) => Date.parse(`2026-06-06T${time}:00Z`);
  const eventAt = (subsessionId: number, time: string) =>
    matchSeasonEvent(cache.get('c', link).liveEvents ?? [], subsessionId, at(time))?.id;
  read();
  cache.followRace('c', link, { subsessionId: 8, startedAt: at('17:50') });
  // At 18:38 the clock alone would say `late` for both. Subsession 8 started at 17:50, before that
  // event, and was bound to `early`.
  expect([eventAt(8, '18:38'), eventAt(9, '18:38')]).toEqual(['early', 'late']);
  // The next race begins some minutes before its time.
  cache.followRace('c', link, { subsessionId: 9, startedAt: at('18:31') });
  // The season is read again without the bindings. They have to survive that, or subsession 8
  // would change its event in the middle of the race.
  read();
  // Subsession 9 started at 18:31, four minutes early, and is known as `late` at 18:32, before the
  // scheduled start.
  expect([eventAt(8, '18:50'), eventAt(9, '18:32')]).toEqual(['early', 'late']);
});

// A label without a number is clear only when the heats agree: with one of two scoring the answer
// is false, with none it is true. Heat 3 of two listed heats counts as unscored, and no label at
// all as scored.
test.each([
  ['HEAT 1', [false, true], true],
  ['HEAT 3', [true, false], true],
  ['HEAT', [false, true], false],
  ['HEAT', [false, false], true],
  [null, [false], false],
])('%s at an event whose heats score %s: %s', (roundLabel, scored, expected) => {
  const heats = scored.map((isScored) => ({ name: 'Heat', scored: isScored }));
  expect(isRoundUnscored([{ ...liveEvent, heats }], { roundLabel, subSessionId: 9, now })).toBe(expected);
});

test('a season is read whole once; no answer and no nonsense changes what stands', async () => {
  const reply = { value: {} as object };
  const asked: object[] = [];
  const seasons = createOfficialSeasons({
    hosted: {
      mock: false,
      async call(_name, body) {
        asked.push(body);
        // A value with `ok` is a failed call and goes back as it is; anything else is wrapped as
        // the body of a good answer.
        return 'ok' in reply.value ? (reply.value as never) : { ok: true, body: { ...reply.value } };
      },
    },
    env: { mockHeat: null, mockCars: null },
    now: () => now,
  });
  const link = official.config.cloudSeason as NonNullable<ChampionshipStore['config']['cloudSeason']>;
  // A whole season with nonsense mixed in: a string among the entries, an empty event, a number
  // among the drivers and points that are text. The rest must be read all the same.
  reply.value = {
    seasonId: 's',
    scoringSeq: 4,
    seasonName: 'Cup 2026',
    seriesName: 'Cup',
    rules: { version: 2, rules: { points: { positionPoints: [9] }, qualifiesFrom: [] } },
    entries: [{ custId: 5, displayName: 'Five', carNumber: '5', team: '' }, 'nonsense'],
    events: [
      { id: 'e', iracingSubsessionId: 77, sessions: [{ id: 'r', resultSets: [{ state: 'confirmed' }] }] },
      {},
    ],
    standings: {
      version: 3,
      engineHash: 'another',
      standings: { drivers: [{ custId: 5, projectedPoints: 'x' }, 3] },
    },
  };
  const first = await seasons.pull('c', official);
  // Narrows the type as well: `store` and `applied` exist only on an answer that brought a season.
  if (!first.ok || first.unchanged) throw new Error('nothing came');
  first.applied();
  expect(first.store.config).toMatchObject({
    name: 'Cup 2026',
    entries: [{ custId: 5 }],
    teamsDeclaredOnly: true,
  });
  const state = seasons.state('c', link);
  // Rules of version 2 and another `engineHash` come with `appUpdateNeeded`, and the league's own
  // table is held ready as the fallback.
  expect(state).toMatchObject({ appUpdateNeeded: true, confirmedSubsessions: [77], standingsVersion: 3 });
  // Unreadable points become 0, a missing name becomes empty text, and the bare 3 is dropped
  // without taking the table with it.
  expect(state.fallbackStandings?.drivers).toMatchObject([
    { custId: 5, projectedPoints: 0, displayName: '' },
  ]);

  // A call that failed, an answer about another season, and one without `scoringSeq`. After each
  // the state may differ by its error alone.
  for (const [value, error] of [
    [{ ok: false, error: 'timeout', status: null }, 'timeout'],
    [{ seasonId: 'another', scoringSeq: 5 }, 'bad response'],
    [{ seasonId: 's' }, 'bad response'],
  ] as const) {
    reply.value = value;
    expect(await seasons.pull('c', first.store)).toEqual({ ok: false, error });
    expect(seasons.state('c', link)).toEqual({ ...state, error });
  }
  reply.value = { seasonId: 's', scoringSeq: 4, unchanged: true };
  expect(await seasons.pull('c', first.store)).toEqual({ ok: true, unchanged: true });
  // The good answer takes the error away again, even though it brought nothing new.
  expect(seasons.state('c', link)).toEqual(state);
  // The last question names 4, the number of the season that was applied. The 5 from the rejected
  // answer must not have replaced it.
  expect([asked[0], asked.at(-1)]).toMatchObject([{ leagueId: 'l' }, { ifSeq: 4 }]);
});
