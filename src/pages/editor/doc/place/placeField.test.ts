/*
 * Checks how a custom data field is placed in a graphic and how a frame adapts to a picture's
 * proportions. The placement cases share one document with an image, a data text and a repeater.
 * Most go through a helper that builds the edit, runs it and returns either the refusal's short
 * reason or the element selected afterwards, so one call serves both outcomes. The locked-list
 * case runs the edit directly because it needs its own elements.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import { faultOf } from '../check.ts';
import type { Selection } from '../elements.ts';
import { newElement } from '../newElement.ts';
import { fitFrameToImage } from './fitFrameToImage.ts';
import { type FieldPlace, placeCustomDataTable } from './placeField.ts';

const field = (type: CustomDataField['type']): CustomDataField => ({ id: `cd-${type}`, name: type, type });
const table = (scope: CustomDataCollection['scope']): CustomDataCollection => ({
  id: 'cd-t',
  name: 'Ratings',
  scope,
  rows: {},
  fields: [field('text'), field('number')],
});
const elements = [newElement('image'), newElement('dataText'), newElement('repeater')];
const [image, text, list] = elements.map(({ id }) => id) as [string, string, string];
const picture = { w: 1920, h: 1080 };

function placed(
  place: FieldPlace,
  type: CustomDataField['type'],
  {
    scope = 'driver',
    box = picture,
    selection = { ids: [] },
  }: { scope?: CustomDataCollection['scope']; box?: Size; selection?: Selection } = {},
) {
  // The box is compared by identity: passing any object other than the shared picture size gives a
  // document without elements.
  const doc: GraphicDoc = { id: 'p', slug: 'p', name: 'P', box, elements: box === picture ? elements : [] };
  // The translator returns its key, so expected texts are keys such as
  // control.myData.place.noDrivers.
  const edit = placeCustomDataTable(place, { table: table(scope), field: field(type) }, (key) => key);
  const edited = edit(doc, selection);
  if ('refused' in edited) return edited.refused.split('.').at(-1);
  // An edit may return a bare document, in which case the selection passed in still applies.
  const next = 'doc' in edited ? edited : { doc: edited, selection };
  expect(faultOf(next.doc)).toBeNull();
  // Elements inside a list sit in its row rather than at the top level, so both levels are
  // searched.
  const found = [...next.doc.elements, ...next.doc.elements.flatMap((one) => ('row' in one ? one.row : []))];
  return found.find(({ id }) => id === next.selection.ids[0]);
}

// The second box is narrower than the 600 wide list, yet the frame must keep its full width.
test.each<Size>([picture, { w: 300, h: 150 }])('drivers are ranked in a whole list on %o', (box) => {
  expect(placed('table', 'number', { box })).toMatchObject({
    type: 'repeater',
    emptyText: 'control.myData.place.noDrivers',
    rowCount: 6,
    frame: { w: 600 },
    list: { direction: 'desc', includeAbsent: true },
  });
});

test.each<
  [place: FieldPlace, type: CustomDataField['type'], how: Parameters<typeof placed>[2], answer: string]
>([
  ['table', 'color', {}, 'tableFieldType'],
  ['table', 'number', { scope: 'team' }, 'tableFieldType'],
  ['add', 'boolean', {}, 'unsupportedType'],
  ['replace', 'number', { selection: { ids: [image] } }, 'selectDataText'],
  ['replace', 'image', { selection: { ids: [text] } }, 'selectImage'],
])('%s with a field of type %s is refused: %o', (place, type, how, answer) => {
  expect(placed(place, type, how)).toBe(answer);
});

test('the row of a locked list takes none', () => {
  const locked = elements.map((element) => ({ ...element, locked: true as const }));
  const doc: GraphicDoc = { id: 'p', slug: 'p', name: 'P', box: picture, elements: locked };
  const edit = placeCustomDataTable('add', { table: table('driver'), field: field('text') }, (key) => key);
  expect(edit(doc, { ids: [], listId: list })).toHaveProperty('refused');
  // The same locked elements don't matter when no list is named.
  expect(edit(doc, { ids: [] })).not.toHaveProperty('refused');
});

test('a field stands for the car in the picture, the car of the row, or the broadcast', () => {
  // Null means an element whose binding has no selector, while undefined means a refusal or an
  // element without a binding.
  const selectorOf = (element: GraphicElement | string | undefined) =>
    typeof element === 'object' && 'binding' in element ? (element.binding?.selector ?? null) : undefined;
  const inRow = { selection: { ids: [], listId: list } };
  expect(selectorOf(placed('add', 'text'))).toEqual({ type: 'focused' });
  expect(selectorOf(placed('add', 'text', inRow))).toEqual({ type: 'row' });
  expect(selectorOf(placed('add', 'text', { ...inRow, scope: 'broadcast' }))).toBeNull();
  expect(selectorOf(placed('replace', 'image', { selection: { ids: [image] } }))).toEqual({
    type: 'focused',
  });
});

test.each([
  [
    { w: 100, h: 100 },
    { w: 1600, h: 900 },
    { w: 178, h: 100, x: 461 },
  ],
  [
    { w: 200, h: 100 },
    { w: 50, h: 50 },
    { w: 100, h: 100, x: 550 },
  ],
  [
    { w: 100, h: 200 },
    { w: 1600, h: 900 },
    { w: 100, h: 56, x: 500 },
  ],
  [
    { w: 100, h: 100 },
    { w: 0, h: 9 },
    { w: 100, h: 100, x: 500 },
  ],
])('a frame of %o takes the shape of a picture of %o', (size, shape, result) => {
  // In the first case the height stays 100 and the width becomes 100 × 16 / 9, rounded to 178. The
  // centre stays at 550, so x is 550 − 89 = 461. A picture with zero width leaves the frame as it
  // was.
  expect(fitFrameToImage({ x: 500, y: 500, ...size }, shape, picture)).toMatchObject(result);
});
