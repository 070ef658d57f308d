/*
 * Pins down what the settings of charts, tickers and championship lists make of awkward input:
 * values out of range, fractions, blanks and fields set to undefined. Charts and tickers start
 * from a new element and go through their normaliser; docOf then wraps the result in a graphic of
 * one element, since faultOf judges whole graphics. The championship list is compared with the
 * spec alone.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ChartElement, TickerElement } from '#common/document/format/elements.ts';
import type { Patch } from '#common/lib/patched.ts';
import { normaliseChartSettings } from './chartSettings.ts';
import { faultOf } from './check.ts';
import { newElement } from './newElement.ts';
import { championshipListSpec, normaliseTicker } from './tickerSettings.ts';

const box = { w: 1920, h: 1080 };
const docOf = (element: ChartElement | TickerElement): GraphicDoc => ({
  id: 'set',
  slug: 'set',
  name: 'Set',
  box,
  elements: [element],
});
const chart = newElement('chart') as ChartElement;
const ticker = newElement('ticker') as TickerElement;

// In the last row 40 cars share 400 points, which leaves a window of 10 laps: 40 × 10 = 400.
test.each<[change: Patch<ChartElement>, result: object, left?: string]>([
  [{ metric: 'lapTime', showAverage: true }, { metric: 'position' }, 'showAverage'],
  [
    { chart: 'line', metric: 'lapTime', showAverage: true },
    { metric: 'lapTime', showAverage: true },
  ],
  [{ lapWindow: undefined }, {}, 'lapWindow'],
  [{ maxPoints: 30 }, { lapWindow: 6 }],
  [{ maxPoints: 5 }, { lapWindow: 2 }],
  [{ cars: { type: 'topN', n: 40 }, lapWindow: undefined, maxPoints: 400 }, { lapWindow: 10 }],
])('a chart stays one that can be shown: %o', (change, result, left = 'nothing') => {
  const next = normaliseChartSettings(chart, change);
  expect(next).toMatchObject(result);
  // toMatchObject passes over extra fields, so a field that has to go needs a check of its own.
  // Rows without one look for 'nothing', a name that no result has.
  expect(next).not.toHaveProperty(left);
  if (change.maxPoints !== 5) expect(faultOf(docOf(next))).toBeNull();
});

test('a ticker keeps within its limits, and without what nobody has set', () => {
  // Without a gap to begin with, the test shows that the normaliser doesn't fill one in.
  const { gap: _, ...plain } = ticker;
  const next = normaliseTicker(plain, {
    itemWidth: 9000,
    speedPxPerSec: 1,
    maxItems: 0.4,
    emptyText: undefined,
  });
  expect(next).toMatchObject({ itemWidth: 1920, speedPxPerSec: 10, maxItems: 1 });
  expect(next).not.toHaveProperty('gap');
  expect(next).not.toHaveProperty('pageHoldMs');
  expect(faultOf(docOf(next))).toBeNull();
});

test.each([
  [{ fromRank: 0.4 }, {}],
  [{ fromRank: 1.6 }, { fromRank: 2 }],
  [{ fromRank: 1200 }, { fromRank: 999 }],
  [
    { carClass: '  GT3  ', order: 'projected' as const },
    { carClass: 'GT3', order: 'projected' },
  ],
  [{ carClass: '   ', order: 'confirmed' as const }, {}],
])('a list of the championship says only what differs: %o', (spec, result) => {
  expect(championshipListSpec(spec)).toEqual({ type: 'championshipStandings', ...result });
});
