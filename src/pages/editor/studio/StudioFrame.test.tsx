/*
 * Runs the frame, the canvas and the layer keys together in a browser on one small graphic, and
 * checks what the parts only do jointly: where the keyboard goes, when typed values are stored,
 * and how the selection moves. Each test starts from a new builder and a new document, then acts
 * through visible controls or the builder and reads the draft back. Many expectations poll,
 * because the page follows a change a little later.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { GraphicCanvas } from '../canvas/GraphicCanvas.tsx';
import { newElement } from '../doc/newElement.ts';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { canvasRegionId } from '../graphic/canvasRegion.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { openPanel, openStudioPanel } from '../state/panels.ts';
import { StudioFrame } from './StudioFrame.tsx';
import { useLayerKeys } from './useLayerKeys.ts';

const frame = { x: 10, y: 10, w: 200, h: 50 };
const lap = { scope: 'car', selector: { type: 'focused' }, field: 'lap' };
/**
 * Counts up across the tests. The frame keeps its open panel under the document's id, so a
 * repeated id would carry the state of one test into the next.
 */
let opened = 0;
let builder: BuilderController;

beforeEach(() => {
  // Requests are answered without a network, and each one says that it failed.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const elements = [
    { id: 'bar', type: 'progress', name: 'Bar', frame, binding: lap, range: { min: 0, max: 10 } },
    { id: 'panel', type: 'panel', name: 'Ground', frame },
  ];
  const id = `framed-${opened++}`;
  // Only the fields these tests need are filled in, hence the cast by way of unknown.
  const doc = { id, slug: 'a', name: 'A', box: { w: 1920, h: 1080 }, elements } as unknown as GraphicDoc;
  builder = createBuilder(doc);
  show(
    <BuilderContext value={builder}>
      <button type="button" onClick={() => openStudioPanel('allSettings', 'style', { focus: true })}>
        Elsewhere
      </button>
      <div data-work>
        <StudioFrame surface="graphic" id={id} width={1400} />
        <section id={canvasRegionId}>
          <GraphicCanvas>{null}</GraphicCanvas>
        </section>
      </div>
      <Keys />
    </BuilderContext>,
  );
});

/**
 * The hook needs the builder from the context, so it sits in a component of its own inside the
 * provider.
 */
function Keys() {
  useLayerKeys();
  return null;
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * Read anew at each call, since a change replaces the draft; the bar must stay the first element.
 */
const bar = () => builder.draft.elements[0];

test('whoever asks for a setting is taken there with the keyboard, and gets it back', async () => {
  builder.select(['panel']);
  await button('Close this panel').click();
  // The panel was open without anybody asking, because all settings are what the frame starts
  // with.
  expect(openPanel.get()).toBeNull();
  await button('Elsewhere').click();
  await expect.element(page.getByRole('region', { name: 'Style' })).toBeVisible();
  const panel = page.getByRole('complementary', { name: 'All settings' });
  // The request came with focus: true, so the keyboard must be somewhere inside the panel, not
  // merely see it open.
  await expect.poll(() => panel.element().contains(document.activeElement)).toBe(true);
  await button('Close this panel').click();
  await expect.element(button('Elsewhere')).toHaveFocus();
  // This surface does not have that panel: the request is refused, and nothing opens.
  expect(openStudioPanel('graphics')).toBe(false);
  expect(openPanel.get()).toBeNull();
});

test('both ends of a bar are stored together, and only when they fit', async () => {
  builder.select(['bar']);
  await page.getByRole('textbox', { name: 'Empty at' }).fill('12');
  await userEvent.keyboard('{Enter}');
  // 12 as the lower end does not fit below 10, so the stored pair stays as it was; the typed 12
  // only waits in its field.
  expect(bar()).toMatchObject({ range: { min: 0, max: 10 } });
  await expect.element(page.getByText('The bar must end at a higher value', { exact: false })).toBeVisible();
  await page.getByRole('textbox', { name: 'Full at' }).fill('20');
  // Whatever is pressed next, they belong to the bar.
  builder.select(['panel']);
  // With 20 typed as well the pair fits. No Enter was pressed: selecting another layer is what
  // stores both, and they must land on the bar and not on the panel.
  await expect.poll(bar).toMatchObject({ range: { min: 12, max: 20 } });
});

test('a layer is duplicated from a field of its settings, with what was just typed there', async () => {
  builder.select(['panel']);
  await page.getByRole('spinbutton', { name: 'Width' }).fill('300');
  await userEvent.keyboard('{Control>}d{/Control}');
  const widths = () => builder.draft.elements.map(({ frame: { w } }) => w);
  // The bar keeps 200. The panel has the 300 that was still being typed, and so has its copy,
  // which shows that the field is stored before the layer is duplicated.
  await expect.poll(widths).toEqual([200, 300, 300]);
});

test('whoever opens the row of a list is told what goes there, and gets back to the list', async () => {
  const list = { ...newElement('repeater'), id: 'list' };
  builder.change((doc) => ({ ...doc, elements: [...doc.elements, list] }));
  // No element is selected, only the list whose row is open.
  builder.select([], 'list');
  await expect.element(page.getByText('Row of the list')).toBeVisible();
  await button('Back to the list').click();
  // The list itself is now selected, and the selection no longer carries a listId.
  expect(builder.get().selection).toEqual({ ids: ['list'] });
});
