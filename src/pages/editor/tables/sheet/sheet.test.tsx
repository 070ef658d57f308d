/*
 * Drives a whole TableSheet in a real browser by keyboard, clipboard and clicks. The sheet reads
 * its table from the customData store, so a test can check both what was stored and where the
 * focus went. Before each test the store gets the same table again and the sheet is shown anew.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { customData } from '../../data/customDataStore.ts';
import { useStore } from '../../state/store.ts';
import { TableSheet } from './TableSheet.tsx';
import '../mydata.css';

/**
 * Key and name carry the same number, so `stored(48)` is the row of "Driver 48". The 2000 rows are
 * far more than one page.
 */
const rows = Object.fromEntries(
  Array.from({ length: 2000 }, (_, index) => [
    String(index + 1),
    { 'cd-n': `Driver ${index + 1}`, 'cd-p': 0 },
  ]),
);
/**
 * Double stands between Points and Town so that moving to the right has a calculated column to
 * pass over. This object starts every test, so nothing may write into it.
 */
const table: CustomDataCollection = {
  id: 'cd-d',
  name: 'Drivers',
  scope: 'driver',
  rows,
  fields: [
    { id: 'cd-n', name: 'Driver', type: 'text' },
    { id: 'cd-p', name: 'Points', type: 'number' },
    {
      id: 'cd-c',
      name: 'Double',
      type: 'number',
      calculation: { kind: 'math', op: 'add', left: points(), right: points() },
    },
    { id: 'cd-t', name: 'Town', type: 'text' },
  ],
};

/**
 * A function declaration, as `table` above calls it before this line is reached.
 */
function points() {
  return { kind: 'field', collectionId: 'cd-d', fieldId: 'cd-p' };
}

function Sheet() {
  const tables = useStore(customData, ({ working }) => working) ?? [];
  const drivers = { cars: [], roster: new Map(), championship: null };
  const [first] = tables;
  if (!first) return null;
  const nothing = () => {};
  return (
    <div style={{ display: 'grid', height: 600 }}>
      <TableSheet
        table={first}
        {...{ tables, drivers }}
        cars={[]}
        open={null}
        onOpen={nothing}
        target={null}
        onRemoveTable={nothing}
      />
    </div>
  );
}

/**
 * Without `exact`, "Points, Driver 1" would match Driver 10 and Driver 199 as well.
 */
const cell = (name: string) => page.getByRole('textbox', { name, exact: true });
/**
 * Reads the store at the moment of the call, so call it again after each edit.
 */
const stored = (row: number) => customData.get().working?.[0]?.rows[row];

beforeEach(() => {
  localStorage.clear();
  // What is typed is stored by itself, and here is nobody to store it.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  customData.set({ ...customData.get(), working: [table], league: 'default' });
  show(<Sheet />);
});

test('a whole column is typed by keyboard alone, in a table of any length', async () => {
  // Rows 48 to 52 cross the end of the first page of 50, so Enter has to bring in more rows on the
  // way.
  await cell('Points, Driver 48').click();
  for (let row = 48; row <= 52; row++) await userEvent.keyboard(`${row}.05{Enter}`);
  expect([48, 49, 50, 51, 52].map((row) => stored(row)?.['cd-p'])).toEqual([
    48.05, 49.05, 50.05, 51.05, 52.05,
  ]);
  await expect.element(cell('Points, Driver 53')).toHaveFocus();
  // What is worked out is passed over.
  await userEvent.keyboard('{ArrowRight}Rome{ArrowUp}Oslo{Shift>}{Enter}{/Shift}');
  // ArrowUp stored Rome in row 53 and went to row 52. Shift and Enter then stored Oslo and went up
  // once more, to 51.
  expect([stored(53)?.['cd-t'], stored(52)?.['cd-t']]).toEqual(['Rome', 'Oslo']);
  await expect.element(cell('Town, Driver 51')).toHaveFocus();

  // Of many rows only those are drawn that are near.
  for (let press = 0; press < 3; press++) await page.getByRole('button', { name: /^Show more/ }).click();
  // The page holds 200 rows or more by now, the first 50 and three times 50, so drawing all of
  // them would fail this.
  await vi.waitFor(() => expect(document.querySelectorAll('tr[data-key]').length).toBeLessThan(150));
});

test('letters in a column of numbers stay as they were typed, and Escape brings the number back', async () => {
  await cell('Points, Driver 1').click();
  await userEvent.keyboard('many{Enter}');
  await expect.element(cell('Points, Driver 1')).toHaveValue('many');
  await expect.element(cell('Points, Driver 1')).toHaveAttribute('aria-invalid', 'true');
  // Double can't add letters. It reads Points twice, but the message names the column once.
  await expect.element(page.getByText('Missing: Points').first()).toBeVisible();
  await userEvent.keyboard('7{Escape}');
  // Enter after "many" had moved on to row 2, so the 7 was typed there and dropped by Escape.
  expect(stored(2)?.['cd-p']).toBe(0);
  // Enter goes into the text first, and then on.
  await userEvent.keyboard('{Enter}5{Enter}');
  expect(stored(2)?.['cd-p']).toBe(5);
  await expect.element(cell('Points, Driver 3')).toHaveFocus();
});

test('cells from a spreadsheet fill the rows below, and a search keeps what is typed in', async () => {
  // Finds Driver 199 and Drivers 1990 to 1999, so the row below 199 is 1990.
  await page.getByRole('textbox', { name: 'Search rows' }).fill('driver 199');
  await cell('Driver, Driver 199').click();
  const clipboardData = new DataTransfer();
  // Two rows of two cells, with different line ends. The last break must not become part of the
  // 13.
  clipboardData.setData('text', 'Jo\t12\nAl\t13\r\n');
  document.activeElement?.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  expect([stored(199), stored(1990)]).toEqual([
    { 'cd-n': 'Jo', 'cd-p': 12 },
    { 'cd-n': 'Al', 'cd-p': 13 },
  ]);
  // "Jo" no longer matches the search, yet its row stays, because the found keys were fixed when
  // the search was typed.
  await expect.element(cell('Driver, Jo')).toHaveFocus();
});
