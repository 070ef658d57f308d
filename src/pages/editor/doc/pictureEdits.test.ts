/*
 * Runs the picture edits on small graphics built in memory and checks the documents and refusals
 * that come back. The data URLs are made to an exact size, so that the limits on bytes can be
 * reached on purpose. Within a test the edits are chained, each working on the document that the
 * one before returned, so their order matters. Expected successes go through a helper that throws
 * on a refusal, while expected refusals are read from the edit directly.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { ASSET_MAX_BYTES } from '#common/document/validateAssetDataUrl.ts';
import { faultOf } from './check.ts';
import type { Edit } from './edit.ts';
import { activeElement } from './elements.ts';
import { newElement } from './newElement.ts';
import { addPicture, type PicturePlace, removePicture, replacePicture, showPicture } from './pictureEdits.ts';

/**
 * A data URL that decodes to exactly `bytes` bytes: the start of the PNG signature, the mark, then
 * zeros. Another mark gives another picture of the same size. Only the first 6000 bytes are spread
 * into arguments, as a very large spread can overflow the stack; padEnd supplies the remaining
 * zeros.
 */
const picture = (bytes: number, mark = 0) => {
  const data = new Uint8Array(bytes);
  data.set([0x89, 0x50, 0x4e, 0x47, mark]);
  return `data:image/png;base64,${btoa(String.fromCharCode(...data.subarray(0, 6000)).padEnd(bytes, '\0'))}`;
};
const small = picture(60);
const graphicOf = (...elements: GraphicElement[]) =>
  ({ id: 'g', slug: 'g', name: 'G', box: { w: 1920, h: 1080 }, elements }) as GraphicDoc;

/**
 * An edit answers with a refusal, with a document beside other results, or with the bare document.
 * This unwraps the last two and fails the test with the refusal's key on the first.
 */
function done(edit: Edit, doc: GraphicDoc, ids: string[] = []): GraphicDoc {
  const edited = edit(doc, { ids });
  if ('refused' in edited) throw new Error(edited.refused);
  return 'doc' in edited ? edited.doc : edited;
}

test.each<[PicturePlace, GraphicElement['type']]>([
  ['image', 'image'],
  ['texture', 'panel'],
  ['textImage', 'text'],
  ['mask', 'panel'],
  [{ weather: 'rain' }, 'icon'],
])('a picture as %j is shown, stored once, and leaves nothing behind when it goes', (place, type) => {
  let element = newElement(type);
  // withShown leaves an icon alone unless its `icon` is an object, so without this the weather
  // case would change nothing.
  if (element.type === 'icon') element = { ...element, icon: { weatherFrom: 'trackWetness' } };
  const doc = graphicOf(element, newElement('panel'));
  const shown = done(showPicture(small, place), doc, [element.id]);
  expect(faultOf(shown)).toBeNull();
  expect(activeElement(shown, { ids: [element.id] })).not.toEqual(element);
  // The second panel shows the same data, which must find the stored picture rather than add
  // another.
  const twice = done(showPicture(small, 'texture'), shown, [doc.elements[1]?.id ?? '']);
  expect(twice.assets).toHaveLength(1);

  const [{ id = '' } = {}] = shown.assets ?? [];
  // The id outlives the new data, which is why the elements must come out equal.
  const changed = done(replacePicture(id, picture(60, 1)), twice);
  expect([changed.assets?.[0]?.dataUrl, changed.elements]).toEqual([picture(60, 1), twice.elements]);
  const bare = done(removePicture(id), twice);
  // Searching the whole document as text catches a leftover id in any field, not just in those the
  // edit knows about.
  expect(JSON.stringify(bare)).not.toContain(id);
  expect(faultOf(bare)).toBeNull();
});

test('a clip goes with the picture that shows until it plays', () => {
  const still = done(addPicture(small, { w: 100, h: 100 }), graphicOf());
  const clip = { ...still.elements[0], animation: { id: 'clip', playback: 'once' } } as GraphicElement;
  const bare = done(removePicture(still.assets?.[0]?.id ?? ''), { ...still, elements: [clip] });
  expect(bare.elements[0]).not.toHaveProperty('animation');
});

test('a picture that finds no room is refused, but for one that takes the place of another', () => {
  const large = (mark: number) => picture(ASSET_MAX_BYTES, mark);
  // The marks 1 to 4 keep the pictures distinct; equal ones would be stored once and never fill
  // the budget.
  const full = [1, 2, 3, 4].reduce(
    (doc, mark) => done(addPicture(large(mark), { w: 100, h: 100 }), doc),
    graphicOf(),
  );
  const size = { w: 10, h: 10 };
  expect(addPicture(small, size)(full, { ids: [] })).toEqual({
    refused: 'control.builder.image.budgetFull',
  });
  // The type is judged before the room, so even a full graphic names the bad type as the reason.
  expect(addPicture('data:image/gif;base64,R0lGODlh', size)(full, { ids: [] })).toEqual({
    refused: 'control.builder.dropBadType',
  });
  const [{ id = '' } = {}] = full.assets ?? [];
  expect(done(replacePicture(id, large(5)), full).assets).toHaveLength(4);

  // Shown by the element in place of its own one, which nothing else shows.
  const [element, other] = full.elements.map((one) => one.id);
  const next = done(showPicture(large(5), 'image'), full, [element ?? '']);
  expect(next.assets?.map(({ dataUrl }) => dataUrl)).toEqual([2, 3, 4, 5].map(large));
  expect(faultOf(next)).toBeNull();
  // Picture 1 is now shown by two elements, so it can't give way when the first of them asks for
  // picture 5.
  const shared = done(showPicture(large(1), 'image'), full, [other ?? '']);
  expect(showPicture(large(5), 'image')(shared, { ids: [element ?? ''] })).toHaveProperty('refused');
});
