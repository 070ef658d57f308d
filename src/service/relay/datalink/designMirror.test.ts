/*
 * Runs two machines in one process and checks that designs published on one go on air on the
 * other. A small HTTP server hands out the sender's designs, and the mirror under test fetches
 * them into the second machine's stores. One test goes through the whole life in order: a sender
 * that doesn't answer yet, the first full fetch, a change, a deletion and the final forgetting.
 * Each stage builds on what the one before left in the stores.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { webm } from '../../../../tests/lib/mediaFiles.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { listFonts } from '../../hub/bundles/bundleParts.ts';
import { openHubStores } from '../../hub/server/openHubStores.ts';
import { createLog } from '../../lib/log.ts';
import { publishedGraphics } from '../../settings/publishedGraphics.ts';
import { openSettings } from '../../settings/store.ts';
import { demoHeadshotPng } from './demoHeadshots.ts';
import { createDesignMirror, forgetReceivedDesigns } from './designMirror.ts';
import { readSharedDesign, sharedDesigns } from './sharedDesigns.ts';

/**
 * Every call has a temporary folder of its own, so the two machines share no files and whatever
 * turns up on the second came through the mirror.
 */
async function openMachine() {
  const folder = tempFolder();
  const log = createLog();
  const secretBox = { available: () => false, encrypt: btoa, decrypt: atob };
  const files = { settings: join(folder, 'settings.json'), designs: join(folder, 'designs') };
  const store = await openSettings({ ...files, secretBox, log });
  onTestFinished(store.flushSave);
  const uploads = { bumpers: folder, carnum: folder, incidentCaptures: folder };
  const media = { versions: join(folder, 'versions.json'), mediaLibrary: join(folder, 'media.json') };
  const { clips } = await openHubStores({ ...uploads, ...media, clips: join(folder, 'clips') }, store, log);
  return { store, clips };
}

/**
 * The least that a graphic needs here; fields in more replace the defaults, as the odd one does
 * with its box.
 */
const graphic = (id: string, name: string, more: object = {}) => ({
  id,
  slug: id,
  name,
  elements: [],
  box: { w: 100, h: 50 },
  ...more,
});
const font = { id: 'font-booth', family: 'Booth', dataUrl: `data:font/woff2;base64,${btoa('wOF2')}` };

test('graphics of the sending machine are on air here with all they need, until its race goes', async () => {
  const sender = await openMachine();
  const { store, clips } = await openMachine();
  const clip = await sender.clips.add(webm(), 'Flames');
  if (!clip.ok) throw new Error(clip.error);
  const { id } = clip.record;
  // Leans on both an asset inside the graphic and a clip from the library, so the card is complete
  // only when the clip has come over as well.
  const flames = {
    id: 'flames',
    type: 'image',
    frame: { x: 0, y: 0, w: 50, h: 50 },
    source: 'asset:still',
    animation: { id, playback: 'loop' },
  };
  const assets = [{ id: 'still', dataUrl: `data:image/png;base64,${demoHeadshotPng(0).toString('base64')}` }];
  sender.store.fonts.save(font);
  sender.store.graphics.published.save(graphic('card', 'Theirs', { elements: [flames], assets }));
  // Its box isn't a size. It must never show up on the receiving side, nor keep the card from
  // getting there.
  sender.store.graphics.published.save(graphic('odd', 'Odd', { box: 'none' }));
  // Has the same id as a graphic of the sender, while bug exists only here. So one should be
  // covered and the other left alone.
  store.graphics.published.save(graphic('card', 'Ours'));
  store.graphics.published.save(graphic('bug', 'Ours'));
  const shown = () => publishedGraphics(store).map((one) => `${one.id} ${one.name}`);

  const asked: string[] = [];
  // While false, every request gets a 404, as if the sender couldn't deliver yet.
  let isUp = false;
  const server = createServer(async ({ url = '' }, response) => {
    const [, kind = '', name = ''] = url.split('/');
    asked.push(name);
    const design = isUp ? await readSharedDesign(sender.store, sender.clips, kind, name) : null;
    response.writeHead(design ? 200 : 404).end(design?.buffer);
  }).listen(0, '127.0.0.1');
  onTestFinished(() => void server.close());
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  const warn = vi.fn();
  const mirror = createDesignMirror({
    received: store.received,
    clips: () => clips,
    onChange() {},
    retryMs: 50,
    log: { warn },
    urlFor: (kind, name) => `http://127.0.0.1:${port}/${kind}/${name}`,
  });
  onTestFinished(mirror.stop);
  const sync = () => mirror.sync(sharedDesigns(sender.store));

  sync();
  await vi.waitFor(() => expect(asked).toContain('card'));
  // A failed fetch leaves the machine's own card on air.
  expect(shown()).toEqual(['card Ours', 'bug Ours']);
  // No second sync follows, so it is the mirror's own retry, every 50 ms, that must bring the
  // designs in.
  isUp = true;
  await vi.waitFor(() => expect(warn).toHaveBeenCalled());
  await vi.waitFor(() => expect(shown()).toEqual(['card Theirs', 'bug Ours']));
  expect(listFonts(store)).toEqual([font]);
  expect(await clips.read(id)).toEqual(webm());

  // Only what changed is fetched.
  sender.store.graphics.published.delete('odd');
  sender.store.graphics.published.save(graphic('card', 'Newer'));
  // Emptied so that the check below sees only requests made after the change. The clip is not
  // asked for again, though the new card is saved without it.
  asked.length = 0;
  sync();
  await vi.waitFor(() => expect(shown()).toEqual(['card Newer', 'bug Ours']));
  expect(asked).toEqual(['card']);

  sender.store.fonts.delete(font.id);
  sync();
  // Checked without waiting: a deletion needs no fetch, so it has to be done by the time sync
  // returns.
  expect(listFonts(store)).toEqual([]);
  forgetReceivedDesigns(store.received);
  // The machine's own card is back, which shows that the received one only covered it and never
  // overwrote it.
  expect(shown()).toEqual(['card Ours', 'bug Ours']);
});
