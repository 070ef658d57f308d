/*
 * Runs the panels of the graphic editor in a browser page and checks what clicks, keys and drags
 * do to the draft. `open` makes a builder for the given elements, keeps it in the shared `builder`
 * and renders the content under its context. The tests then act through the page and read the
 * outcome from the draft, the selection, the focus or the module-wide stores. Calling `open` again
 * replaces `builder`, so later reads concern the newer document.
 */
import { type ReactNode, useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { CustomDataField } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { GraphicCanvas } from '../canvas/GraphicCanvas.tsx';
import { customData } from '../data/customDataStore.ts';
import { activeElement } from '../doc/elements.ts';
import { newElement } from '../doc/newElement.ts';
import { BuilderContext, type BuilderController } from '../graphic/builder.ts';
import { canvasTools } from '../graphic/canvasTools.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { renamedLayer } from '../graphic/renamedLayer.ts';
import { notice } from '../state/notice.ts';
import { FrameFields } from '../style/FrameFields.tsx';
import { DataCatalogue } from './DataCatalogue.tsx';
import { ElementsPalette } from './ElementsPalette.tsx';
import { GraphicPlaceSection } from './GraphicPlaceSection.tsx';
import { LayersPanel } from './LayersPanel.tsx';
import { ReadyMadeSection } from './ReadyMadeSection.tsx';

/**
 * Set by `open`, which a test has to call before it reads the draft or selects anything.
 */
let builder: BuilderController;
/**
 * Counts on across tests, so each opened document gets an id of its own: panels-0, panels-1 and so
 * on.
 */
let opened = 0;

// The canvas tools and the notice live in modules and outlast a test, so they are put back before
// each one.
beforeEach(() => {
  // Every request gets an answer whose body says `ok: false`, so no test depends on a server.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  canvasTools.set({ ...canvasTools.get(), zoom: 'fit' });
  notice.set(null);
});

/**
 * `more` is spread last and can replace even the type, which is how a repeater is made from it
 * further down. The cast means the compiler does not check that such fields fit together.
 */
const panel = (id: string, more = {}) =>
  ({ id, type: 'panel', name: id, frame: { x: 0, y: 0, w: 100, h: 50 }, ...more }) as GraphicElement;

function open(elements: readonly GraphicElement[], content: ReactNode, box = { w: 1920, h: 1080 }): void {
  const id = `panels-${opened++}`;
  const doc: GraphicDoc = { id, slug: 'a', name: 'A', box, elements };
  builder = createBuilder(doc);
  show(<BuilderContext value={builder}>{content}</BuilderContext>);
}
/**
 * In the order of the draft, which runs from back to front: the last name is the layer nearest the
 * viewer.
 */
const names = () => builder.draft.elements.map(({ name }) => name);

test('a value is found by its name and lands where it is dragged to', async () => {
  open(
    [panel('ground', { frame: { x: 0, y: 0, w: 1920, h: 1080 } })],
    <>
      <div style={{ width: 960, height: 540 }}>
        <GraphicCanvas>{null}</GraphicCanvas>
      </div>
      <DataCatalogue />
    </>,
  );
  await page.getByRole('textbox', { name: 'Search all data' }).fill('gap ahead');
  // The events go to the draggable line around the label, because that is the element a browser
  // would start the drag on.
  const line = page.getByText('Gap ahead', { exact: true }).element().closest('[draggable]');
  const canvas = page.getByRole('application').element();
  const { x, y, width, height } = canvas.getBoundingClientRect();
  // One object goes to both events, as in a real drag, so that what is put in at the start can be
  // read at the drop.
  const dataTransfer = new DataTransfer();
  // The middle of the canvas on the page stands for the middle of the 1920 by 1080 picture, 960
  // and 540, whatever the zoom.
  const at = { clientX: x + width / 2, clientY: y + height / 2 };
  line?.dispatchEvent(new DragEvent('dragstart', { bubbles: true, dataTransfer }));
  canvas.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer, ...at }));

  const added = builder.draft.elements.at(-1);
  expect(added).toMatchObject({
    type: 'dataText',
    binding: { selector: { type: 'focused' }, field: 'intervalSec' },
  });
  const { frame } = added as GraphicElement;
  // A precision of -1 allows a difference of less than 5 px, so rounding of the frame or the
  // pointer does not fail the test.
  expect(frame.x + frame.w / 2).toBeCloseTo(960, -1);
  expect(frame.y + frame.h / 2).toBeCloseTo(540, -1);
  expect(builder.get().selection.ids).toEqual([added?.id]);
});

