/*
 * Checks that the calc() fallback for browsers without color-mix draws the same colour as
 * color-mix itself. Each row is built both ways, set on one element and compared by its computed
 * colour, so the test needs a browser that knows both.
 */
import { expect, test } from 'vitest';
import { calculatedColour, withChannels } from './colourChannels.ts';

const panel = 'var(--panel)';
const low = 'var(--panel-low, #000000)';

test.each([
  [panel, 0.25, low, 1],
  [panel, 1, panel, 0.4],
  ['#ff8800', 0.6, 'white', 0.5],
  ['rgb(10 20 30 / 50%)', 1, panel, 0.5],
])(
  '%s, %d of it with %s, at an opacity of %d, is the colour that newer browsers mix',
  (colour, share, other, alpha) => {
    const box = document.createElement('i');
    document.body.append(box);
    // Passing true forces the channel variables, which a browser that can mix would otherwise not
    // get.
    const variables = withChannels({ '--panel': 'hsl(210, 40%, 60%)', '--panel-low': '#102030' }, true);
    for (const [name, value] of Object.entries(variables)) box.style.setProperty(name, value);
    const drawn = (css: string) => {
      box.style.color = css;
      const shown = getComputedStyle(box).color;
      const [r = 0, g = 0, b = 0, a = 1] = (shown.match(/[\d.]+/g) ?? []).map(Number);
      // Computed colours in color() form count channels from 0 to 1, those in rgb() form to 255.
      // Halving them, and taking alpha in fiftieths, hides small rounding differences.
      const whole = shown.startsWith('color(') ? 255 : 1;
      return [...[r, g, b].map((channel) => Math.round((channel * whole) / 2)), Math.round(a * 50)];
    };
    const mix = `color-mix(in srgb, color-mix(in srgb, ${colour} ${share * 100}%, ${other}) ${alpha * 100}%, transparent)`;
    expect(drawn(calculatedColour(colour, share, other, alpha) ?? '')).toEqual(drawn(mix));
  },
);
