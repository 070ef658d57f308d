/*
 * Checks the pure helpers behind the toolbar panels: sources of a flag, the reading of car numbers
 * and the dashes of a drawing. Flags and drawings are built with newElement, changed as the panels
 * would, and then have to pass faultOf and read back as what was chosen.
 */
import { expect, test } from 'vitest';
import type { GraphicElement, VectorElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { faultOf } from '../../doc/check.ts';
import { newElement } from '../../doc/newElement.ts';
import { vectorDashes, vectorLine, withVectorCap, withVectorDash } from '../../doc/vectorLine.ts';
import { readCarNumbers } from './ChartCarsPanel.tsx';
import { flagBinding, flagSourceOf, flagSources } from './flagSource.ts';

/**
 * Wraps the elements in a minimal document, as faultOf judges a whole one; null means no fault.
 */
const faultWith = (...elements: GraphicElement[]) =>
  faultOf({ id: 'doc', slug: 'doc', name: 'Doc', box: { w: 1920, h: 1080 }, elements });

test.each<[string, ListSource | undefined]>([
  ['in the graphic', undefined],
  ['in the row of a car', { type: 'standingsAll' }],
  ['in the row of a result', { type: 'sessionResults', session: 'previous' }],
])('A flag %s can show the country of each source that is offered', (_, list) => {
  const sources = flagSources(list);
  // A result has a country of its own to show, so that source is offered in a row of results and
  // neither in a row of cars nor outside a list.
  expect(sources.includes('result')).toBe(list?.type === 'sessionResults');
  for (const source of sources) {
    const binding = flagBinding(source, { type: list ? 'row' : 'focused' });
    const flag = { ...newElement('nationFlag'), binding } as GraphicElement;
    const rows = { ...newElement('repeater'), list, row: [flag] } as GraphicElement;
    // The source stands in the compared pair so that a failure tells which one it was.
    expect([source, faultWith(list ? rows : flag)]).toEqual([source, null]);
    expect(flagSourceOf(binding)).toBe(source);
  }
});

// "x1" is dropped and the second 7 is left out, but "07" and "7" are different numbers, as they
// are compared as text. Nine digits are too many.
test.each([
  ['12, 7 7 x1', ['12', '7']],
  ['07 7', ['07', '7']],
  ['none, 123456789', []],
])('Car numbers from "%s"', (text, numbers) => expect(readCarNumbers(text)).toEqual(numbers));

test('Lines of a drawing are dashed in proportion to their width, and told again as such', () => {
  const line = (width: number) => ({ d: 'M0 0L10 10', stroke: { color: { raw: '#fff' }, width } });
  // Two widths, so that dashes scaled to 2 and to 8 still have to be told as one and the same
  // pattern.
  const drawing = { ...newElement('vector'), paths: [line(2), line(8)] } as VectorElement;
  for (const dash of vectorDashes) {
    const dashed = withVectorCap(withVectorDash(drawing, dash), 'round');
    expect(vectorLine(dashed)).toEqual({ dash, cap: 'round', hasLines: true });
    expect(faultWith(dashed)).toBeNull();
  }
  // The first path stays solid and the second is dashed; no single preset fits both, hence
  // "custom".
  const mixed = { ...drawing, paths: [line(2), ...withVectorDash(drawing, 'dashed').paths.slice(1)] };
  expect(vectorLine(mixed).dash).toBe('custom');
});
