/*
 * Copies elements out of one graphic with extractSubset and puts them into another, or into the
 * row of a list, with mergeSubset. Most tests go through one helper that runs the paste, insists
 * that a graphic came out of it and has faultOf check the result. They share one source graphic
 * and a subset with its picture; variants are spread into new objects, so the order of the tests
 * doesn't matter. The later tests are about places: where a copy lands beside its original, beside
 * foreign content, in a graphic that has grown and in a row.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { duplicateSelected } from './arrange.ts';
import { faultOf } from './check.ts';
import type { Selection } from './elements.ts';
import { onWholePicture } from './place/roomFor.ts';
import { extractSubset, mergeSubset, type Subset } from './subset.ts';

/**
 * The text goes into the data, so two names give two different addresses. That matters because
 * withNeeds takes pictures with an equal dataUrl for the same one, whatever their ids. btoa takes
 * characters up to \xff only, which \x89 still is.
 */
const png = (bytes: string) => `data:image/png;base64,${btoa(`\x89PNG, made up: ${bytes}`)}`;
const frame = { x: 10, y: 10, w: 50, h: 20 };
const lap = { scope: 'car', selector: { type: 'focused' }, field: 'lap' } as const;
/**
 * The id stands in a field called "trigger", the one by which withRefs finds and renames
 * references to triggers.
 */
const isActive = (trigger: string) => ({
  all: [{ binding: { scope: 'trigger' as const, trigger, field: 'active' }, op: 'eq', value: true }],
});

/**
 * The picture waits for "second", which is armed by "first", so it needs both, one of them
 * indirectly. It names the logo in two ways: with the asset prefix as its source and by the bare
 * id in its mask. Nothing refers to what is called "unused".
 */
const source: GraphicDoc = {
  id: 'source',
  slug: 'source',
  name: 'Source',
  box: { w: 400, h: 300 },
  assets: [
    { id: 'logo', dataUrl: png('logo') },
    { id: 'unused', dataUrl: png('unused') },
  ],
  triggers: [
    { id: 'first', source: lap },
    { id: 'second', source: lap, armedWhile: isActive('first') },
    { id: 'unused', source: lap },
  ],
  elements: [
    {
      id: 'picture',
      type: 'image',
      frame,
      source: 'asset:logo',
      visible: isActive('second'),
      mask: { kind: 'image', assetId: 'logo' },
    },
    { id: 'other', type: 'panel', frame },
    {
      id: 'list',
      type: 'repeater',
      frame: { x: 0, y: 0, w: 200, h: 200 },
      list: { type: 'standingsAll' },
      rowCount: 2,
      rowHeight: 40,
      row: [{ id: 'cell', type: 'panel', frame: { x: 0, y: 0, w: 20, h: 20 } }],
    },
  ],
};

function pasted(doc: GraphicDoc, subset: Subset, listId?: string) {
  // Nothing is selected in the graphic that takes the paste, so the ids in the new selection are
  // those of the copies.
  const edited = mergeSubset(subset, listId)(doc, { ids: [] });
  // An edit may also refuse, or hand back the bare graphic as it does for an empty subset. Neither
  // has a "doc" field.
  if (!('doc' in edited)) throw new Error('nothing was pasted');
  expect(faultOf(edited.doc)).toBeNull();
  return edited as { doc: GraphicDoc; selection: Selection };
}

test('what is copied out of a stack stands where it was seen, and waits for what the stack waits for', () => {
  const words = { type: 'text', text: 'A', frame: { x: 0, y: 0, w: 40, h: 20 } } as const;
  const stack = {
    ...{ id: 'stack', type: 'stack', direction: 'row', frame: { x: 100, y: 200, w: 90, h: 20 } },
    visible: isActive('first'),
    children: [
      { ...words, id: 'a' },
      { ...words, id: 'b' },
    ],
  } as GraphicElement;
  const { doc } = pasted(
    { ...source, elements: [stack] },
    extractSubset({ ...source, elements: [stack] }, { ids: ['b'] }),
  );
  // The frame of "b" itself says x 0. It is seen behind "a", which is 40 wide, in a stack that
  // begins at 100: 100 + 40 = 140.
  expect(doc.elements.at(-1)).toMatchObject({
    frame: { x: 140, y: 200, w: 40, h: 20 },
    visible: isActive('first'),
  });
});

