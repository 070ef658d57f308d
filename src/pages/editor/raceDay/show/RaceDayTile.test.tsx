/*
 * Renders the tile in a browser page with a real builder and checks that its key button follows
 * the published designs.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { BuilderContext } from '../../graphic/builder.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { designs } from '../../graphic/designs.ts';
import { RaceDayTile } from './RaceDayTile.tsx';

test('a graphic gets a key once it is published: before, the settings have no command of it', async () => {
  const doc: GraphicDoc = { id: 'tile', slug: 'a', name: 'A', box: { w: 1920, h: 1080 }, elements: [] };
  // The design is a draft only, so `versionOnAir` finds nothing and the button is disabled.
  designs.set({ ready: true, drafts: [doc], published: [] });
  show(
    <BuilderContext value={createBuilder(doc)}>
      <RaceDayTile />
    </BuilderContext>,
  );
  const key = page.getByRole('button', { name: 'Set a key' });
  await expect.element(key).toBeDisabled();
  // Nothing is rendered anew by hand: the tile has to notice the change of the store itself.
  designs.set({ ...designs.get(), published: [doc] });
  await expect.element(key).toBeEnabled();
});