test.each(['repeater', 'ticker'] as const)(
  'a value for the rows of a %s is that of each row',
  async (type) => {
    const list = newElement(type);
    const cells = ('row' in list && list.row) || [];
    open([list], <DataCatalogue />);
    // A cell is selected together with the id of its list; that second argument puts the selection
    // inside the row.
    builder.select([cells[1]?.id ?? ''], list.id);
    await page.getByRole('textbox', { name: 'Search all data' }).fill('country');
    await page.getByText('Country', { exact: true }).first().click();
    expect(activeElement(builder.draft, builder.get().selection)).toMatchObject({
      binding: { selector: { type: 'row' }, field: 'country' },
    });
  },
);

test('a graphic stands where it was put, also when what is seen of it is turned and ends between pixels', async () => {
  // Turned by 7 degrees, the 100 by 50 panel covers about 105.3 by 61.8 px, so its visible edges
  // cannot all lie on whole pixels. The button must still show the corner as taken.
  open([panel('turned', { style: { rotate: 7 } })], <GraphicPlaceSection />, { w: 300, h: 200 });
  const corner = page.getByRole('button', { name: 'Bottom right' });
  await corner.click();
  await expect.element(corner).toHaveAttribute('aria-pressed', 'true');
});

test('Enter adds what the search of elements finds first, once', async () => {
  // Field and palette share one query here, as the palette has no field of its own.
  function Panel() {
    const [query, setQuery] = useState('');
    return (
      <>
        <SearchField picks label="Search" value={query} onChange={setQuery} />
        <ElementsPalette query={query} />
      </>
    );
  }
  open([], <Panel />);
  await page.getByRole('textbox', { name: 'Search' }).fill('circle');
  await userEvent.keyboard('{Enter}');
  expect(builder.draft.elements).toHaveLength(1);
  // The keyboard has moved from the field to the tile that was added.
  expect(document.activeElement?.textContent).toBe('Circle');
});

test('Enter adds nothing that stands below a search without a find', async () => {
  open(
    [],
    <>
      <DataCatalogue />
      <ReadyMadeSection />
    </>,
  );
  await page.getByRole('button', { name: 'Ready-made' }).click();
  // Something that can be added has to be on the page first; otherwise an Enter that adds nothing
  // would prove nothing.
  await expect.poll(() => document.querySelector('[data-add]')).not.toBeNull();
  const search = page.getByRole('textbox', { name: 'Search all data' });
  await search.fill('no such value');
  await userEvent.keyboard('{Enter}');
  expect(builder.draft.elements).toEqual([]);
  // The counter-check: with a find, the same key in the same field does add one element.
  await search.fill('gap ahead');
  await userEvent.keyboard('{Enter}');
  expect(builder.draft.elements).toHaveLength(1);
});

test('the Delete key means what a press of the mouse has just brought', async () => {
  open(
    [panel('a')],
    <>
      <ElementsPalette query="circle" />
      <div style={{ width: 480, height: 270 }}>
        <GraphicCanvas>{null}</GraphicCanvas>
      </div>
    </>,
  );
  // The palette tile is pressed while nothing is selected on the canvas. Delete must then take
  // away the new circle and leave `a` alone.
  await userEvent.click(page.getByRole('button', { name: 'Circle' }));
  expect(builder.draft.elements).toHaveLength(2);
  await userEvent.keyboard('{Delete}');
  expect(names()).toEqual(['a']);
});

// The second entry only completes the name of the test. The third is the list to select: without
// it the new element stands in the graphic itself, although the list is in the document in every
// case.
test.each([
  ['classPosition', 'a graphic about one car', undefined, {}],
  ['position', 'the row of a list', 'list', {}],
  ['classPosition', 'a list of one class', 'list', { list: { type: 'standingsByClass', classId: 1 } }],
  ['classPosition', 'a list with a heading for each class', 'list', { groupBy: 'class' }],
])('a place counts as %s in %s', async (field, _, listId, settings) => {
  // The id is fixed so that the table can name it, and the row is emptied so that the added
  // element is its only cell. The settings come last and win over the defaults of a new repeater.
  const list = { ...newElement('repeater'), id: 'list', row: [], ...settings } as GraphicElement;
  open([list], <ElementsPalette query="place" />);
  builder.select([], listId);
  await userEvent.click(page.getByRole('button', { name: 'Place', exact: true }));
  expect(activeElement(builder.draft, builder.get().selection)).toMatchObject({ binding: { field } });
});

