/*
 * Runs feeds through configuration, fetching, the file on disk and the drafts of a league
 * together, mostly against a small sheet server started for the test. The helper `open` prepares
 * one temporary folder with one league that has a single empty table, and gives back the handles a
 * test needs. Time is a number that only `wait` moves, so a feed comes due exactly when a test
 * says so. Nothing polls by itself: a test calls `poll` or `refresh` and then looks at the status
 * and the draft. The last test swaps the network for functions of its own and checks which
 * addresses are let through.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startSheetStandIn } from '../../../../tests/lib/sheetStandIn.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { isPrivateAddress } from '../../lib/isPrivateAddress.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { createDataScopeStores } from '../store/createDataScopeStores.ts';
import { emptyLeagueData } from '../store/leagueChampionshipFile.ts';
import { normaliseFeed } from './feedConfig.ts';
import { fetchFeed } from './fetchFeed.ts';
import { openDataFeeds } from './openDataFeeds.ts';

const log = { warn() {}, error() {} };
/**
 * Base64 can be undone, which is all that is needed here: 'word' encrypts to 'd29yZA==', so a
 * search for the plain word in the file finds it only if it was written unsealed.
 */
const secretBox = {
  available: () => true,
  encrypt: (text: string) => Buffer.from(text).toString('base64'),
  decrypt: (text: string) => Buffer.from(text, 'base64').toString(),
};
const ID = 'cd-drivers';
const table = {
  id: ID,
  name: 'Drivers',
  scope: 'driver',
  rows: {},
  fields: [{ id: 'cd-town', name: 'Town', type: 'text' }],
};

async function open() {
  const folder = tempFolder();
  const path = join(folder, 'data-feeds.json');
  // Changed by replaceLeagueData below, so the settings name the new league once a switch has gone
  // through.
  let active = 'default';
  const leagues = await createDataScopeStores({
    folder,
    settings: {
      getActiveDataScope: () => active,
      getLeagueDataSlice: () => emptyLeagueData,
      listSeriesProfiles: () => [],
      async replaceLeagueData(scope) {
        active = scope;
        return true;
      },
    },
    documents: () => [],
    warn() {},
    log,
  });
  // The table must be there as a draft first; a feed fills tables but creates none, and would end
  // with 'collection_missing'.
  await leagues.customData.apply({ type: 'stage', expectedRevision: 0, collections: [table] });
  let clock = 1_000_000;
  // Each call opens the same file again, as a restart would: feeds and tokens come back from disk,
  // while statuses and retry times begin empty.
  const start = () =>
    openDataFeeds({
      storage: jsonFileStorage(path),
      secretBox,
      leagues,
      log,
      defaultToken: () => '',
      now: () => clock,
    });
  const draft = async (scope = 'default') => {
    const result = (await leagues.customDataFor(scope))?.get();
    return result?.ok ? result.state.draft[0]?.rows : null;
  };
  const wait = (seconds: number) => {
    clock += seconds * 1000;
  };
  return { start, path, draft, wait, leagues };
}

