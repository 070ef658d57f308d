/*
 * Renders the timeline around a working builder and sends pointer and key events to its bars and
 * keyframe marks. The results are read from the builder's draft, its undo history and what the
 * canvas is told to play. `open` has to run first in a test, because it sets the shared builder
 * that the reading helpers use.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { BuilderContext, type BuilderController } from '../../graphic/builder.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { Timeline } from './Timeline.tsx';

/**
 * Runs from 0 to 400 ms. A second one delayed by 400 ends at 800, and 800 * 1.25 gives a span of
 * 1000 ms, so a drag of one px is one ms.
 */
const fade = { enter: { kind: 'fade', durationMs: 400 } } as const;
let builder: BuilderController;
/**
 * Counts up so that no two opened documents share an id.
 */
let opened = 0;

// Requests get a plain failure as their answer, so the tests need no server.
beforeEach(() => {
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
});
afterEach(() => vi.unstubAllGlobals());

/** The time that the graphic needs is 800 ms, and 1000 px show it with the room behind it. */
function open(...elements: Partial<GraphicElement>[]): HTMLElement {
  const doc: GraphicDoc = {
    id: `timed-${opened++}`,
    slug: 'timed',
    name: 'Timed',
    box: { w: 900, h: 500 },
    elements: elements.map(
      (element, at) =>
        ({
          id: `e${at}`,
          type: 'panel',
          name: `Layer ${at}`,
          frame: { x: 0, y: 0, w: 50, h: 50 },
          ...element,
        }) as GraphicElement,
    ),
  };
  builder = createBuilder(doc);
  const { host } = show(
    <BuilderContext value={builder}>
      <div className="ui-window" style={{ width: 1000 }}>
        <Timeline />
      </div>
    </BuilderContext>,
  );
  return host;
}

const steps = () => builder.get().history.past.length;
/**
 * A layer without a delay reads as 0, the same as one whose delay was written as 0.
 */
const enters = () => builder.draft.elements.map(({ enter }) => [enter?.delayMs ?? 0, enter?.durationMs]);
const slider = (host: HTMLElement, name: string) =>
  host.querySelector<HTMLElement>(`[role=slider][aria-label*="${name}"]`);

/** Answers how to let go. `by`: px, along the way. */
function hold(target: Element | null | undefined, ...by: number[]) {
  if (!(target instanceof HTMLElement)) throw new Error('Nothing there to be dragged');
  // Read once, before the bar moves, so that the distances in `by` keep one origin.
  const { x } = target.getBoundingClientRect();
  // No real pointer is down.
  target.setPointerCapture = () => {};
  // flushSync renders the outcome of one event before the next is sent.
  const hand = (type: string, dx: number) =>
    flushSync(() => {
      target.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerId: 1, clientX: x + dx }));
    });
  hand('pointerdown', 0);
  for (const dx of by) hand('pointermove', dx);
  // The release is left to the caller, who can look at the state in mid-drag; `hold(...)()` lets
  // go at once.
  return () => hand('pointerup', by.at(-1) ?? 0);
}

test('a bar is written when it is let go, as one step, and the canvas plays it', async () => {
  const host = open(fade, { enter: { ...fade.enter, delayMs: 400 } });
  const letGo = hold(slider(host, 'Layer 0'), 100, 200);
  await vi.waitFor(() => expect(host.querySelector('output')?.textContent).toBe('0.20 to 0.60 s'));
  // In mid-drag the draft is untouched: no undo step and nothing tried.
  expect([steps(), builder.get().tried]).toEqual([0, null]);
  letGo();
  expect(enters()).toEqual([
    [200, 400],
    [400, 400],
  ]);
  expect(steps()).toBe(1);
  await vi.waitFor(() => expect(canvasShows.get().played?.kind).toBe('entrance'));
  // The `b` inside the bar is the grip that stretches. The bar around it handles presses too, so
  // the start staying at 200 shows that this one did not count as a move.
  hold(slider(host, 'Layer 0')?.querySelector('b'), 100)();
  expect(enters()[0]).toEqual([200, 500]);
  // Two undos, one for the stretch and one for the move before it.
  flushSync(() => builder.undo());
  flushSync(() => builder.undo());
  expect(enters()[0]).toEqual([0, 400]);
});

test('a drag that ends where it began is no step, nor is one that Escape breaks off', () => {
  const host = open(fade, { enter: { ...fade.enter, delayMs: 400 } });
  // Out by 100 and back to 0 gives the very same entrance, which is not stored.
  hold(slider(host, 'Layer 1'), 100, 0)();
  const letGo = hold(slider(host, 'Layer 1'), 100);
  flushSync(() => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' })));
  // The release still arrives after Escape and must write nothing.
  letGo();
  expect([steps(), ...enters()]).toEqual([0, [0, 400], [400, 400]]);
});

test('the arrow keys move and stretch; a layer never begins before its turn', () => {
  const host = open(fade, { enter: { ...fade.enter, delayMs: 400 } });
  const press = (key: string, options: KeyboardEventInit = {}) =>
    flushSync(() => {
      slider(host, 'Layer 1')?.dispatchEvent(
        new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...options }),
      );
    });
  // From 400: less 100 is 300, plus 10 is 310. With Alt the length grows instead, from 400 to 410.
  press('ArrowLeft', { shiftKey: true });
  press('ArrowRight');
  press('ArrowRight', { altKey: true });
  expect(enters()[1]).toEqual([310, 410]);
  // 310 less five times 100 would be below zero; the delay stops at 0 and the length stays.
  for (let times = 0; times < 5; times += 1) press('ArrowLeft', { shiftKey: true });
  expect(enters()[1]).toEqual([0, 410]);
});

test('a keyframe is moved up to the next one, and its layer alone changes', () => {
  const keys = [
    { t: 0, v: -80 },
    { t: 300, v: 20 },
    { t: 600, v: 0 },
  ];
  const host = open(
    { ...fade, keyframes: [{ prop: 'x', keys }] },
    { enter: { ...fade.enter, delayMs: 400 } },
  );
  const marks = host.querySelectorAll('.mo-key');
  // 900 px ask for 1200 ms, but the key stops at 590, one step of 10 ms before its neighbour at
  // 600.
  hold(marks[1], 900)();
  const [moved, other] = builder.draft.elements;
  expect(moved?.keyframes?.[0]?.keys.map(({ t }) => t)).toEqual([0, 590, 600]);
  expect([other?.keyframes, steps()]).toEqual([undefined, 1]);
});