const subset = extractSubset(source, { ids: ['picture'] });

test('a group that is copied as a whole is one in the copy, under a name of its own', () => {
  const groups = [{ id: 'both', name: 'Both', elementIds: ['picture', 'other'] }];
  const grouped = { ...source, groups };
  const { doc, selection } = pasted(grouped, extractSubset(grouped, { ids: ['picture', 'other'] }));
  // Array matching also compares the length, so there are exactly two groups, and the new one
  // holds the ids of the copies, not those of the originals.
  expect(doc.groups).toMatchObject([{ name: 'Both' }, { name: 'Both 2', elementIds: selection.ids }]);
  // The ids are given in the opposite order to the group's, which must make no difference.
  const duplicated = duplicateSelected(grouped, { ids: ['other', 'picture'] });
  expect('doc' in duplicated && duplicated.doc.groups?.length).toBe(2);
  // With only one of its two members copied the group isn't there as a whole, so none comes along
  // and the old list stays as it was.
  expect(pasted(grouped, extractSubset(grouped, { ids: ['other'] })).doc.groups).toEqual(groups);
});

test('elements bring the pictures and the triggers that they need, and no others', () => {
  expect(subset.assets.map(({ id }) => id)).toEqual(['logo']);
  // Only "second" is named by the picture itself; "first" is found by looking into the condition
  // of "second".
  expect(subset.triggers.map(({ id }) => id)).toEqual(['first', 'second']);
  // Both fields are missing here, not just empty, so withNeeds has to begin with lists of its own.
  const { assets: _, triggers: __, ...empty } = { ...source, id: 'empty', elements: [] };
  const { doc, selection } = pasted(empty, subset);
  expect(doc.elements.map(({ id }) => id)).toEqual(selection.ids);
  expect(doc).toMatchObject({ assets: subset.assets, triggers: subset.triggers });
});

test('what the graphic has already isn’t stored twice, and the copy doesn’t hide the original', () => {
  const { doc } = pasted(source, subset);
  // The very same list is expected, not an equal one: withNeeds writes a new list only if
  // something is added.
  expect(doc.assets).toBe(source.assets);
  expect(doc.triggers).toBe(source.triggers);
  // In the graphic of its original the copy steps aside by 24 both ways: 10 + 24 = 34.
  expect(doc.elements.at(-1)).toMatchObject({ frame: { ...frame, x: 34, y: 34 }, source: 'asset:logo' });
});

test('what only has the same name there gets another one, and the copy follows it', () => {
  // Here "logo" is another picture and "first" another trigger, while the id "second" is still
  // free.
  const other: GraphicDoc = {
    ...source,
    assets: [{ id: 'logo', dataUrl: png('another') }],
    triggers: [{ id: 'first', source: { ...lap, field: 'position' } }],
    elements: [],
  };
  const { doc } = pasted(other, subset);
  // What the graphic had comes first in both lists, so it is skipped to get at what was added.
  const [, logo] = doc.assets ?? [];
  const [, first, second] = doc.triggers ?? [];
  expect(first?.id).toBe('first-2');
  // This trigger keeps its id, but its condition must name "first-2", or it would wait for the
  // trigger that was there before.
  expect(second).toMatchObject({ id: 'second', armedWhile: isActive(first?.id ?? '') });
  // Both ways of naming the picture have to follow the new id, which is made anew and so is read
  // from the result.
  expect(doc.elements[0]).toMatchObject({ source: `asset:${logo?.id}`, mask: { assetId: logo?.id } });
});

test('a row takes what can stand in one; all else comes into the graphic', () => {
  const intoRow = (id: string) => pasted(source, extractSubset(source, { ids: [id] }), 'list').selection;
  expect(intoRow('other').listId).toBe('list');
  const chart = {
    id: 'chart',
    type: 'chart',
    frame,
    chart: 'lapChart',
    metric: 'position',
    cars: { type: 'topN', n: 3 },
  };
  const withChart = { ...source, elements: [...source.elements, chart as GraphicElement] };
  // No listId in the selection means that the copy stands in the graphic itself, although the list
  // was asked for.
  expect(
    pasted(withChart, extractSubset(withChart, { ids: ['chart'] }), 'list').selection.listId,
  ).toBeUndefined();
});

