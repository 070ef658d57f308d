import { afterEach, expect, test } from 'vitest';
import {
  CompetizioneStandIn,
  type Served,
  serveCompetizione,
} from '../../../../tests/lib/competizioneStandIn.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import { createCompetizione } from './createCompetizione.ts';
import { register } from './requests.ts';

const open: { stop(): unknown }[] = [];
// Last opened, first stopped: the telemetry goes before the timer that feeds it and the server it
// talks to. `splice(0)` also empties the list for the next test.
afterEach(async () => {
  for (const one of open.splice(0).reverse()) await one.stop();
});

async function start(options: { password?: string; restore?: WorkerStateSnapshot | null } = {}) {
  const standIn = new CompetizioneStandIn({ cars: 6, password: 'geheim', commandPassword: 'steer' });
  const served: Served = await serveCompetizione(standIn);
  open.push({ stop: served.close });
  const timer = setInterval(() => served.send(standIn.step()), 10);
  open.push({ stop: () => clearInterval(timer) });
  const clock = { aheadMs: 0 };
  const logged: string[] = [];
  const note = (message: string, fields?: object) => void logged.push(`${message} ${JSON.stringify(fields)}`);
  const saved: WorkerStateSnapshot[] = [];
  // Stays changeable: the source gets a fresh copy at each call, so a test that alters a field
  // here is noticed without a new start.
  const address = {
    host: '127.0.0.1',
    port: served.port,
    ...{ password: options.password ?? 'geheim', commandPassword: 'steer' },
  };
  const { telemetry, director } = createCompetizione({
    address: () => ({ ...address }),
    log: { debug: () => {}, info: note, warn: note, error: note },
    sessionStore: {
      load: () => options.restore ?? null,
      save: (state) => void (state && saved.push(state)),
      flush: async () => {},
    },
    // Raising `aheadMs` makes the source believe that time has passed, while timers still run in
    // real time.
    now: () => Date.now() + clock.aheadMs,
  });
  open.push(telemetry);
  await telemetry.start();
  return { standIn, served, clock, logged, saved, address, telemetry, director };
}

const cars = ({ telemetry }: Awaited<ReturnType<typeof start>>) => telemetry.getSnapshot()?.cars ?? [];

test('a refused password is told without it, and the right one connects at once', async () => {
  const show = await start({ password: 'falsch' });
  const { logged, telemetry, address } = show;
  await expect.poll(() => logged.join()).toContain('Wrong password');
  // Neither the refused password nor the command password, which was sent along with it, may reach
  // the log.
  expect(logged.join()).not.toMatch(/falsch|steer/);
  expect([telemetry.status, telemetry.isRefused]).toEqual(['searching', true]);
  address.password = 'geheim';
  await expect.poll(() => telemetry.status, { timeout: 3000 }).toBe('connected');
  expect(telemetry.isRefused).toBe(false);
  await expect.poll(() => cars(show).map((car) => car.carNumber)).toEqual(['7', '8', '9', '10', '11', '12']);
});

test('the director cuts to cars and cameras, plays the past and hides the display', async () => {
  const show = await start();
  const { standIn, telemetry, director } = show;
  await expect.poll(() => cars(show).length, { timeout: 3000 }).toBe(6);
  expect(telemetry.getSnapshot()?.cameraGroups.map(({ name }) => name)).toEqual([
    'TV1',
    'Chopper',
    'Cockpit',
  ]);

  director.camToCarNumber('9', 3, 2);
  await expect.poll(() => [standIn.focus, ...standIn.camera]).toEqual([5, 'Onboard', 'Onboard1']);
  await expect.poll(() => telemetry.getSnapshot()).toMatchObject({ focusedCarIdx: 2, camGroupNumber: 3 });
  // With no group or camera given only the car changes; the camera chosen before must stay.
  director.camToCarNumber('10');
  await expect.poll(() => [standIn.focus, ...standIn.camera]).toEqual([7, 'Onboard', 'Onboard1']);

  director.setSimUiHidden?.(true, 0);
  await expect.poll(() => telemetry.getSnapshot()?.camCameraState).toBe(8);
  // The 8 that the snapshot showed after hiding is handed back as the current camera state.
  director.setSimUiHidden?.(false, 8);
  await expect.poll(() => standIn.hudPage).toBe('Broadcasting');

  director.replayJumpToSessionTime(0, 1);
  await expect.poll(() => telemetry.getSnapshot()?.replay.state).toBe('playing');
  director.replayGoLive();
  await expect.poll(() => telemetry.getSnapshot()?.replay.state).toBe('live');
});

test('a simulator that loads is waited for, and the event goes on', async () => {
  const show = await start();
  const { served, clock, telemetry, saved } = show;
  await expect.poll(() => cars(show).length, { timeout: 3000 }).toBe(6);
  const event = telemetry.getSnapshot()?.subSessionId;
  expect(event).toBeGreaterThan(1_100_000_000);

  served.load(true);
  // 4000 ms is past `STALE_MS` (3000) but short of `SILENT_MS` (10_000), so the source is stale
  // and not yet searching.
  clock.aheadMs += 4000;
  await expect.poll(() => telemetry.status).toBe('stale');
  // Each jump alone exceeds `SILENT_MS`, and together with the first they make 37 seconds, past
  // `GONE_MS` (30_000). The real 600 ms outlast `WATCH_MS` (500), leaving time for a look after
  // each jump.
  for (let attempt = 0; attempt < 3; attempt++) {
    clock.aheadMs += 11_000;
    await new Promise((resolve) => setTimeout(resolve, 600));
  }
  expect(telemetry.status).toBe('searching');
  served.load(false);
  await expect.poll(() => telemetry.status).toBe('connected');
  // Asking anew several times during the silence must not leave more than one registration behind.
  await expect.poll(() => served.listeners()).toBe(1);
  expect(telemetry.getSnapshot()?.subSessionId).toBe(event);

  await telemetry.stop();
  await expect.poll(() => served.listeners()).toBe(0);
  // Another start goes on in the same event.
  const again = await start({ restore: saved.at(-1) ?? null });
  await expect.poll(() => cars(again).length, { timeout: 3000 }).toBe(6);
  expect(again.telemetry.getSnapshot()?.subSessionId).toBe(event);
});

test('the request for a connection has the bytes that the simulator knows', () => {
  const request = register({ name: 'Your name', password: 'asd', intervalMs: 250, commandPassword: '' });
  // Lengths and numbers are little-endian: after 01 and version 04 comes 0900 for the nine bytes
  // of the name, 0300 for "asd", fa000000 for 250 ms, and 0000 for the empty command password.
  expect(request.toString('hex')).toBe('01040900596f7572206e616d650300617364fa0000000000');
});
