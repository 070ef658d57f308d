/*
 * Works `Table`, `Panel` and `PersonName` in a real browser, as much of what is checked hangs on
 * layout, focus and scrolling. The table tests share three cars, and read the result from the
 * page: rows by their `data-key`, cells by their text or label. Events are made by hand where
 * their exact kind or target matters; the other presses and keys come from `userEvent`.
 */
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../../tests/setup/show.tsx';
import { Panel } from '../Panel.tsx';
import { PersonName } from '../PersonName.tsx';
import { type Column, Table, type TypedText } from '../Table.tsx';

interface Car {
  readonly id: number;
  readonly name: string;
  readonly laps: number | null;
}

const columns: readonly Column<Car>[] = [
  { key: 'name', head: 'Driver', cell: ({ name }) => name, sort: ({ name }) => name },
  { key: 'laps', head: 'Laps', cell: ({ laps }) => laps, sort: ({ laps }) => laps },
];
const cars: readonly Car[] = [
  { id: 1, name: 'Weiß', laps: 9 },
  { id: 2, name: 'Álvarez', laps: null },
  { id: 3, name: 'Brun', laps: 10 },
];
const keyOf = ({ id }: Car) => id;
const rowsShown = () =>
  [...document.querySelectorAll<HTMLTableRowElement>('tr[data-key]')].map(
    (line) => line.cells[0]?.textContent,
  );
const row = (key: number) => document.querySelector<HTMLElement>(`tr[data-key="${key}"]`) as HTMLElement;

// The tests share one storage, so what one of them leaves there would reach the next.
beforeEach(() => localStorage.clear());

test('a press on a head orders the rows, the next turns them round, the third leaves them as they come', async () => {
  show(<Table label="Order" columns={columns} rows={cars} keyOf={keyOf} />);
  const press = (head: string) =>
    userEvent.click(
      [...document.querySelectorAll('th button')].find((one) => one.textContent === head) as Element,
    );
  await press('Driver');
  // Á sorts as A; by bare character codes Álvarez would come after Weiß.
  expect(rowsShown()).toEqual(['Álvarez', 'Brun', 'Weiß']);
  await press('Laps');
  // A press on another head starts upwards again: 9, 10, then the car without laps.
  expect(rowsShown()).toEqual(['Weiß', 'Brun', 'Álvarez']);
  await press('Laps');
  expect(rowsShown(), 'without a value still last').toEqual(['Brun', 'Weiß', 'Álvarez']);
  await press('Laps');
  // The third press on the same head gives back the order of `cars`.
  expect(rowsShown()).toEqual(['Weiß', 'Álvarez', 'Brun']);
});

test('a double click hits the car that was seen there, also when another has come past', async () => {
  const opened = vi.fn();
  const table = (rows: readonly Car[]) => (
    <Table label="Live" columns={columns} rows={rows} keyOf={keyOf} onOpen={opened} />
  );
  const { update } = show(table(cars));
  // A pointer that moves over a row holds the order from here on.
  flushSync(() => row(1).dispatchEvent(new PointerEvent('pointermove', { bubbles: true })));
  update(table(cars.toReversed()));
  // Without the hold the reversed rows would show Brun first, and the double click would land on
  // another car.
  expect(rowsShown()).toEqual(['Weiß', 'Álvarez', 'Brun']);
  flushSync(() => row(1).dispatchEvent(new MouseEvent('dblclick', { bubbles: true })));
  expect(opened).toHaveBeenCalledExactlyOnceWith(cars[0]);
  // `relatedTarget` says where the pointer has gone: to the body, so out of the table, which ends
  // the hold.
  flushSync(() =>
    row(1).dispatchEvent(new PointerEvent('pointerout', { bubbles: true, relatedTarget: document.body })),
  );
  await expect.poll(rowsShown).toEqual(['Brun', 'Álvarez', 'Weiß']);
});

