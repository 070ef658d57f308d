import { expect, test } from 'vitest';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { webDataPart } from './webDataPart.ts';

/**
 * An empty object is enough, as the part just checks whether there is one.
 */
const mockField = {};

test.each([
  ['iRacing', { sim: 'iracing', mockField: null }, true],
  ['another simulator', { sim: 'acc', mockField: null }, false],
  ['a made-up race', { sim: 'iracing', mockField }, false],
])('the numbers of events mean something to the web data only from iRacing: %s', async (_, race, isAsked) => {
  let questions = 0;
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const part = await webDataPart({
    ...{ log, links: {}, settings: { get: () => ({ cleanNames: false }) } },
    account: { onChange: () => () => {}, getAccessToken: async () => 'token' },
    simulator: { ...race, telemetry: { getSnapshot: () => ({ sim: race.sim }) } },
    usage: { noteServiceFailure() {} },
    hosted: {
      async ask() {
        questions += 1;
        return { ok: false, error: '404', status: 404 };
      },
    },
  } as unknown as RoomDeps);
  const { runtime } = await openRuntime({ routes: (started) => [part.routes?.(started, {}) ?? []] });
  // Null in all three cases, whether through the 404 or because nothing was asked, so only the
  // count below tells them apart.
  expect(await part.services?.getSplitInfo?.(71)).toBeNull();
  expect(questions > 0).toBe(isAsked);
  for (const path of ['lap-chart', 'results']) {
    // Starts again for each path, so a question from one can't hide that the other asked none.
    questions = 0;
    await askServer(runtime.server)(`/api/iracing/${path}?subsession_id=71`);
    expect(questions > 0, path).toBe(isAsked);
  }
});
