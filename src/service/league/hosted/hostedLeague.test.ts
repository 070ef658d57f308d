import { expect, test } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { ChampionshipStore, RoundRow } from '#common/league/points/types.ts';
import type { LeagueStubs } from '../contracts.ts';
import { createConductReport, parseConductDecisions } from './conductReports.ts';
import type { HostedReply } from './contracts.ts';
import { createLeagueActions } from './leagueActions.ts';
import { stageLeagueImport } from './leagueImport.ts';
import { fetchLeagues } from './leagueList.ts';
import { saveOwnProfile } from './ownProfile.ts';
import { planChampionshipImport } from './planChampionshipImport.ts';
import {
  createRaceControlTemplateCache,
  pullRaceControlTemplates,
  type TemplatePull,
} from './raceControlTemplates.ts';

const MINUTE = 60_000;

/**
 * Gives the answers in order and repeats the last one: with two answers, the third call gets the
 * second again. Without answers each call gets ok with an empty body.
 */
function backendThat(...answers: HostedReply[]) {
  const asked: { name: string; body: Record<string, unknown> }[] = [];
  return {
    asked,
    hosted: {
      mock: false,
      async call(name: string, body: object): Promise<HostedReply> {
        // Stores a copy, so fields the caller sets on its object later don't change the record.
        asked.push({ name, body: { ...body } });
        return answers[Math.min(asked.length, answers.length) - 1] ?? { ok: true, body: {} };
      },
    },
  };
}
const body = (fields: object): HostedReply => ({ ok: true, body: { ...fields } });

test("the league's messages stay through failures, and never reach another league", async () => {
  const own = { ok: true, templates: [{ id: 'a', label: 'A', text: 'a' }] } as const;
  const world = { league: 'one' as string | null, clock: 100 * MINUTE };
  // Each pull stays open until the test calls its resolver, so the length of this list is also the
  // number of pulls so far.
  const waiting: ((answer: TemplatePull) => void)[] = [];
  const cache = createRaceControlTemplateCache({
    leagueId: () => world.league,
    pull: () => new Promise((resolve) => waiting.push(resolve)),
    now: () => world.clock,
  });
  // Two questions at the same time share one pull, which is why a single answer settles both and
  // the count stays at 1.
  const [first, second] = [cache.get(), cache.get()];
  waiting[0]?.(own);
  expect([await first, await second, waiting.length]).toEqual([own.templates, own.templates, 1]);

  // Six minutes are enough for the list to count as old, so the cache pulls again. That pull fails
  // and the earlier list is still given. Asking once more at the same time starts no third pull.
  world.clock += 6 * MINUTE;
  const later = cache.get();
  waiting[1]?.({ ok: false, error: '500' });
  expect(await later).toEqual(own.templates);
  expect([await cache.get(), waiting.length]).toEqual([own.templates, 2]);

  // Two minutes after the failure the cache tries again. The league changes while this pull is
  // open, so its answer belongs to 'one' and must not be given to 'two'.
  world.clock += 2 * MINUTE;
  const late = cache.get();
  world.league = 'two';
  // Checked before the answer arrives as well as after it: the old league's list has to be gone as
  // soon as the league changes.
  expect(cache.customList()).toBeNull();
  waiting[2]?.(own);
  expect(await late).toBeNull();
  expect(cache.customList()).toBeNull();
});

test.each<[string, unknown, TemplatePull]>([
  ['none', undefined, { ok: true, templates: null }],
  ['an empty list', [], { ok: true, templates: null }],
  ['a broken one', [{ id: 'a' }], { ok: false, error: 'bad response' }],
])('a league with %s of its own messages', async (_, templates, pulled) => {
  const { hosted } = backendThat(body({ templates }));
  // No list and an empty list both give null templates. An entry without label and text spoils the
  // whole answer instead of being skipped.
  expect(await pullRaceControlTemplates(hosted, 'one')).toEqual(pulled);
});

test('a report names four cars at most, each once, and a refusal says why', async () => {
  const { hosted, asked } = backendThat(body({ ok: true, report: { id: 'r1' } }), {
    ok: false,
    error: 'STEWARDING_OFF',
    message: 'No stewards tonight',
    status: 409,
  });
  // Car 1 is named twice and there are five different ones, so four remain. Lap 0 is below the
  // least lap of 1 and must be absent from the question.
  const report = { leagueId: 'l', eventId: 'e', cars: [1, 1, 2, 3, 4, 5], lap: 0, description: 'Contact' };
  expect(await createConductReport(hosted, report)).toEqual({ ok: true, reportId: 'r1' });
  expect(asked[0]?.body).toEqual({
    action: 'reportCreate',
    leagueId: 'l',
    eventId: 'e',
    cars: [1, 2, 3, 4],
    description: 'Contact',
  });
  // The second call gets the second answer. Its reason comes from the code, as status 409 alone
  // would give 'error'.
  expect(await createConductReport(hosted, report)).toEqual({
    ok: false,
    reason: 'stewardingOff',
    message: 'No stewards tonight',
  });
});

