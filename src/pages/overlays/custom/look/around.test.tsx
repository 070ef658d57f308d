/*
 * Renders elements and reads their computed styles, to check that outlines, shadows and glow land
 * on another node than the one that is clipped. One helper mounts an element and waits for it, the
 * other lists the styles in document order, so a node comes before those inside it. The tests rely
 * on that order.
 */
import { expect, test } from 'vitest';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { renderElement } from '../core/renderElement.tsx';

const red = { raw: 'red' };
const several = {
  kind: 'linear',
  stops: [
    { at: 0, color: red },
    { at: 1, color: { raw: 'blue' } },
  ],
} as const;
/**
 * Three points, the fewest from which `polygonCss` makes a shape.
 */
const cut = {
  points: [
    { x: 0, y: 0 },
    { x: 90, y: 0 },
    { x: 50, y: 90 },
  ],
};
const frame = { x: 5, y: 5, w: 90, h: 40 };

async function drawn(el: object): Promise<HTMLElement> {
  const element = renderElement({ id: 'a', frame, ...el } as GraphicElement, []);
  const { host } = show(<div className="custom-overlay">{element}</div>);
  // Without this wait, styles could be read before the element is there.
  await expect.poll(() => host.querySelector('[data-el]')).toBeTruthy();
  return host;
}

function stylesOf(host: HTMLElement): CSSStyleDeclaration[] {
  return [...host.querySelectorAll<HTMLElement>('[style]')].map((node) => getComputedStyle(node));
}

test.each<StyleSpec>([
  { textGradient: several },
  { textGradient: several, fill: { kind: 'solid', color: red } },
])('the outline lies behind letters of %j, and their shadow too', async (style) => {
  const textStroke = { width: 4, color: red };
  const textShadow = { x: 1, y: 1, blur: 1, color: red };
  const styles = stylesOf(
    await drawn({ type: 'text', text: 'A', style: { ...style, textStroke, textShadow } }),
  );
  const filled = styles.filter(({ backgroundClip }) => backgroundClip === 'text');
  // Outline and text shadow are inherited, so the gradient layer has to set both back, or they
  // would be painted over the letters. The single entry also proves that there is just one such
  // layer.
  expect(filled.map((one) => [one.webkitTextStrokeWidth, one.textShadow])).toEqual([['0px', 'none']]);
  expect(styles[0]?.webkitTextStrokeWidth).toBe('4px');
});

const glow = { color: red, blur: 9 };

// In the last case only the state brings the glow, so the cut and the effect come from different
// styles.
test.each<[string, Partial<GraphicElement>]>([
  ['a cut', { style: { clipPath: cut, glow } }],
  [
    'a mask',
    { mask: { kind: 'ellipse' }, style: { boxShadow: [{ x: 0, y: 4, blur: 9, spread: 0, color: red }] } },
  ],
  [
    'a cut, while a state holds',
    { style: { clipPath: cut }, states: [{ when: { all: [] }, style: { glow } }] },
  ],
])('%s leaves what lies around the shape', async (_, el) => {
  const host = await drawn({ type: 'panel', ...el });
  const styles = stylesOf(host);
  const around = styles.findIndex(({ filter }) => filter.includes('drop-shadow'));
  const shape = styles.findIndex(({ clipPath }) => clipPath !== 'none');
  // Needed besides the next check, which a missing filter at -1 would pass.
  expect(around).toBeGreaterThanOrEqual(0);
  expect(shape).toBeGreaterThan(around);
  // The box around the shape must leave the measured size at that of the frame.
  expect(measureOverlay(host)).toMatchObject({ w: 90, h: 40 });
});
