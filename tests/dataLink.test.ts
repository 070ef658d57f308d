/*
 * Starts two systems joined by a port and a code, a sender and a receiver, and follows a graphic,
 * a scene command and an uploaded file from one to the other. The graphic and the file are given
 * to the sender alone, the command to the receiver alone, so whatever shows on the opposite side
 * came over the link. At the end the sender is killed and started again, while the receiver's page
 * stays open throughout.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { openBrowser } from './lib/openBrowser.ts';
import { say } from './lib/say.ts';
import { freePort, startSystem } from './lib/startSystem.ts';
import { tempFolder } from './setup/tempFolder.ts';

test('a linked machine shows the same race, steers it, and has it back after the sender was killed', async () => {
  // Chosen before either system starts, because the settings of both have to name it.
  const port = await freePort();
  const code = 'ABCD-EFGH';
  const env = { QOR_MOCK_START: 'green', QOR_LINK_PORT: String(port), QOR_LINK_DISCOVERY: '0' };
  const simRoom = {
    profileDir: tempFolder(),
    env,
    settings: { machineId: 'sim-room', dataLink: { sender: { name: 'Sim room', role: 'live', code } } },
  };
  const booth = {
    profileDir: tempFolder(),
    env,
    settings: { dataLink: { receiver: { host: '127.0.0.1', port, code, name: '127.0.0.1' } } },
  };
  let sender = await startSystem(simRoom);
  const receiver = await startSystem(booth);
  // Reads `sender` only when the test is over, so it stops the second one, started after the kill.
  onTestFinished(async () => void (await Promise.all([sender.stop(), receiver.stop()])));
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  const openProgram = async (url: string) => {
    const page = await browser.newPage();
    await page.goto(`${url}#/program`);
    return page;
  };

  const text = { id: 'text', type: 'text', frame: { x: 0, y: 0, w: 300, h: 60 }, text: 'Our sponsor' };
  const graphic = { id: 'card', slug: 'card', name: 'Card', box: { w: 300, h: 60 }, elements: [text] };
  const stored = await fetch(`${sender.url}api/editor/overlay/publish`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(graphic),
  });
  expect(stored.status).toBe(200);

  // Pressed on the one, on air on both.
  const features = { leaderboard: true, 'custom:card': true };
  await say(receiver.port, { kind: 'setSceneConfig', config: { features } });
  const programs = [await openProgram(sender.url), await openProgram(receiver.url)];
  for (const program of programs) await program.getByText('Our sponsor').waitFor();
  const towers = programs.map((program) => program.locator('[data-overlay="leaderboard"]'));
  for (const tower of towers) await tower.getByText('LAP', { exact: false }).first().waitFor();

  // What was uploaded on the one is there for the pages of the other.
  const film = Buffer.concat([Buffer.from('GIF89a'), Buffer.alloc(5000, 7)]);
  const upload = await fetch(`${sender.url}api/bumper/upload/ad.gif`, { method: 'POST', body: film });
  expect(upload.status).toBe(200);
  // Both ends of a range count: bytes 4 and 5 are the "9a" of the header, 6 and 7 the first two of
  // the filling.
  const asked = { headers: { range: 'bytes=4-7' } };
  const [whole, part, none] = await Promise.all([
    fetch(`${receiver.url}assets/bumper/ad.gif`),
    fetch(`${receiver.url}assets/bumper/ad.gif`, asked),
    fetch(`${receiver.url}assets/bumper/other.gif`),
  ]);
  expect(Buffer.from(await whole.arrayBuffer())).toEqual(film);
  expect([part.status, part.headers.get('content-type'), await part.text()]).toEqual([
    ...[206, 'image/gif'],
    '9a\x07\x07',
  ]);
  expect(none.status).toBe(404);

  // It is known at the next start, too, when it may be away.
  const kept = () => JSON.parse(readFileSync(join(booth.profileDir, 'settings.json'), 'utf8'));
  const machine = { name: 'Sim room', senderId: 'sim-room' };
  // The receiver was started with its address as the name, so "Sim room" in its file can only have
  // come from the sender.
  await expect.poll(kept).toMatchObject({ dataLink: { receiver: machine } });

  const [, shown] = towers as [unknown, (typeof towers)[0]];

  // Without its sender the receiver must go on showing the last standings rather than an empty
  // tower.
  await sender.kill();
  const still = await shown.innerText();
  expect(still).not.toBe('');
  // No settings are passed this time: the same profile folder has to supply the name and code
  // under which the receiver finds it again.
  sender = await startSystem({ ...simRoom, settings: undefined });
  await expect.poll(() => shown.innerText(), { timeout: 30_000 }).not.toBe(still);
}, 120_000);
