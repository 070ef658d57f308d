/*
 * Mounts pictures of graphics in a real layout and checks what is drawn, at which size and from
 * which data, and that drawing them sends nothing to the show. Pictures appear some time after
 * mounting, so most tests poll until the expected state is reached; the last one, on finding parts
 * under a point, can check at once. One test changes the shared store of custom data and puts it
 * back at its end.
 */
import { useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { measureOverlay } from '../../core/edit/measureOverlayBox.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import type { DesignSurface } from '../../core/theme/surfaces/designSurfaces.ts';
import { OffAir } from '../../overlays/OverlayPicture.tsx';
import { PictureFrame } from '../../overlays/PictureFrame.tsx';
import { customData } from '../data/customDataStore.ts';
import { placeCustomDataTable } from '../doc/place/placeField.ts';
import { GraphicThumbnail } from './GraphicThumbnail.tsx';
import { slotsAtPoint } from './sheet/slotsAtPoint.ts';

/**
 * Texts of the drawn canvases in document order. A frame that isn't drawn has no canvas and adds
 * nothing, so with the index as content the list tells which frames are drawn.
 */
const drawn = (host: HTMLElement) =>
  [...host.querySelectorAll('.picture-canvas')].map((canvas) => canvas.textContent);

test('only pictures near the visible part are drawn', async () => {
  const { host } = show(
    <div style={{ height: 200, overflow: 'auto' }}>
      {Array.from({ length: 20 }, (_, index) => (
        <div key={index} style={{ width: 320 }}>
          <PictureFrame label="">{index}</PictureFrame>
        </div>
      ))}
    </div>,
  );
  await expect.poll(() => drawn(host)).toEqual(['0', '1', '2']);
  // Far beyond the end, so the browser stops at the bottom.
  host.firstElementChild?.scrollTo(0, 99_999);
  // The whole list is compared: the first three must be gone again, not just the last three added.
  await expect.poll(() => drawn(host)).toEqual(['17', '18', '19']);
});

test('a graphic alone fills its picture, wherever it stands, and comes back at the same size', async () => {
  const { host } = show(
    <div style={{ width: 320 }}>
      <PictureFrame label="" zoomed>
        <b style={{ position: 'fixed', left: 1500, top: 900, width: 200, height: 60 }}>Lap 7</b>
      </PictureFrame>
    </div>,
  );
  // Measuring makes sense only once the graphic is shown. With `visibilityProperty` an element
  // under `visibility: hidden` counts as not visible.
  await expect.poll(() => host.querySelector('b')?.checkVisibility({ visibilityProperty: true })).toBe(true);
  const frame = host.querySelector('.picture-frame')?.getBoundingClientRect();
  const seen = host.querySelector('b')?.getBoundingClientRect();
  // The graphic takes 84% of the width and leaves 8% on either side: 268.8 px wide and 25.6 px
  // from the left edge of the 320 px frame. A precision of 0 digits allows for less than half a
  // pixel of difference.
  expect(seen?.width).toBeCloseTo(320 * 0.84, 0);
  expect((seen?.left ?? 0) - (frame?.left ?? 0)).toBeCloseTo(320 * 0.08, 0);
});

test('the picture of a list of own values has the rows of the table', async () => {
  const field = { id: 'cd-points', name: 'Points', type: 'number' } as const;
  // By driver, then by id of the field. The picture has to show 87 before 64.
  const rows = { 4711: { 'cd-points': 87 }, 4712: { 'cd-points': 64 } };
  const table: CustomDataCollection = { id: 'cd-cup', name: 'Cup', scope: 'driver', fields: [field], rows };
  const before = customData.get();
  customData.set({ ...before, working: [table], busy: true });
  const make = () => ({ box: { w: 700, h: 400 }, elements: [] });
  const empty = createOverlayFromTemplate({ id: 'cup', make }, 'Cup');
  const placed = placeCustomDataTable('table', { table, field }, (key) => key)(empty, { ids: [] });
  // A refused placement has no `doc`. Throwing ends the test with a clear reason and narrows the
  // type for the lines below.
  if (!('doc' in placed)) throw new Error('The list was refused');
  const { host } = show(
    <div style={{ width: 320 }}>
      <GraphicThumbnail graphic={placed.doc} label="" />
    </div>,
  );
  await expect.poll(() => host.textContent).toMatch(/87.*64/);
  customData.set(before);
});

test('what is drawn for operators changes nothing of the show', async () => {
  // Replaces the call, so nothing is sent, and records whether it was made.
  const send = vi.spyOn(getOverlayHubClient(), 'setSceneConfig').mockReturnValue(true);
  function EndsItsMoment() {
    const { change } = useSceneStore();
    // `void` drops what `change` returns, because React would take a returned value for the
    // effect's cleanup.
    useEffect(() => void change({ grid: { active: false } }), [change]);
    return <i>over</i>;
  }
  const { host } = show(
    <OffAir overlayKey="grid">
      <EndsItsMoment />
    </OffAir>,
  );
  // Proves that the component was mounted; without it the next check could pass with nothing
  // drawn.
  await expect.poll(() => host.textContent).toBe('over');
  expect(send).not.toHaveBeenCalled();
});

test('every template has something to show in its picture', async () => {
  // In the order of the registry, so the same index finds the template of a graphic below.
  const graphics = templateRegistry.map((entry) => createOverlayFromTemplate(entry, entry.id));
  const { host } = show(
    <div style={{ display: 'flex', flexWrap: 'wrap' }}>
      {graphics.map((graphic, index) => (
        <div key={graphic.id} style={{ width: 24 }}>
          <GraphicThumbnail graphic={graphic} label={graphic.name} template={templateRegistry[index]?.id} />
        </div>
      ))}
    </div>,
  );
  // Labels of the frames in which nothing can be measured. The list shrinks as pictures get drawn,
  // and must end at exactly the two expected. The poll gives up after 60 seconds, before the 90 of
  // the test, so a failure still tells which templates stayed empty.
  const empty = () =>
    [...host.querySelectorAll('.picture-frame')]
      .filter((frame) => !measureOverlay(frame.firstElementChild ?? frame))
      .map((frame) => frame.ariaLabel);
  // The second has nothing but the league's own logo.
  await expect.poll(empty, { timeout: 60_000 }).toEqual(['blank', 'qorV2SeriesLogo']);
}, 90_000);

test('a press finds the innermost part first', () => {
  // The tower covers 200 by 100 px from the corner, the row its upper 40 px, and the name x from
  // 50 to 150 within the row. The hidden part lies over the whole tower but must not be found.
  const { host } = show(
    <div data-part="tower" style={{ position: 'fixed', inset: '0 auto auto 0', width: 200, height: 100 }}>
      <div data-part="row" style={{ height: 40 }}>
        <i data-part="name" style={{ position: 'absolute', left: 50, width: 100, height: 40 }}>
          Ada
        </i>
        <i data-part="hidden" style={{ position: 'absolute', inset: 0, visibility: 'hidden' }} />
      </div>
    </div>,
  );
  // Only the slots are given, hence the cast. They are listed from the outermost in, while the
  // answers are expected from the innermost out.
  const surface = {
    slots: ['tower', 'row', 'name', 'hidden'].map((id) => ({ id, selector: `[data-part="${id}"]` })),
  } as unknown as DesignSurface;
  const at = (x: number, y: number) => slotsAtPoint(surface, host, { x, y }).map(({ id }) => id);
  // In turn: on the name, left of it in the row, below the row in the tower, and outside of
  // everything, which gives an empty list.
  expect([at(60, 20), at(10, 20), at(10, 80), at(300, 20)]).toEqual([
    ['name', 'row', 'tower'],
    ['row', 'tower'],
    ['tower'],
    [],
  ]);
});
