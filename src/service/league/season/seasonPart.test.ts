import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ChampionshipBridge } from '#common/domain/bridge/championships.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { type FunctionAnswers, refusal, startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { foldersIn } from '../../lib/folders.ts';
import { openSettings } from '../../settings/store.ts';
import type { BridgeCaller, BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createMockSimulator } from '../../sim/mock/createMockSimulator.ts';
import { FIRST_CUST_ID } from '../../sim/mock/drivers.ts';
import { createHostedBackend } from '../hosted/createHostedBackend.ts';
import { seasonPart } from './seasonPart.ts';

const TOKEN = 'a-secret-token';
/**
 * The ids are those of the first three simulated drivers, so the league's entries are found in the
 * race. The fourth car has a driver who is not entered.
 */
const entries = [0, 1, 2].map((index) => ({
  custId: FIRST_CUST_ID + index,
  displayName: `Driver ${index}`,
  carNumber: '',
  team: '',
}));
/**
 * The event starts at the moment of the run, which makes it the event of the day for the simulated
 * race.
 */
const season = {
  seasonId: 's',
  scoringSeq: 1,
  seasonName: 'Night Cup',
  entries,
  rounds: [],
  rules: { version: 1, rules: { points: { positionPoints: [10, 6, 4] } } },
  events: [{ id: 'tonight', label: 'Round 1', round: 1, startsAt: new Date().toISOString(), sessions: [] }],
};

/** The last lap of a race in a championship that a league keeps. `demo`: the race is made up, the league isn't. */
async function raceNight(answers: FunctionAnswers, demo: boolean) {
  const backend = await startHostedStandIn(answers);
  onTestFinished(backend.stop);
  const folder = tempFolder();
  const lines: string[] = [];
  // Lines of all levels land in one list with their fields written out, so a search for the token
  // covers the fields too.
  const note = (line: string, fields?: object) => void lines.push(`${line} ${JSON.stringify(fields)}`);
  const log = { debug: note, info: note, warn: note, error: note };
  const settings = await openSettings({
    settings: join(folder, 'settings.json'),
    designs: join(folder, 'designs'),
    log,
    secretBox: { available: () => false, encrypt: () => null, decrypt: () => null },
  });
  // The championship is linked to the league before the part is created, so the part finds the
  // link when it starts.
  const id = settings.createChampionship('Cup');
  const { config, rounds } = emptyChampionshipStore();
  const cloudSeason = { mode: 'official', leagueId: 'l', seasonId: 's' };
  settings.saveChampionshipById(id, { config: { ...config, cloudSeason }, rounds });
  // The race starts on its last lap. The `mockModes` are replaced after the spread: with `demo`
  // false the simulated race passes for a real one and can be submitted.
  const simulator = {
    ...createMockSimulator({ log, port: 0, profileFolder: folder, mode: 'demo', cars: 4, start: 'white' }),
    mockModes: { full: false, demo },
  };
  // Does nothing until the part subscribes through `onChange`. The token is there from the start,
  // so being signed out is played by the backend's refusals.
  let signIn = () => {};
  const account = {
    getAccessToken: async () => TOKEN,
    onChange(listener: () => void) {
      signIn = listener;
      return () => {};
    },
  };
  const links: RoomDeps['links'] = {};
  const part = await seasonPart({
    account,
    log,
    links,
    settings,
    simulator,
    folders: foldersIn(folder),
    env: { mockHeat: null, mockCars: null, backendUrl: `${backend.url}/` },
    usage: { noteOutcome() {}, trackEvent() {} },
    hosted: createHostedBackend({
      account,
      backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
      appVersion: '1',
      mock: false,
    }),
  } as unknown as RoomDeps);
  const { runtime } = await openRuntime({ settings, simulator, league: part.services ?? {} });
  // From here on race time passes only through `race.advance`, which keeps the tests independent
  // of the speed of the machine.
  await simulator.telemetry.stop();
  const calls: Handlers<ChampionshipBridge> = {};
  // Takes the place of the window's bridge: the offered handlers are collected in `calls` and can
  // be called directly.
  const bridge = { register: (offered: object) => Object.assign(calls, offered) };
  part.register?.(bridge as unknown as BridgeServer, runtime);
  const askedFor = (name: string) => backend.asked.filter((asked) => asked.name === name);
  return {
    lines,
    runtime,
    askedFor,
    id,
    links,
    folder,
    url: backend.url,
    race: simulator.telemetry,
    // Looks the listener up when called; passing `signIn` itself would fix whichever function it
    // held at this moment.
    signIn: () => signIn(),
    /** As every few seconds. */
    poll: () => part.services?.sync?.(),
    stop: () => part.services?.stop?.(),
    leagueLogo: part.pictures?.leagueLogo,
    toCount: () => calls.getPendingCapture?.({} as BridgeCaller),
  };
}

