/*
 * Runs the custom data routes against a real runtime with its own temporary store, over HTTP and a
 * web socket. One test takes a table from staging to air and watches the calculated values reach a
 * page; the other goes through the refusals. The revisions build on each other, so the order of
 * the calls matters.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { WebSocket } from 'ws';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CalculatedSnapshot } from '#common/document/data/types.ts';
import { isPlaced } from '#common/domain/enums.ts';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import type { TopicEnvelope } from '#common/domain/live/payloads.ts';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createDataScopeStores } from '../../document/store/createDataScopeStores.ts';
import { customDataRoutes } from './customDataRoutes.ts';

const path = '/api/editor/custom-data';
/**
 * A table per driver without typed rows: its one field is calculated from the driver's position,
 * so any value that a page gets must come from the race.
 */
const places = {
  id: 'cd-d',
  name: 'Drivers',
  scope: 'driver',
  fields: [
    {
      id: 'cd-p',
      name: 'Place',
      type: 'number',
      unit: 'count',
      calculation: { kind: 'source', key: 'driver.position' },
    },
  ],
  rows: {},
};

/**
 * Opens the league stores first, because the runtime needs their `customData` and the routes need
 * the stores themselves. `used` collects the features that the routes note.
 */
async function open() {
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const used: string[] = [];
  // The settings are reduced to the one method that names the active league, here `default`.
  const leagues = await createDataScopeStores({
    folder: join(tempFolder(), 'league-data'),
    settings: { getActiveDataScope: () => 'default' } as never,
    documents: () => [],
    warn() {},
    log,
  });
  const routes = customDataRoutes({ leagues, noteFeatureUsed: (feature) => void used.push(feature) });
  const running = await openRuntime({ customData: leagues.customData, routes: () => [routes] });
  return { ...running, used, ask: askServer(running.runtime.server) };
}

test('a calculated field is on every page once its table is on air', async () => {
  const { runtime, mock, used, ask } = await open();
  mock.advance(60);
  const { port } = runtime.server.address() as AddressInfo;
  // Joins as a program page does, and subscribes before anything is staged, so that the values
  // have to be pushed to it.
  const page = new WebSocket(`ws://127.0.0.1:${port}/ws?src=obs-program`);
  onTestFinished(() => page.terminate());
  // Holds the latest snapshot; earlier ones may belong to an older definition.
  let shown: CalculatedSnapshot | undefined;
  page.on('message', (data: Buffer) => {
    const frame = decodeFrame(data) as TopicEnvelope;
    if (frame.topic === 'calculatedData') shown = frame.payload as CalculatedSnapshot;
  });
  await once(page, 'open');
  page.send(encodeFrame({ kind: 'subscribe', topics: ['calculatedData'] }));

  // Staging moves the revision from 0 to 1. The same request again still expects 0 and gets the
  // conflict.
  const stage = { type: 'stage', expectedRevision: 0, collections: [places] };
  expect(await ask(path, { body: stage })).toMatchObject({ status: 200, json: { ok: true } });
  expect(await ask(path, { body: stage })).toMatchObject({
    status: 409,
    json: { error: 'revision_conflict' },
  });
  // Staging alone doesn't count as use; the commit does.
  expect(used).toEqual([]);
  // The commit expects revision 1 and makes 2, which is then the revision of the live tables and
  // of the snapshot below.
  const commit = await ask(path, { body: { type: 'commit', expectedRevision: 1 } });
  expect(commit).toMatchObject({ status: 200, json: { state: { live: { revision: 2 } } } });
  expect(await ask(path)).toMatchObject({ status: 200, json: commit.json });
  expect(used).toEqual(['custom_data', 'calculated_fields']);

  const leader = runtime.hub.publisher.latestState()?.cars.find(({ position }) => isPlaced(position));
  // Polls, as the snapshot arrives over the socket some time after the commit has been answered.
  await expect.poll(() => shown?.definitionRevision).toBe(2);
  // Values are found by table, then by the driver's customer id, then by field. The leader's must
  // equal the position in the hub's state.
  expect(shown?.values['cd-d']?.[leader?.custId ?? 0]?.['cd-p']).toEqual({ value: leader?.position });
});

test('refuses what is no action, and leagues that can not be', async () => {
  const { ask } = await open();
  const commit = { type: 'commit', expectedRevision: 0 };
  // The first three fail on the body and answer 422, the last two on the league and answer 400.
  // `..%2Fx` decodes to `../x`, which would lead out of the folder; the row without a body is a
  // plain read, so reading checks the league too.
  const refusals: [query: string, body: string | object | undefined, status: number, error: string][] = [
    ['', '{', 422, 'invalid_json'],
    ['', [], 422, 'action_invalid'],
    ['', ' '.repeat(customDataLimits.storeBytes + 1), 422, 'data_too_large'],
    ['?scope=..%2Fx', commit, 400, 'invalid_scope'],
    ['?scope=A', undefined, 400, 'invalid_scope'],
  ];
  for (const [query, body, status, error] of refusals)
    expect(await ask(path + query, body === undefined ? {} : { body })).toMatchObject({
      status,
      json: { ok: false, error },
    });
});
