/*
 * Draws the real toolbar around a real builder and uses it as an operator would: elements are
 * selected, keys are pressed by their name, and the draft or the page is looked at afterwards.
 * `open` sets the shared `builder`, so it has to come before `select` or any look at the draft.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { Toolbar } from './Toolbar.tsx';

let builder: BuilderController;
/**
 * Counted up so that each graphic has an id of its own within this file.
 */
let opened = 0;

beforeEach(() => {
  // Requests get a failed answer at once, so no test depends on a server.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
});

/**
 * Elements are panels named `e0`, `e1` and so on, 100 px apart, unless a test says otherwise.
 */
function open(width: number, ...elements: Partial<GraphicElement>[]) {
  const doc: GraphicDoc = {
    id: `tools-${opened++}`,
    slug: 'tools',
    name: 'Tools',
    box: { w: 900, h: 500 },
    elements: elements.map(
      (element, at) =>
        ({
          id: `e${at}`,
          type: 'panel',
          frame: { x: 100 * at, y: 0, w: 50, h: 50 },
          ...element,
        }) as GraphicElement,
    ),
  };
  builder = createBuilder(doc);
  const { host } = show(
    <BuilderContext value={builder}>
      <div style={{ display: 'flex', width }}>
        <Toolbar />
      </div>
    </BuilderContext>,
  );
  return host;
}

/**
 * `flushSync` has React draw at once, so the next line already sees the new page.
 */
const select = (...ids: string[]) => flushSync(() => builder.select(ids));
const named = (name: string) =>
  [...document.querySelectorAll<HTMLElement>('button')].find(
    (key) => key.ariaLabel === name || key.querySelector('.ui-row-text')?.textContent === name,
  );
const press = (name: string) => flushSync(() => named(name)?.click());

test('what has no room in the bar does the same under "More"', async () => {
  const host = open(420, { type: 'text', text: 'P1' });
  select('e0');
  // The bar's width is measured after the first drawing, so folding may take a moment.
  await vi.waitFor(() => expect(host.querySelector('[data-tool="italic"]')).toBe(null));
  expect(host.querySelector('[data-tool="font"]')).not.toBe(null);
  press('More');
  press('Italic');
  expect(builder.draft.elements[0]?.style).toEqual({ italic: true });
});

test('the menu of the canvas means all that is selected, and gives the keyboard back', () => {
  const host = open(900, {}, { locked: true }, {});
  const menu = () =>
    flushSync(() => tellCanvasPress({ kind: 'menu', element: { id: 'e0' }, client: { x: 50, y: 50 } }));
  const locks = () => builder.draft.elements.map(({ locked = false }) => locked);
  // `e1` is locked already and the others aren't, so the menu offers "Lock" for all three. Once
  // all are locked it offers "Unlock".
  select('e0', 'e1', 'e2');
  const before = host.querySelector<HTMLElement>('.tb-bar button');
  before?.focus();
  menu();
  press('Lock');
  expect(locks()).toEqual([true, true, true]);
  expect(document.activeElement).toBe(before);
  menu();
  press('Unlock');
  expect(locks()).toEqual([false, false, false]);
  select('e0', 'e1');
  menu();
  // Two elements can be aligned, but spreading them needs a third.
  expect([named('Align left'), named('Spread sideways')].map(Boolean)).toEqual([true, false]);
});
