/*
 * Drives the scoring link, its poller and the schedule switch against fake services, with no
 * network. Most answers come from the mock's fetch, and single tests replace it to fail, to count
 * requests or to note addresses. The link tests go through open, which gives each link settings in
 * memory and a key file in a temporary folder. The poller tests pass in a clock where staleness
 * and waiting matter.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { YazrekState } from '#common/domain/bridge/scoring.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import type { BridgeCaller } from '../../shell/bridge/server.ts';
import { mockScenarioOf, mockYazrekFetch } from './mockScoring.ts';
import { showScoredSchedule } from './scoredSchedule.ts';
import { createScoringLink, type ScoringLinkOptions } from './scoringLink.ts';
import { createStandingsPoller } from './standingsPoller.ts';
import { createYazrekClient } from './yazrekClient.ts';

/**
 * An empty object will do, as the handlers under test are called without a real window or
 * connection.
 */
const caller = {} as BridgeCaller;
const running = mockYazrekFetch(mockScenarioOf('running') ?? expect.fail());
const reversed = (text: string) => [...text].reverse().join('');
/**
 * Reverses the text behind a prefix: enough to show that the key isn't written as it is, and that
 * text without the prefix fails to decrypt.
 */
const box: SecretBox = {
  available: () => true,
  encrypt: (text) => `sealed${reversed(text)}`,
  decrypt: (sealed) => (sealed.startsWith('sealed') ? reversed(sealed.slice(6)) : null),
};
const credentials = { apiKey: 'secret-key-1234', organizationId: 'org', seriesId: 'series' };

/**
 * Builds a link on working defaults. The options are spread last, so a test can replace any of
 * them, such as the request or the key file.
 */
function open(options: Partial<ScoringLinkOptions> = {}) {
  const lines: string[] = [];
  const note = (line: string) => void lines.push(line);
  // Plays the settings file: the setters replace it and getYazrek reads the latest.
  let stored: { enabled: boolean; address?: string } = { enabled: true };
  const keyFile = join(tempFolder(), 'yazrek.bin');
  const link = createScoringLink({
    keyFile,
    secretBox: box,
    baseUrl: 'https://scores.example',
    appVersion: '1',
    request: running,
    settings: {
      getYazrek: () => stored,
      setYazrekEnabled(enabled) {
        stored = { ...stored, enabled };
      },
      setYazrekAddress(address) {
        stored = { ...stored, address };
      },
      getChampionship: () => null,
    },
    usage: { noteOutcome() {} },
    log: { info: note, warn: note },
    changed() {},
    ...options,
  });
  // Runs also when the test fails, so no link goes on polling into the next one.
  onTestFinished(link.stop);
  // Puts the caller in front, as each handler expects it, and gives all of them one type of
  // result.
  const call = <T extends keyof typeof link.handlers>(name: T, ...given: unknown[]) =>
    (link.handlers[name] as (...all: unknown[]) => Promise<YazrekState>)(caller, ...given);
  return { link, call, lines, keyFile };
}

test('a linked series is live until the link is cut, and its key lies nowhere in the clear', async () => {
  const { link, call, keyFile } = open();
  await link.start();
  // An organization of blanks only is refused, and the link stays off.
  expect(await call('setYazrekCredentials', { ...credentials, organizationId: ' ' })).toMatchObject({
    configured: false,
    status: { state: 'off' },
  });
  const linked = await call('setYazrekCredentials', credentials);
  expect(linked).toMatchObject({ configured: true, maskedKey: '••••1234' });
  // The mock has 20 drivers, and all of them must arrive.
  expect(await call('refreshYazrekNow')).toMatchObject({ status: { state: 'live', driverCount: 20 } });
  expect(readFileSync(keyFile, 'utf8')).not.toContain(credentials.apiKey);

  // A blank key keeps the stored one, also after a restart.
  await call('setYazrekCredentials', { apiKey: '', organizationId: 'org', seriesId: 'other' });
  // Trying out another service leaves it alone, too.
  const trial = open({ keyFile, fixed: { ...credentials, apiKey: 'made-up' } });
  // This link has fixed credentials but shares the key file. Saving here must not touch what the
  // first link stored.
  await trial.call('setYazrekCredentials', { apiKey: '', organizationId: 'org', seriesId: 'other' });
  const again = open({ keyFile });
  // The key still ends in 1234, so neither the blank key nor the trial's 'made-up' has replaced
  // it.
  expect(await again.call('getYazrekState')).toMatchObject({ seriesId: 'other', maskedKey: '••••1234' });

  // Not awaited on purpose: the link is cut while the refresh is under way, and its late answer
  // must not bring the poller back.
  const inFlight = call('refreshYazrekNow');
  expect(await call('clearYazrekCredentials')).toMatchObject({ configured: false, status: { state: 'off' } });
  await inFlight;
  expect(link.poller()).toBeNull();
});