test('only decisions of the event count, and what is not public stays here', () => {
  // The extra fields are spread last, so a row can replace the event or the state and break just
  // one rule.
  const report = (id: string, decision: object, more = {}) => ({
    id,
    eventId: 'e',
    state: 'decided',
    decision,
    ...more,
  });
  // Reports 3 to 5 must fall out, for a driver id of 0, another event, and a state other than
  // decided.
  const decisions = parseConductDecisions(
    [
      report('1', { custId: 7, penaltyPoints: '3', publicSummary: 'secret' }, { source: 'app' }),
      report('2', {
        custId: 8,
        penaltyPoints: 'x',
        published: true,
        publicSummary: ' 5 s ',
        kind: 'penalty',
      }),
      report('3', { custId: 0 }),
      report('4', { custId: 9 }, { eventId: 'other' }),
      report('5', { custId: 9 }, { state: 'open' }),
    ],
    'e',
  );
  // The first report has no published flag, so its summary comes back as null. It also lacks a
  // driver name and a kind and gets '#7' and 'decision'.
  expect(decisions).toMatchObject([
    {
      reportId: '1',
      driverName: '#7',
      kind: 'decision',
      penaltyPoints: 3,
      publicSummary: null,
      fromApp: true,
    },
    { reportId: '2', penaltyPoints: 0, publicSummary: '5 s', kind: 'penalty', fromApp: false },
  ]);
  expect(decisions).toHaveLength(2);
});

/**
 * A plain row in which just driver and finish matter. The import plan below is expected to have
 * classPos 1 and 2 for rows that leave it at 0 here.
 */
const finish = (custId: number, finishPos: number, more: Partial<RoundRow> = {}): RoundRow => ({
  custId,
  finishPos,
  classPos: 0,
  startPos: 0,
  team: '',
  lapsLed: 0,
  fastestLap: false,
  dnf: false,
  dsq: false,
  pointsOverride: null,
  ...more,
});

/**
 * Both entries have the id 1, so the plan has to settle on one of them, the first. Empty round ids
 * and labels make it find its own, and the multipliers 10 and 0 lie outside what it passes on
 * unchanged.
 */
function championship(rounds: readonly (readonly RoundRow[])[]): ChampionshipStore {
  const { config } = emptyChampionshipStore();
  const entry = { custId: 1, displayName: 'Ann', carNumber: '7', team: 'Red' };
  return {
    config: { ...config, name: 'Cup', entries: [entry, { ...entry, displayName: 'Twin' }] },
    rounds: rounds.map((rows, index) => ({
      roundId: '',
      label: '',
      seasonRound: index + 1,
      playoffStage: null,
      rows,
      ...{ multiplier: index === 0 ? 10 : 0, recordedAt: '2026-03-01' },
    })),
  };
}

test('a championship moves to the league with the standings that must come out', async () => {
  // The empty second round is left out but still counts, so the third keeps the key 'round-3'.
  // Driver 2 races without an entry and gets one with the name 'Driver'. The multiplier 10 becomes
  // 5 and 0 becomes 1, and two rows plus one make the three in the summary.
  const plan = planChampionshipImport(
    championship([[finish(1, 1), finish(2, 2, { pointsDelta: -5 })], [], [finish(2, 1, { excluded: true })]]),
    {},
  );
  expect(plan).toMatchObject({
    ok: true,
    payload: {
      entries: [
        { custId: 1, name: 'Ann' },
        { custId: 2, name: 'Driver' },
      ],
      rounds: [
        {
          key: 'round-1',
          label: 'Round 1',
          round: 1,
          multiplier: 5,
          rows: [{ classPos: 1 }, { classPos: 2 }],
        },
        {
          key: 'round-3',
          round: 3,
          multiplier: 1,
          adjustments: [{ custId: 2, kind: 'exclude', value: null }],
        },
      ],
    },
    expected: [{ custId: 1, rank: 1 }, { custId: 2 }],
    summary: { rounds: 2, entries: 2, rows: 3 },
  });
  // Narrows the type for the rest of the test; a plan that isn't ok has already failed the
  // expectation above.
  if (!plan.ok) return;
  const request = { leagueId: 'l', target: { seasonId: 's' }, sourceKey: 'cup', plan };
  const staged = { importId: 'i', check: { identical: true } };
  // One answer for each of the three calls below: a web address is accepted, a file address makes
  // the reply a bad response, and a refusal is told as its code and message joined.
  const { hosted, asked } = backendThat(
    body({ data: { ...staged, reviewUrl: 'https://league.test/i' } }),
    body({ data: { ...staged, reviewUrl: 'file:///etc/passwd' } }),
    { ok: false, error: 'BUSY', message: 'Later', status: 409 },
  );
  expect(await stageLeagueImport(hosted, request)).toMatchObject({ ok: true, data: { importId: 'i' } });
  expect(asked[0]?.body).not.toHaveProperty('expectedTeams');
  expect(await stageLeagueImport(hosted, request)).toEqual({ ok: false, error: 'bad response' });
  expect(await stageLeagueImport(hosted, request)).toEqual({ ok: false, error: 'BUSY: Later' });
});

