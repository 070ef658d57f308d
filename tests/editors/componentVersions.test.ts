/*
 * Makes a component from three texts, spreads it over six graphics, and publishes a new version of
 * it while the editor is still in use. The request that updates the graphics is held back until
 * another word has been typed, which forces the two changes to overlap. The stored graphics then
 * show whether the new version, the typed word and each copy's own text all survived. Every step
 * builds on the editor state that the one before it left.
 */
import { rmSync } from 'node:fs';
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { openBrowser } from '../lib/openBrowser.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';
import { beginFrom, elementNamed, openEditors } from './openStudio.ts';

const copies = [1, 2, 3, 4, 5];

let browser: Browser;
let system: RunningSystem;
beforeAll(async () => {
  system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  browser = await openBrowser();
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
  rmSync(system.profileDir, { recursive: true, force: true });
});

test('a new version of a component reaches all drafts, and what is typed meanwhile stays', async () => {
  const context = await browser.newContext({ viewport: { width: 1600, height: 900 } });
  const api = `${new URL(system.url).origin}/api/editor`;
  const stored = async () =>
    ((await (await context.request.get(`${api}/overlays`)).json()) as { overlays: GraphicDoc[] }).overlays;
  const page = await openEditors(context, system);
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const saved = () => page.getByRole('status').getByText('Saved', { exact: true }).waitFor();

  await beginFrom(page, 'Driver lower third');
  for (const name of ['CAR', 'BEST', 'LAST'])
    await elementNamed(page, name).click({ modifiers: name === 'CAR' ? [] : ['Shift'] });
  await press('Position');
  await page.getByRole('tab', { name: 'Layers' }).click();
  await press(/^Groups/);
  await page.getByRole('textbox', { name: 'Name of the new group' }).fill('Card');
  await press('Group');
  await press(/^Card/);
  await press('Save as component');
  await page.getByText('It follows the latest version.').waitFor();
  // The copies are made from what the service has stored, so the editor must have finished saving
  // first.
  await saved();

  const [first] = await stored();
  // Changes only the text that reads "CAR", so each copy has one word of its own that the new
  // version must leave alone.
  const say = (words: string) => (element: GraphicElement) =>
    element.type === 'text' && element.text === 'CAR' ? { ...element, text: words } : element;
  for (const copy of copies) {
    const data = { ...first, id: `copy-${copy}`, name: `Copy ${copy}`, slug: `copy-${copy}` };
    const elements = first?.elements.map(say(`OWN ${copy}`));
    const answer = await context.request.post(`${api}/overlay`, { data: { ...data, elements } });
    expect(await answer.json()).toMatchObject({ ok: true });
  }

  // This puts a second group of the same component into the first graphic. With the five copies
  // that makes seven groups in six graphics; six of them are left to change, as the seventh is the
  // one being edited.
  await press('Duplicate');
  // The copy lies below the values: out from under them.
  for (let steps = 0; steps < 3; steps++) await page.keyboard.press('Shift+ArrowDown');
  await elementNamed(page, 'BEST').dblclick();
  await press('All settings');
  const words = page.getByRole('textbox', { name: 'Words' });
  await words.fill('TOP');
  await press('Component');
  await press('Save new version');
  await page.getByText('Graphics to change: 6. Groups in them: 6.').waitFor();

  let letGo = () => {};
  // The executor runs at once, so `letGo` already releases the route by the time it is called.
  const held = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  await context.route('**/overlays/bulk', async (route) => {
    await held;
    await route.continue();
  });
  // Once this request is seen, the update is on its way but has not reached the service; what is
  // typed from here until `letGo` falls in between.
  const asked = page.waitForRequest('**/overlays/bulk');
  await press(/^Update \(/);
  await asked;
  await elementNamed(page, 'BEST').dblclick();
  await press('All settings');
  await words.fill('MINE');
  letGo();

  const textsOf = (doc: GraphicDoc | undefined) =>
    (doc?.elements ?? []).flatMap((element) => (element.type === 'text' ? element.text : []));
  await expect
    .poll(async () => (await stored()).filter((doc) => textsOf(doc).includes('TOP')).length, {
      timeout: 10_000,
    })
    .toBe(6);
  await elementNamed(page, 'MINE').waitFor();
  await saved();
  const now = await stored();
  const revisions = now.flatMap(({ groups = [] }) => groups.map(({ component }) => component?.revisionId));
  // Seven groups, and a single revision among them: none was left behind on the old version.
  expect([revisions.length, new Set(revisions).size]).toEqual([7, 1]);
  expect(textsOf(now.find(({ id }) => id === first?.id))).toEqual(
    expect.arrayContaining(['TOP', 'MINE', 'CAR']),
  );
  // Each copy must have taken the new word and still have its own.
  for (const copy of copies)
    expect(textsOf(now.find(({ id }) => id === `copy-${copy}`))).toEqual(
      expect.arrayContaining(['TOP', `OWN ${copy}`]),
    );
});
