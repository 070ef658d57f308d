import type { Browser } from 'playwright-core';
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

test('a template goes on air with own words, and what is typed afterwards stays a draft', async () => {
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const program = await context.newPage();
  await program.goto(`${system.url}#/program`);
  const page = await openEditors(context, system);
  await beginFrom(page, 'Driver lower third');

  await elementNamed(page, 'CAR').click();
  const words = page.getByRole('textbox', { name: 'Words' });
  await words.fill('MACHINE');
  await page.getByRole('textbox', { name: 'Colour' }).fill('#00ff88');
  await page.keyboard.press('Enter');
  await elementNamed(page, 'MACHINE').waitFor();

  const undo = page.getByRole('button', { name: 'Undo' });
  await undo.click();
  await undo.click();
  await elementNamed(page, 'CAR').waitFor();
  const redo = page.getByRole('button', { name: 'Redo' });
  await redo.click();
  await redo.click();

  await page.getByRole('button', { name: 'Publish' }).click();
  const onAir = program.getByText('MACHINE', { exact: true });
  await onAir.waitFor();
  expect(await onAir.evaluate((text) => getComputedStyle(text).color)).toBe('rgb(0, 255, 136)');

  await words.fill('NOT YET');
  await page
    .getByRole('status')
    .getByText(/not on air yet/i)
    .first()
    .waitFor();
  expect(await program.getByText('NOT YET').count()).toBe(0);
  await undo.click();
  expect(await words.inputValue()).toBe('MACHINE');
});
