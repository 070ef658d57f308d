import { expect, test, vi } from 'vitest';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { begunAs, noteBegun } from '../state/begunAs.ts';
import { designs, notePublished, saveCopy } from './designs.ts';
import { markSting } from './markSting.ts';

function doors(id: string) {
  const template =
    templateRegistry.find((entry) => entry.id === 'stingSplitDoors') ?? expect.fail('no template');
  return createOverlayFromTemplate(template, id);
}

test('what is published says that it was begun as a sting, for as long as it can be one', () => {
  const board = doors('board');
  expect(markSting(board)).toBe(board);

  const sting = doors('sting');
  noteBegun(sting.id, 'sting');
  const published = markSting(sting);
  expect(published.isSting).toBe(true);
  expect(markSting({ ...published, elements: [] })).not.toHaveProperty('isSting');

  // On another machine nobody knows how it began.
  localStorage.clear();
  expect(markSting(sting).isSting).toBeUndefined();
  notePublished(published);
  expect(markSting(sting).isSting).toBe(true);
  expect(designs.get().published).toHaveLength(1);
});

test('a copy of a sting is one, but a picture to post is none', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: true }));
  const sting = doors('first');
  noteBegun(sting.id, 'sting');
  await saveCopy({ ...sting, id: 'copy' }, sting);
  await saveCopy({ ...sting, id: 'post', canvas: { w: 1080, h: 1080 }, canvasOnAir: false }, sting);
  expect(['copy', 'post'].map(begunAs)).toEqual(['sting', null]);
});