test('several layers are put to an exact place together, in one step', async () => {
  open([panel('a', { frame: { x: 142, y: 40, w: 80, h: 20 } }), panel('b')], <FrameFields />);
  builder.select(['a', 'b']);
  // The typed value is for the left edge of the selection as a whole. That edge is at 0, from `b`,
  // so both move by 1160: `a` goes from 142 to 1302 and `b` from 0 to 1160.
  await userEvent.fill(page.getByRole('spinbutton').first(), '1160');
  await userEvent.keyboard('{Enter}');
  expect(builder.draft.elements.map(({ frame }) => frame.x)).toEqual([1302, 1160]);
  // One undo has to bring both layers back, which shows that the move was stored as a single step.
  builder.undo();
  expect(builder.draft.elements.map(({ frame }) => frame.x)).toEqual([142, 0]);
});

test('columns of own tables tell what viewers would read, also those that are worked out', async () => {
  const calculation = { kind: 'field', collectionId: 'cd-a', fieldId: 'cd-points' };
  // Only this column has the number. `Again` has no default and gets 12.5 through its calculation,
  // which points here.
  const fields: CustomDataField[] = [
    { id: 'cd-points', name: 'Points', type: 'number', defaultValue: 12.5 },
    { id: 'cd-again', name: 'Again', type: 'number', calculation },
    { id: 'cd-rookie', name: 'Rookie', type: 'boolean', defaultValue: true },
  ];
  // The row for 101 is empty, so the samples can only come from defaults and calculations, not
  // from entered values.
  const table = { id: 'cd-a', name: 'Own', scope: 'driver', fields, rows: { 101: {} } } as const;
  customData.set({ ...customData.get(), working: [table] });
  open([], <DataCatalogue />);
  await page.getByRole('textbox', { name: 'Search all data' }).fill('own');
  for (const [name, shown] of [
    ['Own / Again', '12.5'],
    ['Own / Rookie', 'Yes'],
  ] as const) {
    const line = page.getByText(name, { exact: true }).element().closest('[draggable]');
    // The name is passed as the message, so a failure tells which column was wrong.
    expect(line?.querySelector('.val-sample')?.textContent, name).toBe(shown);
  }
});

test('a full graphic says so when another value is to come in', async () => {
  open(
    Array.from({ length: docLimits.elements }, (_, index) => panel(`p${index}`)),
    <DataCatalogue />,
  );
  // The event is sent to the button directly, without the simulated mouse and the checks that come
  // before a real click.
  page
    .getByRole('button', { name: 'Add Driver name' })
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }));
  expect(builder.draft.elements).toHaveLength(docLimits.elements);
  // The notice was cleared before the test, so one that is set now comes from the refused value.
  expect(notice.get()).not.toBeNull();
});

test('layers are ordered and renamed by keyboard, and a search holds them in place', async () => {
  const open3 = (query: string) =>
    open([panel('low'), panel('mid'), panel('top')], <LayersPanel query={query} />);
  open3('');
  const layer = (name: string) => page.getByRole('button', { name, exact: true });
  await layer('mid').click();
  // Alt with the arrow moves the layer one step to the front: `mid` changes places with `top` and
  // becomes the last in the draft.
  await userEvent.keyboard('{Alt>}{ArrowUp}{/Alt}');
  expect(names()).toEqual(['low', 'top', 'mid']);
  await expect.element(page.getByRole('status')).toHaveTextContent('mid is layer 1 of 3 from the front');
  await expect.element(layer('mid')).toHaveFocus();
  // Already in front, the layer stays where it is; the order must not wrap round.
  await userEvent.keyboard('{Alt>}{ArrowUp}{/Alt}');
  expect(names()).toEqual(['low', 'top', 'mid']);

  await userEvent.keyboard('{F2}');
  // Escape drops what was typed, so the old name is still there.
  await userEvent.keyboard('er{Escape}');
  expect(names()).toContain('mid');
  await layer('mid').dblClick();
  // The spaces around the name are cut off before it is stored.
  await userEvent.fill(page.getByRole('textbox'), '  Title ');
  await userEvent.keyboard('{Enter}');
  expect(names()).toContain('Title');

  // A new document with the starting order, now with a search. The same keys must change nothing,
  // since the neighbours to pass are out of sight.
  open3('mid');
  await layer('mid').last().click();
  await userEvent.keyboard('{Alt>}{ArrowUp}{/Alt}');
  expect(names()).toEqual(['low', 'mid', 'top']);
});