test('rows stand under the heads of their classes, and are chosen by hand and keys', async () => {
  function Host() {
    const [chosen, choose] = useState<ReadonlySet<string | number>>(new Set());
    return (
      <Table
        label="Groups"
        columns={columns}
        rows={cars}
        keyOf={keyOf}
        groupOf={({ id }) => (id === 2 ? { key: 'b', label: 'GT4' } : { key: 'a', label: 'GT3' })}
        chosen={chosen}
        onChoose={choose}
      />
    );
  }
  show(<Host />);
  const lines = [...document.querySelectorAll('tbody tr')].map((line) => line.textContent);
  // A head shows its label and count. Brun moves up past Álvarez into the class of Weiß, and the
  // missing laps leave an empty cell.
  expect(lines).toEqual(['GT3 2', 'Weiß9', 'Brun10', 'GT4 1', 'Álvarez']);
  const chosen = () => [...document.querySelectorAll<HTMLElement>('tr.sel')].map((one) => one.dataset.key);
  await userEvent.click(row(1));
  await userEvent.keyboard('{Shift>}{ArrowDown}{ArrowDown}{/Shift}');
  // From car 1 the keys go to 3 and then across the head of GT4 to 2, taking each in.
  expect(chosen()).toEqual(['1', '3', '2']);
  // The focus stands on car 2, so the space bar takes that one out again.
  await userEvent.keyboard(' ');
  expect(chosen()).toEqual(['1', '3']);
});

test('typing goes on below, and cells from a sheet fill their neighbours; what finds no row is handed on', async () => {
  const typed = vi.fn((_cells: readonly TypedText<Car>[], _rest: readonly (readonly string[])[]) => {});
  // With `text` on both columns, each cell becomes a field that reads "old".
  const typing = columns.map((column) => ({ ...column, text: () => 'old' }));
  show(
    <Table
      label="Typing"
      columns={typing}
      rows={cars}
      keyOf={keyOf}
      nameOf={({ name }) => name}
      onType={typed}
    />,
  );
  const input = (name: string) => document.querySelector<HTMLInputElement>(`input[aria-label="${name}"]`);
  input('Weiß: Driver')?.focus();
  await userEvent.keyboard('new{Enter}');
  expect(typed.mock.lastCall?.[0]).toEqual([{ row: cars[0], column: 'name', text: 'new' }]);
  // Enter has stored the text and gone to the same column of the next row.
  expect(document.activeElement).toBe(input('Álvarez: Driver'));
  await userEvent.keyboard('dropped{Escape}');
  // Still the one call from before: Escape drops what was typed.
  expect(typed).toHaveBeenCalledOnce();
  const clipboardData = new DataTransfer();
  // Three lines, pasted at car 2: the first two fill cars 2 and 3, the third finds no row. The
  // quoted cell holds a line break, which becomes a space: "a 1".
  clipboardData.setData('text', '"a\n1"\t1\tx\r\nb\t2\r\nc\t3\r\n');
  input('Álvarez: Driver')?.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  const [cells = [], rest] = typed.mock.lastCall ?? [];
  expect(cells.map(({ row: { id }, column, text }) => `${id} ${column} ${text}`)).toEqual([
    ...['2 name a 1', '2 laps 1', '3 name b', '3 laps 2'],
  ]);
  // Only the line without a row is handed on; `x`, which stood right of the last column, turns up
  // in neither list.
  expect(rest).toEqual([['c', '3']]);
});

test('of thousands of rows those in sight are drawn, and the keys reach all', async () => {
  const many = Array.from({ length: 5000 }, (_, id) => ({ id, name: `Car ${id}`, laps: id }));
  show(
    <div style={{ height: 300, overflow: 'auto' }}>
      <Table label="Many" columns={columns} rows={many} keyOf={keyOf} onOpen={() => {}} />
    </div>,
  );
  expect(rowsShown().length).toBeLessThan(201);
  row(0).focus();
  await userEvent.keyboard('{End}');
  // The last row isn't drawn at first, so it has to be put on the page before it can take the
  // focus.
  await vi.waitFor(() => expect(document.activeElement).toBe(row(4999)));
  await userEvent.keyboard('{PageUp}{ArrowUp}');
  const here = document.activeElement?.getBoundingClientRect();
  const place = document.querySelector('.ui-table')?.parentElement?.getBoundingClientRect();
  expect(here?.top).toBeGreaterThanOrEqual(place?.top ?? 0);
  // One px is allowed for rounding.
  expect(here?.bottom).toBeLessThanOrEqual((place?.bottom ?? 0) + 1);
});

