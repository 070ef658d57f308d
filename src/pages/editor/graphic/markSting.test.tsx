/*
 * Follows the mark of a sting through publishing, copying and the takeover of kinds remembered in
 * the browser. The tests share the one designs store and replace fetch, so what one of them lists
 * is still there when the next begins.
 */
import { expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { stingTiming } from '../doc/stingTiming.ts';
import { designs, noteSavedDraft, reloadDesigns, saveCopy } from './designs.ts';
import { markSting } from './markSting.ts';

function doors(id: string): GraphicDoc {
  const template =
    templateRegistry.find((entry) => entry.id === 'stingSplitDoors') ?? expect.fail('no template');
  return { ...createOverlayFromTemplate(template, id), id };
}

test('what is published says that it was begun as a sting, for as long as it can be one', () => {
  const board = doors('board');
  expect(markSting(board)).toBe(board);
  const published = markSting({ ...board, begunAs: 'sting' });
  expect(published).toMatchObject({ isSting: true, stingMs: stingTiming(board).coverEndMs });
  // Without elements it can't be a sting, so the mark and its time go although both were set
  // before.
  expect(markSting({ ...published, elements: [] })).toEqual({ ...board, begunAs: 'sting', elements: [] });

  // Begun in another browser, which told nobody but the show.
  designs.set({ ...designs.get(), published: [{ ...board, isSting: true }] });
  expect(markSting(board).isSting).toBe(true);
});

test('a copy of a sting is one, but a picture to post is none', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: true }));
  const sting = { ...doors('first'), begunAs: 'sting' } as const;
  await saveCopy({ ...sting, id: 'copy' }, sting);
  // Its canvas is off air while the original's isn't, so the copy loses begunAs.
  await saveCopy({ ...sting, id: 'post', canvas: { w: 1080, h: 1080 }, canvasOnAir: false }, sting);
  expect(designs.get().drafts.map(({ begunAs }) => begunAs)).toEqual(['sting', undefined]);
});

test('what an older version remembered in the browser goes into the graphics, over nothing that is saved meanwhile, and is forgotten after that', async () => {
  const key = 'qor.editors.begunAs';
  const sting = doors('a');
  let overlays: GraphicDoc[] = [sting, { ...doors('b'), begunAs: 'popup' }, doors('c'), doors('d')];
  const renamed = { ...doors('d'), name: 'Renamed' };
  const sent: GraphicDoc[] = [];
  const store = (doc: GraphicDoc) => {
    overlays = overlays.map((one) => (one.id === doc.id ? doc : one));
  };
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit = {}) => {
    if (!body) return Response.json({ ok: true, overlays });
    const [doc] = JSON.parse(String(body)).overlays;
    sent.push(doc);
    // Refused before it is stored: d still has no kind, so the key has to outlast this round and a
    // later reload sends d again.
    if (sent.length === 2) return Response.json({ ok: false, error: 'revision_conflict' });
    store(doc);
    if (sent.length > 1) return Response.json({ ok: true });
    // Renames d while a is still being saved. The next request must carry the new name, which it
    // does because the draft is looked up just before it is sent.
    store(renamed);
    noteSavedDraft(renamed);
    expect(localStorage.getItem(key), 'this window may close now').not.toBeNull();
    return Response.json({ ok: true });
  });
  const pairs = [
    ['a', 'sting'],
    ['b', 'sting'],
    ['c', 'broadcast'],
    ['d', 'popup'],
    ['gone', 'sting'],
  ];
  localStorage.setItem(key, JSON.stringify(pairs));
  // Reloading doesn't wait for the takeover, hence the polling; each round also gives the refused
  // save another chance.
  await expect
    .poll(async () => {
      await reloadDesigns();
      return localStorage.getItem(key);
    })
    .toBeNull();
  const named = { ...renamed, begunAs: 'popup' };
  // One request for a, two for d. Nothing is sent for b, which has a kind already, for c or for
  // the missing graphic.
  expect(sent).toEqual([{ ...sting, begunAs: 'sting' }, named, named]);
});
