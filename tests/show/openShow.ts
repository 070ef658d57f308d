// A running show as its people have it: the operator at the application's own windows, viewers at the program page.
import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism, loadavg, tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { foldersIn } from '../../src/service/lib/folders.ts';
import { testBrowser } from '../../tools/testBrowser.ts';
import { openBrowser } from '../lib/openBrowser.ts';
import { startSystem } from '../lib/startSystem.ts';

export interface Show {
  /** The control window. */
  desk: Page;
  /** What viewers see. */
  air: Page;
  port: number;
  /** A window of the application, once it is open. */
  window(route: string): Promise<Page>;
  /** Does something at the desk, or tells when it did it elsewhere. Viewers have to see it at once. */
  cut(act: () => Promise<number | unknown>, ...seen: Seen): Promise<void>;
  close(): Promise<void>;
}

/** A place in the picture, as CSS, and words that come there; null: what stands there leaves. */
type Seen = [place: string, words: string | null];

/** From the press to the changed picture, ms. A machine with more work than processors takes its time. */
const AT_ONCE = 300;
const atOnce = () => AT_ONCE * Math.max(1, (2 * (loadavg()[0] ?? 0)) / availableParallelism());

const SLOW_START = { timeout: 30_000 };

/** Needs a display. */
export async function openShow(options: {
  profileDir: string;
  port?: number | undefined;
  settings?: object;
}): Promise<Show> {
  const folder = mkdtempSync(join(tmpdir(), 'qor-show-'));
  const isFirstStart = !existsSync(join(options.profileDir, 'settings.json'));
  const portFile = join(foldersIn(options.profileDir).session, 'DevToolsActivePort');
  rmSync(portFile, { force: true });
  const system = await startSystem({
    ...options,
    ...(isFirstStart && { settings: { telemetryConsent: false, ...options.settings } }),
    env: { QOR_WINDOWS: '1', QOR_MOCK: '1', QOR_MOCK_START: 'green', QOR_BROWSER: drivable(folder) },
  });
  const viewer = await openBrowser();
  const air = await viewer.newPage({ viewport: { width: 1920, height: 1080 } });
  await air.goto(`${system.url}#/program`);
  const operator = await connect(portFile);

  async function window(route: string): Promise<Page> {
    const pages = () => operator.contexts().flatMap((context) => context.pages());
    const find = () => pages().find((page) => page.url().endsWith(`/#${route}`));
    return vi.waitUntil(find, SLOW_START);
  }

  const desk = await window('/control');
  desk.setDefaultTimeout(15_000);
  if (isFirstStart) await desk.getByRole('button', { name: 'Skip' }).click(SLOW_START);
  await desk.evaluate(() => {
    const note = ({ timeStamp }: Event) => {
      document.documentElement.dataset.acted = String(performance.timeOrigin + timeStamp);
    };
    for (const type of ['click', 'dblclick', 'keydown']) addEventListener(type, note, true);
  });
  await desk.getByRole('button', { name: 'OBS 1 source' }).waitFor(SLOW_START);
  await vi.waitUntil(() => air.evaluate(isSettled), SLOW_START);

  return {
    desk,
    air,
    port: system.port,
    window,
    async cut(act, ...seen) {
      // What is there already, from the step before, says nothing.
      await air.evaluate(when, { seen, is: false });
      const shown = air.evaluate(when, { seen, is: true });
      const elsewhere = await act();
      const here = await desk.evaluate(() => document.documentElement.dataset.acted);
      const acted = typeof elsewhere === 'number' ? elsewhere : Number(here);
      expect((await shown) - acted, `ms until viewers see ${seen}`).toBeLessThan(atOnce());
    },
    async close() {
      await Promise.all([viewer.close(), operator.close()]);
      await system.stop();
      rmSync(folder, { recursive: true });
    },
  };
}

/** The browser of the windows, which the test drives too. */
function drivable(folder: string): string {
  const path = join(folder, 'browser');
  writeFileSync(path, `#!/bin/sh\nexec '${testBrowser()}' --remote-debugging-port=0 "$@"\n`);
  chmodSync(path, 0o755);
  return path;
}

async function connect(portFile: string): Promise<Browser> {
  await vi.waitUntil(() => existsSync(portFile), SLOW_START);
  const [port] = readFileSync(portFile, 'utf8').split('\n');
  return chromium.connectOverCDP(`http://127.0.0.1:${port}`);
}

/** Runs in the program page: whether it has all its code, as long before a show. */
function isSettled(): boolean {
  const last = performance.getEntriesByType('resource').at(-1) as PerformanceResourceTiming | undefined;
  return last !== undefined && performance.now() - last.responseEnd > 1500;
}

/** Runs in the program page: when the change begins to show, or is no longer to be seen, in ms of the machine's clock. */
async function when({ seen: [place, words], is }: { seen: Seen; is: boolean }): Promise<number> {
  const opacityOf = (element: Element | null): number =>
    element ? Number(getComputedStyle(element).opacity) * opacityOf(element.parentElement) : 1;
  const read = (isShown: (opacity: number) => boolean) => {
    const home = document.querySelector(place) ?? document.createElement('i');
    const texts = document.createTreeWalker(home, NodeFilter.SHOW_TEXT);
    let all = '';
    while (texts.nextNode()) {
      const { parentElement, textContent } = texts.currentNode;
      if (parentElement?.checkVisibility() && isShown(opacityOf(parentElement))) all += textContent;
    }
    return all;
  };
  const isSeen = () =>
    words === null ? read((opacity) => opacity === 1) === '' : read((opacity) => opacity > 0).includes(words);
  const latest = performance.now() + 15_000;
  while (isSeen() !== is) {
    if (performance.now() > latest) return Infinity;
    await new Promise(requestAnimationFrame);
  }
  return performance.timeOrigin + performance.now();
}
