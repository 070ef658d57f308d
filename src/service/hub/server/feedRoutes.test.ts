/*
 * Drives the data feed routes through a real HTTP server and compares the status and error code of
 * the answers. `open` starts the server around a given store, or none, and returns a function that
 * sends one request and shortens the reply to a pair such as [422, 'action_invalid']. The fake
 * store writes its `set` calls and successful refreshes to `done`, so the comparison after the
 * requests also shows which of them got as far as the store.
 */
import { once } from 'node:events';
import { expect, onTestFinished, test } from 'vitest';
import { askServer } from '../../../../tests/lib/askServer.ts';
import type { DataFeeds } from '../stores/contracts.ts';
import { feedRoutes } from './feedRoutes.ts';
import { createOverlayServer } from './server.ts';

async function open(feeds?: DataFeeds) {
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const routes = () => [feedRoutes(feeds)];
  const server = createOverlayServer({ rendererDir: '/none', routes, status: () => ({}), log });
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void server.close().closeAllConnections());
  const ask = askServer(server);
  return async (body?: string | object, query = '') => {
    const { status, json } = await ask(`/api/editor/data-feeds${query}`, body === undefined ? {} : { body });
    // A body without `error` counts as 'ok' whatever the status, so both halves of the pair
    // matter.
    return [status, (json as { error?: string }).error ?? 'ok'];
  };
}

test('who only watches from another machine reads no addresses: keys may stand in them', () => {
  expect(feedRoutes(undefined).filter(({ method, changes }) => method === 'GET' && !changes)).toEqual([]);
});

test('feeds are set, taken away and fetched; whatever else is asked for changes nothing', async () => {
  const done: unknown[] = [];
  const state = { ok: true, feeds: {} } as const;
  const ask = await open({
    get: () => state,
    async set(id, feed, scope) {
      done.push([id, feed, ...(scope ? [scope] : [])]);
      return id === 'cd-a' ? state : { ok: false, error: 'collection_invalid' };
    },
    async refresh(id) {
      if (id !== 'cd-a') throw new Error('no such feed');
      done.push([id]);
      return state;
    },
  });
  const feed = { kind: 'json' };
  expect(await ask()).toEqual([200, 'ok']);
  expect(await ask({ type: 'set', collectionId: 'cd-a', feed })).toEqual([200, 'ok']);
  expect(await ask({ type: 'set', collectionId: 'cd-a' }, '?scope=cup')).toEqual([200, 'ok']);
  // The route leaves the id to the store: 7 is handed on, and the store's refusal becomes the 422.
  expect(await ask({ type: 'set', collectionId: 7 })).toEqual([422, 'collection_invalid']);
  expect(await ask({ type: 'refresh', collectionId: 'cd-a' })).toEqual([200, 'ok']);
  expect(await ask({ type: 'refresh', collectionId: 'cd-b' })).toEqual([500, 'refresh_failed']);
  expect(await ask({ type: 'refresh', collectionId: 'cd-a', feed })).toEqual([422, 'action_invalid']);
  expect(await ask([])).toEqual([422, 'action_invalid']);
  expect(await ask('{')).toEqual([422, 'invalid_json']);
  // 20,000 characters are more than the 16,384 bytes that the route reads.
  expect(await ask({ type: 'set', feed: 'x'.repeat(20_000) })).toEqual([422, 'action_too_large']);
  expect(done).toEqual([['cd-a', feed], ['cd-a', null, 'cup'], [7, null], ['cd-a']]);

  const without = await open();
  // `{}` is no valid action either, but a missing store is answered first.
  expect([await without(), await without({})]).toEqual(Array(2).fill([503, 'store_unavailable']));
});
