/*
 * Drives the real canvas and a real builder with made-up pointer and key events, then reads the
 * draft, the selection or the page. `open` makes a graphic and draws it, `select` sets the
 * selection and `drag` plays a whole press. Distances are given in pixels of the graphic, so the
 * expected frames can be worked out by hand. The canvas tools are shared by all tests and set anew
 * before each one.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { clearShown, show } from '../../../../tests/setup/show.tsx';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { playOnCanvas, showOnCanvas } from '../graphic/canvasShows.ts';
import { canvasScale, canvasTools } from '../graphic/canvasTools.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { ElementAreas } from './ElementAreas.tsx';
import { GraphicCanvas } from './GraphicCanvas.tsx';

const tools = canvasTools.get();
let builder: BuilderController;
let opened = 0;

beforeEach(() => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  // Without snapping a drag ends exactly where it was sent; a test that needs the lines turns it
  // on itself.
  canvasTools.set({ ...tools, zoom: 'fit', snaps: false });
});

/**
 * Elements get the ids e0, e1 and so on by their order, and are panels of 100 by 50 in the corner
 * unless told otherwise.
 */
function open(...elements: Partial<GraphicElement>[]): HTMLElement {
  const doc: GraphicDoc = {
    id: `drawn-${opened++}`,
    slug: 'drawn',
    name: 'Drawn',
    box: { w: 1920, h: 1080 },
    elements: elements.map(
      (element, at) =>
        ({ id: `e${at}`, type: 'panel', frame: { x: 0, y: 0, w: 100, h: 50 }, ...element }) as GraphicElement,
    ),
  };
  // Kept outside of the drawing, so that `draw` can show the same builder a second time.
  builder = createBuilder(doc);
  return draw();
}

function draw(): HTMLElement {
  const { host } = show(
    <BuilderContext value={builder}>
      <div style={{ width: 988, height: 568 }}>
        <GraphicCanvas>
          <ElementAreas />
        </GraphicCanvas>
      </div>
    </BuilderContext>,
  );
  return host;
}

/** In pixels of the graphic, from the middle of what is pressed. */
function drag(target: Element | null | undefined, dx: number, dy: number, options: PointerEventInit = {}) {
  if (!(target instanceof HTMLElement)) throw new Error('Nothing there to be dragged');
  const { x, y, width, height } = target.getBoundingClientRect();
  const from = { clientX: x + width / 2, clientY: y + height / 2 };
  const scale = canvasScale.get();
  // From the graphic to the screen: at a scale of 0.5, a dx of 100 moves the pointer by 50.
  const to = { clientX: from.clientX + dx * scale, clientY: from.clientY + dy * scale };
  // No real pointer is down.
  target.setPointerCapture = () => {};
  // Each event is rendered before the next one is sent, as the handlers for a move rely on what
  // the press has changed.
  const hand = (type: string, at: object) =>
    flushSync(() => {
      target.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerId: 1, ...at, ...options }));
    });
  hand('pointerdown', from);
  // With no distance there is no move at all, which makes it a plain press.
  if (dx || dy) hand('pointermove', to);
  hand('pointerup', to);
}

/**
 * Called with no ids, it clears the selection.
 */
const select = (...ids: string[]) => flushSync(() => builder.select(ids));
const areas = (host: HTMLElement) => [...host.querySelectorAll('.cv-area')];
const grip = (host: HTMLElement, name: string) => host.querySelector(`.cv-grip[data-grip="${name}"]`);
const places = () => builder.draft.elements.map(({ frame: { x, y } }) => [x, y]);

test('elements that are dragged to the edge together keep their distances, in one step', () => {
  const host = open(
    { frame: { x: 300, y: 100, w: 100, h: 50 } },
    { frame: { x: 460, y: 140, w: 100, h: 50 } },
  );
  select('e0', 'e1');
  // The left one has only 300 to go, so both move by -300 instead of -900: 300 becomes 0 and 460
  // becomes 160. A single undo then brings both back.
  drag(areas(host)[0], -900, 20);
  expect(places()).toEqual([
    [0, 120],
    [160, 160],
  ]);
  builder.undo();
  expect(places()).toEqual([
    [300, 100],
    [460, 140],
  ]);
});