test('a league has its finish once, and its calendar and rules stand whatever the backend says later', async () => {
  let isDown = false;
  // The refusal carries the token, so that logging the answer unfiltered would be noticed at the
  // end of the test.
  const down = refusal(503, 'DOWN', TOKEN);
  const night = await raceNight(
    {
      'league-season-pull': () => (isDown ? down : { body: season }),
      'league-results-submit': () => ({ body: { ok: true, resultSetId: 'r' } }),
    },
    false,
  );
  const { runtime, race, links, id } = night;
  const meta = () => runtime.hub.meta;
  await vi.waitFor(() => expect(meta().championship?.config.name).toBe('Night Cup'));
  expect(meta().sceneConfig.leagueSchedule).toMatchObject({
    rounds: [{ round: 1 }],
    fromLeague: { seasonId: 's' },
  });

  isDown = true;
  // The pull fails, but the events read before stay, with the source marked stale and the reason
  // beside it.
  expect(await links.syncChampionship?.(id)).toMatchObject({ ok: false });
  const before = meta().championshipCloud;
  expect(before).toMatchObject({
    source: { state: 'stale', error: 'DOWN' },
    liveEvents: [{ id: 'tonight' }],
  });
  race.advance(1);
  // The very same object, not an equal one: a tick of the race without news must not build it
  // anew.
  expect(meta().championshipCloud).toBe(before);

  // Set by the operator before the finish, so it has to show both in what the league gets and in
  // the finish kept here.
  runtime.hub.setSceneConfig({ manualStatus: [{ custId: FIRST_CUST_ID, status: 'dsq' }] });
  // Two minutes of race time take the field through its last lap to the finish.
  for (let seconds = 0; seconds < 120; seconds += 1) race.advance(1);
  // Nothing of the simulator comes any more.
  await vi.waitFor(() =>
    expect(meta().championshipCloud?.source).toMatchObject({ lastSubmit: { result: 'sent' } }),
  );
  // An array must match in length too, so this also proves that the finish was sent once.
  expect(night.askedFor('league-results-submit')).toMatchObject([
    { body: { eventId: 'tonight', leagueId: 'l' } },
  ]);
  expect(night.askedFor('league-results-submit')[0]?.body.rows).toContainEqual(
    expect.objectContaining({ custId: FIRST_CUST_ID, status: 'dsq' }),
  );
  expect(meta().subsessionFinishes).toHaveLength(1);
  const disqualified = meta().subsessionFinishes[0]?.round.rows.filter(({ dsq }) => dsq);
  expect(disqualified).toMatchObject([{ custId: FIRST_CUST_ID }]);
  expect(night.lines.filter((line) => line.includes(TOKEN))).toEqual([]);

  // The new championship becomes the chosen one, and at the next tick the league's schedule and
  // state are off the air.
  runtime.settings.createChampionship('Own');
  race.advance(1);
  expect(meta()).toMatchObject({ championshipCloud: null, sceneConfig: { leagueSchedule: { rounds: [] } } });
  // What the league has is none of another championship's, also once its own is gone.
  runtime.settings.deleteChampionship(id);
  expect(await night.toCount()).toBeNull();
});

