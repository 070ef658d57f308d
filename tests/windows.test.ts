/*
 * Drives real browsers through the desktop host: visible windows, hidden pages that are captured
 * or filmed, and cameras. Two local servers supply the content, a page of the program's own origin
 * and a foreign one embedded in it that reports what it can read. The servers must listen before
 * the host is created, because the host is given an origin with the port in it. Most tests share
 * that host and its profile folders, and the last one closes it for good, so tests that use the
 * host belong before it.
 */
import { once } from 'node:events';
import { mkdtempSync, readdirSync, readlinkSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WINDOW_INIT_KEY, type WindowInit } from '#common/domain/bridge/windowInit.ts';
import { createLog } from '../src/service/lib/log.ts';
import { createHost } from '../src/service/shell/host/createHost.ts';
import type { DesktopHost } from '../src/service/shell/host/desktopHost.ts';
import { findBrowser } from '../src/service/shell/host/findBrowser.ts';
import { hiddenPages } from '../src/service/shell/host/hiddenPages.ts';
import { openDisplay } from './lib/openDisplay.ts';

/**
 * If there is no display, `missing` holds the reason: the host is then created without windows and
 * the tests of windows are skipped, while those of hidden pages still run.
 */
const display = await openDisplay();
const folder = mkdtempSync(join(tmpdir(), 'qor-tv-windows-'));
const init = { token: 'secret', kind: 'panel' } as WindowInit;
let host: DesktopHost;
/** What an embedded page of another site could read. */
const stolen: string[] = [];

/**
 * The embedded page sends back the token it finds in its own window. Without one, `String` turns
 * the missing value into the text "undefined", so a report arrives in either case. The 6 is the
 * length of "/took?".
 */
const foreign = createServer((request, response) => {
  if (request.url?.startsWith('/took?')) stolen.push(decodeURIComponent(request.url.slice(6)));
  response.setHeader('content-type', 'text/html');
  response.end(
    `<script>fetch('/took?' + encodeURIComponent(String(window.${WINDOW_INIT_KEY}?.token)))</script>`,
  );
});
const pages = createServer((_request, response) => {
  response.setHeader('content-type', 'text/html');
  const site = `http://localhost:${(foreign.address() as AddressInfo).port}`;
  response.end(
    `<body><div style="width:50px;height:50px;background:red"></div><iframe src="${site}"></iframe>`,
  );
});

beforeAll(async () => {
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await Promise.all([foreign, pages].map((server) => once(server.listen(0, '127.0.0.1'), 'listening')));
  host = createHost({
    browser: process.env.QOR_BROWSER?.trim() ?? '',
    windows: display.missing === null,
    sessionFolder: join(folder, 'session'),
    hiddenFolder: join(folder, 'hidden'),
    origin: origin(),
    gpuMode: 'default',
    fakeCameras: 2,
    log: createLog(),
  }).host;
});
afterAll(async () => {
  // The host goes first, so that its browsers let go of the profile before the folder is removed.
  // Closing must also work a second time, as the last test has already done it.
  await host.close();
  display.close();
  pages.close();
  foreign.close();
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
});

/**
 * A function, since the port doesn't exist yet when this line runs.
 */
const origin = () => `http://127.0.0.1:${(pages.address() as AddressInfo).port}`;
const open = (key: string, x: number) =>
  host.open({ key, route: `/${key}`, title: `QOR ${key}`, bounds: { x, y: 50, w: 700, h: 500 }, init });

/** Null while no browser runs on the profile. */
function browserId(): number | null {
  try {
    // "<machine>-<process id>"
    const id = Number(
      readlinkSync(join(folder, 'session', 'SingletonLock'))
        .split('-')
        .at(-1),
    );
    // Signal 0 is not delivered; the call merely throws if there is no such process. A lock left
    // behind by a killed browser thus gives null.
    process.kill(id, 0);
    return id;
  } catch {
    return null;
  }
}

test('windows open in their place, ask before they close, and come back after the browser died', async ({
  skip,
}) => {
  if (display.missing) skip(display.missing);
  const [first, second] = [await open('first', 40), await open('second', 300)];
  expect(await first.bounds()).toEqual({ x: 40, y: 50, w: 700, h: 500, maximized: false });
  // Only x and w are given, so y and h must keep their 50 and 500.
  await second.setBounds({ x: 200, w: 640 });
  expect(await second.bounds()).toMatchObject({ x: 200, y: 50, w: 640, h: 500 });

  // This function runs inside the page and can't see the variables of the test, so the key has to
  // be handed in.
  const read = (key: string) => [
    document.title,
    (self as never as Record<string, WindowInit>)[key]?.token,
    location.hash,
  ];
  expect(await second.evaluate(read, WINDOW_INIT_KEY)).toEqual(['QOR second', 'secret', '#/second']);
  // Two windows with one embedded page each make two reports, which arrive in their own time.
  await expect
    .poll(() => stolen, { message: 'the embedded page of another site' })
    .toEqual(['undefined', 'undefined']);

  await first.evaluate(() => {
    // The question stands where no page can reach it; here the test has to.
    const attach = Element.prototype.attachShadow;
    // Replaced before the question is asked, because a closed shadow root can't be opened
    // afterwards.
    Element.prototype.attachShadow = function () {
      return attach.call(this, { mode: 'open' });
    };
    addEventListener('beforeunload', (event) => event.preventDefault());
  }, null);
  // The page's `beforeunload` handler objects, so the window stays open and the steps below can go
  // on using it.
  expect(await first.close({ force: false })).toBe(false);
  const refused = new Promise((resolve) => first.onUnloadRefused(resolve));
  // The reload waits for a timer so that `evaluate` can return before its page starts to go away.
  await first.evaluate(() => void setTimeout(() => location.reload()), null);
  expect(await refused, 'the page’s own step').toEqual({ reload: true });
  const words = { title: 'Unsaved', message: '', detail: '', stay: 'Stay', leave: 'Leave' };
  // Not awaited here: the answer comes only with the click below, and waiting now would block the
  // test for good.
  const answer = first.ask(words);
  await first.evaluate(async () => {
    const button = () => document.body.lastElementChild?.shadowRoot?.querySelector('button');
    while (!button()) await new Promise((resolve) => setTimeout(resolve, 20));
    button()?.click();
  }, null);
  expect(await answer).toBe('leave');

  // With `force` the handler that refused before no longer holds the window.
  await first.close({ force: true });

  const crashed = new Promise<void>((resolve) => second.onCrashed(resolve));
  process.kill(browserId() ?? 0, 'SIGKILL');
  await crashed;
  // The killed browser had no chance to tidy its profile, yet the host must start a new one on the
  // same folder.
  const again = await open('again', 60);
  expect(await again.bounds()).toMatchObject({ x: 60, w: 700 });

  // Registered before the last window closes, or the event could pass unheard.
  const emptied = new Promise<void>((resolve) => host.onEmpty(resolve));
  expect(await again.close({ force: false })).toBe(true);
  await emptied;
});

