/*
 * Follows the guide for a first leaderboard from its start to publishing, then takes the finished
 * graphic into the classic editors and back. The guide's counter is awaited after each action, so
 * a step that isn't recognised stops the test right there. The name typed in the third step is how
 * the graphic is known again at the end.
 */
import { expect, onTestFinished, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { startSystem } from '../lib/startSystem.ts';
import { elementNamed, openEditors } from './openStudio.ts';

test('a newcomer makes a leaderboard step by step, and changes it in the classic editors', async () => {
  const system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  onTestFinished(async () => void (await system.stop()));
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const page = await openEditors(context, system);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await page.getByRole('button', { name: 'Make a leaderboard' }).click();
  const guide = page.getByRole('region', { name: 'Make a leaderboard' });
  await guide.getByText('1 of 4').waitFor();
  await press('Race order');
  await guide.getByText('2 of 4').waitFor();
  await press('Styles');
  // Choosing a style is what completes the second step; opening the list alone is not enough.
  await page.getByRole('button', { name: 'Harbour' }).first().click();
  await guide.getByText('3 of 4').waitFor();
  await page.getByRole('textbox', { name: 'Name of the design' }).fill('Sunday');
  await page.keyboard.press('Enter');
  await guide.getByText('4 of 4').waitFor();
  await press('Publish');
  // Looked up within the dialog, because the button that opened it has the same name.
  await page.getByRole('dialog', { name: 'Publish' }).getByRole('button', { name: 'Publish' }).click();
  await guide.getByText('You made it').waitFor();
  await guide.getByRole('button', { name: 'Done' }).click();

  await press('Home');
  await press('Use the classic editors');
  // Their tour begins by itself the first time.
  await page
    .getByRole('dialog', { name: 'Tour of the editor' })
    .getByRole('button', { name: 'Skip' })
    .click();
  await page.getByRole('group', { name: 'Editors' }).getByRole('button', { name: 'Graphic' }).click();
  // Selecting an element shows that the classic editor has really loaded the graphic, as its
  // settings appear only for something that is there.
  await elementNamed(page, 'Picture').click();
  await page.getByRole('complementary', { name: 'Settings' }).getByText('Size and place').waitFor();
  await press('Back to the studio');
  // With the same graphic.
  await page.getByRole('heading', { name: 'Sunday' }).waitFor();
  await press('Styles');
  // The way back belongs to the classic editors, so it must be gone once the studio is in use
  // again.
  expect(await page.getByRole('button', { name: 'Back to the studio' }).count()).toBe(0);
});
