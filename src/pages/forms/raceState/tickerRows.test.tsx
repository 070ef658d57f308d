/*
 * Renders the ticker's column editor on its own and reads the list from the page, which covers the
 * default columns, their order and the core columns that have to stay.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { tickerRows } from './tickerRows.tsx';

test('the ticker’s columns are listed as on air, and only those that can go have a button for it', () => {
  // The editor isn't exported, so it is taken from the first row that brings its own content.
  const Columns = tickerRows.flatMap((row) => (row.kind === 'own' ? row.Content : []))[0];
  if (!Columns) throw new Error('The columns are gone');
  const { host } = show(<Columns overlayKey="ticker" />);
  const isRemovable = (item: Element) => item.querySelector('[aria-label$="Remove"]') !== null;
  const items = [...host.querySelectorAll('li')].map((item) => [item.dataset.key, isRemovable(item)]);
  expect(items).toEqual([
    ['pos', false],
    ['num', true],
    ['name', false],
    ['gap', true],
    ['last', true],
  ]);
});
