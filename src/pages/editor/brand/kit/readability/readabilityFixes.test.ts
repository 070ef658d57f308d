/*
 * Checks that the fixes offered for a look's hard pairs do mend them, whether one by one, pressed
 * in turn or all together. Partial colours are first resolved to a full look. The check that finds
 * the hard pairs is also what counts those left after a fix, so previews and results are held to
 * the same measure.
 */
import { expect, test } from 'vitest';
import { resolveThemeColours } from '../../../../core/theme/resolveThemeColours.ts';
import { onRows, readabilityChecks } from '../../../../core/theme/themeContrast.ts';
import { fixAllReadability, readabilityFixPreviews } from './readabilityFixes.ts';

const look = (colours: object) => resolveThemeColours(colours);
const hardIn = (colours: object) => readabilityChecks(colours).filter(({ ok }) => !ok).length;

test.each([
  ['nothing to mend', {}, 0],
  ['one pair', { textDim: '#2a3038' }, 1],
  ['text and panel the wrong way round', { text: '#0c1016', panel: '#f2f5f8', strip: '#e6e9ed' }, 1],
  ['all accents too dark', { accent: '#101820', accent2: '#0d1a30', live: '#0a2010' }, 3],
  ['a ground in the middle', { panel: '#808080', strip: '#7a7a7a' }, 2],
])('%s: each fix mends its pair, and all together mend the look', (_, colours, atLeast) => {
  const all = look(colours);
  const previews = readabilityFixPreviews(all);
  expect(previews.length).toBeGreaterThanOrEqual(atLeast);
  expect(previews).toHaveLength(hardIn(all));
  for (const { now, fixed } of previews) {
    expect(fixed?.ratio).toBeGreaterThanOrEqual(now.pair.min);
    expect(now.ratio).toBeLessThan(now.pair.min);
  }
  const fixes = fixAllReadability(all);
  expect(fixes === null).toBe(previews.length === 0);
  // The fixes hold only colours that changed, so they are laid over the full look; a null adds
  // nothing.
  expect(hardIn({ ...all, ...fixes })).toBe(0);
});

test('strips of another brightness than the plates are mended themselves, with no end of other pairs', () => {
  let now = look({ text: '#10213f', accent2: '#10213f', panel: '#e8d9b5', strip: '#1b2a45' });
  expect(readabilityFixPreviews(now).find(({ now: { pair } }) => pair.bg === 'strip')?.fixed?.slot).toBe(
    'strip',
  );
  // The hard pairs at the start set the number of presses. A fix that mended one pair and broke
  // another would use up a press and leave the count above zero.
  for (let presses = hardIn(now); presses > 0; presses--) {
    now = { ...now, ...readabilityFixPreviews(now)[0]?.fixed?.set };
  }
  expect(hardIn(now)).toBe(0);
  expect(now.text).toBe('#10213f');
});

test('what is offered for quiet texts can be read on rows, too', () => {
  const all = look({ text: '#0e3b39', panel: '#f1ece5', strip: '#e8e3dc', textDim: '#b3afb0' });
  const mended = { ...all, ...fixAllReadability(all) };
  expect(mended.textDim).not.toBe(all.textDim);
  expect(readabilityChecks(onRows(mended)).find(({ pair }) => pair.fg === 'textDim')?.ok).toBe(true);
});
