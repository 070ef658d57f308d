/*
 * Takes numbers from a spreadsheet to the viewers: a CSV file is imported into the table of
 * drivers, put on air as data, and shown by a graphic that ranks its column. Afterwards one number
 * is changed in the editors, and the program must keep the old one until the update is confirmed.
 * The program page is opened first and not loaded again, so all it shows has to reach it while it
 * runs.
 */
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';
import { beginFrom, openEditors } from './openStudio.ts';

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

/** As a German spreadsheet saves it; these members are in the simulated race. */
const file =
  'custId;Fahrer;Punkte\r\n100001;Jörg Ahrens;12,5\r\n100002;Bea Roth;3107\r\n100003;Cem Uslu;7\r\n';

test('a spreadsheet becomes a list on air, and viewers see a new number once it is put on air', async () => {
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const program = await context.newPage();
  await program.goto(`${system.url}#/program`);
  const page = await openEditors(context, system);

  await page.getByRole('button', { name: 'My data' }).click();
  await page.getByRole('button', { name: 'Drivers', exact: false }).click();
  await page.getByRole('button', { name: 'Import' }).first().click();
  // The wait begins before the click, as the chooser may open at once.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Choose a file' }).click();
  // The file exists only in memory; Buffer.from writes it as UTF-8, which the "ö" in a name
  // depends on.
  await (await choosing).setFiles({ name: 'Punkte.csv', mimeType: 'text/csv', buffer: Buffer.from(file) });
  await page.getByRole('button', { name: 'Fill the table' }).click();
  // The decimal comma of "12,5" has been read as a number, not as a separator or as 125.
  expect(await page.getByRole('textbox', { name: 'Punkte, Jörg Ahrens' }).inputValue()).toBe('12.5');
  await updateLive(page);

  await page.getByRole('button', { name: 'Home' }).click();
  await beginFrom(page, 'Driver lower third');
  await page.getByRole('button', { name: 'Data', exact: true }).click();
  await page.getByRole('button', { name: 'My data', exact: true }).last().click();
  // The column heading of the file is the name under which its values are offered.
  await page.getByRole('dialog', { name: 'My data' }).getByRole('button', { name: 'Punkte' }).click();
  await page.getByRole('button', { name: 'Make a ranked list' }).click();
  await page.getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('dialog', { name: 'Publish' }).getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Switch it on' }).click();
  // Bea Roth has the highest number of the three, 3107 against 12.5 and 7.
  await program.getByText('Bea Roth', { exact: true }).waitFor();
  await program.getByText('3107', { exact: true }).waitFor();

  await page.getByRole('button', { name: 'My data', exact: true }).last().click();
  await page.getByRole('textbox', { name: 'Punkte, Bea Roth' }).click();
  // Typing has to replace the old number: if it were added behind it, the cell would hold 31074711
  // and the last wait would fail.
  await page.keyboard.type('4711');
  await page.keyboard.press('Enter');
  // The steps of updateLive are done singly here, to look at the program between the question and
  // its answer.
  await page.getByRole('button', { name: 'Update live data' }).click();
  // Three rows were imported and one was edited, so the question must count one.
  await page.getByText('Driver details: 1 row changed').waitFor();
  // The question is open but not answered, so the new number must not be on air.
  expect(await program.getByText('4711', { exact: true }).count()).toBe(0);
  await page.getByRole('button', { name: 'Update', exact: true }).click();
  await program.getByText('4711', { exact: true }).waitFor();
});

async function updateLive(page: Page): Promise<void> {
  const update = page.getByRole('button', { name: 'Update live data' });
  await update.click();
  // Exact, because "Update live data" contains the word too.
  await page.getByRole('button', { name: 'Update', exact: true }).click();
  // The button is disabled once nothing is left to send, which is taken as the sign that the
  // update is through.
  await expect.poll(() => update.isDisabled()).toBe(true);
}
