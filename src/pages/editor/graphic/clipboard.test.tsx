/*
 * Copies and pastes between builders, with fetch replaced, to check how the clipboard treats clips
 * that must be loaded first and styles that meet other styles. Clipboard and notice are shared by
 * the whole module, so the order of steps matters: a copy is awaited, pasted too early or
 * overtaken on purpose.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { newElement } from '../doc/newElement.ts';
import { notice, notify } from '../state/notice.ts';
import { clipboard, copySelection, copyStyle, pasteClipboard, pasteStyle } from './clipboard.ts';
import { createBuilder } from './createBuilder.ts';

const picture = { id: 'poster', dataUrl: `data:image/png;base64,${btoa('\x89PNG\r\n\x1a\n and more')}` };
const clip = { id: `clip-${'a'.repeat(64)}`, playback: 'loop' } as const;
/**
 * Its source names picture by id, so graphics that hold it are opened with picture among their
 * assets.
 */
const moving = {
  ...newElement('image'),
  id: 'moving',
  source: 'asset:poster',
  animation: clip,
} as GraphicElement;

let made = 0;
function open(elements: readonly GraphicElement[], more: Partial<GraphicDoc> = {}) {
  made += 1;
  const id = `clipboard-${made}`;
  const builder = createBuilder({ id, slug: id, name: id, box: { w: 800, h: 400 }, elements, ...more });
  // All is selected from the start, so copySelection takes every element.
  builder.select(elements.map((element) => element.id));
  return builder;
}

/** The library of clips. */
let stored: Response[];
beforeEach(() => {
  notify(null);
  stored = [];
  // Requests for a clip use up stored one by one and get 404 once it is empty; the others succeed.
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.includes('/assets/clip/')) return stored.shift() ?? new Response(null, { status: 404 });
    return Response.json(address.includes('/animated-graphics') ? { ok: true, record: clip } : { ok: true });
  });
});

test('a clip comes along into another graphic, once it is there', async () => {
  const source = open([moving], { assets: [picture] });
  stored = [new Response('webm')];
  const copied = copySelection(source);
  const target = open([]);
  // The copy is not awaited yet, so this paste must add nothing and say that it is preparing.
  await pasteClipboard(target);
  expect([target.draft.elements, notice.get()?.key]).toEqual([[], 'control.builder.clipboard.preparing']);
  await copied;
  await pasteClipboard(target);
  expect(target.draft).toMatchObject({
    elements: [{ type: 'image', animation: clip }],
    assets: [{ dataUrl: picture.dataUrl }],
  });
});

test('a clip that is gone empties the clipboard, but not what was copied since', async () => {
  const source = open([moving], { assets: [picture] });
  // Nothing is stored here, so the request for the clip gets 404.
  await copySelection(source);
  expect([clipboard.get().copied, notice.get()?.key]).toEqual([
    null,
    'control.builder.clipboard.clipMissing',
  ]);
  // Started first but awaited last: its failure must not clear the panel that was copied in
  // between.
  const late = copySelection(source);
  await copySelection(open([newElement('panel')]));
  await late;
  expect(clipboard.get().copied?.elements).toMatchObject([{ type: 'panel' }]);
});

test('a style goes to all that is selected, and says the same colour only once', () => {
  const ink = {
    ...newElement('text'),
    style: { colorStyle: { raw: 'red' }, fontSize: 40 },
  } as GraphicElement;
  copyStyle(open([ink]));
  // The colour stands in another field here, colorRaw. It must go when colorStyle arrives, while
  // italic, which the copied style lacks, stays.
  const old = { ...newElement('text'), style: { colorRaw: 'blue', italic: true } } as GraphicElement;
  const target = open([old, newElement('panel')]);
  pasteStyle(target);
  const styles = target.draft.elements.map(({ style }) => style);
  expect(styles[0]).toEqual({ colorStyle: { raw: 'red' }, fontSize: 40, italic: true });
  expect(styles[1]).toMatchObject({ colorStyle: { raw: 'red' } });
});
