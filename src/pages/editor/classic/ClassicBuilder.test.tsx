/*
 * Renders the classic builder in a browser page, in a box 1300 pixels wide, and measures where its
 * parts land. With the gallery on, it has to fit between the rail and the inspector; with the
 * gallery off, the button that fits the graphic must not reach past the right end of the foot.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { createBuilder } from '../graphic/createBuilder.ts';
import { showGallery } from '../templates/galleryPlace.ts';
import { ClassicBuilder } from './ClassicBuilder.tsx';
import './classic.css';

test('the templates stand in place of the canvas, and all its keys between the columns', async () => {
  // Requests get a fixed refusal, so the layout is measured without a server.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const doc: GraphicDoc = { id: 'old', slug: 'a', name: 'A', box: { w: 1920, h: 1080 }, elements: [] };
  showGallery(true);
  const { host } = show(
    <div style={{ width: 1300, height: 600 }}>
      <ClassicBuilder builder={createBuilder(doc)} />
    </div>,
  );
  await expect.element(page.getByRole('textbox', { name: 'Search templates' })).toBeVisible();
  // A selector that matches nothing fails the test here, so no comparison runs on undefined.
  const box = (name: string) => host.querySelector(name)?.getBoundingClientRect() ?? expect.fail(name);
  expect(box('.tp-gallery').left).toBeGreaterThanOrEqual(box('.cl-rail').right);
  expect(box('.tp-gallery').right).toBeLessThanOrEqual(box('.cl-inspector').left);
  showGallery(false);
  const fit = page.getByRole('button', { name: 'Fit graphic' });
  await expect.element(fit).toBeVisible();
  expect(fit.element().getBoundingClientRect().right).toBeLessThanOrEqual(box('.studio-foot').right);
});
