import { afterEach, expect, test } from 'vitest';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import { AssettoCorsaStandIn, serveAssettoCorsa } from '../../../../tests/lib/assettoCorsaStandIn.ts';
import { createAssettoCorsa } from './createAssettoCorsa.ts';

const open: { stop(): unknown }[] = [];
afterEach(async () => {
  // Last opened, first stopped: the telemetry ends before the timer that feeds it, and the server
  // closes last.
  for (const one of open.splice(0).reverse()) await one.stop();
});

test('drivers who change places, a server that forgets, and chat', async () => {
  // Two in a row, below those that systems give away.
  const port = 20_000 + 2 * (process.pid % 5000);
  const server = new AssettoCorsaStandIn(4);
  const { send, close } = await serveAssettoCorsa(server, port);
  open.push({ stop: close });
  const timer = setInterval(() => send(server.step()), 50);
  open.push({ stop: () => clearInterval(timer) });
  const clock = { aheadMs: 0 };
  const nothing = () => {};
  let lines: ChatLine[] = [];
  const { telemetry, director } = createAssettoCorsa({
    address: () => ({ host: 'localhost', port, password: '', commandPassword: '' }),
    log: { debug: nothing, info: nothing, warn: nothing, error: nothing },
    sessionStore: { load: () => null, save: nothing, flush: async () => {} },
    onChatLines: (sent) => {
      lines = sent;
    },
    now: () => Date.now() + clock.aheadMs,
  });
  open.push(telemetry);
  await telemetry.start();
  const drivers = () => telemetry.getSnapshot()?.cars.map((car) => [car.driverName, car.trackLoc]) ?? [];
  await expect.poll(() => drivers().length, { timeout: 5000 }).toBe(4);
  const [first] = drivers();

  send(server.replace(0, 'Åsa Jönsson 李'));
  await expect.poll(drivers).toContainEqual(['Åsa Jönsson 李', 'on-track']);
  expect(drivers()).toContainEqual([first?.[0], 'not-in-world']);

  server.intervalMs = 0;
  // What is on its way still counts.
  await new Promise((resolve) => setTimeout(resolve, 200));
  clock.aheadMs += 4000;
  await expect.poll(() => server.intervalMs, { timeout: 3000 }).toBe(100);

  // The ü loses its dots and ß becomes ss. A line without a slash yields no request, hence the one
  // failure.
  director.sendChatLine('/all Grüße an alle');
  director.sendChatLine('!black #3');
  director.sendChatLine('/next_session');
  await expect.poll(() => server.chat).toEqual(['Grusse an alle', '/next_session']);
  expect(lines.map(({ status }) => status)).toEqual(['sent', 'failed', 'sent']);
});
