// What viewers and operators see when something breaks during a show: the last good picture, then the live one again.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, BrowserContext, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { openBrowser } from './lib/openBrowser.ts';
import { openWire, type Wire } from './lib/openWire.ts';
import { say } from './lib/say.ts';
import { type RunningSystem, startSystem } from './lib/startSystem.ts';
import { tempFolder } from './setup/tempFolder.ts';

const env = { QOR_MOCK: '1', QOR_MOCK_START: 'green' };
/**
 * `on('leaderboard')` gives `{ sceneConfig: { features: { leaderboard: true } } }`.
 */
const on = (...keys: OverlayKey[]) => ({
  sceneConfig: { features: Object.fromEntries(keys.map((key) => [key, true])) },
});

/** Parts of a name may stand in boxes of their own. */
const textOf = async (page: Page) => (await page.locator('body').innerText()).replace(/\s+/g, ' ');
const card = (page: Page, key: OverlayKey) => page.locator(`[data-overlay="${key}"] .air-card`).first();

/** Live data comes in: gaps change a few times a second. */
async function expectLive(page: Page): Promise<void> {
  // Any change of the text counts, so a page that only keeps its last picture fails here after 15
  // seconds.
  const before = await textOf(page);
  await expect.poll(() => textOf(page), { timeout: 15_000, message: page.url() }).not.toBe(before);
}

// The steps build on each other: the same pages go through all of them, and each step starts from
// the scene that the one before has left.
test('pages outlast a pulled cable, a sleep in the background and a killed service', async () => {
  // The folder is handed over, so it outlives each system and the next start finds the scene of
  // the last one.
  const profileDir = tempFolder();
  let system = await startSystem({ profileDir, env, settings: on('leaderboard') });
  const { port } = system;
  // The pages reach the service through this wire, while `say` is given the service's own port. So
  // the scene can still be changed while the pages are cut off.
  const wire: Wire = await openWire(port);
  // The pages must call the service by its own port, or it takes them for another site.
  const browser = await openBrowser([`--host-resolver-rules=MAP localhost 127.0.0.1:${wire.port}`]);
  const pages = await Promise.all(
    ['/program', '/live-timing', '/'].map(async (route) => {
      const page = await browser.newPage();
      await page.goto(`http://localhost:${port}/#${route}`);
      await expectLive(page);
      // The mark lives in the page's memory and is gone after a reload, which is how the test
      // tells a page that recovered from one that was loaded again.
      await page.evaluate(() => Object.assign(globalThis, { stillThere: true }));
      return page;
    }),
  );
  const [program] = pages as [Page];
  // The name stands for the last good picture: it has to stay readable on the pages while they get
  // no data.
  const leader = await program
    .locator('[data-overlay="leaderboard"] [data-slot="driverName"]')
    .first()
    .innerText();
  // On a busy machine the panels of the control window come later than its header.
  for (const page of pages) await expect.poll(() => textOf(page), { timeout: 15_000 }).toContain(leader);
  const expectKept = async () => {
    for (const page of pages) expect(await textOf(page), page.url()).toContain(leader);
  };
  // Fresh data alone isn't enough, as a reloaded page would have that too.
  const expectBack = async (page: Page) => {
    await expectLive(page);
    expect(await page.evaluate(() => 'stillThere' in globalThis), `${page.url()} was loaded again`).toBe(
      true,
    );
  };

  // The service goes away while a source loads.
  const late = await browser.newPage();
  let isAway = true;
  // Sockets are closed as soon as they open until the script below is asked for; from then on they
  // get through.
  await late.routeWebSocket(/ws/, (socket) => void (isAway ? socket.close() : socket.connectToServer()));
  await late.route('**/built/*.js', async (route) => {
    const script = await route.fetch();
    // All settings, which the source wants once the service hasn't told it those of the show.
    if (!(await script.text()).includes('onAirOverrides:{}')) return route.fulfill({ response: script });
    isAway = false;
    // The script is refused each time it is asked for, so the name below can only appear by the
    // settings that come over the socket.
    return route.abort();
  });
  await late.goto(`http://localhost:${port}/#/program`);
  await late.getByText(leader).first().waitFor();
  // Its other graphics may still be on their way.
  await late.unrouteAll({ behavior: 'ignoreErrors' });
  await late.close();

  // A picture that can't be had now must not be missing for the rest of the show.
  await program.route('**/flags/**', (route) => route.abort());

  wire.cut();
  // The change is made while the pages can't hear of it.
  await say(port, { kind: 'setSceneConfig', config: { features: { 'corner-bug': true } } });
  await sleep(8000);
  await expectKept();
  // If the graphic were there, the cable wouldn't be cut, and what follows would prove nothing.
  expect(await card(program, 'corner-bug').count()).toBe(0);
  wire.mend();
  // Nobody sends the change again, so the page has to catch up with what it missed.
  await card(program, 'corner-bug').waitFor();
  await Promise.all(pages.map(expectBack));

  const devtools = await program.context().newCDPSession(program);
  // A frozen page runs no tasks, like a tab that the browser has put to sleep.
  await devtools.send('Page.setWebLifecycleState', { state: 'frozen' });
  // One graphic goes and one comes, so on waking the page must both add and remove.
  await say(port, {
    kind: 'setSceneConfig',
    config: { features: { 'corner-bug': false, 'driver-card': true } },
  });
  await sleep(4000);
  await devtools.send('Page.setWebLifecycleState', { state: 'active' });
  await card(program, 'driver-card').waitFor();
  await card(program, 'corner-bug').waitFor({ state: 'detached' });
  await expectBack(program);

  const flag = program.locator('[data-overlay="driver-card"] img[src*="/flags/"]');
  // The card is up without its flag, since the route refuses the picture. So the flag that is
  // awaited further down can only come from a later try.
  expect(await flag.count()).toBe(0);

  await system.kill();
  await sleep(2000);
  await expectKept();
  // This comes before the restart, so the pictures can be had by the time the pages are connected
  // again.
  await program.unroute('**/flags/**');
  // The port is the one that the pages know. No settings are given, as they would overwrite the
  // profile's file and take away the driver card, whose flag is awaited next.
  system = await startSystem({ profileDir, port, env });
  await Promise.all(pages.map(expectBack));
  await flag.waitFor();

  // A newer version names its code anew. The next graphic that is wanted would not find its own.
  await program.route('**/', async (route) => {
    // A real navigation gets the true page, so a reload works. Only a request that the page makes
    // by itself sees other content, and while the service is down that request fails as it would
    // without the route.
    if (route.request().isNavigationRequest()) return route.continue();
    const response = await route.fetch().catch(() => null);
    return response ? route.fulfill({ response, body: 'newer pages' }) : route.abort();
  });
  await system.kill();
  system = await startSystem({ profileDir, port, env });
  // Here the lost mark is what is wanted: the page has to load itself again.
  await expect
    .poll(() => program.evaluate(() => 'stillThere' in globalThis), { timeout: 15_000 })
    .toBe(false);
  await expectLive(program);

  await browser.close();
  wire.close();
  await system.stop();
}, 120_000);

