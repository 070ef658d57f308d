/*
 * Clicks through the deletion of the open graphic in a browser while the server refuses it, then
 * checks that the same graphic is opened again, the error is reported and a new builder takes
 * over.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { BuilderContext } from '../graphic/builder.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { designs } from '../graphic/designs.ts';
import { place } from '../state/intent.ts';
import { notice } from '../state/notice.ts';
import { ThisDesignPanel } from './DesignsPanel.tsx';

test('a graphic that could not be deleted is opened anew, so that its changes are stored again', async () => {
  // Every request gets this refusal, also the reading of the designs when the panel mounts.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'write_failed' }));
  const box = { w: 800, h: 200 };
  const doc: GraphicDoc = { id: 'kept', slug: 'kept', name: 'Kept', box, elements: [] };
  designs.set({ ready: true, drafts: [doc], published: [] });
  const builder = createBuilder(doc);
  show(
    <BuilderContext value={builder}>
      <ThisDesignPanel />
    </BuilderContext>,
  );
  await page.getByRole('button', { name: 'Delete' }).click();
  // Both buttons are called "Delete", so the second is looked up inside the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await vi.waitFor(() => expect(place.get()).toMatchObject({ editor: { docId: 'kept' } }));
  expect(notice.get()).toMatchObject({ vars: { code: 'write_failed' } });
  expect(createBuilder(doc)).not.toBe(builder);
});
