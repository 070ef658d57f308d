/*
 * Checks that an export that ends late neither closes a dialog opened after it nor leaves its
 * entry set once the menu is gone. The test steers the menu through the openFileEntry store and
 * follows the export through the notice store, so the order of its steps matters.
 */
import { expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { BuilderContext } from '../graphic/builder.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { notice } from '../state/notice.ts';
import { FileMenu } from './FileMenu.tsx';
import { openFileEntry } from './fileEntries.ts';

const said = (key: string) =>
  expect.poll(() => notice.get()?.key, { timeout: 20_000 }).toBe(`control.studio.export.${key}`);

test('a picture that is saved late closes nothing that was opened since, and isn’t saved again with the next graphic', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  // Clicks on links do nothing during the test, so none can start a download.
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  const doc = { id: 'late', slug: 'late', name: 'Late', box: { w: 300, h: 100 }, elements: [] };
  const menu = (
    <BuilderContext value={createBuilder(doc as GraphicDoc)}>
      <FileMenu surface="graphic" actions={{}} />
    </BuilderContext>
  );
  const { update } = show(menu);
  openFileEntry.set('exportImage');
  await said('saving');
  openFileEntry.set('shortcuts');
  await said('done');
  expect(openFileEntry.get()).toBe('shortcuts');

  openFileEntry.set('exportImage');
  await said('saving');
  // The menu goes while the picture is still being saved. The entry has to be null before "done"
  // is said, since a leftover one would open the dialog again with the next menu.
  update(null);
  expect(openFileEntry.get()).toBeNull();
  await said('done');
  click.mockRestore();
});
