/*
 * Checks graphics on the real output pages, both in the whole program and as a single source.
 * Documents are published over HTTP, while switches and live texts are sent as scene messages, and
 * the pages have to follow without being loaded again. One program page is shared by the file, and
 * the profile folder outlives the kill in the first test. The second test watches the very first
 * drawing of a source and the font it has then.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { openBrowser } from '../lib/openBrowser.ts';
import { say } from '../lib/say.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';

const profileDir = mkdtempSync(join(tmpdir(), 'qor-graphics-'));
const options = { profileDir, env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } };
let system: RunningSystem;
let browser: Browser;
let program: Page;

beforeAll(async () => {
  system = await startSystem(options);
  browser = await openBrowser();
  program = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  await program.goto(`${system.url}#/program`);
  // Being in the page is enough; the tower need not be visible yet.
  await program.locator('[data-overlay="leaderboard"]').waitFor({ state: 'attached' });
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
  rmSync(profileDir, { recursive: true, force: true });
});

const text = (id: string, words: string, more = {}): GraphicElement => ({
  id,
  type: 'text',
  text: words,
  frame: { x: 0, y: 0, w: 600, h: 60 },
  ...more,
});

/**
 * One word serves as id, slug and name, so "board" is also found as "custom:board" and under
 * "#/overlay/custom/board".
 */
const graphic = (id: string, elements: readonly GraphicElement[], more = {}): GraphicDoc => ({
  id,
  slug: id,
  name: id,
  box: { w: 600, h: 200 },
  anchor: { x: 100, y: 100 },
  elements,
  ...more,
});

async function publish(doc: GraphicDoc): Promise<void> {
  const answer = await fetch(`${system.url}api/editor/overlay/publish`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(doc),
  });
  // The body is checked and not just the arrival of an answer, so a refused document fails here
  // and not in a later wait.
  expect(await answer.json()).toMatchObject({ ok: true });
}

/**
 * Carries only the keys that change. The tests count on the others staying, as the switch does
 * when a live text is sent after it.
 */
const setScene = (config: Record<string, unknown>) => say(system.port, { kind: 'setSceneConfig', config });

test('a graphic comes with its switch, changes on air, and is back after a restart', async () => {
  // The control is "words" and the element "title": live texts go by the id of the control, which
  // leads to the element.
  const controls = [{ id: 'words', kind: 'text', label: 'Title', targets: [{ elementId: 'title' }] }];
  const title = text('title', 'Round 5');
  await publish(graphic('board', [title], { controls }));
  await setScene({ features: { 'custom:board': true } });
  await program.getByText('Round 5').waitFor();

  const source = await browser.newPage({ viewport: { width: 600, height: 200 } });
  await source.goto(`${system.url}#/overlay/custom/board`);
  // Lies over the design, which still says "Round 5".
  await setScene({ customGraphicLive: { board: { fields: { words: 'Round 6' } } } });
  for (const page of [program, source]) await page.getByText('Round 6').waitFor();
  // As large as its source, which has its size.
  await expect.poll(async () => (await source.locator('.custom-overlay').boundingBox())?.width).toBe(600);
  // The document is published again with its old title, yet the live text has to survive, as the
  // check after the restart shows.
  await publish(graphic('board', [title, text('sub', 'Second edition')], { controls }));
  for (const page of [program, source]) await page.getByText('Second edition').waitFor();

  // Killed, not stopped, so whatever must come back has to be stored already.
  await system.kill();
  system = await startSystem({ ...options, port: system.port });
  // Only the program is loaded anew. The source has to find the new system by itself on the same
  // port, or it would miss the switch below.
  await program.reload();
  await program.getByText('Round 6').waitFor();
  await setScene({ features: { 'custom:board': false } });
  for (const page of [program, source]) await page.getByText('Round 6').waitFor({ state: 'detached' });
  await source.close();
});

test('a source opens in the font of its theme', async () => {
  await setScene({ features: { leaderboard: true }, overlayThemes: { leaderboard: 'kelp' } });
  const source = await browser.newPage();
  // Runs before the scripts of the page, so that they already get the changed timer.
  await source.addInitScript(() => {
    // A page soon goes on without its font; a busy machine takes longer than that.
    const { setTimeout: wait } = window;
    // Stretches timers of exactly 300 ms to 30 s and leaves the others as they are, so the page
    // cannot give up on its font during the test.
    window.setTimeout = ((run: () => void, ms = 0) => wait(run, ms === 300 ? 30_000 : ms)) as typeof wait;
    new MutationObserver((_, watch) => {
      const tower = document.querySelector('[data-overlay="leaderboard"] *');
      // Waits for the first element within the tower; later changes no longer count, since the
      // watch ends there.
      if (!tower) return;
      watch.disconnect();
      const stack = getComputedStyle(tower).fontFamily;
      // Only the first family of the stack counts, and it must be loaded, not just declared.
      const isThere = [...document.fonts].some(
        ({ family, status }) => status === 'loaded' && stack.startsWith(`"${family}"`),
      );
      document.documentElement.dataset.font = isThere ? 'there' : 'late';
    }).observe(document, { childList: true, subtree: true });
  });
  await source.goto(`${system.url}#/overlay/leaderboard`);
  const drawn = source.locator('[data-font]');
  // Waits until the observer has left its mark, then tells "there" from "late".
  expect(await drawn.getAttribute('data-font')).toBe('there');
  await source.close();
});