test('a smaller graphic makes room for what is pasted', () => {
  const { assets: _, triggers: __, ...strip } = { ...source, box: { w: 300, h: 60 }, elements: [] };
  // The list is 200 high and the graphic only 60, so its box becomes the whole picture.
  expect(pasted(strip, extractSubset(source, { ids: ['list'] })).doc.box).toEqual({ w: 1920, h: 1080 });
});

test('without a picture that they show they can’t be pasted', () => {
  // The picture needs one asset and none is found, which makes the subset broken.
  const broken = extractSubset({ ...source, assets: [] }, { ids: ['picture'] });
  // The target does have a "logo", but a broken subset is refused before the target is looked at.
  expect(mergeSubset(broken)(source, { ids: [] })).toHaveProperty('refused');
});

const at = (id: string, x: number, y: number, w = 40, h = 20): GraphicElement => ({
  id,
  type: 'panel',
  frame: { x, y, w, h },
});
const card = (id: string, elements: readonly GraphicElement[]): GraphicDoc => ({
  ...{ id, slug: id, name: id, box: { w: 1920, h: 1080 } },
  elements,
});

test('copies never lie over what is there: aside of their originals, beside the content of another graphic', () => {
  const steps = card('steps', [at('a', 100, 200), at('b', 200, 100)]);
  const both = extractSubset(steps, { ids: ['a', 'b'] });
  const framesIn = (doc: GraphicDoc) =>
    pasted(doc, both)
      .doc.elements.slice(-2)
      .map(({ frame: { x, y } }) => [x, y]);
  // Both step aside by the same 24, so they keep their places towards each other.
  expect(framesIn(steps)).toEqual([
    [124, 224],
    [224, 124],
  ]);
  expect(framesIn(card('empty', []))).toEqual([
    [100, 200],
    [200, 100],
  ]);
  // The plate ends at 90 + 500 = 590, and the copies begin 24 further on, at 614. "b" stays 100 to
  // the right of "a", and the heights don't change. The ground, which fills the picture, doesn't
  // push them away.
  expect(framesIn(card('pit', [at('ground', 0, 0, 1920, 1080), at('plate', 90, 90, 500, 300)]))).toEqual([
    [614, 200],
    [714, 100],
  ]);
});

test('a copy stays beside its original, also with the pointer beside a small graphic and after that has grown', () => {
  const strip = {
    ...card('strip', [at('a', 100, 50)]),
    box: { w: 900, h: 200 },
    anchor: { x: 60, y: 800 },
  };
  const subset = extractSubset(strip, { ids: ['a'] });
  // One and the same edit is used for both graphics. Its "from" holds the corner of the strip at
  // the time of copying, and the pointer is above the strip.
  const paste = mergeSubset(subset, undefined, { pointer: { x: 300, y: -400 }, from: subset.from });
  const placeIn = (doc: GraphicDoc) => {
    const next = paste(doc, { ids: [] });
    const { box, elements } = 'doc' in next ? next.doc : doc;
    return [box.w, elements.at(-1)?.frame.x, elements.at(-1)?.frame.y];
  };
  expect(placeIn(strip)).toEqual([900, 124, 74]);
  // On the whole picture the original is at 60 + 100 = 160 and 800 + 50 = 850, so the copy belongs
  // at 184 and 874. Without the corner it would be placed as if the strip had never grown.
  expect(placeIn(onWholePicture(strip).doc)).toEqual([1920, 184, 874]);
});

test('what comes into a row is as high as the row at the most, and tells of the car of each row', () => {
  const name = { ...at('name', 300, 300, 200, 90), type: 'dataText', binding: lap } as GraphicElement;
  // The plate is 110 high and the name 90, both far more than the row of 40, and both begin far
  // below it.
  const plate = card('plate', [at('ground', 290, 290, 220, 110), name]);
  const { doc, selection } = pasted(source, extractSubset(plate, { ids: ['ground', 'name'] }), 'list');
  const [list] = doc.elements.filter(({ id }) => id === 'list');
  const added = list?.type === 'repeater' ? list.row.filter(({ id }) => selection.ids.includes(id)) : [];
  // Two results are expected, so an empty list can't pass.
  expect(added.map(({ frame: { y, h } }) => y >= 0 && y + h <= 40)).toEqual([true, true]);
  // The binding was to the focused car; left like that, each row would show the same car.
  expect(added[1]).toMatchObject({ binding: { selector: { type: 'row' } } });
});
