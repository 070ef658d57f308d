import { expect, test } from 'vitest';
import { measurePartCuts } from './partCuts.ts';

const slot = { id: 'name', labelKey: 'name', selector: '[data-slot="name"]', props: [] };
/** 16 letters: 154 px wide at 16 px, 288 at 30. */
const name = (style: string) =>
  `<p data-slot="name" style="margin:0;white-space:nowrap;${style}">Marek Marchettan</p>`;

test.each<[string, string, object | undefined]>([
  ['has room', name('width:300px'), undefined],
  ['leaves its own place', name('width:200px'), { cut: 1, fitPx: 20 }],
  [
    'grows, and is cut by what is around it',
    `<div style="width:200px;overflow:hidden">${name('width:max-content')}</div>`,
    { cut: 1, fitPx: 20 },
  ],
  [
    'runs over the gap beside it',
    `${name('width:max-content')}<b style="position:absolute;left:220px;top:0">+1.2</b>`,
    { cut: 1, fitPx: 22 },
  ],
  [
    'lies on a mark that belongs there',
    `${name('width:max-content')}<b style="position:absolute;left:20px;top:0">+</b>`,
    undefined,
  ],
  ['has no room at all', name('width:20px'), { cut: 1, fitPx: null }],
])('a name that %s', (_, html, found) => {
  const root = document.createElement('div');
  root.innerHTML = html;
  root.style.cssText = 'position:relative;width:600px;font:30px/1.2 monospace';
  document.body.append(root);
  const [cut] = measurePartCuts(root, { name: { 'font-size': '30px' } }, [slot]);
  if (found) expect(cut).toMatchObject({ px: 30, ...found });
  else expect(cut).toBeUndefined();
  expect(root.querySelector('p')?.style.fontSize).toBe('');
});