const openHidden = (camera = false) =>
  host.openHidden({ url: origin(), width: 320, height: 180, transparent: true, camera, init: null });

test('a hidden page is captured and filmed with its transparency', async () => {
  const page = await openHidden();
  const taken: Uint8Array[] = [await page.capture()];
  const film = await page.cast(async (png) => void taken.push(png));
  // Waits for the first picture of the film while the square is still red; `taken[1]` is compared
  // with red below.
  await expect.poll(() => taken.length).toBeGreaterThan(1);
  const still = taken.length;
  await page.evaluate(() => document.querySelector('div')?.style.setProperty('background', 'blue'), null);
  await expect.poll(() => taken.length).toBeGreaterThan(still);
  await film.stop();
  await page.close();

  const pixels = async (png: Uint8Array = new Uint8Array()) => {
    const { data, info } = await sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
    expect(info).toMatchObject({ width: 320, height: 180 });
    // Four bytes a pixel, row 20, columns 20 and 310: the first starts at (20 * 320 + 20) * 4 =
    // 25680. With the body's usual margin of 8 px the square covers 8 to 58, so column 20 lies in
    // it and column 310 on the empty, transparent ground.
    return [20, 310].map((x) => [...data.subarray((20 * 320 + x) * 4, (20 * 320 + x) * 4 + 4)]);
  };
  const clear = [0, 0, 0, 0];
  expect(await pixels(taken[0])).toEqual([[255, 0, 0, 255], clear]);
  expect(await pixels(taken[1])).toEqual([[255, 0, 0, 255], clear]);
  expect(await pixels(taken.at(-1))).toEqual([[0, 0, 255, 255], clear]);
});

test('cameras open again after their process was ended', async () => {
  const page = await openHidden(true);
  const openCamera = () =>
    page.evaluate(async () => {
      const stream = await navigator.mediaDevices.getUserMedia({ video: true });
      return stream.getVideoTracks()[0]?.readyState;
    }, null);
  expect(await openCamera()).toBe('live');
  // Ends the process that the first stream came from, so the next "live" needs a new one.
  expect(await host.endVideoCapture()).toBe(true);
  // Its successor needs a moment to find them.
  await expect.poll(() => openCamera().catch(String)).toBe('live');
  await page.close();
});

test('the hidden browser ends when no page needs it, and the next page waits until its profile is free', async () => {
  const profile = join(folder, 'idle');
  const browser = findBrowser(process.env.QOR_BROWSER?.trim() ?? '') ?? '';
  // Has a profile of its own, so the host's hidden browser can't disturb it. The name hides the
  // server `pages` in this test, but `origin` still reads the outer one.
  const pages = hiddenPages({ browser, folder: profile, origin: origin(), fakeCameras: 0, idleMs: 0 });
  // The folder is listed because SingletonLock is a link whose target is no real file:
  // `existsSync` would follow it and say false even while the browser runs.
  const isRunning = () => readdirSync(profile).some((name) => /^(SingletonLock|lockfile)$/.test(name));
  const spec = { url: origin(), width: 320, height: 180, transparent: false, camera: true, init: null };
  const first = await pages.open(spec);
  await first.close();
  // With `idleMs` 0 the browser is already due to end, so the next page is asked for about when
  // the old one is going.
  await wait(10);
  const second = await pages.open(spec);
  expect((await second.capture()).length).toBeGreaterThan(0);
  expect(isRunning()).toBe(true);
  await second.close();
  await expect.poll(isRunning).toBe(false);
});

test('no browser outlives the host, whatever it was just opening', async ({ skip }) => {
  if (display.missing) skip(display.missing);
  await open('first', 40);
  // The expectation is attached at once, since the promise may be rejected while `close` is still
  // awaited and would then count as unhandled.
  const opening = expect(open('second', 300)).rejects.toThrow();
  await wait(50);
  await host.close();
  await opening;
  await expect(open('third', 60)).rejects.toThrow();
  // Gives a browser that was started late the time to show up in the profile.
  await wait(1000);
  expect(browserId()).toBeNull();
});
