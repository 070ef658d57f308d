/*
 * Starts the real service as a process of its own and checks how it begins, what it reports and
 * how it ends. Full starts go through startSystem; starts that are expected to end early go
 * through startService, which gives the exit code together with the whole output. Exit code 0
 * stands for an orderly end, also after a signal, and 1 for a start that was refused.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { openBrowser } from './lib/openBrowser.ts';
import { openDisplay } from './lib/openDisplay.ts';
import { say } from './lib/say.ts';
import { freePort, startSystem } from './lib/startSystem.ts';
import { tempFolder } from './setup/tempFolder.ts';

test('a fresh start serves its pages, and says what is damaged and what is missing', async () => {
  // Two faults in one start: the settings are a list where the service expects an object, and the
  // browser's path leads nowhere. Each has to be reported, and the pages still have to be served.
  const system = await startSystem({ settings: [], env: { QOR_WINDOWS: '1', QOR_BROWSER: '/missing' } });
  expect(system.output).toMatch(
    /the settings file can't be read \(.*\): the defaults are in use, and it is kept as /,
  );
  await expect.poll(() => system.output).toContain('There is no Chrome, Edge or Chromium');

  const browser = await openBrowser();
  const page = await browser.newPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));
  await page.goto(`${system.url}#/program`);
  await expect.poll(() => page.locator('#root > *').count(), { timeout: 10_000 }).toBeGreaterThan(0);

  // The build leaves out parts of the library that moves graphics: cards still glide to new places.
  const showCards = (cards: number) =>
    say(system.port, {
      kind: 'setSceneConfig',
      config: {
        features: { 'hot-lap-cards': true },
        cameraRules: { 'hot-lap-cards': { mode: 'off', match: [] } },
        showcaller: { qualifying: { cards } },
      },
    });
  await say(system.port, { kind: 'setTheme', theme: { themeId: 'ferro-signal' } });
  await showCards(5);
  // Counting starts at 0, so this waits for the fifth card: all five must stand before the number
  // drops to three.
  await page.locator('.hlc-cards > *').nth(4).waitFor();
  // New ones come from below.
  const glide = page.waitForFunction(
    () =>
      [...document.querySelectorAll<HTMLElement>('.hlc-cards > *')].some(({ style }) =>
        style.transform.includes('translate('),
      ),
    null,
    { timeout: 5000 },
  );
  // The wait for a moving card is already running, because the transform is there only for the
  // length of the glide.
  await showCards(3);
  await glide;
  // Errors were gathered from before the page opened, so this covers loading, the theme change and
  // the glide.
  expect(errors).toEqual([]);
  await browser.close();
  expect(await system.stop()).toBe(0);
});

test.runIf(process.platform === 'linux')('a machine without a display still serves its pages', async () => {
  const system = await startSystem({ env: { QOR_WINDOWS: '1', DISPLAY: '', WAYLAND_DISPLAY: '' } });
  await expect.poll(() => system.output).toContain('This machine has no display to show windows on.');
  expect(await system.stop()).toBe(0);
});

test('a second start hands over to the first, or tells why it can not run beside it', async () => {
  const system = await startSystem();
  const { port, profileDir } = system;
  const other = join(profileDir, 'other');
  // The same port with the same profile hands over and ends with 0; below, the same port with
  // another profile is refused with 1.
  expect(await startService(port, profileDir).ended).toEqual([
    0,
    expect.stringMatching(/^QOR-TV is running already\./),
  ]);
  expect(await startService(port, other).ended).toEqual([
    1,
    `QOR-TV not started: port ${port} is already in use. Set QOR_PORT (7880+) and QOR_QA_PROFILE_DIR to run this build beside it. For your own data close the program that uses it, or QOR-TV if it runs already, and start again.\n`,
  ]);
  await expect(startSystem({ port })).rejects.toThrow(`Port ${port} is in use`);
  expect(await system.stop()).toBe(0);
});

test('a stop signal ends the start at any moment, and the next one works', async () => {
  const profileDir = tempFolder();
  const port = await freePort();
  // The delays spread the signal over different stages of the start. All rounds use one port and
  // one profile, so anything left behind would disturb the next round or the full start at the
  // end.
  for (const afterMs of [100, 300, 600, 1000, 1500]) {
    const { child, ended } = startService(port, profileDir);
    setTimeout(() => child.kill('SIGTERM'), afterMs);
    const [code, output] = await ended;
    // Null: the signal was faster than the first line of code.
    expect([0, null], `${afterMs} ms: ${output}`).toContain(code);
    // With the m flag, "error" counts at the start of any line, and "not started" anywhere.
    expect(output).not.toMatch(/^error|not started/m);
  }
  const system = await startSystem({ port, profileDir });
  expect(await system.stop()).toBe(0);
});

const display = await openDisplay();

test.skipIf(display.missing)('Ctrl+C closes the windows and ends the service', async () => {
  onTestFinished(display.close);
  const system = await startSystem({ env: { QOR_WINDOWS: '1' } });
  const settings = () => JSON.parse(readFileSync(join(system.profileDir, 'settings.json'), 'utf8'));
  // Saved bounds show that the control window has been open, so the signal meets running windows
  // and not a start in progress.
  await expect.poll(() => settings().windows.bounds.control, { timeout: 20_000 }).toBeTruthy();
  expect(await system.stop('SIGINT')).toBe(0);
});

/** The service alone, for starts that end early. */
function startService(port: number, profileDir: string) {
  const child = spawn(process.execPath, ['src/service/shell/main.ts'], {
    env: { ...process.env, QOR_PORT: String(port), QOR_QA_PROFILE_DIR: profileDir, QOR_WINDOWS: '0' },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
  // Waits for close and not exit, because close comes after both streams have ended and the output
  // is complete. The code is null when the signal itself ended the process.
  const ended = once(child, 'close').then(([code]): [number | null, string] => [code, output]);
  return { child, ended };
}