test('several hold to lines with their outer edges, whichever was caught', () => {
  const host = open(
    { frame: { x: 300, y: 100, w: 100, h: 50 } },
    { frame: { x: 460, y: 140, w: 100, h: 50 } },
  );
  canvasTools.set({ ...canvasTools.get(), snaps: true });
  select('e0', 'e1');
  // Moving by -295 would leave the outer left edge at 5. It snaps to 0, so the caught element
  // moves by -300 too, from 460 to 160.
  drag(areas(host)[1], -295, 300);
  expect(places()).toEqual([
    [0, 400],
    [160, 440],
  ]);
});

test('a short word is made wider by a grip beside it; several have grips only around all of them', () => {
  const host = open({ frame: { x: 300, y: 300, w: 60, h: 30 } }, { frame: { x: 900, y: 300, w: 60, h: 30 } });
  select('e0');
  drag(grip(host, 'e'), 100, 0);
  expect(builder.draft.elements[0]?.frame).toEqual({ x: 300, y: 300, w: 160, h: 30 });
  select('e0', 'e1');
  // The grips are `i` elements: none in the single outlines, four at the corners of the common
  // box.
  expect(host.querySelectorAll('.cv-outline i')).toHaveLength(0);
  expect(host.querySelectorAll('.cv-selection i')).toHaveLength(4);
});

test('a canvas that comes back from another view has the whole graphic in sight, whatever is selected', () => {
  canvasTools.set({ ...tools, zoom: 'graphic' });
  open({ frame: { x: 0, y: 0, w: 900, h: 300 } }, { frame: { x: 20, y: 20, w: 40, h: 20 } });
  // Measured before the small element is selected; a scale fitted to that selection on the second
  // drawing would differ.
  const before = canvasScale.get();
  select('e1');
  clearShown();
  draw();
  expect(canvasScale.get()).toBe(before);
});

test('a press on one of several means that one; with Shift it comes in or goes', () => {
  const host = open(
    {},
    { frame: { x: 200, y: 0, w: 100, h: 50 } },
    { locked: true, frame: { x: 400, y: 0, w: 9, h: 9 } },
  );
  const [first, second, locked] = areas(host);
  const selected = () => builder.get().selection.ids;
  drag(first, 0, 0);
  drag(second, 0, 0, { shiftKey: true });
  expect(selected()).toEqual(['e0', 'e1']);
  // Both are selected here, and a press without a move narrows them down to the pressed one.
  drag(first, 0, 0);
  expect(selected()).toEqual(['e0']);
  // Locked keeps it from moving, not from being selected.
  drag(locked, 50, 50);
  expect([selected(), places()[2]]).toEqual([['e2'], [400, 0]]);
});

test('who drags the panel behind a lower third takes all of it along; its texts go by themselves', () => {
  const host = open(
    { frame: { x: 100, y: 300, w: 400, h: 100 } },
    { frame: { x: 120, y: 320, w: 100, h: 20 } },
    { frame: { x: 120, y: 350, w: 100, h: 20 } },
  );
  // The text goes alone, from 120 to 130. The panel still covers everything and isn't selected
  // yet, so its drag then lifts all three by 50.
  drag(areas(host)[1], 10, 0);
  drag(areas(host)[0], 0, -50);
  expect(places()).toEqual([
    [100, 250],
    [130, 270],
    [120, 300],
  ]);
});

test('a press takes the group, a double press the element in it, and its neighbours by themselves from then on', () => {
  const host = open(
    { frame: { x: 300, y: 300, w: 100, h: 50 } },
    { frame: { x: 500, y: 300, w: 100, h: 50 } },
    { frame: { x: 900, y: 300, w: 100, h: 50 } },
  );
  const selected = () => builder.get().selection.ids;
  const key = (options: KeyboardEventInit) =>
    flushSync(() => {
      const event = new KeyboardEvent('keydown', { key: 'g', ctrlKey: true, bubbles: true, ...options });
      host.querySelector('.cv-viewport')?.dispatchEvent(event);
    });
  select('e0', 'e1');
  key({});
  // Cleared, so that the next press has to find the group by itself.
  select();
  // The pressed element comes last in the selection, which is why e1 stands before e0.
  drag(areas(host)[0], 0, 100);
  expect([selected(), places()]).toEqual([
    ['e1', 'e0'],
    [
      [300, 400],
      [500, 400],
      [900, 300],
    ],
  ]);
  // Shift adds the neighbour to the whole group; the plain press after it goes back to the group
  // alone.
  drag(areas(host)[2], 0, 0, { shiftKey: true });
  expect(selected()).toEqual(['e1', 'e0', 'e2']);
  drag(areas(host)[0], 0, 0);
  expect(selected()).toEqual(['e1', 'e0']);

  // Its corners scale all of it.
  drag(host.querySelector('.cv-selection [data-grip="se"]'), 300, 50);
  expect(builder.draft.elements.map(({ frame }) => frame.w)).toEqual([200, 200, 100]);

  // The first double press goes into the group, and from there a press on its neighbour selects
  // that one alone.
  flushSync(() => areas(host)[0]?.dispatchEvent(new MouseEvent('dblclick', { bubbles: true })));
  expect(selected()).toEqual(['e0']);
  drag(areas(host)[1], 0, 0);
  expect(selected()).toEqual(['e1']);

  // With Shift the same key breaks the group up.
  key({ shiftKey: true });
  select();
  drag(areas(host)[0], 0, 0);
  expect(selected()).toEqual(['e0']);
});

