/*
 * Follows a change of the whole look from the editors to the program and through a restart. Four
 * changes of different kinds are made, undone one by one and redone, and the publish menu is read
 * at each stage to see what is still waiting. Only then are they published together. A second
 * system on the same profile folder must show the same look, so the test replaces the shared
 * system variable halfway and the final cleanup stops the new one.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, BrowserContext, Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';
import { beginFrom, elementNamed, openEditors } from './openStudio.ts';

const env = { QOR_MOCK: '1', QOR_MOCK_START: 'green' };
const settings = { sceneConfig: { features: { leaderboard: true, status: true, 'flag-stings': true } } };

/**
 * Made here rather than left to startSystem, because two systems in a row have to use the same
 * folder.
 */
const profileDir = mkdtempSync(join(tmpdir(), 'qor-look-'));

let system: RunningSystem;
let browser: Browser;
beforeAll(async () => {
  system = await startSystem({ profileDir, env, settings });
  browser = await openBrowser();
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
  // After the stop, so that no running system still uses the folder.
  rmSync(profileDir, { recursive: true, force: true });
});

test('a whole look goes on air at once, after its changes were undone and redone in their order', async () => {
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const program = await openProgram(context, system);
  // Read before anything is changed; expectLook needs it to show that the font is really a new
  // one.
  const usual = await fontOf(program);

  const page = await openEditors(context, system);
  await makeGraphic(page, 'MACHINE');
  await page.getByRole('button', { name: /^Broadcast look/ }).click();
  const accent = page.getByRole('textbox', { name: 'Accent', exact: true });
  await accent.fill('#00ff88');
  await accent.press('Enter');
  await page.getByRole('group', { name: 'Font' }).getByRole('button', { name: 'Archivo Narrow' }).click();
  await page.getByRole('tab', { name: 'Scenes' }).click();
  const graphic = page.getByRole('combobox', { name: 'Graphic — Session status' });
  // It has its choices once somebody goes to it.
  await graphic.focus();
  // The graphic made above was not renamed, so it is offered under the name of its template.
  await graphic.selectOption('Driver lower third');
  await page.getByRole('combobox', { name: 'One graphic…' }).selectOption('Replay and live stings');
  await page.getByRole('button', { name: 'Simple view' }).click();
  await page.getByRole('button', { name: /^Race-day settings/ }).click();
  await page.getByRole('button', { name: 'Stings at flags', exact: true }).click();

  // Parts of the lines in the publish menu, in the order in which the changes were made.
  const changes = ['Accent: #00ff88', 'Font: Saira → Archivo Narrow', 'Session status shows', 'stings'];
  const [undo, redo] = ['Undo', 'Redo'].map((name) => page.getByRole('button', { name })) as [
    Locator,
    Locator,
  ];
  // With 4 left the menu must list all four, then one is undone; with 3 left slice(0, 3) drops the
  // stings, and so on down to the accent alone. The last change made is thus the first to go, and
  // the fourth undo leaves nothing to take back.
  for (const left of [4, 3, 2, 1]) {
    await expectChanges(page, changes.slice(0, left));
    await undo.click();
  }
  expect(await undo.isDisabled()).toBe(true);
  for (let step = 0; step < 4; step++) await redo.click();
  await expectChanges(page, changes);
  // Undoing and redoing must not reach the program: the graphic with this word has not been on air
  // so far.
  expect(await program.getByText('MACHINE', { exact: true }).count()).toBe(0);

  await page.getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Go live' }).click();
  await page.getByRole('status').getByText('Published').waitFor();
  await expectLook(program, usual);

  await system.stop();
  // Started without the settings of the first run, so what is shown now has to come from the
  // profile folder.
  system = await startSystem({ profileDir, env });
  const later = await openProgram(context, system);
  await expectLook(later, usual);
  // Changes the flag in the simulated race, to see that the stings still answer after the restart.
  await later.request.post(`${system.url}api/editor/mock-state/set`, { data: { flag: 'caution' } });
  await later.locator('[data-overlay="flag-stings"]').getByText('CAUTION').waitFor();
}, 120_000);

async function openProgram(context: BrowserContext, { url }: RunningSystem): Promise<Page> {
  const program = await context.newPage();
  await program.goto(`${url}#/program`);
  return program;
}

/** From a template, with a word of its own; afterwards the home is open. */
async function makeGraphic(page: Page, word: string): Promise<void> {
  await beginFrom(page, 'Driver lower third');
  await elementNamed(page, 'CAR').click();
  await page.getByRole('textbox', { name: 'Words' }).fill(word);
  // Leaving for the home before this could leave the word out of the stored graphic.
  await page.getByRole('status').getByText('Saved', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'Home' }).click();
}

/** The publish menu names them, and nothing else. */
async function expectChanges(page: Page, words: readonly string[]): Promise<void> {
  await page.getByRole('button', { name: 'Publish' }).click();
  const lines = page.getByRole('dialog', { name: 'Publish' }).getByRole('region', { name: 'On air' });
  const texts = await lines.getByRole('listitem').allInnerTexts();
  // The lists must be equally long, so one line too many fails as well as a missing one.
  expect(texts).toEqual(words.map((word) => expect.stringContaining(word)));
  // Closes the menu, so that the caller can press "Undo" and open it again.
  await page.keyboard.press('Escape');
}

/**
 * Gives the whole font stack as the browser computes it, which is why the callers look for a part
 * of it.
 */
const fontOf = (program: Page) =>
  program
    .locator('[data-overlay="leaderboard"] [data-slot="driverName"]')
    .first()
    .evaluate((name) => getComputedStyle(name).fontFamily);

async function expectLook(program: Page, usualFont: string): Promise<void> {
  const word = program.getByText('MACHINE', { exact: true });
  // The only wait in here. Font and accent are read once right afterwards, so they have to go on
  // air together with the graphic and not some time later.
  await word.waitFor();
  expect(await fontOf(program)).toContain('Archivo Narrow');
  expect(usualFont).not.toContain('Archivo Narrow');
  // A custom property keeps the form in which it was written, so this is compared as "#00ff88" and
  // not as rgb().
  const accent = await word.evaluate((text) => getComputedStyle(text).getPropertyValue('--bc-accent'));
  expect(accent).toBe('#00ff88');
}
