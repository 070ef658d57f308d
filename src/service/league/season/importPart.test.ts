import { expect, onTestFinished, test, vi } from 'vitest';
import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { type FunctionAnswers, refusal, startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import type { BridgeCaller, BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createHostedBackend } from '../hosted/createHostedBackend.ts';
import { importPart } from './importPart.ts';

const caller = {} as BridgeCaller;
const cup = emptyChampionshipStore();
const entry = { custId: 7, displayName: 'Kim', carNumber: '7', team: '' };
/**
 * One championship that can be imported and one that can't: the second has no name of its own, and
 * its only entry has a negative customer id.
 */
const championships = {
  cup: { ...cup, config: { ...cup.config, name: 'Cup', entries: [entry] } },
  nameless: { ...cup, config: { ...cup.config, entries: [{ ...entry, custId: -5 }] } },
};

/**
 * Takes the answers by function name. Passing null as the league stands for a profile in which
 * none has been chosen.
 */
async function open(answers: FunctionAnswers, leagueId: string | null = 'l') {
  const backend = await startHostedStandIn(answers);
  onTestFinished(backend.stop);
  const outcomes = vi.fn();
  const part = importPart({
    hosted: createHostedBackend({
      account: { getAccessToken: async () => 'token' },
      backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
      appVersion: '1',
      mock: false,
    }),
    settings: { getProfiles: () => ({ leagueId }), getAllChampionships: () => championships },
    usage: { noteOutcome: outcomes, trackEvent() {} },
  } as unknown as RoomDeps);
  let calls = {} as Handlers<LeagueBridge>;
  // The assignment in the callback is what fills calls, so register has to run before the handlers
  // are returned.
  const bridge = { register: (handlers: Handlers<LeagueBridge>) => (calls = handlers) };
  part.register?.(bridge as unknown as BridgeServer, {} as never);
  return { calls, outcomes, asked: backend.asked };
}

test('lists the seasons of the chosen league, and says why there are none', async () => {
  // The season without an id and the bare 3 are there to be dropped. The expected list below holds
  // neither.
  const series = [{ id: 'x', name: 'Series', seasons: [{ id: 's', name: 'Spring' }, { name: 'no id' }] }, 3];
  const { calls, asked } = await open({ 'league-admin': () => ({ body: { series } }) });
  expect(await calls.listLeagueSeasons?.(caller)).toEqual({
    ok: true,
    leagueId: 'l',
    series: [{ id: 'x', name: 'Series', seasons: [{ id: 's', name: 'Spring' }] }],
  });
  expect(asked[0]?.body).toMatchObject({ action: 'seasonList', leagueId: 'l' });
  const alone = await open({}, null);
  expect(await alone.calls.listLeagueSeasons?.(caller)).toEqual({ ok: false, error: 'NO_LEAGUE' });
  // A refusal keeps its own error code, while a successful answer whose series is no list becomes
  // a bad response.
  for (const [answer, error] of [
    [refusal(403, 'FORBIDDEN'), 'FORBIDDEN'],
    [{ body: { series: 7 } }, 'bad response'],
  ] as const) {
    const league = await open({ 'league-admin': () => answer });
    expect(await league.calls.listLeagueSeasons?.(caller)).toEqual({ ok: false, error });
  }
});

test('hands over only what the league can take, and tells what becomes of it', async () => {
  const data = { importId: 'i', reviewUrl: 'https://hub.example/i', check: { identical: true } };
  const { calls, asked, outcomes } = await open({
    'league-import': ({ action }) =>
      action === 'stage'
        ? { body: { data } }
        : { body: { data: { importId: 'i', status: 'applied', seasonId: 's' } } },
  });
  const check = (id: string) => calls.leagueImportCheck?.(caller, id);
  expect(check('cup')).toMatchObject({ ok: true, championshipName: 'Cup', entries: 1, rounds: 0 });
  expect(check('nameless')).toMatchObject({ ok: false, error: 'CANNOT_IMPORT' });
  // A key that every plain object inherits must not pass for a stored championship.
  expect(check('__proto__')).toEqual({ ok: false, error: 'NOT_FOUND' });

  const target = { seasonId: 's' };
  const stage = (championshipId: string) =>
    calls.leagueImportStage?.(caller, { championshipId, leagueId: 'l', target });
  expect(await stage('nameless')).toMatchObject({ ok: false, error: 'CANNOT_IMPORT' });
  // Nothing has been asked so far, which shows that the checks run locally and that a refused
  // import never reaches the league.
  expect(asked).toEqual([]);
  expect(await stage('cup')).toMatchObject({ ok: true, staged: { importId: 'i' } });
  expect(asked[0]?.body).toMatchObject({ action: 'stage', leagueId: 'l', target, sourceKey: 'cup' });
  // Exactly once, although two imports were tried: the one refused before sending is not counted
  // as an outcome.
  expect(outcomes).toHaveBeenCalledExactlyOnceWith('league_import', 'ok');
  expect(await calls.leagueImportStatus?.(caller, { leagueId: 'l', importId: 'i' })).toMatchObject({
    ok: true,
    status: { status: 'applied', seasonId: 's' },
  });
});