test('a sheet fills a table, keeps it through a bad answer, and its password stays secret', async () => {
  const sheet = await startSheetStandIn({
    Drivers: [
      ['custId', 'town'],
      [7, 'Rome'],
    ],
  });
  onTestFinished(sheet.stop);
  const { start, path, draft, wait } = await open();
  const feeds = await start();
  const statusOf = () => {
    const answer = feeds.get();
    return answer.ok && (answer.feeds[ID] as { status: object } | undefined)?.status;
  };
  // Five seconds is below the lowest interval, so the answer shows 10.
  const config = { kind: 'sheet', url: sheet.url, tab: 'Drivers', pollSec: 5 };
  const saved = await feeds.set(ID, { ...config, token: 'word' });
  expect(saved).toMatchObject({ ok: true, feeds: { [ID]: { config: { pollSec: 10, hasToken: true } } } });
  expect(JSON.stringify(saved) + readFileSync(path, 'utf8')).not.toContain('word');
  await feeds.poll();
  expect(await draft()).toEqual({ 7: { 'cd-town': 'Rome' } });
  expect(statusOf()).toMatchObject({ state: 'ready', lastReview: { added: 1, staged: true } });

  // A row that is an object instead of a list of cells makes the whole table unusable.
  sheet.answer = '{"ok":true,"table":{"headers":["custId","town"],"rows":[{}]}}';
  // The clock has not moved since the last success, so nothing is due and the bad answer is not
  // even fetched.
  await feeds.poll();
  expect(statusOf()).toMatchObject({ state: 'ready' });
  // Ten seconds on, the feed is due. Having succeeded before, it turns 'stale' and not 'error',
  // and the draft keeps its row.
  wait(10);
  await feeds.poll();
  expect(statusOf()).toMatchObject({ state: 'stale', lastError: 'rows_not_found' });
  expect(await draft()).toEqual({ 7: { 'cd-town': 'Rome' } });

  sheet.answer = null;
  // The token now comes from the file. The draft already holds Rome, so the refresh counts one
  // unchanged row and stages nothing.
  const again = await start();
  expect(await again.refresh(ID)).toMatchObject({
    feeds: { [ID]: { status: { state: 'ready', lastReview: { unchanged: 1, staged: false } } } },
  });
  // A token belongs to the address it was entered for. With another address and no new token it is
  // dropped, so it isn't sent to a different place.
  expect(await again.set(ID, { ...config, url: `${sheet.url}/other` })).toMatchObject({
    feeds: { [ID]: { config: { hasToken: false } } },
  });
});

test('a sheet that fails is asked ever more rarely, and at once when its feed was put right', async () => {
  const sheet = await startSheetStandIn({
    Drivers: [
      ['custId', 'town'],
      [7, 'Rome'],
    ],
  });
  onTestFinished(sheet.stop);
  const { start, draft, wait } = await open();
  const feeds = await start();
  const config = { kind: 'sheet', url: sheet.url, tab: 'Drivers', pollSec: 10 };
  // The first attempt fails at 1_000_000. The next is set 20 seconds later, at 1_020_000, which is
  // twice the interval of 10.
  await feeds.set(ID, { ...config, token: 'wrong' });
  await feeds.poll();
  // The operator reads this time: nothing may happen before it, and something must then.
  expect(feeds.get()).toMatchObject({
    feeds: { [ID]: { status: { state: 'error', nextRefreshAt: 1_020_000 } } },
  });
  // One second short of that time, so the sheet has still been asked just once.
  wait(19);
  await feeds.poll();
  expect(sheet.asked).toHaveLength(1);
  // The clock stands still here. Saving the feed clears its retry time, and so the next poll asks
  // at once.
  await feeds.set(ID, { ...config, token: 'word' });
  await feeds.poll();
  expect(await draft()).toEqual({ 7: { 'cd-town': 'Rome' } });
});

test('a feed fills the tables of its own league, also beside a copy of it', async () => {
  const sheet = await startSheetStandIn({
    Drivers: [
      ['custId', 'town'],
      [7, 'Rome'],
    ],
  });
  onTestFinished(sheet.stop);
  const { start, path, draft, wait, leagues } = await open();
  // As a version without leagues has left it.
  const config = { kind: 'sheet', url: sheet.url, tab: 'Drivers', pollSec: 10, token: 'word' };
  writeFileSync(path, JSON.stringify({ version: 1, feeds: { [ID]: config } }));
  // This start gives the feeds to 'default', the live league, and writes that down. Without it the
  // start after the switch would hand them to 'cup'.
  await start();
  expect(await leagues.copy('default', 'cup')).toMatchObject({ ok: true });
  expect(await leagues.switchTo('cup')).toMatchObject({ ok: true });

  const feeds = await start();
  await feeds.poll();
  // Called without a league, `get` answers for the live one. The copy took the table along but not
  // its feed.
  expect(feeds.get()).toEqual({ ok: true, feeds: {} });
  expect([sheet.asked, await draft(), await draft('cup')]).toEqual([[], {}, {}]);
  // A league that isn't live is left out by `poll` but can still be refreshed by name.
  expect(await feeds.refresh(ID, 'default')).toMatchObject({
    feeds: { [ID]: { status: { state: 'ready' } } },
  });
  expect([await draft(), await draft('cup')]).toEqual([{ 7: { 'cd-town': 'Rome' } }, {}]);

  await leagues.switchTo('default');
  wait(10);
  sheet.tabs.Drivers?.push([8, 'Oslo']);
  // Not awaited yet, so the switch happens while the fetch is under way. The new row for 8 must
  // still reach 'default', where the run began.
  const polled = feeds.poll();
  await leagues.switchTo('cup');
  await polled;
  expect([await draft(), await draft('cup')]).toMatchObject([{ 8: { 'cd-town': 'Oslo' } }, {}]);
  expect(await feeds.set(ID, config, '../x')).toEqual({ ok: false, error: 'invalid_scope' });
});

