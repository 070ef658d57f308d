/*
 * Measures stacks as the browser really lays them out, so it needs a page with working layout.
 * `layout` renders a stack of plain panels and returns rounded left edges and widths, the content
 * box first, then the panels in document order. The last test reads a computed style instead.
 */
import { beforeAll, expect, test } from 'vitest';
import type { GraphicElement, StackElement } from '#common/document/format/elements.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { renderElement } from '../core/renderElement.tsx';
import { elementLoaders } from '../elements/registry.ts';

// Has to finish before the first test: the last one looks at the page right after `show`, without
// waiting for `rendered`.
beforeAll(async () => {
  const { panel, stack, text } = elementLoaders;
  await Promise.all([panel, stack, text].map((load) => preparePage(load)));
});

const panel = (id: string, w: number, item = {}): GraphicElement => ({
  id,
  type: 'panel',
  frame: { x: 0, y: 0, w, h: 20 },
  item,
});

/** Left edge and width of each element in the stack, and of its content first. */
async function layout(stack: Partial<StackElement>): Promise<number[][]> {
  const el = {
    id: 's',
    type: 'stack',
    frame: { x: 100, y: 0, w: 200, h: 40 },
    direction: 'row',
    children: [],
  };
  // Fixed to the corner of the window, so that measured edges equal the frame's own coordinates.
  const { host } = show(
    <div style={{ position: 'fixed', left: 0, top: 0 }}>
      {renderElement({ ...el, ...stack } as StackElement, [])}
    </div>,
  );
  await rendered();
  const content = host.querySelector('[data-stack] > div');
  return [content, ...host.querySelectorAll('[data-stack] [data-el]')].map((node) => {
    const { x = 0, width = 0 } = node?.getBoundingClientRect() ?? {};
    return [x, width].map(Math.round);
  });
}

test('a stack grows with its content, away from its anchor and no further than its frame', async () => {
  const two = { sizeW: 'hug', gap: 10, padding: 5, children: [panel('a', 40), panel('b', 50)] } as const;
  // The content is 5 + 40 + 10 + 50 + 5 = 110 wide and ends at the frame's right edge, 300, so it
  // starts at 190.
  expect(await layout({ ...two, anchor: 'right' })).toEqual([
    [190, 110],
    [195, 40],
    [245, 50],
  ]);
  const wide = { ...two, children: [panel('a', 150, { shrink: false }), panel('b', 100)] };
  // 270 would be needed but the frame allows 200. The first panel may not shrink, which leaves 200
  // − 10 − 150 − 10 = 30 for the second.
  expect(await layout(wide)).toEqual([
    [100, 200],
    [105, 150],
    [265, 30],
  ]);
});

test('what grows takes the room that is left', async () => {
  const children = [panel('a', 40), panel('b', 10, { grow: true })];
  // The second panel's own width of 10 gives way to the 160 that remain beside the first.
  expect(await layout({ children })).toEqual([
    [100, 200],
    [100, 40],
    [140, 160],
  ]);
});

test('a stack that fills a frame of odd height stays on whole pixels, wherever its anchor is', () => {
  // Half of 31 is 15.5, so centring by a shift would land between two pixels.
  const frame = { x: 0, y: 0, w: 200, h: 31 };
  const el = { id: 's', type: 'stack', frame, direction: 'row', anchor: 'left', children: [] } as const;
  const { host } = show(<div>{renderElement(el, [])}</div>);
  const content = host.querySelector('[data-stack] > div');
  expect(content && getComputedStyle(content).transform).toBe('none');
});
