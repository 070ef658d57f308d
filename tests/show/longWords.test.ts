/*
 * Runs a show in which drivers, league and championship share one unbreakable name of 80 letters,
 * and walks the desk from page to page. At each stop the texts reported out of place are measured
 * at two window sizes and added to one list. Only the last line judges that list, so one run
 * reports all stops. The stops build on each other: the language chosen midway decides the button
 * names after it.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { FIRST_CUST_ID } from '../../src/service/sim/mock/drivers.ts';
import { openDisplay } from '../lib/openDisplay.ts';
import { textsOutOfPlace } from '../lib/textsOutOfPlace.ts';
import { openShow } from './openShow.ts';

/**
 * Awaited at the top of the file, since skipIf needs the answer while tests are being collected.
 */
const display = await openDisplay();
/** Nothing to break it at. */
const name = 'W'.repeat(80);
const screens = [
  { width: 1600, height: 844 },
  { width: 1097, height: 560 },
];

test.skipIf(display.missing || process.platform === 'win32')(
  'a name that is one long word stays in its place, and keys keep their words beside fields and hints',
  async () => {
    const profileDir = mkdtempSync(join(tmpdir(), 'qor-words-'));
    // Six rows with consecutive ids, from FIRST_CUST_ID to FIRST_CUST_ID + 5, all with the same
    // long name.
    const drivers = Array.from({ length: 6 }, (_, index) => `${FIRST_CUST_ID + index},${name}`);
    writeFileSync(join(profileDir, 'roster.csv'), ['custId,displayName', ...drivers].join('\n'));
    const show = await openShow({
      profileDir,
      settings: {
        theme: { ...defaultThemeState, brand: { ...defaultThemeState.brand, leagueName: name } },
        championships: { a: { revision: 0, config: { ...defaultChampionshipConfig(), name }, rounds: [] } },
        activeChampionshipId: 'a',
      },
    });
    onTestFinished(async () => {
      await show.close();
      display.close();
      rmSync(profileDir, { recursive: true, force: true, maxRetries: 5 });
    });
    const { desk } = show;
    const wrong: string[] = [];
    const look = async (place: string) => {
      for (const screen of screens) {
        await desk.setViewportSize(screen);
        await expect.poll(() => desk.locator('.ui-loading').count()).toBe(0);
        await desk.waitForTimeout(200);
        const found = await textsOutOfPlace(desk);
        // A finding starts like "report, 1097 px: ", which tells the stop and the size.
        wrong.push(...found.map((fault) => `${place}, ${screen.width} px: ${fault}`));
      }
      // Goes back to the wide size, so the steps between two stops run at 1600 px and not at 1097.
      await desk.setViewportSize(screens[0] as (typeof screens)[0]);
    };
    const open = (page: string) =>
      desk.getByRole('navigation').getByRole('button', { name: page, exact: true }).first().click();
    // Takes the last match on the whole page, while open takes the first one inside the
    // navigation.
    const press = (key: string) => desk.getByRole('button', { name: key, exact: true }).last().click();

    await open('Race Report');
    await look('report');
    await open('Settings');
    await press('Rig cameras');
    await look('cameras');
    await press('League');
    await desk.getByRole('tab', { name: 'Championship' }).click();
    await desk.getByRole('button', { name: 'New round' }).waitFor();
    await look('championship');
    await press('Appearance');
    await desk.getByRole('button', { name: 'Save', exact: true }).scrollIntoViewIfNeeded();
    await look('set-ups');
    await desk.getByRole('combobox', { name: 'Language' }).selectOption('pt-BR');

    await open('Editor de temas');
    await press('Kit de marca');
    await desk.locator('.bk-whose').waitFor();
    await look('brand');
    await press('Meus dados');
    await desk.getByRole('button', { name: 'Pilotos' }).first().click();
    await press('Importar');
    await desk.getByRole('dialog').waitFor();
    await look('import');
    expect(wrong).toEqual([]);
  },
  240_000,
);