test('feeds of a newer version are put aside before anything is written', async () => {
  const { start, path } = await open();
  // Version 3 is unknown here, so the file reads as having no feeds. The first write then has to
  // move it away, and its exact text must turn up in one of the files.
  const newer = JSON.stringify({ version: 3, feeds: { [ID]: { kind: 'radio' } } });
  writeFileSync(path, newer);
  const feeds = await start();
  const feed = { kind: 'json', url: 'https://data.example/rows', pollSec: 60 };
  expect(await feeds.set(ID, feed)).toMatchObject({ ok: true });
  const files = readdirSync(join(path, '..')).filter((name) => name.startsWith('data-feeds'));
  expect(files.map((name) => readFileSync(join(path, '..', name), 'utf8'))).toContain(newer);
});

test('only public addresses are asked, and only those that were checked', async () => {
  for (const url of [
    ...['http://data.example/', 'https://a:b@data.example/', 'https://127.0.0.1/', 'https://[::1]/'],
    ...['https://printer.local/', 'https://localhost./', 'file:///etc/passwd'],
  ])
    expect(normaliseFeed({ kind: 'json', url }), url).toBeNull();
  expect(normaliseFeed({ kind: 'sheet', url: 'https://data.example/exec', tab: 'A' })).toBeNull();

  // The last entry is no address at all and has to count as private, so that what can't be
  // understood is refused. The IPv4 addresses wrapped in IPv6 are judged by the address inside.
  const closed = [
    '10.0.0.5',
    '100.64.0.1',
    '172.31.0.1',
    '::1',
    '::ffff:127.0.0.1',
    '::ffff:7f00:1',
    'fd00::1',
    'x',
  ];
  expect(closed.filter((address) => !isPrivateAddress(address))).toEqual([]);
  expect(['100.128.0.1', '8.8.8.8', '2606:4700::1', '::ffff:8.8.8.8'].filter(isPrivateAddress)).toEqual([]);

  const feed = normaliseFeed({ kind: 'json', url: 'https://data.example/' });
  if (!feed) throw new Error('refused');
  const fetched = (addresses: string[], body: string, status = 200) =>
    fetchFeed(feed, '', {
      request: fetch,
      lookup: async () => addresses.map((address) => ({ address, family: 4 })),
      requestPinned: async (_url, { pin }) => {
        // The request must be given the very list that the lookup returned and the check passed.
        expect(pin.map(({ address }) => address)).toEqual(addresses);
        return new Response(body, { status });
      },
    });
  // The public address comes first, yet the private one behind it is enough to refuse.
  expect(await fetched(['8.8.8.8', '10.0.0.5'], '[]')).toEqual({ ok: false, error: 'url_not_allowed' });
  expect(await fetched(['8.8.8.8'], '[{"id":1}]')).toMatchObject({ ok: true });
  // Two MiB of letters and four more characters around them go just beyond the size limit.
  expect(await fetched(['8.8.8.8'], `["${'x'.repeat(2 * 1024 * 1024)}"]`)).toMatchObject({
    error: 'too_large',
  });
  expect(await fetched(['8.8.8.8'], '{}', 403)).toMatchObject({ error: 'unauthorized' });
});