test('a race that was run with the wrong championship chosen can be counted in that of its drivers', async () => {
  const night = await raceNight({}, false);
  const { settings } = night.runtime;
  const own = (name: string, firstId: number) => {
    const id = settings.createChampionship(name);
    const field = [0, 1, 2, 3].map((index) => ({
      ...{ custId: firstId + index, displayName: `Driver ${firstId + index}`, carNumber: '', team: '' },
    }));
    const { config, rounds } = emptyChampionshipStore();
    settings.saveChampionshipById(id, { config: { ...config, name, entries: field }, rounds });
    return id;
  };
  // The first four simulated drivers are entered in Right alone. Wrong is created last and so is
  // the chosen one while the race is run.
  const right = own('Right', FIRST_CUST_ID);
  const other = own('Other', 1);
  const wrong = own('Wrong', 11);
  for (let seconds = 0; seconds < 120; seconds += 1) night.race.advance(1);
  const offeredIn = async (id: string) => {
    settings.selectChampionship(id);
    return (await night.toCount())?.rows.length;
  };
  // The finish is offered where it was raced and where its drivers are entered. Other is neither,
  // so it gets nothing.
  expect([await offeredIn(wrong), await offeredIn(other), await offeredIn(right)]).toEqual([4, undefined, 4]);
});

test('what is changed here of a season is as the league has it again, but for the name on air', async () => {
  const unchanged = { seasonId: 's', scoringSeq: 1, unchanged: true };
  // Who asks with number 1 is told that nothing has changed; any other question gets the whole
  // season.
  const night = await raceNight(
    { 'league-season-pull': ({ ifSeq }) => ({ body: ifSeq === 1 ? unchanged : season }) },
    false,
  );
  const { settings } = night.runtime;
  const stored = () => settings.getAllChampionships()[night.id];
  await vi.waitFor(() => expect(stored()?.config.entries).toHaveLength(3));
  const { config, rounds } = stored() ?? emptyChampionshipStore();
  const cloudSeason = config.cloudSeason && { ...config.cloudSeason, titleOverride: 'Cup' };
  // Entries and name are changed here while the stored link still belongs to the same season.
  settings.saveChampionshipById(night.id, {
    rounds,
    config: { ...config, entries: [], name: 'Cup', cloudSeason },
  });
  await night.links.syncChampionship?.(night.id);
  // The entries come back only if this pull leaves out number 1, because the backend would else
  // answer that nothing has changed. The name stays through `titleOverride`.
  expect(stored()?.config).toMatchObject({ name: 'Cup', entries });
  const asked = () => night.askedFor('league-season-pull').at(-1)?.body;
  await night.links.syncChampionship?.(night.id);
  // With the league's version in place again, the next pull goes back to the short question.
  expect(asked()).toMatchObject({ ifSeq: 1 });
});

test('whoever signs in during the show has his season at once', async () => {
  let isSignedIn = false;
  const night = await raceNight(
    { 'league-season-pull': () => (isSignedIn ? { body: season } : refusal(401, 'UNAUTHENTICATED')) },
    false,
  );
  const meta = () => night.runtime.hub.meta;
  await vi.waitFor(() => expect(night.askedFor('league-season-pull')).not.toEqual([]));
  // Waits until the refusal has been dealt with, so that the sign-in meets a source that has
  // already failed.
  await vi.waitFor(() => expect(meta().championshipCloud?.source?.state).toBe('error'));
  isSignedIn = true;
  night.signIn();
  // Race time is not moved in between: signing in alone must bring the season.
  await vi.waitFor(() => expect(meta().championship?.config.name).toBe('Night Cup'));
});