// These tests share one system, so a theme that one of them sets is still there for the next. Each
// has a browser context of its own, which keeps its routes and pages from the others.
describe('in a running show', () => {
  let system: RunningSystem;
  let browser: Browser;
  let context: BrowserContext;

  beforeAll(async () => {
    system = await startSystem({
      env,
      settings: on('leaderboard', 'driver-card', 'corner-bug', 'car-render'),
    });
    browser = await openBrowser();
  });
  beforeEach(async () => {
    context = await browser.newContext({ viewport: { width: 1920, height: 1080 } });
  });
  afterEach(async () => {
    // Pages fetch code ahead, so some may still be on its way.
    await context.unrouteAll({ behavior: 'ignoreErrors' });
    await context.close();
  });
  afterAll(async () => {
    // Either is undefined if `beforeAll` failed before setting it; that failure should be the one
    // that is reported.
    await browser?.close();
    await system?.stop();
  });

  test('a graphic that fails leaves the others on air, and is in the log', async () => {
    // With its backticks it matches the class name as it stands in the built code, where an
    // expression that throws takes its place. Should the build write it in another way, nothing
    // would break, and the wait for the log line would fail.
    const own = '`air-card corner-bug`';
    // Scripts without that text pass unchanged.
    await context.route('**/*.js', async (route) => {
      const code = await (await route.fetch()).text();
      await route.fulfill({
        contentType: 'text/javascript',
        body: code.replace(own, `(()=>{throw Error('broken on purpose')})()`),
      });
    });
    const program = await context.newPage();
    await program.goto(`${system.url}#/program`);
    await card(program, 'driver-card').waitFor();
    await expect.poll(() => system.output).toContain('scene corner-bug: broken on purpose');
    await expectLive(program);
    // The log line came before this, so the graphic has had its chance to draw and isn't just
    // late.
    expect(await card(program, 'corner-bug').count()).toBe(0);
    expect(await card(program, 'driver-card').isVisible()).toBe(true);
  });

  test('a source that loads while the service is away for a moment has its whole look afterwards', async () => {
    await say(system.port, { kind: 'setTheme', theme: { themeId: 'zeb' } });
    // The front page names the style sheets that are loaded with it. Those get through, and only
    // sheets that are fetched later are refused.
    const first = await (await fetch(system.url)).text();
    const missing = new Set<string>();
    let isAway = true;
    await context.route('**/built/*.css', (route) => {
      const url = route.request().url();
      // A sheet leaves the set when it is asked for again, so an empty set means that each refused
      // one has had a second try.
      if (!isAway) missing.delete(url);
      else if (!first.includes(new URL(url).pathname.slice(1))) {
        missing.add(url);
        return route.abort();
      }
      return route.continue();
    });
    const page = await context.newPage();
    await page.goto(`${system.url}#/overlay/leaderboard`);
    // Without a refused sheet the test would pass with nothing shown.
    await expect.poll(() => missing.size).toBeGreaterThan(0);
    await sleep(4000);
    isAway = false;
    await card(page, 'leaderboard').waitFor();
    await expect.poll(() => missing.size, { timeout: 30_000 }).toBe(0);
  });

  test('in a source of its own a graphic stands where the whole programme has it, or whole in a small one', async () => {
    const open = async (route: string, size = { width: 1920, height: 1080 }) => {
      const page = await context.newPage();
      await page.setViewportSize(size);
      await page.goto(`${system.url}#${route}`);
      await card(page, 'corner-bug').waitFor();
      // It hands back a function that measures anew on each call, so the checks can poll until the
      // graphic has come to rest.
      return () =>
        card(page, 'corner-bug').evaluate((element) => {
          const { left, top, right, bottom } = element.getBoundingClientRect();
          // The pixel more at the right and the bottom is for rounding.
          const isWhole = left >= 0 && top >= 0 && right <= innerWidth + 1 && bottom <= innerHeight + 1;
          return { left, top, isWhole };
        });
    };
    const placeAlone = await open('/overlay/corner-bug');
    const placeInProgram = await open('/program');
    const placeInSmall = await open('/overlay/corner-bug?preview', { width: 280, height: 110 });
    await expect.poll(placeInSmall).toMatchObject({ isWhole: true });
    // The place in the source of its own is measured once, and the program's has to arrive at the
    // same left and top.
    await expect.poll(placeInProgram).toEqual(await placeAlone());
  });

  test('nothing comes from the internet: every theme has its fonts, every car its picture', async () => {
    const failed: string[] = [];
    // Requests to another port are refused, which raises `requestfailed` and puts them on the
    // list. Addresses such as "data:" don't match and load as usual.
    await context.route(
      (url) => /^(http|ws)/.test(url.protocol) && url.port !== String(system.port),
      (route) => route.abort(),
    );
    context.on('requestfailed', (request) => void failed.push(request.url()));
    context.on('response', (response) => {
      // The service may have no answer to a question, but it has every file.
      const isFile = !response.url().includes('/api/');
      if (isFile && response.status() >= 400) failed.push(response.url());
    });
    const program = await context.newPage();
    await program.goto(`${system.url}#/program`);
    const name = card(program, 'driver-card').locator('[data-slot="driverName"]');
    await name.waitFor();
    // A theme without a family is its own: the page shows the family's name, not the theme's.
    for (const { id, family = id } of themeList) {
      await say(system.port, { kind: 'setTheme', theme: { themeId: id } });
      await program.locator(`[data-overlay="driver-card"][data-theme="${family}"]`).waitFor();
      const hasFont = () =>
        name.first().evaluate((element) => {
          const [wanted] = getComputedStyle(element).fontFamily.split(',');
          // The computed style may put a name in quotes, so they are taken off both sides before
          // comparing.
          const bare = (family = '') => family.replace(/["']/g, '');
          // Only fonts that the page declares are in this list, so a fallback of the machine can't
          // pass.
          return [...document.fonts].some(
            (font) => bare(font.family) === bare(wanted) && font.status === 'loaded',
          );
        });
      await expect.poll(hasFont, { message: id, timeout: 10_000 }).toBe(true);
    }
    const picture = program.locator('[data-overlay="car-render"] img').first();
    await expect
      .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
      .toBeGreaterThan(100);

    for (const route of ['/', '/live-timing', '/preview', '/commentator']) {
      const page = await context.newPage();
      await page.goto(`${system.url}#${route}`);
      // It waits until their requests have ended, so a late failure is still on the list when it
      // is checked.
      await page.waitForLoadState('networkidle');
    }
    expect(failed).toEqual([]);
  });
});