// A stored key belongs to one address. Changing the address has to drop the key, or the next
// request would carry it to another service.
test('a key goes to the address that it was given for, and to no other', async () => {
  const asked: string[] = [];
  const { call } = open({
    baseUrl: '',
    request(url, init) {
      // Notes only where each request goes; the mock answers as usual.
      asked.push(new URL(String(url)).origin);
      return running(url, init);
    },
  });
  // Plain http is refused and the address stays empty.
  expect(await call('setYazrekAddress', 'http://scores.example')).toMatchObject({ address: '' });
  // Blanks and the closing slash are cut off, as the next answer shows.
  await call('setYazrekAddress', ' https://scores.example/ ');
  expect(await call('setYazrekCredentials', credentials)).toMatchObject({
    address: 'https://scores.example',
    configured: true,
  });
  await call('refreshYazrekNow');
  expect(await call('setYazrekAddress', 'https://other.example')).toMatchObject({
    address: 'https://other.example',
    configured: false,
    maskedKey: null,
  });
  // With the key gone this must ask nobody, so the set below still holds the first address alone.
  await call('refreshYazrekNow');
  expect(new Set(asked)).toEqual(new Set(['https://scores.example']));
});

test('a key file that can’t be read is set aside, and without a key store nothing is written', async () => {
  const { call, keyFile, lines } = open();
  // Lacks the prefix of the fake box, so decrypting gives null though the file exists.
  writeFileSync(keyFile, 'of another machine');
  expect(await call('getYazrekState')).toMatchObject({ configured: false });
  expect(lines).toEqual([expect.stringContaining('quarantining')]);
  // Exactly one file is left, under its new name; the original path is free again.
  expect(readdirSync(join(keyFile, '..'))).toEqual([expect.stringContaining('corrupt')]);

  // The key works for this run and the link counts as configured, but the folder has to stay
  // empty.
  const closed = open({ secretBox: { available: () => false, encrypt: () => null, decrypt: () => null } });
  expect(await closed.call('setYazrekCredentials', credentials)).toMatchObject({
    configured: true,
    encryptionAvailable: false,
  });
  expect(readdirSync(join(closed.keyFile, '..'))).toEqual([]);
});

test('discovery and diagnosis say what a key sees, and what fails', async () => {
  const { call } = open({
    // Three organizations: the first has a series, the second fails, and the third has no id. The
    // ids begin with a capital, as the service writes its fields.
    async request(url, init) {
      const { pathname } = new URL(String(url));
      if (pathname === '/organizations')
        return Response.json({ Organizations: [{ Id: 'a' }, { Id: 'b' }, {}] });
      if (pathname === '/organizations/b/series') return new Response('', { status: 500 });
      return running(url, init);
    },
  });
  // Without a key or a series there is nothing to ask, which is null and not a failed report.
  expect(await call('diagnoseYazrek', {})).toBeNull();
  // The failure of b stays with b: the whole is still ok, and the one without an id is left out.
  expect(await call('discoverYazrek', { apiKey: 'k' })).toMatchObject({
    ok: true,
    organizations: [
      { organizationId: 'a', series: [{ seriesId: 'mock-series' }], seriesError: null },
      { organizationId: 'b', series: [], seriesError: 'GET /organizations/b/series: HTTP 500' },
    ],
  });
  const asked = { apiKey: 'k', seriesId: 's' };
  // The 20 matches come from comparing each total with the mapped championship. Two classes are
  // PRO and AM, and 4 is the scenario's scored rounds.
  expect(await call('diagnoseYazrek', asked)).toMatchObject({
    verdict: 'pass',
    matched: 20,
    driverCount: 20,
    classCount: 2,
    scoredRaces: 4,
  });
  // Each request fails, but the verdict hangs on the standings.
  const dead = open({ request: async () => new Response('', { status: 503 }) });
  expect(await dead.call('diagnoseYazrek', asked)).toMatchObject({
    verdict: 'unreachable',
    standings: { ok: false, errorCode: 'server' },
  });
});

test.each([
  ['running', {}, false],
  ['over', {}, true],
  // The league has yet to enter its last dates.
  ['over', { rounds: 12 }, false],
])('a season that is %s, %o: all of it is scored: %s', async (name, season, isOver) => {
  const scenario = mockScenarioOf(name) ?? expect.fail();
  // Events come from the plain scenario and the rest from the changed one. With 12 rounds the
  // season plans 12 while the calendar lists 8, all scored, and that must not count as over.
  const events = mockYazrekFetch(scenario);
  const others = mockYazrekFetch({ ...scenario, ...season });
  const poller = createStandingsPoller({
    client: createYazrekClient({
      ...{ apiKey: 'k', baseUrl: 'https://scores.example', appVersion: '1' },
      request: (url, init) => (String(url).endsWith('/events') ? events : others)(url, init),
    }),
    seriesId: 's',
    baseChampionship: () => null,
    ...{ usage: { noteOutcome() {} }, log: { info() {}, warn() {} } },
  });
  // The standings aren't fetched here: this refresh alone must be enough to tell whether the
  // season is over.
  await poller.refreshSlow();
  expect(poller.meta()?.isOver).toBe(isOver);
});