test('a season that its league withdraws stays on air for the session, then nothing of it is left', async () => {
  let isWithdrawn = false;
  const { race, runtime, links, folder, id, poll, stop } = await raceNight(
    { 'league-season-pull': () => (isWithdrawn ? refusal(403, 'FORBIDDEN') : { body: season }) },
    false,
  );
  const { hub } = runtime;
  const names = () => hub.meta.championship?.config.entries.map(({ displayName }) => displayName);
  await vi.waitFor(() => expect(names()).toEqual(['Driver 0', 'Driver 1', 'Driver 2']));

  isWithdrawn = true;
  await links.syncChampionship?.(id);
  race.advance(1);
  poll();
  await stop();
  // The withdrawal is known, and a poll and even a stop have passed, but the race is still running
  // and keeps its names.
  expect(names()).toHaveLength(3);
  expect(hub.meta.championshipCloud?.source).toMatchObject({ error: 'FORBIDDEN', withdrawn: true });

  const session = race.getSnapshot()?.subSessionId;
  // Runs on until the simulator is in another subsession, the point from which the season may go.
  while (race.getSnapshot()?.subSessionId === session) race.advance(5);
  poll();
  expect(names()).toEqual([]);
  expect(hub.meta.sceneConfig.leagueSchedule.rounds).toEqual([]);
  expect(hub.meta.sceneConfig.leagueSchedule.fromLeague).toBeFalsy();
  // The backup is read as well, since the drivers' names must be gone from both files. Writing
  // takes a while, hence the wait.
  const files = () => ['settings.json', 'settings.json.bak'].map((name) => readFileSync(join(folder, name)));
  await vi.waitFor(() => expect(String(files())).not.toContain('Driver 0'));

  isWithdrawn = false;
  // A league may give the season back, and it is then read whole again.
  expect(await links.syncChampionship?.(id)).toMatchObject({ ok: true });
  expect(names()).toHaveLength(3);
  isWithdrawn = true;
  await links.syncChampionship?.(id);
  // The race is over but its subsession is not, so the names are still on air.
  while (race.getSnapshot()?.racePhase !== 'cooldown') race.advance(5);
  expect(names()).toHaveLength(3);
  // Put in just before the stop, so the one call counted below comes from ending the show.
  links.forgetProfiles = vi.fn(async () => {});
  await stop();
  // Unlike the stop during the race above, one in the cooldown clears the season at once.
  expect(names(), 'the operator ends the show').toEqual([]);
  expect(links.forgetProfiles).toHaveBeenCalledOnce();
});

test('a made-up race never reaches a league', async () => {
  const { race, runtime, askedFor, links, id } = await raceNight(
    { 'league-season-pull': () => ({ body: season }) },
    true,
  );
  await vi.waitFor(() => expect(runtime.hub.meta.championship?.config.name).toBe('Night Cup'));
  for (let seconds = 0; seconds < 120; seconds += 1) race.advance(1);
  // The finish is captured as usual; what must not happen is that it leaves for the league.
  expect(runtime.hub.meta.subsessionFinishes).toHaveLength(1);
  const link = runtime.settings.getChampionship()?.config.cloudSeason;
  const field = runtime.lastField();
  if (!link || !field) throw new Error('no race');
  // Even sending by hand is refused, and the empty list below shows that no request was made.
  expect(await links.seasons?.submit(id, link, field, 'manual')).toMatchObject({ ok: false });
  expect(askedFor('league-results-submit')).toEqual([]);
});

test('the league’s logo comes from the backend alone, and only for the season on air', async () => {
  let logoUrl = 'https://elsewhere.test/logo.png';
  let scoringSeq = 0;
  const { url, id, links, runtime, leagueLogo } = await raceNight(
    {
      'league-season-pull': () => ({
        body: { ...season, scoringSeq: ++scoringSeq, branding: { leagueName: 'L', logoUrl } },
      }),
    },
    false,
  );
  await vi.waitFor(() =>
    expect(runtime.hub.meta.sceneConfig.leagueSchedule.fromLeague).toMatchObject({ hasLogo: true }),
  );
  // The schedule says that there is a logo, yet an address on another host is not given out.
  expect(leagueLogo?.('s')).toBeNull();
  logoUrl = `${url}/storage/logo.png`;
  await vi.waitFor(async () => expect(await links.syncChampionship?.(id)).toMatchObject({ ok: true }));
  // The same address rule now lets the logo through, but a season that isn't on air still gets
  // null.
  expect([leagueLogo?.('s'), leagueLogo?.('last-year')]).toEqual([logoUrl, null]);
});
