/*
 * Feeds small pieces of HTML to measurePartContrast and checks when it reports letters as
 * unreadable and when it keeps silent. Silence is expected both for readable letters and for
 * grounds that can't be told.
 */
import { expect, onTestFinished, test } from 'vitest';
import { measurePartContrast } from './partContrast.ts';

const slots = [{ id: 'name', labelKey: 'name', selector: '.name', props: [] }];

// The veil has an alpha of e6, about 0.9, which lifts the red of the ground from 16 to about 231,
// so dark letters can be read on it.
test.each<[string, string, object[]]>([
  [
    'dark on dark',
    '<div style="background:#101418"><b class="name">Bo</b></div>',
    [{ hard: 1, ink: '#ffffff' }],
  ],
  ['light on dark', '<div style="background:#101418"><b class="name" style="color:#eee">Bo</b></div>', []],
  [
    'dark through a light veil',
    '<div style="background:#101418"><p style="background:#ffffffe6"><b class="name">Bo</b></p></div>',
    [],
  ],
  ['on the race', '<div><b class="name">Bo</b></div>', []],
  [
    'on something that nobody can measure',
    '<div style="background:#101418 linear-gradient(red,blue)"><b class="name">Bo</b></div>',
    [],
  ],
  [
    'over a light neighbour',
    '<div style="background:#101418;position:relative"><i style="position:absolute;inset:0;background:#fff"></i><b class="name">Bo</b></div>',
    [],
  ],
])('a part whose letters are %s', (_, html, found) => {
  const root = document.createElement('div');
  onTestFinished(() => root.remove());
  root.style.color = '#181c20';
  root.innerHTML = html;
  // Has to be in the document, as computed styles and visibility are read from it.
  document.body.append(root);
  expect(measurePartContrast(root, { name: { color: '#181c20' } }, slots)).toMatchObject(found);
});
