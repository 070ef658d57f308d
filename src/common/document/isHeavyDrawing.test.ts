/*
 * Draws the line between ordinary logos and drawings that cost too much, by wrapping short
 * fragments in an SVG and asking for a yes or no. The heavy ones are built by repetition, since
 * little text can cause much work.
 */
import { expect, test } from 'vitest';
import { isHeavyDrawing } from './isHeavyDrawing.ts';

const svg = (inner: string) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">${inner}</svg>`;
const times = (count: number, part: (n: number) => string) =>
  Array.from({ length: count }, (_, n) => part(n)).join('');
const blur = '<feGaussianBlur stdDeviation="9"/>';
const shape = '<rect width="9" height="9" mask="url(#m0)"/>';

// The effects stay under the limit of 20,000: a filter with its blur weighs 210, and 40 groups
// using it add 40 × 211 = 8,440. The 500 blurs weigh 100,000 on their own, and 4,900 open groups
// exceed the depth of 500.
test.each([
  ['a usual logo', times(1500, () => '<path d="M0 0h9"/>'), false],
  ['some effects', `<filter id="f">${blur}</filter>${times(40, () => '<g filter="url(#f)"/>')}`, false],
  [
    'masks drawn with masks',
    times(30, (n) => `<mask id="m${n}">${times(2, () => `<path mask='url(&#35;m${n + 1})'/>`)}</mask>`) +
      shape,
    true,
  ],
  [
    'copies of copies',
    times(20, (n) => `<g id="a${n}">${times(3, () => `<use xlink:href="#a${n + 1}"/>`)}</g>`),
    true,
  ],
  [
    'one filter of many blurs',
    `<filter id="f">${times(500, () => blur)}</filter><g filter="url(#f)"/>`,
    true,
  ],
  ['a shape made of itself', '<mask id="m0"><g mask="url(#m0)"/></mask>', true],
  [
    'many blurs behind the apostrophe of a comment',
    `<!-- it's --><style><![CDATA[ /* isn't */ ]]></style>${times(500, () => blur)}`,
    true,
  ],
  ['endless groups', '<g>'.repeat(4900), true],
  ['a value with a bracket', '<text id="a>b">1 &lt; 2</text>', false],
])('%s', (_, inner, isHeavy) => expect(isHeavyDrawing(svg(inner))).toBe(isHeavy));
