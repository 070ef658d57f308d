/*
 * Puts typed work in danger in three ways and checks that it survives: two people change one
 * graphic, the service dies while somebody types, and a window closes before its work is sent. The
 * tests share one system and one profile folder, and the second test replaces the system by a new
 * one on the same port and folder. Each test makes its own graphic with a text of its own, by
 * which it is found again.
 */
import { rmSync } from 'node:fs';
import type { Browser, BrowserContext, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';
import { beginFrom, elementNamed, openEditors } from './openStudio.ts';

const template = 'Driver lower third';
let browser: Browser;
let system: RunningSystem;
const env = { QOR_MOCK: '1', QOR_MOCK_START: 'green' };
beforeAll(async () => {
  system = await startSystem({ env });
  browser = await openBrowser();
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
  // The restarted system was given the folder of the first, so there is one folder to remove.
  rmSync(system.profileDir, { recursive: true, force: true });
});

const openContext = () => browser.newContext({ viewport: { width: 1600, height: 900 } });
const words = (page: Page) => page.getByRole('textbox', { name: 'Words' });
/**
 * Exact, because "Not saved" would otherwise match as well and the wait would end too early.
 */
const saved = (page: Page) => page.getByRole('status').getByText('Saved', { exact: true }).waitFor();

/** A stored graphic with one text of its own, which is selected. */
async function beginGraphic(context: BrowserContext, text: string): Promise<Page> {
  const page = await openEditors(context, system);
  await beginFrom(page, template);
  await elementNamed(page, 'CAR').click();
  await words(page).fill(text);
  await saved(page);
  return page;
}

/** As another window has it. */
async function openStored(context: BrowserContext, text: string): Promise<Page> {
  // Graphics of earlier tests carry the same template name, so the first in the list is taken; the
  // text looked up afterwards shows whether it is the right one.
  const page = await openEditors(context, system);
  await page
    .getByRole('region', { name: 'Your latest designs' })
    .getByRole('button', { name: template })
    .first()
    .click();
  await elementNamed(page, text).click();
  return page;
}

test('when two people change one graphic, both versions stay', async () => {
  // Windows of one browser follow each other as long as nothing is typed in them.
  const [context, elsewhere] = [await openContext(), await openContext()];
  const mine = await beginGraphic(context, 'FIRST');
  const other = await openStored(elsewhere, 'FIRST');
  await words(other).fill('THEIRS');
  // Their version has to be stored before the next line is typed in the first window, or there
  // would be nothing to collide with.
  await saved(other);

  await words(mine).fill('MINE');
  await mine.getByRole('button', { name: 'Load the other version' }).click();
  await elementNamed(mine, 'THEIRS').waitFor();
  // Loading the other version is a step like any other: undoing it brings back "MINE", which is
  // then saved as the current version.
  await mine.getByRole('button', { name: 'Undo' }).click();
  await elementNamed(mine, 'MINE').waitFor();
  await saved(mine);

  // Now the second window is the one behind, as "MINE" was stored in the meantime. This time the
  // way out is a copy.
  await words(other).fill('THEIRS AGAIN');
  await other.getByRole('button', { name: 'Keep mine as a copy' }).click();
  await other.getByRole('heading', { name: `${template} (copy)` }).waitFor();
  await elementNamed(other, 'THEIRS AGAIN').waitFor();
  // The copy must leave the graphic in the first window as it was.
  await elementNamed(mine, 'MINE').waitFor();
  await context.close();
  await elsewhere.close();
});

test('what is typed while the service is gone is saved when it comes back', async () => {
  const context = await openContext();
  const page = await beginGraphic(context, 'BEFORE');
  await system.kill();
  await words(page).fill('MEANWHILE');
  // Waits until saving has really failed; with an earlier restart the test could pass without a
  // gap in the service.
  await page.getByRole('status').getByText('Not saved', { exact: true }).waitFor();
  // The open page knows only its old address, so the port must be the same, and the folder must
  // still hold the graphic.
  system = await startSystem({ env, port: system.port, profileDir: system.profileDir });
  await saved(page);
  // A second window reads what is stored, which the word "Saved" in the first one does not prove.
  await (await openStored(context, 'MEANWHILE')).close();
  await context.close();
});

test('a window that closes with unsaved work asks, and the next one offers it', async () => {
  const context = await openContext();
  const page = await beginGraphic(context, 'STORED');
  // Holds for this page alone, so the window opened later can save again.
  await page.route('**/api/editor/overlay?*', (route) => route.abort());
  await words(page).fill('NEVER SENT');
  await page.getByRole('status').getByText('Not saved', { exact: true }).waitFor();
  // Not confirmed with Enter: a name that is still being typed has to be recovered too.
  await page.getByRole('textbox', { name: 'Name of the design' }).fill('Still being typed');
  // Begun before the page is closed, so that the question cannot be missed.
  const asked = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  const question = await asked;
  expect(question.type()).toBe('beforeunload');
  // Accepting lets the window close in spite of the unsaved work.
  await question.accept();

  // In the same context, so it shares the browser storage of the closed window.
  const next = await openEditors(context, system);
  await next.getByRole('button', { name: 'Recover' }).click();
  await elementNamed(next, 'NEVER SENT').waitFor();
  await next.getByRole('heading', { name: 'Still being typed' }).waitFor();
  await saved(next);
  // The recovered work sits on top of the stored version as a step that can be undone.
  await next.getByRole('button', { name: 'Undo' }).click();
  await elementNamed(next, 'STORED').waitFor();
  await context.close();
});
