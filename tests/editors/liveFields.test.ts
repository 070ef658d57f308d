/*
 * Checks that live texts of one graphic can be changed from two windows without one undoing the
 * other. The graphic is published straight through the HTTP interface and switched on by a
 * message, then two separate browser contexts open its settings while a third page shows the
 * program. Each window sends one text, and the program page is the witness after each step.
 */
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser } from '../lib/openBrowser.ts';
import { say } from '../lib/say.ts';
import { type RunningSystem, startSystem } from '../lib/startSystem.ts';

let system: RunningSystem;
let browser: Browser;
beforeAll(async () => {
  system = await startSystem({ env: { QOR_MOCK: '1', QOR_MOCK_START: 'green' } });
  browser = await openBrowser();
});
afterAll(async () => {
  // The question marks matter when the start fails: either variable may still be unset then.
  await browser?.close();
  await system?.stop();
});

const text = (id: string, words: string, y: number) => ({
  ...{ id, type: 'text', text: words },
  frame: { x: 100, y, w: 600, h: 60 },
});
/**
 * The control has the same id as the element it changes, so "title" fills the element "title".
 */
const liveText = (id: string, label: string) => ({ id, label, kind: 'text', targets: [{ elementId: id }] });
const graphic = {
  ...{ id: 'board', slug: 'board', name: 'Night race', box: { w: 1920, h: 1080 } },
  elements: [text('title', 'Lap chart', 100), text('place', 'At the lake', 200)],
  controls: [liveText('title', 'Headline'), liveText('place', 'Place')],
  raceDay: { boardName: 'Night' },
};

/** The board of the show in a window of its own, with the settings of the graphic. */
async function openBoard(): Promise<Page> {
  // A context for each call, so the two windows share no browser storage and can agree only
  // through the system.
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${system.url}#/panel/overlays`);
  await page.getByRole('searchbox').or(page.getByRole('textbox')).first().fill('Night');
  await page
    .getByText(/Night$/)
    .first()
    .hover();
  await page.getByRole('button', { name: /^Settings: .*Night$/ }).click();
  return page;
}

test('two windows change two texts on air, both stay, and so does the design', async () => {
  const answer = await fetch(`${system.url}api/editor/overlay/publish`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(graphic),
  });
  expect(await answer.json()).toMatchObject({ ok: true });
  // The switch of a published graphic is "custom:" and its name, here "custom:board".
  await say(system.port, { kind: 'setSceneConfig', config: { features: { 'custom:board': true } } });
  const program = await browser.newPage();
  await program.goto(`${system.url}#/program`);
  await program.getByText('At the lake').waitFor();

  const [first, second] = await Promise.all([openBoard(), openBoard()]);
  await first.getByRole('textbox', { name: 'Headline' }).fill('Last lap');
  await second.getByRole('textbox', { name: 'Place', exact: true }).fill('In the hills');
  // Both fields are filled by now, but nothing has been sent, so the designed text must still be
  // on air.
  expect(await program.getByText('Lap chart').count()).toBe(1);
  await first.getByRole('button', { name: 'Update live' }).click();
  await program.getByText('Last lap').waitFor();
  // The focus is still in the field filled before; Enter sends it just as the button does in the
  // other window.
  await second.keyboard.press('Enter');
  await program.getByText('In the hills').waitFor();
  // The second window was opened when the headline was still "Lap chart". If it sent all its
  // fields instead of the changed one, the old headline would come back here.
  expect(await program.getByText('Last lap').count()).toBe(1);

  await first.getByRole('button', { name: 'As designed' }).click();
  // One window takes back both texts, also the one that the other window had sent.
  for (const words of ['Lap chart', 'At the lake']) await program.getByText(words).waitFor();
});
