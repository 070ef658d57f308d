/*
 * Draws a text in one style, updates it to another and compares its inline declarations with those
 * of the second style drawn alone. Seven styles make 49 pairs, each style also following itself. A
 * remnant of the earlier look, or a declaration lost on the way, makes the lists differ.
 */
import { expect, test } from 'vitest';
import type { GradientFill, StyleSpec } from '#common/document/format/style.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { renderElement } from '../core/renderElement.tsx';
import { TextElement } from '../elements/TextElement.tsx';

const red = { raw: 'red' };
const gradient: GradientFill = {
  kind: 'linear',
  stops: [
    { at: 0, color: red },
    { at: 1, color: { raw: 'blue' } },
  ],
};

/**
 * Borders and corners are set as a whole in one style and by side or corner in another: a
 * shorthand that React clears can take a longhand with it.
 */
const styles: readonly StyleSpec[] = [
  {},
  { backgroundRaw: 'red', borderWidth: 2, borderColorRaw: 'red', padding: 3, radius: 4 },
  { fill: gradient, borderSides: { top: 3 }, borderColorRaw: 'red', radiusCorners: { tl: 3 }, opacity: 0.5 },
  {
    fill: { kind: 'image', assetId: 'builtin:chequer', mode: 'tile' },
    borderWidth: 2,
    borderGradient: gradient,
  },
  {
    textGradient: gradient,
    backgroundRaw: 'red',
    textShadow: { x: 1, y: 1, blur: 2, color: red },
    rotate: 4,
  },
  {
    textGradient: { ...gradient, animate: { kind: 'shift', periodMs: 2000 } },
    align: 'center',
    letterSpacing: 3,
  },
  {
    fill: { ...gradient, animate: { kind: 'rotate', periodMs: 2000 } },
    textStroke: { width: 1, color: red },
  },
];

/**
 * The same component in the same place keeps its node, so an update works on the old declarations.
 */
function drawn(style: StyleSpec) {
  const el = { id: 't', type: 'text', text: 'A', frame: { x: 0, y: 0, w: 90, h: 40 }, style } as const;
  return <TextElement el={el} assets={[]} staggerMs={0} exiting={false} drawChild={renderElement} />;
}

function declarations(host: HTMLElement): string[] {
  const { style } = host.querySelector('[data-el]') as HTMLElement;
  // Sorted, because the order depends on which declarations were set first.
  return [...style].map((name) => `${name}: ${style.getPropertyValue(name)}`).sort();
}

test('a look that follows another one is the same as on its own', () => {
  for (const next of styles) {
    const alone = declarations(show(drawn(next)).host);
    for (const before of styles) {
      const { host, update } = show(drawn(before));
      update(drawn(next));
      expect(declarations(host)).toEqual(alone);
    }
  }
});
