// How soon a browser source shows the race after OBS has opened it, and how much code it loads for that.
import { gzipSync } from 'node:zlib';
import type { Browser, Response } from 'playwright-core';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { type OverlayKey, overlayRegistry } from '#common/domain/overlays/registry.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { overlayTable } from '../../src/pages/overlays/overlayTable.ts';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { say } from '../../tests/lib/say.ts';
import { type RunningSystem, startSystem } from '../../tests/lib/startSystem.ts';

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
/** So many pages are weighed at a time. */
const SIDE_BY_SIDE = 5;

interface Start {
  /** Since the page began to load. */
  liveMs: number;
  scripts: number;
  scriptKb: number;
}

export async function run(): Promise<void> {
  const browser = await openBrowser();
  try {
    // German words are the longest, and come on top of the English ones.
    for (const language of ['en', 'de']) await timeStarts(browser, language);
    for (const language of ['en', 'es', 'pt-BR', 'de']) await weighSources(browser, language);
  } finally {
    await browser.close();
  }
}

async function timeStarts(browser: Browser, language: string): Promise<void> {
  const features = { leaderboard: true, status: true, 'driver-card': true };
  const system = await startRace({ language, features });
  try {
    for (const { route, live } of pages) {
      const starts: Start[] = [];
      for (let i = 0; i < STARTS; i++) starts.push(await startPage(browser, `${system.url}#${route}`, live));
      // The best one counts: other programs on the machine disturb the rest.
      const { liveMs, scripts, scriptKb } = starts.sort((a, b) => a.liveMs - b.liveMs)[0] as Start;
      console.log(
        `${language} ${route}: live after ${liveMs.toFixed(0)} ms (at most ${MOST_MS}), ${scriptKb.toFixed(0)} kB of scripts in ${scripts} files`,
      );
      if (liveMs > MOST_MS) process.exitCode = 1;
    }
  } finally {
    await system.stop();
  }
}

/** Every graphic as a source of its own, and in the language with the longest words what other themes draw their own way. */
async function weighSources(browser: Browser, language: string): Promise<void> {
  const keys = Object.keys(overlayTable) as OverlayKey[];
  const system = await startRace({ language, features: Object.fromEntries(keys.map((key) => [key, true])) });
  try {
    await weigh(browser, system, `${language}, ${recommendedTheme}`, keys);
    if (language !== 'de') return;
    for (const { id } of themeList) {
      if (id === recommendedTheme) continue;
      await say(system.port, { kind: 'setTheme', theme: { themeId: id } });
      const ownLooks = overlayRegistry.filter(({ key, looks }) => looks?.includes(id) && keys.includes(key));
      const drawn = new Set<OverlayKey>(['leaderboard', 'driver-card', ...ownLooks.map(({ key }) => key)]);
      await weigh(browser, system, `${language}, ${id}`, [...drawn]);
    }
  } finally {
    await system.stop();
  }
}

async function weigh(
  browser: Browser,
  { url }: RunningSystem,
  where: string,
  keys: readonly OverlayKey[],
): Promise<void> {
  const weights: { key: string; kb: number }[] = [];
  const waiting = [...keys];
  const weighNext = async () => {
    for (let key = waiting.pop(); key; key = waiting.pop()) {
      const { scriptKb } = await startPage(browser, `${url}#${findOverlay(key)?.route}`, '#root > *');
      weights.push({ key, kb: scriptKb });
    }
  };
  await Promise.all(Array.from({ length: SIDE_BY_SIDE }, weighNext));
  weights.sort((a, b) => b.kb - a.kb);
  const tooHeavy = weights.filter(({ kb }) => kb > MOST_KB);
  const named = tooHeavy.length > 0 ? tooHeavy : weights.slice(0, 2);
  console.log(
    `${where}: the heaviest of ${weights.length} sources (at most ${MOST_KB} kB): ${named.map(({ key, kb }) => `${key} ${kb.toFixed(0)} kB`).join(', ')}`,
  );
  if (tooHeavy.length > 0) process.exitCode = 1;
}

function startRace(sceneConfig: object) {
  return startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '40', QOR_MOCK_START: 'green' },
    settings: { sceneConfig },
  });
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
