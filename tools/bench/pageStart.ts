// How soon a browser source shows the race after OBS has opened it, and how much code it loads for that.
import { gzipSync } from 'node:zlib';
import type { Browser, Response } from 'playwright-core';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';

export const name = 'Start of a page: from its opening to the first live data';

/** Each overlay with what holds its first live data. */
const pages = [
  { route: '/overlay/leaderboard', live: '.lb-row' },
  { route: '/overlay/status', live: '[data-slot=strip]' },
  { route: '/overlay/driver-card', live: '.driver-card' },
  { route: '/program', live: '.lb-row' },
];
const STARTS = 5;
const MOST_MS = 1000;
const MOST_KB = 200;

interface Start {
  /** Since the page began to load. */
  liveMs: number;
  scripts: number;
  scriptKb: number;
}

export async function run(): Promise<void> {
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '40', QOR_MOCK_START: 'green' },
    settings: { sceneConfig: { features: { leaderboard: true, status: true, 'driver-card': true } } },
  });
  const browser = await openBrowser();
  try {
    for (const { route, live } of pages) {
      const starts: Start[] = [];
      for (let i = 0; i < STARTS; i++) starts.push(await startPage(browser, `${system.url}#${route}`, live));
      // The best one counts: other programs on the machine disturb the rest.
      const { liveMs, scripts, scriptKb } = starts.sort((a, b) => a.liveMs - b.liveMs)[0] as Start;
      console.log(
        `${route}: live after ${liveMs.toFixed(0)} ms (at most ${MOST_MS}), ${scriptKb.toFixed(0)} kB of scripts in ${scripts} files`,
      );
      const isOverlay = route.startsWith('/overlay/');
      if (liveMs > MOST_MS || (isOverlay && scriptKb > MOST_KB)) process.exitCode = 1;
    }
  } finally {
    await browser.close();
    await system.stop();
  }
}

async function startPage(browser: Browser, url: string, live: string): Promise<Start> {
  // Nothing is in its cache.
  const context = await browser.newContext({ viewport: { width: 1920, height: 1080 } });
  const page = await context.newPage();
  const scripts: Promise<Buffer>[] = [];
  const noteScript = (response: Response) => {
    if (response.request().resourceType() === 'script') scripts.push(response.body());
  };
  page.on('response', noteScript);
  // The page's own clock: the way to this program takes time too.
  await page.addInitScript(`new MutationObserver((_, watch) => {
    if (!document.querySelector('${live}')) return;
    watch.disconnect();
    requestAnimationFrame(() => { window.liveAt = performance.now(); });
  }).observe(document, { subtree: true, childList: true })`);
  await page.goto(url);
  await page.waitForSelector(live);
  // What it fetches right afterwards counts as well.
  await page.waitForLoadState('networkidle');
  page.off('response', noteScript);
  const liveMs = await page.evaluate<number>('liveAt');
  const bodies = await Promise.all(scripts);
  await context.close();
  const bytes = bodies.reduce((sum, body) => sum + gzipSync(body).byteLength, 0);
  return { liveMs, scripts: bodies.length, scriptKb: bytes / 1000 };
}