test('a panel comes back scrolled as it was left, also when its rows come late', async () => {
  const panel = (rows: number) => (
    <div style={{ height: 200 }}>
      <Panel id="late">
        {Array.from({ length: rows }, (_, index) => (
          <p key={index} style={{ height: 50 }} />
        ))}
      </Panel>
    </div>
  );
  const { update } = show(panel(50));
  const body = () => document.querySelector('.ui-pane-body') as HTMLElement;
  // Two frames on, what the first has set off, such as scroll events and size observers, has been
  // delivered.
  const frame = () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));
  await frame();
  body().scrollTop = 700;
  await frame();
  // Takes the panel off the page altogether, so the place to scroll to has to outlive the
  // component.
  update(null);
  // Without rows there is nothing to scroll, and 700 can't be set yet; it must be kept until the
  // 50 rows of 50 px are there.
  update(panel(0));
  await frame();
  update(panel(50));
  await vi.waitFor(() => expect(body().scrollTop).toBe(700));

  // A hidden tab of the dock is taken off the page as it stands.
  const tab = body().parentElement?.parentElement as HTMLElement;
  // Noted beforehand, since a removed element has no parent any more.
  const place = tab.parentElement as HTMLElement;
  // An element that is taken off the page loses its scroll position, though its content stays.
  tab.remove();
  await frame();
  place.append(tab);
  await vi.waitFor(() => expect(body().scrollTop).toBe(700));
});

test('a name without room keeps an initial before it loses the first name', async () => {
  const name = (width: number) => (
    <div style={{ width, font: '16px monospace' }}>
      <PersonName name="Maximilian van der Molen" />
    </div>
  );
  // At roughly 10 px a letter the 24 letters need some 240 px: they fit into 400, but not into
  // 180, where "M. van der Molen" still does.
  const { host, update } = show(name(400));
  /** How far the short name reaches, in letters; 0 while the whole one is there. */
  const short = () => {
    const box = host.querySelector('.ui-person') ?? expect.fail('no name');
    const [whole, brief] = [...box.children].map((part) => part.getBoundingClientRect());
    const { top, bottom } = box.getBoundingClientRect();
    // A part that is pushed out of the box still has a rectangle, so it counts as seen only if its
    // middle lies between the box's top and bottom.
    const isIn = (part?: DOMRect) =>
      part && (part.top + part.bottom) / 2 > top && (part.top + part.bottom) / 2 < bottom;
    return { isWhole: isIn(whole), isShort: isIn(brief) && (brief?.width ?? 0) > 1 };
  };
  expect(short()).toEqual({ isWhole: true, isShort: false });
  update(name(180));
  expect(short()).toEqual({ isWhole: false, isShort: true });
  // The initial is drawn by the style sheet and isn't in the text of the page; the computed value
  // comes with its quotes.
  expect(getComputedStyle(host.querySelector('.ui-person-short') as Element, '::before').content).toBe(
    '"M. "',
  );
});

test.each([
  ['Ana Souza', 1],
  ['محمد الشريف', -1],
])('%s begins where its script begins, at the left of its column', (name, direction) => {
  const { host } = show(<PersonName name={name} />);
  const [first, last] = [...host.querySelectorAll('.ui-person > span > span')].map((part) =>
    part.getBoundingClientRect(),
  );
  // 1 when the last part stands right of the first, -1 when it stands left of it, as in Arabic.
  expect(Math.sign((last?.left ?? 0) - (first?.left ?? 0))).toBe(direction);
  const start = host.querySelector('.ui-person')?.getBoundingClientRect().left ?? 0;
  // Whichever part comes first, the leftmost edge must meet that of the box, to within half a px.
  expect(Math.min(first?.left ?? 0, last?.left ?? 0)).toBeCloseTo(start, 0);
});

test('an arranged table has its widths from its first picture on', () => {
  const arranged = columns.map((column, index) => ({ ...column, minWidth: 80, isName: index === 0 }));
  const { host } = show(
    <div style={{ width: 600 }}>
      <Table label="Timing" arrange="timing" columns={arranged} rows={cars} keyOf={keyOf} />
    </div>,
  );
  // Read straight after the first drawing, without waiting. By the sums of `shareWidth`, 600 px
  // leave 440 to spare, more than the 256 that both columns may grow by, so each gets 80 × 2.6 =
  // 208.
  expect(host.querySelector('th')?.offsetWidth).toBeGreaterThan(150);
});