test('what keeps a championship here is told all at once, each thing once', () => {
  // Both rows of each round have an unusable driver id, so a round has the same trouble twice.
  const rounds = Array.from({ length: 61 }, () => [finish(0, 1), finish(-3, 2)]);
  // Dropping one of the 61 rounds and adding one with finishing position 0 makes 61 again, one
  // more than the limit of 60.
  const store = championship([...rounds.slice(1), [finish(4, 0)]]);
  const feeds = { ...store.config, qualifiesFrom: [{ championshipId: 'a', topN: 3 }] };
  const plan = planChampionshipImport({ ...store, config: feeds }, {});
  const problems = plan.ok ? [] : plan.problems;
  expect(problems.slice(0, 2)).toEqual([
    expect.stringMatching(/^This championship qualifies its field/),
    'At most 60 rounds can be imported.',
  ]);
  // One problem for the qualifying, one for the number of rounds, one for each of the 60 rounds
  // with bad ids, and one for the last round: 63 in all.
  expect(problems).toHaveLength(2 + 60 + 1);
  expect(problems.at(-1)).toMatch(/^Round 61: a row has no finishing position/);
});

function actionsOn(...answers: HostedReply[]) {
  const { hosted, asked } = backendThat(...answers);
  const changes: LeagueStubs[] = [];
  // A roster of 250 drivers with the ids 1 to 250, enough to need more than two parts of 100.
  const rows = new Map(Array.from({ length: 250 }, (_, id) => [id + 1, { custId: id + 1, team: 'Red' }]));
  const act = createLeagueActions({
    hosted,
    links: { roster: { rows: () => rows } as never },
    simLeagueId: () => 0,
    cars: () => [],
    onRosterChange: () => changes.push(new Map()),
  });
  return { act, asked, changes };
}

test('half a list of leagues is not taken for all of them, and nonsense for none', async () => {
  const own = body({ leagues: [{ leagueId: 'l', name: 'Cup', role: 'owner' }] });
  // The first question is answered and the second fails: the leagues found are still given, but
  // marked as not whole.
  const half = await fetchLeagues(backendThat(own, { ok: false, error: '500', status: 500 }).hosted);
  expect(half).toMatchObject({ ok: true, isWhole: false, leagues: [{ leagueId: 'l' }] });
  // A reply without a list of leagues makes the result a failure, even though the other reply is
  // good.
  expect(await fetchLeagues(backendThat(body({}), own).hosted)).toMatchObject({ ok: false });
});

test('a roster goes to the league in parts, and ends at the first that fails', async () => {
  const added = body({ added: 90, skipped: 10, duplicates: 0 });
  const { act, asked } = actionsOn(added, { ok: false, error: '500', status: 500 });
  // The first part succeeds and the second fails, so the last 50 drivers are not sent. The failure
  // still tells what the first part brought in.
  expect(await act({ type: 'importRoster', leagueId: 'l', source: 'csv' })).toEqual({
    ok: false,
    code: '500',
    imported: { added: 90, skipped: 10, duplicates: 0 },
  });
  expect(asked.map((question) => (question.body.entries as unknown[]).length)).toEqual([100, 100]);
});

test('a page can ask for nothing but the known actions and their fields', async () => {
  const { act, asked, changes } = actionsOn(body({}));
  // The name 'constructor' exists on ordinary objects through their prototype, so looking up
  // actions by name must not find it.
  for (const action of [null, { type: 'constructor' }, { type: 'dropAll' }]) {
    expect(await act(action)).toMatchObject({ ok: false, code: 'INVALID_INPUT' });
  }
  await act({
    type: 'stubSet',
    leagueId: 'l',
    custId: 7,
    token: 'x',
    stub: { stubCountry: 'GER', role: 'owner' },
  });
  // Just one question was sent, so the three refused actions never reached the backend. The token
  // and the role are gone, GER has become DE, and the stub fields not given are sent as empty
  // texts.
  expect(asked.map((question) => question.body)).toEqual([
    {
      action: 'stubSet',
      leagueId: 'l',
      custId: 7,
      stub: { stubDisplayName: '', stubTeam: '', stubCarNumber: '', stubCountry: 'DE', stubHometown: '' },
    },
  ]);
  // One change is reported for the action that went through, and none for the refused ones.
  expect(changes).toHaveLength(1);
});

test('a profile that was saved elsewhere meanwhile comes back as it is stored', async () => {
  // The refusal carries the stored profile in its body. The result has to show version 4 and team
  // Blue from there, not the version 3 and team Red of the attempted change.
  const stored = { profile: { team: 'Blue', profileVersion: 4 }, custId: 7 };
  const { hosted } = backendThat({ ok: false, error: 'VERSION_CONFLICT', status: 409, body: stored });
  const change = { profile: { team: 'Red' }, expectedProfileVersion: 3 };
  expect(await saveOwnProfile(hosted, change)).toMatchObject({
    ok: false,
    code: 'VERSION_CONFLICT',
    custId: 7,
    profileVersion: 4,
    profile: { team: 'Blue' },
  });
});
