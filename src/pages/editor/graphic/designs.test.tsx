/*
 * Checks, against a stubbed service, that taking a graphic off air also empties the list of
 * delivered ones, which comes from the service alone.
 */
import { expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { designs, reloadDesigns, unpublishDesign } from './designs.ts';

test('a graphic that is taken off air is off air also where it had come in a file', async () => {
  const bug = { id: 'bug', slug: 'bug', name: 'Bug', box: { w: 9, h: 9 }, elements: [] } as GraphicDoc;
  let onAir = [bug];
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.includes('/unpublish')) onAir = [];
    const overlays = address.includes('/published') ? onAir : [bug];
    return Response.json({ ok: true, overlays, delivered: onAir });
  });
  await reloadDesigns();
  expect(designs.get()).toMatchObject({ published: [bug], delivered: [bug] });
  // The call itself drops the graphic only from the published list; the delivered one goes because
  // the lists are read again afterwards.
  await unpublishDesign('bug');
  expect(designs.get()).toMatchObject({ drafts: [bug], published: [], delivered: [] });
});
