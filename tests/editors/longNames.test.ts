// Names as leagues have them, in the language with the longest words, on the screens of laptops.
import { expect, onTestFinished, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { openBrowser } from '../lib/openBrowser.ts';
import { startSystem } from '../lib/startSystem.ts';
import { textsOutOfPlace } from '../lib/textsOutOfPlace.ts';

/**
 * 58 characters. It serves as the name of the league and, with ": Tower" behind it, as the name of
 * a graphic.
 */
const league = 'Harbour Endurance Series of the Northern Lakes and Valleys';
const laptop = { width: 1366, height: 768 };
/** Full HD, enlarged to 175 %. */
const small = { width: 1097, height: 560 };

// Faults are gathered in one list over the whole walk and compared at the end, so one run names
// each place that is wrong instead of stopping at the first. The walk opens many pages, hence the
// long time limit.
test('words stay in their place in the editors and in the studios of partners', async () => {
  const brand = { ...defaultThemeState.brand, leagueName: league };
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' },
    settings: {
      sceneConfig: { ...defaultSceneConfig, language: 'de' },
      theme: { ...defaultThemeState, brand },
    },
  });
  onTestFinished(async () => void (await system.stop()));
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  const page = await (await browser.newContext({ viewport: laptop })).newPage();
  const wrong: string[] = [];
  // Measures what is open now. The size is set first, since it changes the layout, and measuring
  // waits until no loading sign is left. An entry starts with place and width, such as "look, 1097
  // px: ".
  const look = async (place: string, screen = laptop) => {
    await page.setViewportSize(screen);
    await expect.poll(() => page.locator('.ui-loading').count()).toBe(0);
    // Pictures and lists find their size.
    await page.waitForTimeout(100);
    const found = await textsOutOfPlace(page);
    wrong.push(...found.map((fault) => `${place}, ${screen.width} px: ${fault}`));
  };
  /** The last one also on the small screen. */
  const lookAtEach = async (keys: string, most?: number) => {
    // all() does not wait: without this line a page that is still being built would give an empty
    // list and pass unseen.
    await page.locator(keys).first().waitFor();
    // Without "most" the end of the slice is undefined, which takes all the buttons.
    for (const key of (await page.locator(keys).all()).slice(0, most)) {
      await key.click();
      await look(await key.innerText());
    }
    // The page of the last button is still open; the selector stands in as the name of the place.
    await look(keys, small);
    // The next steps click in the layout of the laptop again.
    await page.setViewportSize(laptop);
  };
  const open = (name: string) =>
    page.getByRole('navigation').getByRole('button', { name, exact: true }).click();

  await page.goto(`${system.url}#/control`);
  // The labels are German from here on, because the scene settings above set the language to "de".
  await page.getByRole('button', { name: 'Überspringen' }).click();
  await open('Theme-Editor');
  await lookAtEach('.hub-pages button');
  await open('Startseite');
  await page.getByRole('button', { name: 'Timing-Tower' }).first().click();
  await page.locator('.studio-name').fill(`${league}: Tower`);
  await page.keyboard.press('Enter');
  await lookAtEach('.studio-rail button');
  // Looked up on the whole page, not in the navigation as open() does it.
  await page.getByRole('button', { name: 'Startseite' }).click();
  await page.getByRole('button', { name: 'Look der Sendung' }).first().click();
  await page.locator('.studio-look').waitFor();
  await look('look');
  await look('look', small);
  await page.setViewportSize(laptop);
  await open('Jask Studio');
  await lookAtEach('.jask-menu section button', 8);
  await open('Norvane Studio');
  await lookAtEach('.nvst-menu button', 5);
  // Comparing with an empty list, rather than its length with 0, prints the faults themselves when
  // it fails.
  expect(wrong).toEqual([]);
}, 240_000);
