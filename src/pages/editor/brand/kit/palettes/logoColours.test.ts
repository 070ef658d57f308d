/*
 * Follows a logo's colours from pixels to finished palettes. Small runs of pixels pin what
 * sampleLogoColours keeps and in which order; a wide spread of colours then goes through
 * palettesFromColours and withQuietColours, as in the editor, and the results must pass the
 * readability checks. A change to the thresholds or to the repair of palettes shows up here.
 */
import { expect, test } from 'vitest';
import { contrastRatio, fromOklch, type Rgb } from '../../../../core/theme/colour.ts';
import type { ThemeColours } from '../../../../core/theme/resolveThemeColours.ts';
import { onRows, readabilityChecks } from '../../../../core/theme/themeContrast.ts';
import { colourPresets } from '../../colourPresets.ts';
import { palettesFromColours, sampleLogoColours } from './logoColours.ts';
import { withQuietColours } from './withQuietColours.ts';

const teal = [44, 197, 210] as const;
const red = [229, 50, 45] as const;
/**
 * Builds a flat list with four numbers a pixel, as canvas image data has it: a run of two pixels
 * gives eight numbers.
 */
const pixels = (...runs: readonly (readonly [Rgb, count: number, alpha?: number])[]) =>
  runs.flatMap(([rgb, count, alpha = 255]) => Array.from({ length: count }, () => [...rgb, alpha]).flat());

// Alpha 127 is just under the 128 from which a pixel counts. In the case of edges the largest
// colour has 90 pixels, so one needs at least 7.2 to stay: the run of 5 goes, and the run of 2 is
// already a grey, with only 12 between its channels.
test.each([
  ['greys, black and white', pixels([[0, 0, 0], 9], [[255, 255, 255], 9], [[120, 130, 125], 9]), []],
  ['what is hardly there', pixels([red, 90, 127], [teal, 1]), [teal]],
  ['the larger one first', pixels([red, 2], [teal, 3]), [teal, red]],
  ['of two alike the larger one', pixels([[230, 66, 45], 2], [red, 3], [[250, 70, 60], 1]), [red]],
  [
    'no colours of edges',
    pixels([teal, 90], [[136, 124, 128], 2], [[150, 90, 120], 5], [red, 60]),
    [teal, red],
  ],
  ['the one that was met first, where both are as large', pixels([teal, 3], [red, 3]), [teal, red]],
])('a logo gives %s', (_, data, colours) => {
  expect(sampleLogoColours(data)).toEqual(colours);
});

test('ready palettes and those of any logo can be read in all graphics', () => {
  // Lightness runs from 0.25 to 0.88, chroma from 0.05 to 0.21 and hue once round in steps of 1.5.
  // Some of these lie outside what RGB can show, hence the clamping to 0 to 255.
  const colours = Array.from({ length: 240 }, (_, at): Rgb => {
    const linear = fromOklch({ l: 0.25 + (at % 8) * 0.09, c: 0.05 + (at % 3) * 0.08, h: at * 1.5 });
    return linear.map((channel) => Math.max(0, Math.min(255, channel * 255))) as unknown as Rgb;
  });
  const ready = colourPresets.map(({ colors }) => colors);
  // Each colour is tried alone and with a second one; the empty list covers the fallback for logos
  // without colours.
  const made = colours.flatMap((colour, at) =>
    [[colour], [colour, colours[(at * 7) % 240] ?? colour], []]
      .flatMap(palettesFromColours)
      .map(withQuietColours),
  );
  const isHard = (palette: ThemeColours) => readabilityChecks(palette).some(({ ok }) => !ok);
  expect([...ready, ...made].filter(isHard)).toEqual([]);
  const isHardOnRows = (palette: (typeof made)[number]) =>
    readabilityChecks(onRows(palette)).some(({ ok, pair }) => !ok && pair.fg.startsWith('accent'));
  expect(made.filter(isHardOnRows)).toEqual([]);
});

// With one colour the second accent is mixed 40% towards the light text: red goes from 44 to 44 +
// 0.4 × (244 − 44) = 124, which is 7c. All three rounds end with the same accents, so only the
// first is kept.
test('a logo of one colour gives one palette, with a paler second accent', () => {
  const [palette, ...others] = palettesFromColours([teal]);
  expect(others).toEqual([]);
  expect(palette).toMatchObject({ accent: '#2cc5d2', accent2: '#7cd9e1' });
  expect(contrastRatio(palette?.text ?? '', palette?.panel ?? '')).toBeGreaterThan(4.5);
});