test('several are scaled from the corner of what is seen of them, and those that are switched off go along', () => {
  const host = open(
    { frame: { x: 300, y: 300, w: 100, h: 50 } },
    { frame: { x: 500, y: 300, w: 100, h: 50 } },
    { frame: { x: 200, y: 200, w: 100, h: 50 }, off: true },
  );
  select('e0', 'e1', 'e2');
  // What is seen spans 300 by 50 from the corner at 300, 300, and is doubled. The one that is off
  // doesn't count for that box but follows the same scaling: its x of 200 lies 100 left of the
  // corner, then 200 left, at 100.
  drag(host.querySelector('.cv-selection [data-grip="se"]'), 300, 50);
  expect(builder.draft.elements.map(({ frame: { x, y, w } }) => [x, y, w])).toEqual([
    [300, 300, 200],
    [700, 300, 200],
    [100, 100, 200],
  ]);
});

test('a turned element grows where it is seen, and its handles write nothing when they are only pressed', () => {
  const host = open({ frame: { x: 400, y: 200, w: 200, h: 100 }, style: { rotate: 90 } });
  select('e0');
  const before = builder.draft;
  drag(host.querySelector('.cv-turn'), 0, 0);
  drag(host.querySelector('.cv-slant-x'), 0, 0);
  drag(grip(host, 'se'), 0, 0);
  // The very same object, so not even an edit without effect was written.
  expect(builder.draft).toBe(before);
  // Turned by 90 degrees, the right edge is seen at the bottom. Pulling it down by 40 makes the
  // width 240, and the upper end has to stay at y 150. The middle therefore moves from 500, 250 to
  // 500, 270, which puts the frame at 380, 220.
  drag(grip(host, 'e'), 0, 40);
  expect(builder.draft.elements[0]?.frame).toEqual({ x: 380, y: 220, w: 240, h: 100 });
});

test('handles of something small leave its neighbours within reach', () => {
  const host = open(
    { frame: { x: 300, y: 300, w: 60, h: 20 } },
    { frame: { x: 300, y: 322, w: 60, h: 60 } },
    { frame: { x: 300, y: 200, w: 60, h: 90 } },
    { frame: { x: 0, y: 0, w: 1920, h: 1080 } },
  );
  select('e0');
  // The neighbour below begins only 2 pixels under the element, so one slant handle is left out
  // while the other stays.
  expect([host.querySelector('.cv-slant-x'), host.querySelector('.cv-slant-y')]).toEqual([
    null,
    expect.anything(),
  ]);
  // A handle that is pressed without a drag passes the press on to another element: with Shift
  // that one joins, without it that one replaces e0.
  drag(host.querySelector('.cv-turn'), 0, 0, { shiftKey: true });
  expect(builder.get().selection.ids).toEqual(['e0', expect.anything()]);
  select('e0');
  drag(host.querySelector('.cv-turn'), 0, 0);
  expect(builder.get().selection.ids).not.toContain('e0');
});

test('dragging over the canvas selects what it touches, but for what is locked', () => {
  const host = open(
    { frame: { x: 600, y: 500, w: 100, h: 50 } },
    { frame: { x: 1100, y: 500, w: 100, h: 50 } },
    { frame: { x: 1000, y: 530, w: 20, h: 20 }, locked: true },
  );
  // With the graphic in the middle of the view, this runs from about 960, 540 to 1160, 600. It
  // touches e1 without enclosing it, misses e0, and leaves out the locked one although it lies in
  // reach.
  drag(host.querySelector('.cv-viewport'), 200, 60);
  expect(builder.get().selection.ids).toEqual(['e1']);
  // A press on empty ground clears the selection.
  drag(host.querySelector('.cv-viewport'), 0, 0);
  expect(builder.get().selection.ids).toEqual([]);
});