test('a layer that is renamed from the canvas gives the keyboard back, but takes it from nobody', async () => {
  open(
    [panel('plate')],
    <>
      <button type="button">Canvas</button>
      <input aria-label="Width" />
      <LayersPanel query="" />
    </>,
  );
  const canvas = page.getByRole('button', { name: 'Canvas' });
  const rename = async (typed: string) => {
    // `from` is the element that gets the keyboard back after Enter or Escape.
    renamedLayer.set({ id: 'plate', from: canvas.element() as HTMLElement });
    await expect.element(page.getByRole('textbox', { name: 'Name of the layer' })).toHaveFocus();
    await userEvent.keyboard(typed);
  };
  await rename('er{Escape}');
  await expect.element(canvas).toHaveFocus();
  expect(names()).toEqual(['plate']);
  // The name becomes `er`, not `plateer`: typing replaces the old name as a whole.
  await rename('er{Enter}');
  await expect.element(canvas).toHaveFocus();
  expect(names()).toEqual(['er']);
  // No Enter here: leaving the field by a click stores the name too, and the focus stays where the
  // click put it.
  await rename('st');
  const width = page.getByRole('textbox', { name: 'Width' });
  await width.click();
  await expect.element(width).toHaveFocus();
  expect(names()).toEqual(['st']);
});

test('a layer is in sight once it is renamed, also in a closed row or when a search leaves it out', async () => {
  function Searched() {
    // The search starts with a word that leaves `plate` and `cell` out. The panel gets the setter
    // as well, so it can change the query to bring a layer into sight.
    const [query, setQuery] = useState('other');
    return <LayersPanel query={query} onQuery={setQuery} />;
  }
  const list = panel('list', { type: 'repeater', row: [panel('cell')] });
  open([panel('plate'), list, panel('other')], <Searched />);
  const field = page.getByRole('textbox', { name: 'Name of the layer' });
  for (const id of ['plate', 'cell']) {
    renamedLayer.set({ id });
    await expect.element(field).toHaveFocus();
    await expect.element(field).toHaveValue(id);
  }
  // No layer has this id, so there is nothing to open a field for, and the request must be cleared
  // instead of waiting on.
  renamedLayer.set({ id: 'inside a stack' });
  await expect.poll(renamedLayer.get).toBe(null);
});

test('Shift selects all layers up to one, Ctrl takes a single one in or out; Delete deletes them', async () => {
  // `map` also hands over the index as `more`; spreading a number adds no fields, so these are
  // plain panels.
  open(['a', 'b', 'c', 'd', 'e'].map(panel), <LayersPanel query="" />);
  const press = async (name: string, modifiers: ('Shift' | 'Control')[] = []) => {
    await page.getByRole('button', { name, exact: true }).click({ modifiers });
    // Sorted, so that only what is selected counts and not the order in which it was picked.
    return builder.get().selection.ids.toSorted().join('');
  };
  // The presses run one after another and build on each other. The range keeps its start at `b`:
  // Shift on `d` gives b to d, then Shift on `a` gives a to b and lets c and d go.
  const chosen = [
    await press('b'),
    await press('d', ['Shift']),
    await press('a', ['Shift']),
    await press('e', ['Control']),
    await press('a', ['Control']),
  ];
  expect(chosen).toEqual(['b', 'bcd', 'ab', 'abe', 'be']);
  await press('b');
  await press('c', ['Control']);
  await userEvent.keyboard('{Delete}');
  expect(names()).toEqual(['a', 'd', 'e']);
  // After deleting, the keyboard goes to a layer that is left, so that work can go on without the
  // mouse.
  await expect.element(page.getByRole('button', { name: 'a', exact: true })).toHaveFocus();
});
