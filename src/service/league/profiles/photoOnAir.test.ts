/*
 * Follows a driver's photo from a backend on this machine through the hosted part and the runtime
 * to the address that a page loads. The broadcast helper joins these and returns the handles with
 * which the test moves the field, makes the known drivers due again and fetches the photo over
 * HTTP. Lookups run in the background, so the test changes what the backend answers and then polls
 * until the result shows.
 */
import { hash } from 'node:crypto';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { type FunctionAnswers, startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { pictureRoutes } from '../../hub/server/pictures.ts';
import { foldersIn } from '../../lib/folders.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createMockSimulator } from '../../sim/mock/createMockSimulator.ts';
import { FIRST_CUST_ID } from '../../sim/mock/drivers.ts';
import { createHostedBackend } from '../hosted/createHostedBackend.ts';
import { hostedPart } from '../hosted/hostedPart.ts';

const photo = Buffer.from([0xff, 0xd8, 0xff, 1, 2, 3]);
const photoHash = hash('sha256', photo);
const TOKEN = 'a-secret-token';

/** A runtime whose drivers are real to it, signed in to a backend on this machine. */
async function broadcast(answers: FunctionAnswers) {
  const backend = await startHostedStandIn(answers);
  const profiles = { applyToBroadcast: true, leagueId: 'league' };
  const lines: string[] = [];
  // The fields are kept along with the line, so a token in either would be found at the end.
  const note = (line: string, fields?: object) => void lines.push(`${line} ${JSON.stringify(fields)}`);
  const log = { debug: note, info: note, warn: note, error: note };
  const account = { getAccessToken: async () => TOKEN, onChange: () => () => {} };
  const folder = tempFolder();
  // Made before the runtime, which takes its services and picture routes from it.
  const part = await hostedPart({
    account,
    log,
    links: {},
    folders: foldersIn(folder),
    settings: { getProfiles: () => profiles },
    hosted: createHostedBackend({
      account,
      backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
      appVersion: '1',
      mock: false,
    }),
  } as unknown as RoomDeps);
  const simulator = createMockSimulator({ log, port: 0, profileFolder: folder, mode: 'demo', cars: 4 });
  const { runtime } = await openRuntime({
    simulator: { ...simulator, mockModes: { full: false, demo: false } },
    league: part.services ?? {},
    routes: () => [pictureRoutes({ cars: () => [], ...part.pictures })],
  });
  await simulator.telemetry.stop();
  onTestFinished(backend.stop);
  runtime.settings.setProfilesSettings({ ...runtime.settings.getProfiles(), ...profiles });
  const { port } = runtime.server.address() as AddressInfo;
  return {
    backend,
    lines,
    // Has to be polled: one step of the field can start the lookup, and a later one shows what it
    // brought.
    profile() {
      simulator.telemetry.advance(1);
      return runtime.hub.meta.driverProfiles?.[FIRST_CUST_ID];
    },
    // Lifts the pause after a refusal and the ten minutes for which an answer counts as fresh;
    // without it the test would have to wait for them.
    nextEvent: () => part.services?.driverProfiles?.revalidate(),
    photo: () => fetch(`http://127.0.0.1:${port}/assets/headshot/${FIRST_CUST_ID}?v=${photoHash}`),
  };
}

test("a league's photo reaches the pages, and goes when it is withdrawn; no token is written down", async () => {
  const photos = createServer((_request, response) => response.end(photo)).listen(0, '127.0.0.1');
  // Port 0 lets the system choose, so the address can be read only once the server listens.
  await once(photos, 'listening');
  onTestFinished(() => void photos.close());
  const url = `http://127.0.0.1:${(photos.address() as AddressInfo).port}/`;
  let isShown = true;
  let isDown = false;
  const show = await broadcast({
    'profile-resolve': () =>
      isDown
        ? { status: 503, body: TOKEN }
        : { body: { photos: isShown ? { [FIRST_CUST_ID]: { hash: photoHash, url } } : {} } },
  });
  await vi.waitFor(() => expect(show.profile()).toEqual({ photoHash }));
  const served = await show.photo();
  expect(served.headers.get('content-type')).toBe('image/jpeg');
  expect(Buffer.from(await served.arrayBuffer())).toEqual(photo);

  // The refusal carries the token in its body, so logging the reply would give it away. What is
  // known must outlast the failure.
  isDown = true;
  // Counted before the next event, so that a higher number proves the backend was asked while it
  // was down.
  const before = show.backend.asked.length;
  show.nextEvent();
  await vi.waitFor(() => {
    expect(show.profile()).toEqual({ photoHash });
    expect(show.backend.asked.length).toBeGreaterThan(before);
  });

  isDown = false;
  isShown = false;
  await vi.waitFor(() => {
    // Repeated within the loop, because a refusal still on its way could set the pause again after
    // a single call.
    show.nextEvent();
    expect(show.profile()).toBeUndefined();
  });
  // The resolver reports the withdrawal before it deletes the file, so the address can lag behind
  // the profile.
  await vi.waitFor(async () => expect((await show.photo()).status).toBe(404));
  expect(show.lines.join()).toContain('resolve rejected');
  expect(show.lines.join()).not.toContain(TOKEN);
});
