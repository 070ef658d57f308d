import { expect, test } from 'vitest';
import { openBrowser } from './lib/openBrowser.ts';
import { startSystem } from './lib/startSystem.ts';

test('a fresh start serves its pages', async () => {
  const system = await startSystem();
  const browser = await openBrowser();
  const page = await browser.newPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));

  await page.goto(`${system.url}#/program`);
  expect(await page.title()).toBe('QOR-TV');
  expect(errors).toEqual([]);

  await browser.close();
  expect(await system.stop()).toBe(0);
});
