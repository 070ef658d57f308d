/*
 * Takes one design through its whole life at the home of the editors, in a real browser against a
 * started system. It is made from a template, published and switched on, then renamed and copied,
 * and the trash is tried on both. The steps build on each other: the original is on air, so it
 * must refuse the trash, while the copy goes there and comes back. At the end the system is
 * stopped under the open page.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { startSystem } from '../lib/startSystem.ts';
import { openEditors } from './openStudio.ts';

test('a graphic is made, renamed, copied and deleted at the home, and comes back; one that is on stays', async () => {
  const system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  // Also runs after the test has stopped the system itself in its last steps, so a second stop has
  // to do no harm.
  onTestFinished(async () => void (await system.stop()));
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const page = await openEditors(context, system);

  await page.getByRole('region', { name: 'Templates' }).getByRole('button', { name: 'Pit stop' }).click();
  await page.getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('dialog', { name: 'Publish' }).getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Switch it on' }).click();
  await page.getByRole('status').getByText('Viewers see it once OBS is connected.').waitFor();
  // A window that is loaded anew goes on where it was.
  await page.reload();
  await page.getByRole('button', { name: 'Publish' }).waitFor();
  await page.getByRole('button', { name: 'Home' }).click();

  const designs = page.getByRole('list', { name: 'Your latest designs' });
  // Exact, because "Box" is also a part of "Box (copy)".
  const named = (name: string) => designs.getByRole('button', { name, exact: true });
  await choose(page, designs, 'Pit stop', 'Rename');
  // No field is looked up: "Rename" has to put the focus in the name, with the old one ready to be
  // replaced.
  await page.keyboard.type('Box');
  await page.keyboard.press('Enter');
  await choose(page, designs, 'Box', 'Make a copy');
  await named('Box (copy)').waitFor();

  await choose(page, designs, 'Box', 'Move to trash');
  await designs.getByRole('alert').getByText('“Box” is switched on').waitFor();
  await choose(page, designs, 'Box (copy)', 'Move to trash');
  await page.getByText('“Box (copy)” is in the trash.').waitFor();
  // count() does not wait, so the message above has to come first.
  expect(await designs.getByRole('listitem').count()).toBe(1);
  // The key that takes it back has the focus.
  await page.keyboard.press('Enter');
  await named('Box (copy)').waitFor();

  // From here the list can come only from what the page still holds.
  await system.stop();
  await page.getByText('These are your designs as they were').waitFor();
  await named('Box').waitFor();
});

async function choose(page: Page, designs: Locator, name: string, item: string): Promise<void> {
  // The closing quote keeps the names apart: “Box” is not found within “Box (copy)”.
  await designs.getByRole('button', { name: `More for “${name}”` }).click();
  await page.getByRole('menuitem', { name: item }).click();
}
