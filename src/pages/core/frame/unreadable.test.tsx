/*
 * Puts a card and one other overlay into the page and checks whether `unreadableUnder` names that
 * other one as lying over it. The cases differ in what lies above: its place, its opacity and its
 * size.
 */
import { expect, onTestFinished, test } from 'vitest';
import { unreadableUnder } from './unreadable.ts';

/**
 * Fixed places make these numbers page pixels, the same that the rectangles are measured in.
 */
const at = (x: number, y: number, w: number, h: number) =>
  `position: fixed; left: ${x}px; top: ${y}px; width: ${w}px; height: ${h}px`;

/** A card with a name to the left and its place to the right, under something of another overlay. */
function under(key: string, above: string): unknown {
  const page = document.createElement('div');
  page.innerHTML = `
    <div class="layout-root" data-overlay="driver-card">
      <div style="${at(10, 10, 200, 40)}; background: navy">
        <b style="${at(10, 10, 100, 40)}">Ana Duarte</b><b style="${at(165, 10, 15, 40)}">P</b>
        <b style="${at(180, 10, 30, 40)}">7</b>
      </div>
    </div>
    <div class="layout-root" data-overlay="${key}">${above}</div>`;
  document.body.append(page);
  onTestFinished(() => page.remove());
  // Document order is the order from below to above, so the card has to come first in the markup.
  return unreadableUnder([...page.querySelectorAll<HTMLElement>('.layout-root')]);
}

// Veils stay under the alpha of 0.5 that counts as solid, and nothing inside a parent of opacity 0
// is visited. Both pictures take more than half of the window, which alone would let the race
// through; the advert hides the card because its opaque background is looked at first.
test.each([
  ['a plate over the name', `<i style="${at(0, 0, 120, 60)}; background: red"></i>`, true],
  ['one beside it', `<i style="${at(120, 0, 40, 60)}; background: red"></i>`, false],
  ['a veil', `<i style="${at(0, 0, 400, 60)}; background: rgba(0, 0, 0, 0.3)"></i>`, false],
  ['a gradient', `<i style="${at(0, 0, 400, 60)}; background: linear-gradient(red, #000)"></i>`, true],
  [
    'a mixed colour',
    `<i style="${at(0, 0, 400, 60)}; background: linear-gradient(color-mix(in srgb, red, blue), #000)"></i>`,
    true,
  ],
  [
    'a mixed veil',
    `<i style="${at(0, 0, 400, 60)}; background: color-mix(in srgb, red 20%, transparent)"></i>`,
    false,
  ],
  [
    'a plate that has faded out',
    `<p style="opacity: 0"><i style="${at(0, 0, 400, 60)}; background: red"></i></p>`,
    false,
  ],
  ['other letters', `<b style="${at(10, 10, 300, 40)}; font-size: 30px">Marta Quint</b>`, true],
  [
    'an advert that fills the picture',
    `<img alt="" style="${at(0, 0, 4000, 3000)}; background: #000" />`,
    true,
  ],
  [
    'a frame round the race',
    '<img alt="" style="position: fixed; inset: 0; width: 100vw; height: 100vh" />',
    false,
  ],
])('whether viewers can read a card under %s', (_, above, isHidden) => {
  expect(under('custom:mine', above)).toEqual(isHidden ? { 'driver-card': 'custom:mine' } : {});
});

// Overlays with this key are dropped before anything is measured, which leaves a single frame and
// so nothing to compare.
test('a wipe hides nothing: it is over at once', () => {
  expect(under('stings', `<i style="${at(0, 0, 900, 600)}; background: red"></i>`)).toEqual({});
});
