/*
 * Checks how a text is fitted into its element by measuring real layout, so it needs a browser
 * with the font loaded. Each case goes through `drawn`, which shows one text in a box of 200 by 60
 * pixels and reads back its type size and its span. Together the cases fix the order of the means:
 * smaller type first, then narrower letters, and a cut with an ellipsis last.
 */
import { beforeAll, expect, test } from 'vitest';
import type { TextElement as Text } from '#common/document/format/elements.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { renderElement } from '../core/renderElement.tsx';
import { TextElement } from '../elements/TextElement.tsx';

const word = 'WWWWWWWWWW';
// Whatever fonts this machine has.
beforeAll(async () => {
  // Both faces must be there before anything is measured, or the widths would be those of a
  // fallback font.
  await loadFont('saira');
  for (const face of ['', 'italic ']) await document.fonts.load(`${face}20px ${fontStack('saira')}`);
});

/** The type size in which the text is drawn, and whether all of it is seen. */
async function drawn(el: Partial<Text>, style: Text['style'] = {}) {
  const props = { assets: [], staggerMs: 0, exiting: false, drawChild: renderElement };
  const frame = { x: 0, y: 0, w: 200, h: 60 };
  const full: Text = {
    id: 't',
    type: 'text',
    text: word,
    frame,
    fit: 'shrink',
    ...el,
    style: { fontId: 'saira', fontSize: 40, ...style },
  };
  const { host } = show(<TextElement {...props} el={full} />);
  // Measuring has to wait for this, as the size is read from the drawn page.
  await rendered();
  const box = host.querySelector('[data-el]') as HTMLElement;
  const span = box.firstElementChild as HTMLElement;
  // `scrollWidth` also counts letters that overflow; 200 is the width of the frame above.
  return { size: Number.parseFloat(getComputedStyle(box).fontSize), whole: span.scrollWidth <= 200, span };
}

test('a text shrinks until it fills its element but for a little air, and no further than it may', async () => {
  const { size, whole, span } = await drawn({});
  expect(whole).toBe(true);
  // The air is counted in type sizes, so the bounds hold whatever size the fit arrives at: at 20px
  // they mean 4 to 7 pixels.
  const air = (200 - span.getBoundingClientRect().width) / size;
  expect([air > 0.2, air < 0.35]).toEqual([true, true]);
  // A short text keeps its 40px and isn't enlarged to fill the box.
  expect((await drawn({ text: 'W' })).size).toBe(40);
  const spaced = await drawn({}, { letterSpacing: 5, padding: 10, align: 'center' });
  expect(spaced.size).toBeLessThan(size);
  expect(spaced.whole).toBe(true);
  expect((await drawn({ minFontPx: 30 })).size).toBe(30);
});

test('a text that may get no smaller gets narrower, and is cut only when nobody could read it', async () => {
  for (const align of ['left', 'center', 'right'] as const) {
    const { span } = await drawn({ minFontPx: 28 }, { align });
    const { left, right, width } = span.getBoundingClientRect();
    const box = (span.parentElement as Element).getBoundingClientRect();
    // The rectangles are those on the screen, transforms included, and half a pixel is left for
    // rounding.
    expect([left >= box.left - 0.5, right <= box.right + 0.5, width > 190]).toEqual([true, true, true]);
  }
  const { span } = await drawn({ text: word.repeat(3), minFontPx: 28 });
  expect([span.scrollWidth > span.clientWidth, getComputedStyle(span).textOverflow]).toEqual([
    true,
    'ellipsis',
  ]);
});

test.each([
  ['glow', { textShadow: { x: 0, y: 0, blur: 20, color: { raw: '#ff0000' } } }],
  ['slant', { italic: true }],
])('the %s of a text is cut only where the text itself is', async (_, style) => {
  const overflow = async (text: string) => {
    const { span } = await drawn({ text, minFontPx: 28 }, style);
    return getComputedStyle(span.parentElement as Element).overflow;
  };
  // One letter fits, so nothing is cut. Thirty are cut at the sides only, and a glow still shows
  // above and below.
  expect([await overflow('W'), await overflow(word.repeat(3))]).toEqual(['visible', 'clip visible']);
});

// The number is that of the lines expected. At 40px two lines of 1.2 would be 96 pixels high, so
// in 60 the type can be 25px at most.
test.each([
  ['four long words', `${word} `.repeat(4), 2],
  ['two words that would stand higher than their element', 'WWWW WWWW', 2],
  ['a word that is longer than a line', word, 1],
])('with several lines allowed, %s get smaller until all fits', async (_, text, lines) => {
  const { span, size } = await drawn({ text, maxLines: 2 });
  const { height } = span.getBoundingClientRect();
  expect([Math.round(height / (size * 1.2)), height <= 60.5]).toEqual([lines, true]);
  // Letters may reach out of their line, but no further line is hidden.
  expect(span.scrollHeight - height).toBeLessThan(size / 2);
});

test('several lines that may get no smaller end with a sign that more follows', async () => {
  // The least size equals the normal 40px, which rules out any shrinking.
  const { span } = await drawn({ text: `${word} `.repeat(4), maxLines: 2, minFontPx: 40 });
  const { height } = span.getBoundingClientRect();
  expect([span.scrollHeight > height, getComputedStyle(span).webkitLineClamp]).toEqual([true, '2']);
});
