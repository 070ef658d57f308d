/*
 * Lays out one name at 30 px and checks what measurePartCuts says of it: nothing, the largest size
 * that fits, or null. Each row of the table holds the HTML and the fields expected of the first
 * result; the test body draws it, measures and compares.
 */
import { expect, test } from 'vitest';
import { measurePartCuts } from './partCuts.ts';

const slot = { id: 'name', labelKey: 'name', selector: '[data-slot="name"]', props: [] };
/** 16 letters, in sizes up to 30 px. Places around them count in "ch" of that size: machines have other fonts. */
const name = (style = '') =>
  `<p data-slot="name" style="margin:0;white-space:nowrap;${style}">Marek Marchettan</p>`;
const within = (style: string, html: string) => `<div style="${style}">${html}</div>`;

// Sixteen letters in 11ch of 30 px fit up to 30 × 11 / 16 = 20.6, so 20 in whole sizes; a
// neighbour at 12ch gives 22. The smallest size tried is 15, where the name still takes 8ch.
test.each<[string, string, object | undefined]>([
  ['has room', within('width:17ch', name()), undefined],
  ['leaves its own place', within('width:11ch', name()), { cut: 1, fitPx: 20 }],
  [
    'grows, and is cut by what is around it',
    within('width:11ch;overflow:hidden', name('width:max-content')),
    { cut: 1, fitPx: 20 },
  ],
  [
    'runs over the gap beside it',
    `${name('width:max-content')}<b style="position:absolute;left:12ch;top:0">+1.2</b>`,
    { cut: 1, fitPx: 22 },
  ],
  [
    'lies on a mark that belongs there',
    `${name('width:max-content')}<b style="position:absolute;left:1ch;top:0">+</b>`,
    undefined,
  ],
  ['has no room at all', within('width:1ch', name()), { cut: 1, fitPx: null }],
])('a name that %s', (_, html, found) => {
  const root = document.createElement('div');
  root.innerHTML = html;
  root.style.cssText = 'position:relative;width:600px;font:30px/1.2 monospace';
  document.body.append(root);
  const [cut] = measurePartCuts(root, { name: { 'font-size': '30px' } }, [slot]);
  if (found) expect(cut).toMatchObject({ px: 30, ...found });
  else expect(cut).toBeUndefined();
  // The name has no inline size of its own, so a trial size left behind would show here.
  expect(root.querySelector('p')?.style.fontSize).toBe('');
});
