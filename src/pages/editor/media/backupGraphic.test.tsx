/*
 * Packs a graphic made from a sting template and reads the posted JSON to see that it carries the
 * sting mark.
 */
import { expect, test, vi } from 'vitest';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { packGraphic } from './backupGraphic.ts';

test('a sting leaves as one: where it comes in nobody publishes it again', async () => {
  const template = templateRegistry.find(({ id }) => id === 'stingSplitDoors') ?? expect.fail('no template');
  // The unused parameters give the recorded calls a type, so the request can be read at index 1.
  const sent = vi.fn(async (_: string, __: RequestInit) => Response.json({ ok: true }));
  vi.stubGlobal('fetch', sent);
  await packGraphic({ ...createOverlayFromTemplate(template, 'doors'), begunAs: 'sting' }, 'Doors');
  expect(JSON.parse(String(sent.mock.lastCall?.[1].body)).overlays).toMatchObject([{ isSting: true }]);
});
