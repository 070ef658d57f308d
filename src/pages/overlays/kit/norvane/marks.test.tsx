/*
 * Compares the exact markup of `SeriesMark` and `NvName`, including what blank or absent names
 * lead to.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../../tests/setup/show.tsx';
import { NvName } from './NvName.tsx';
import { SeriesMark } from './SeriesMark.tsx';

test('the mark lifts its accent and shrinks to its room; names lift the surname', () => {
  // "GT Sprint Cup" has 13 characters where 8 fit at 36 px: 36 × 8 / 13 is about 22. It would need
  // more than 16 to get `data-long`.
  const fit = { chars: 8, px: 36 };
  const { host } = show(
    <>
      <SeriesMark series={{ name: 'GT Sprint Cup', accent: 'sprint' }} fit={fit} />
      <SeriesMark series={{ name: ' ', accent: 'x' }} fit={fit} />
      <SeriesMark series={null} fit={fit} />
      <NvName name="Kim van der Molen" />
      <NvName name="Kim" />
    </>,
  );
  expect(host.innerHTML).toBe(
    '<span style="font-size: 22px;">GT <em>Sprint</em> Cup</span><span>NORVANE</span>' +
      '<span class="nv-lt">Kim </span><b>van der Molen</b><b>Kim</b>',
  );
});
