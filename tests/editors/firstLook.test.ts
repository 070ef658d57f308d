/*
 * Walks through the set-up of a league in two windows and then sends a copy of the result to the
 * trash and back. The first window is closed half-way, so the second can only go on from what was
 * kept outside of it. The names that appear later all come from the league name typed at the
 * start.
 */
import { expect, onTestFinished, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { startSystem } from '../lib/startSystem.ts';
import { openEditors } from './openStudio.ts';

test('the set-up leads from a name to a look on air, and goes on after its window was closed; looks come back from the trash', async () => {
  const system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  onTestFinished(async () => void (await system.stop()));
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });

  const first = await openEditors(context, system);
  await first.getByRole('button', { name: 'Start setup' }).click();
  await first.getByLabel('League name').fill('Rivermark Cup');
  await first.getByRole('button', { name: 'Next' }).click();
  // `force` skips Playwright's check that the control can be clicked, and further down it is
  // awaited as `attached` only, so neither step needs the radio itself to be visible.
  await first.getByRole('radio', { name: 'QOR Endurance' }).check({ force: true });
  await first.getByRole('button', { name: 'Home' }).click();
  await first.getByRole('button', { name: 'Go on', exact: true }).click();
  await first.getByRole('radio', { name: 'QOR Endurance', checked: true }).waitFor({ state: 'attached' });
  await first.close();

  const page = await openEditors(context, system);
  // The look isn't chosen again here: "Next" works from the choice made in the closed window.
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Ember' }).click();
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('region', { name: 'Step 4' }).getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Go live' }).click();
  await page.getByText('Rivermark Cup is published.').waitFor();
  await page.getByRole('button', { name: 'Finish' }).click();

  await page.getByRole('button', { name: 'Projects', exact: true }).click();
  const choose = async (name: string, item: string) => {
    await page.getByRole('button', { name: `More for “${name}”` }).click();
    await page.getByRole('menuitem', { name: item }).click();
  };
  await choose('Rivermark Cup', 'Make a copy');
  // The copy's name goes into the label of its own menu, so this reaches the copy and not the
  // original.
  await choose('Rivermark Cup (copy)', 'Move to trash');
  await page.getByText('“Rivermark Cup (copy)” is in the trash.').waitFor();
  await page.getByRole('button', { name: 'Trash', exact: true }).click();
  await page.getByRole('button', { name: 'Restore “Rivermark Cup (copy)”' }).click();
  await page.getByText('The trash is empty').waitFor();
  // The key that leads back has the focus.
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Rivermark Cup (copy)', exact: true }).waitFor();
  // Exact, as "Rivermark Cup" would otherwise match the copy too. The original must still be
  // there, and once only.
  expect(await page.getByRole('button', { name: 'Rivermark Cup', exact: true }).count()).toBe(1);
});
