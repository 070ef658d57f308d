/*
 * Links a real sender and a real receiver within one process and asks for a league logo over HTTP.
 * The sender's art finder knows a logo only for the season "cup"; the receiver's findArt is handed
 * to the picture routes as their linkArt, and a small server exposes the one route under test. The
 * request thus travels from that server through the link to the sender's finder and back.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { expect, onTestFinished, test } from 'vitest';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { freePort } from '../../../../tests/lib/startSystem.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { artFinder, pictureRoutes } from '../../hub/server/pictures.ts';
import { foldersIn } from '../../lib/folders.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LinkTelemetrySource } from '../../sim/types.ts';
import { createDataLinkSender } from './dataLinkSender.ts';
import { openLinkReceiving } from './linkReceiving.ts';

const log = { info() {}, warn() {} };
const logo = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex');

test('a linked machine shows the league’s logo that only the other one may ask for', async () => {
  // The image fetch is a stub that returns the same bytes for whatever it is asked, so only
  // leagueLogo decides which season has a picture.
  const known = artFinder({
    images: { getRemote: async () => ({ buffer: logo, contentType: 'image/png' }) } as never,
    leagueLogo: (seasonId) => (seasonId === 'cup' ? 'https://league.example/logo.png' : null),
  });
  const sender = createDataLinkSender({ design: known }, log);
  const [host, port, code] = ['127.0.0.1', await freePort(), 'ABCD-EFGH'];
  await sender.start({ port, bindHost: host, skipFirewall: true, skipDiscovery: true }, code);
  onTestFinished(sender.stop);
  const deps = {
    folders: foldersIn(tempFolder()),
    settings: { received: {} },
    links: {},
    log,
  } as unknown as RoomDeps;
  // Host, port and code have to be those the sender was started with.
  const receiving = await openLinkReceiving(deps, {} as LinkTelemetrySource, { host, port, code, name: '' });
  onTestFinished(receiving.stop);

  const route = pictureRoutes({ cars: () => [], linkArt: receiving.findArt }).find(
    ({ path }) => path === '/assets/league-logo',
  );
  const server = createServer((request, response) => {
    const url = new URL(request.url ?? '', 'http://hub');
    void route?.handle({ request, response, url, params: {} } as never);
  }).listen(0, host);
  onTestFinished(() => void server.close());
  await once(server, 'listening');
  const ask = askServer(server);
  // The bytes can only have come over the link, as nothing on this side holds them. The second
  // season shows that a logo the sender lacks ends in 404.
  expect(await ask('/assets/league-logo?s=cup')).toMatchObject({ status: 200, bytes: logo });
  expect((await ask('/assets/league-logo?s=other')).status).toBe(404);
});
