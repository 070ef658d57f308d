/*
 * Follows graphics made from a template to the program page, which stays open beside the editors.
 * The first test changes a text, a colour and a value, goes back and forth through them,
 * publishes, and checks that later typing stays off air. The second ties a graphic to a popup that
 * comes and goes, then removes the popup and expects the graphic to remain. The tests share one
 * system and browser, but each opens a context of its own.
 */
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';
import { beginFrom, elementNamed, openEditors } from './openStudio.ts';

let system: RunningSystem;
let browser: Browser;
beforeAll(async () => {
  system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  browser = await openBrowser();
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
});

test('a template goes on air with own words and values, and what is typed afterwards stays a draft', async () => {
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const program = await context.newPage();
  await program.goto(`${system.url}#/program`);
  const page = await openEditors(context, system);
  await beginFrom(page, 'Driver lower third');

  const words = page.getByRole('textbox', { name: 'Words' });
  await elementNamed(page, 'CAR').click();
  await words.fill('MACHINE');
  await chooseColour(page, '#00ff88');
  // A text that is about to show a value instead; from then on it no longer goes by the name "Last
  // lap".
  await elementNamed(page, 'Last lap').click();
  // Keeps the value as it was when chosen, so that the program can be searched for it later.
  const team = await chooseValue(page, 'Team');
  await elementNamed(page, 'MACHINE').click();

  const undo = page.getByRole('button', { name: 'Undo' });
  // Three steps for three changes: the value, the colour and the words go back in this order. If
  // one of them took two steps, "CAR" would not be back after three.
  for (let step = 0; step < 3; step++) await undo.click();
  await elementNamed(page, 'CAR').waitFor();
  await elementNamed(page, 'Last lap').waitFor();
  const redo = page.getByRole('button', { name: 'Redo' });
  for (let step = 0; step < 3; step++) await redo.click();

  await page.getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('dialog', { name: 'Publish' }).getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Switch it on' }).click();
  const onAir = program.getByText('MACHINE', { exact: true });
  await onAir.waitFor();
  // The same colour as #00ff88, in the form the browser computes: hexadecimal 88 is 8 × 16 + 8 =
  // 136.
  expect(await onAir.evaluate((text) => getComputedStyle(text).color)).toBe('rgb(0, 255, 136)');
  // The template names the team once by itself.
  await program.getByText(team, { exact: true }).nth(1).waitFor();
  await page.getByRole('status').getByText('Published').waitFor();

  // The last step brought back by "Redo" has its own element selected.
  await elementNamed(page, 'MACHINE').click();
  // The graphic is on air by now, so this edit is a draft on top of the published version.
  await words.fill('NOT YET');
  await page.getByRole('status').getByText('1 change not on air yet').waitFor();
  // Looked at after the status has counted the change, when the editors have already taken it in.
  expect(await program.getByText('NOT YET').count()).toBe(0);
  await undo.click();
  // The field must follow the undo as well, not just the canvas.
  expect(await words.inputValue()).toBe('MACHINE');
});

test('a graphic comes up with its popup, and stays whole when the popup goes', async () => {
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const program = await context.newPage();
  await program.goto(`${system.url}#/program`);
  const page = await openEditors(context, system);
  await beginFrom(page, 'Driver lower third');

  // A locator is looked up anew at each use, so the same one still works after publishing.
  const showWhen = page.getByRole('toolbar', { name: 'Tools' }).getByRole('button', { name: 'Show when' });
  await showWhen.click();
  const panel = page.getByRole('dialog', { name: 'Show when' });
  await panel.getByRole('combobox', { name: 'New popup when' }).selectOption('Every few minutes');
  await panel.getByRole('button', { name: 'Add' }).click();
  await panel.getByRole('spinbutton', { name: 'Comes every' }).fill('10');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('dialog', { name: 'Publish' }).getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Switch it on' }).click();
  // A graphic with a popup brings a second question before it is switched on.
  await page.getByRole('button', { name: 'Switch it on anyway' }).click();
  const onAir = program.getByText('CAR', { exact: true }).first();
  await onAir.waitFor();
  // Gone from the page, not merely hidden. It has to be seen first, or a graphic that had not come
  // up yet would pass as gone.
  await onAir.waitFor({ state: 'detached' });

  await showWhen.click();
  await panel.getByRole('button', { name: /^Now and then/ }).click();
  await panel.getByRole('button', { name: 'Remove', exact: true }).click();
  await page.getByRole('status').getByText('not on air yet').waitFor();
  // Removing the popup takes away the condition alone; the elements it ruled have to stay on the
  // canvas.
  await elementNamed(page, 'CAR').waitFor();
  // Up to 15 s of it are spent waiting for the popup to come and go.
}, 120_000);

async function chooseColour(page: Page, colour: string): Promise<void> {
  // Only the start of the name is fixed. The same button is pressed again at the end, to put the
  // colours away before the next step.
  await page.getByRole('button', { name: /^Colour:/ }).click();
  await page.getByRole('textbox', { name: 'Custom colour' }).fill(colour);
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: /^Colour:/ }).click();
}

/** Answers what it is now. */
async function chooseValue(page: Page, name: string): Promise<string> {
  await page.getByRole('button', { name: 'Value', exact: true }).click();
  // Goes to whatever has the focus, so opening the values has to put it in their search.
  await page.keyboard.type(name);
  const line = page.getByRole('option', { name }).first();
  // An option shows its name in the first line and its present value in the second; the name is
  // skipped. It is read before the click, which takes the list away.
  const [, now = ''] = (await line.innerText()).split('\n');
  await line.click();
  return now;
}