test('what was good stays while the service fails or answers nothing', async () => {
  // Clock and answer are variables that the poller reads through functions, so the test can change
  // both under a running poller.
  let now = Date.UTC(2026, 4, 20);
  let answer: typeof fetch = running;
  const poller = createStandingsPoller({
    client: createYazrekClient({
      apiKey: 'k',
      baseUrl: 'https://scores.example',
      appVersion: '1',
      // Looks up answer at each call; passing answer itself would fix the first one for good.
      request: (url, init) => answer(url, init),
    }),
    seriesId: 's',
    baseChampionship: () => null,
    now: () => now,
    staleAfterMs: 600_000,
    ...{ usage: { noteOutcome() {} }, log: { info() {}, warn() {} } },
  });
  expect(await poller.refreshStandings()).toBe(true);
  expect(poller.status()).toMatchObject({ state: 'live', lastOkAt: 0 });
  expect(await poller.refreshSlow()).toBe(true);
  await poller.refreshStandings();
  const good = poller.layer();
  expect(good.schedule?.rounds).toHaveLength(10);
  expect(poller.meta()?.provenance.maxRoundPoints, 'nobody has told what a win is worth').toBe(0);
  // The second driver of the mock has car (1 + 1) * 3 = 6 and stands third in spite of his points.
  expect(good.championship?.config.entries[1]).toMatchObject({ carNumber: '6', declaredPosition: 3 });
  expect(await Promise.all([poller.refreshSlow(), poller.refreshStandings()])).toEqual([true, true]);
  // The very same object: an answer without news must not make a new layer.
  expect(poller.layer()).toBe(good);

  // One failing request of several is enough for the error state.
  answer = async (url, init) =>
    String(url).endsWith('/events') ? new Response('', { status: 500 }) : running(url, init);
  await poller.refreshSlow();
  expect(poller.status()).toMatchObject({ state: 'error', errorCode: 'server' });
  answer = running;
  await poller.refreshSlow();

  answer = async () => Response.json({});
  // An empty answer with a good status brings nothing new, so both say false, but it is no error
  // either.
  expect(await Promise.all([poller.refreshSlow(), poller.refreshStandings()])).toEqual([false, false]);
  expect(poller.status().state).toBe('live');
  // The limit itself already counts as stale.
  now += 600_000;
  expect(poller.status().state).toBe('stale');
  // Turns the clock back, so that the next steps start from the last good answer again.
  now -= 600_000;
  answer = async () => new Response('', { status: 500 });
  now += 60_000;
  expect(await Promise.all([poller.refreshSlow(), poller.refreshStandings()])).toEqual([false, false]);
  // Failure leaves the last good layer in place, and status still counts its drivers.
  expect(poller.layer()).toBe(good);
  expect(poller.status()).toMatchObject({ state: 'error', errorCode: 'server', driverCount: 20 });
  // Now 11 minutes after the last good answer: stale takes precedence over the error.
  now += 600_000;
  expect(poller.status().state).toBe('stale');

  // Tells the client to wait 60 seconds. The second refresh falls into that time and must not send
  // a request.
  const request = vi.fn(async () => new Response('', { status: 429, headers: { 'retry-after': '60' } }));
  answer = request;
  await poller.refreshStandings();
  await poller.refreshStandings();
  expect(request).toHaveBeenCalledOnce();
  // One second more than the wait, so requests are allowed again.
  now += 61_000;
  answer = running;
  expect(await Promise.all([poller.refreshSlow(), poller.refreshStandings()])).toEqual([true, true]);
  expect(poller.status().state).toBe('live');
});

test('the operator’s own calendar comes back when the link is cut', () => {
  const meta = { sceneConfig: defaultSceneConfig };
  const hub = {
    meta,
    // Merges like a partial update: fields that aren't passed stay. New objects are built, so the
    // shared default config isn't changed.
    setSceneConfig({ leagueSchedule }: { leagueSchedule: object }) {
      const merged = { ...meta.sceneConfig.leagueSchedule, ...leagueSchedule };
      meta.sceneConfig = { ...meta.sceneConfig, leagueSchedule: merged };
    },
  };
  const runtime = { hub } as unknown as AppRuntime;
  const log = { info() {} };
  const round = (name: string) => ({ round: 1, date: '1 May', name, completed: false });
  hub.setSceneConfig({ leagueSchedule: { rounds: [round('Own')] } });
  showScoredSchedule(runtime, { rounds: [round('Service')], hasClasses: true }, log);
  // The second schedule is the critical one: the rounds on show are now the service's, and they
  // must not be saved as the operator's own.
  showScoredSchedule(runtime, { rounds: [round('Service 2')], hasClasses: true }, log);
  expect(meta.sceneConfig.leagueSchedule).toMatchObject({
    rounds: [{ name: 'Service 2' }],
    manualRounds: [{ name: 'Own' }],
    extraLabel: 'Classes',
  });
  showScoredSchedule(runtime, null, log);
  // The rounds set aside at the first switch are back, and the flag is off.
  expect(meta.sceneConfig.leagueSchedule).toMatchObject({ rounds: [{ name: 'Own' }], fromYazrek: false });
});