test('an exit is played once, and the graphic comes back; an entrance begins anew', async () => {
  const motion = { kind: 'fade', durationMs: 60 } as const;
  const host = open({ enter: motion, exit: motion });
  const running = () =>
    host
      .querySelector('[data-el="e0"]')
      ?.getAnimations()
      .map((animation) => (animation as CSSAnimation).animationName) ?? [];
  await vi.waitFor(() => expect(host.querySelector('[data-el="e0"]')).not.toBeNull());
  playOnCanvas('exit');
  // The entrance that follows the exit is what shows that the graphic has come back.
  await vi.waitFor(() => expect(running()).toEqual(['qor-exit-fade']));
  await vi.waitFor(() => expect(running()).toEqual(['qor-enter-fade']));
  const before = host.querySelector('[data-el="e0"]');
  playOnCanvas('entrance');
  // Beginning anew means a new node, so the element must be there and must not be the one from
  // before.
  await vi.waitFor(() => expect([null, before]).not.toContain(host.querySelector('[data-el="e0"]')));
});

test('what stands in a stack is marked where the stack has put it', async () => {
  // Both children have their frame at 0, 0, so a line drawn from the frames would miss the place
  // the stack gives them.
  const child = (id: string, w: number) => ({ id, type: 'panel', frame: { x: 0, y: 0, w, h: 40 } }) as const;
  const host = open({
    type: 'stack',
    direction: 'row',
    gap: 20,
    frame: { x: 300, y: 300, w: 600, h: 100 },
    children: [child('left', 200), child('right', 100)],
  });
  await vi.waitFor(() => expect(host.querySelector('[data-el="right"]')).not.toBeNull());
  select('right');
  const [line, drawn] = ['.cv-outline', '[data-el="right"]'].map((part) =>
    host.querySelector(part)?.getBoundingClientRect().toJSON(),
  );
  // Makes sure the stack has really set them apart before the line is compared with the drawn
  // element.
  expect(drawn.x).toBeGreaterThan(host.querySelector('[data-el="left"]')?.getBoundingClientRect().right ?? 0);
  for (const side of ['left', 'top', 'right', 'bottom']) expect(line[side]).toBeCloseTo(drawn[side], 1);
});

test('the areas of the screen lie where the graphics of the show take turns', () => {
  const host = open({});
  builder.change((draft) => ({ ...draft, region: { region: 'lowerThird', priority: 50 } }));
  showOnCanvas({ regions: true });
  // The two changes above were made outside of flushSync; this renders what is still waiting
  // before anything is measured.
  flushSync(() => {});
  const own = host.querySelector('.cv-region[data-own]')?.getBoundingClientRect() ?? new DOMRect();
  const stage = host.querySelector('.cv-behind')?.getBoundingClientRect() ?? new DOMRect();
  // The area starts at 760 of 1080 and reaches the lower edge; as a share of the height, this
  // holds at whatever scale the canvas has.
  expect((own.top - stage.top) / stage.height).toBeCloseTo(760 / 1080, 2);
  expect(own.bottom).toBeCloseTo(stage.bottom, 0);
  // The setting is shared, so it is put back for the tests that follow.
  showOnCanvas({ regions: false });
});

test('a layer that waits for a flag is drawn under that flag while it is selected', async () => {
  const under = (value: string, x: number): Partial<GraphicElement> => ({
    visible: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value }] },
    frame: { x, y: 0, w: 100, h: 50 },
  });
  const host = open(under('yellow', 0), under('red', 300));
  const faint = () =>
    [...host.querySelectorAll('[data-editor-revealed] [data-el]')].map((one) => one.getAttribute('data-el'));
  for (const [id, other] of [
    ['e0', 'e1'],
    ['e1', 'e0'],
  ]) {
    // The selected layer's flag is taken as set, so the layer that waits for the other value is
    // the faint one.
    select(id ?? '');
    await vi.waitFor(() => expect(faint()).toEqual([other]));
  }
  // A graphic of flags alone is never all faint.
  select();
  // With nothing selected the first layer's flag counts, which leaves only e1 faint.
  await vi.waitFor(() => expect(faint()).toEqual(['e1']));
});
