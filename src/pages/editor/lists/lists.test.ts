/*
 * Checks the edits of lists on whole documents: another source, more or fewer rows, row height,
 * columns, width, numbering and class headings. Most tests begin with one shared tower, apply an
 * edit to a document and a selection, and compare the row or the frame that comes out. Many go
 * there and back, since an edit that is undone by its opposite should leave the design as it was.
 * Those over the templates gather their failures in a list, so that one run names each of them.
 * Tower and table are shared, so tests spread them into copies and do not change them in place.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement, GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { LIST_KINDS } from '#common/domain/data/lists.ts';
import { car, standing, when } from '#common/templates/kit/data.ts';
import { panel, standings, value } from '#common/templates/kit/elements.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { setFrames } from '../doc/arrange.ts';
import { faultOf } from '../doc/check.ts';
import type { Edit } from '../doc/edit.ts';
import { growTexts } from '../doc/growTexts.ts';
import { textRuler } from '../doc/place/textRuler.ts';
import { rowBox } from '../doc/siblings.ts';
import {
  groupByClass,
  newSource,
  setColumns,
  setRowHeight,
  setRows,
  setSource,
  withSource,
} from './listEdits.ts';
import { numberingOf, numberRows, showOrderValue, withRacePlace } from './numberRows.ts';
import { addPlaceField } from './tablePlace.ts';

/**
 * Points stands before Poles because a new table source takes the first column of numbers. The
 * text column gives it names, without which drivers who are absent would not be included.
 */
const table: CustomDataCollection = {
  ...{ id: 'cd-cup', name: 'Cup', scope: 'driver', rows: { 7: { 'cd-name': 'Ana', 'cd-points': 12 } } },
  fields: [
    { id: 'cd-name', name: 'Driver', type: 'text' },
    { id: 'cd-points', name: 'Points', type: 'number' },
    { id: 'cd-poles', name: 'Poles', type: 'number' },
  ],
};
const tables = [table];
/**
 * For example, number and cd-points give the field custom.number.cd-cup.cd-points.
 */
const own = (type: string, field: string) => car('row', `custom.${type}.cd-cup.${field}`);

const cell = (id: string, x: number, binding: DataTextElement['binding'], more = {}) =>
  value(id, [x, 0, 60, 40], binding, { font: [20] }, more);
/**
 * Ten rows of 40 with gaps of 4 take 10 × 40 + 9 × 4 = 436, just the height of the frame, and the
 * tests of row counts build on that. State, prefix and fallback are there to show what a text
 * keeps or loses when it is bound to something else.
 */
const tower = standings(
  'tower',
  [0, 0, 400, 436],
  [10, 40, 4],
  [
    panel('card', [0, 0, 400, 40], { fill: { bind: car('row', 'classColor') } }),
    cell('place', 10, car('row', 'position'), {
      states: [{ when: when(car('row', 'position'), 'eq', 1), style: { color: 'accent' } }],
    }),
    cell('name', 80, car('row', 'driverName')),
    cell('gap', 300, car('row', 'gapToLeaderSec'), { format: 'gap', prefix: '+', fallback: '—' }),
  ],
);

const to = (list: RepeaterElement, kind: ListSource['type']): RepeaterElement => {
  // The list as it is now counts as the one before, which decides how a table is sorted. There are
  // no triggers, so the kind triggered would give null here and the cast below would hide it.
  const known = { tables, triggers: [], classIds: [3], before: list.list };
  return withSource(list, newSource(kind, known) as ListSource, tables);
};
/**
 * Looks at texts directly in the row; panels are left out, and so are texts inside a stack.
 */
const shown = ({ row }: RepeaterElement) =>
  row.flatMap((one) => (one.type === 'dataText' ? [`${one.binding.scope}.${one.binding.field}`] : []));
const docOf = (...elements: GraphicElement[]): GraphicDoc => ({
  id: 'd',
  slug: 'd',
  name: 'D',
  box: { w: 1920, h: 1080 },
  elements,
});

test('a tower becomes the championship, an own table and a tower again: place, name and figure are right each time', () => {
  const championship = to(tower, 'championshipStandings');
  expect(shown(championship)).toEqual([
    'championship.rank',
    'championship.displayName',
    'championship.points',
  ]);
  // Index 1 is the place, after the card. The condition of its state has to follow the binding, or
  // the accent would still depend on the position in the race.
  expect(championship.row[1]?.states?.[0]?.when.all[0]?.binding).toEqual(standing('row', 'rank'));
  // Index 3 held the gap and now holds points, which must not read as +12.
  expect(championship.row[3]).not.toHaveProperty('prefix');

  const cup = to(championship, 'customData');
  // Both come from the step before: after a championship, a table sorted by a number starts from
  // the highest and keeps the absent drivers.
  expect(cup.list).toMatchObject({ direction: 'desc', includeAbsent: true });
  expect(shown(cup)).toEqual([
    'listRow.number',
    'car.custom.text.cd-cup.cd-name',
    'car.custom.number.cd-cup.cd-points',
  ]);

  expect(shown(to(cup, 'topN'))).toEqual(shown(tower));
  for (const list of [championship, cup]) expect(faultOf(docOf(list))).toBeNull();
});

test('through any lists a text keeps its meaning, and its place in the row', () => {
  const kinds = ['carLaps', 'schedule', 'partners', 'sessionResults', 'penalties', 'topN'] as const;
  // Each entry has gone through one kind more than the last: the first through carLaps alone, the
  // second through carLaps and then schedule.
  const [laps, schedule] = kinds.map((_, index) => kinds.slice(0, index + 1).reduce(to, tower));
  expect(shown(laps as RepeaterElement)).toEqual(['item.lap', 'car.driverName', 'item.timeSec']);
  expect(shown(schedule as RepeaterElement)).toEqual(['item.round', 'item.name', 'item.date']);
  // After all six kinds the bindings must be the first ones again, though lists between them had
  // no drivers or gaps to show.
  expect(shown(kinds.reduce(to, tower))).toEqual(shown(tower));
});

test('the time of the newest lap becomes that of each lap, and goes where rows are of the past', () => {
  const row = [...tower.row, cell('lap', 240, car('row', 'lastLapTimeSec'), { format: 'lapTime' })];
  const laps = to({ ...tower, row }, 'carLaps');
  // In the test before, the gap took over the time of the lap. Here another text has the better
  // claim to it, so the gap becomes the distance to the best lap.
  expect(shown(laps).slice(2)).toEqual(['item.deltaToBestSec', 'item.timeSec']);
  // A schedule has no such time. The text stays in the row, switched off, and is not deleted.
  expect(to({ ...tower, row }, 'schedule').row.at(-1)).toMatchObject({ id: 'lap', off: true });
});

test('a tower that shows points already keeps them, once', () => {
  const row = [...tower.row, cell('points', 240, standing('row', 'points'), { fallback: '—' })];
  // Points are there already, so the gap stays a gap and does not become a second column of
  // points.
  const [, , gap, points] = shown(to({ ...tower, row }, 'championshipStandings'));
  expect([gap, points]).toEqual(['car.gapToLeaderSec', 'championship.points']);
});

test('with the points of the running race rank and points follow', () => {
  const championship = to(tower, 'championshipStandings');
  // The kind stays the same and just the order differs, yet the texts must be bound anew.
  const projected = withSource(championship, { type: 'championshipStandings', order: 'projected' }, []);
  expect(shown(projected)).toEqual([
    'championship.projectedRank',
    'championship.displayName',
    'championship.projectedPoints',
  ]);
});

test('another column of the table takes the place of the first in the rows', () => {
  const cup = to(to(tower, 'championshipStandings'), 'customData');
  // Spreading the old source keeps its direction and its absent drivers, so that the column is the
  // one difference.
  const poles = withSource(cup, { ...cup.list, binding: own('number', 'cd-poles') } as ListSource, tables);
  expect(shown(poles)[2]).toBe('car.custom.number.cd-cup.cd-poles');
});

test('cars of a popup leave nothing behind', () => {
  const popup = { type: 'triggered', trigger: 'flag' } as const;
  // Only the dash counts as a filler that goes; words such as those in the next line stay.
  expect(withSource({ ...tower, emptyText: '—' }, popup, [])).not.toHaveProperty('emptyText');
  expect(withSource({ ...tower, emptyText: 'Nobody' }, popup, [])).toHaveProperty('emptyText', 'Nobody');
});

test('what waits for something that the new list never tells is switched off', () => {
  // The badge depends on a field of session results that the standings lack. It ends up off and
  // without its condition, since a condition on an unknown field could not be met.
  const results = to(tower, 'sessionResults');
  const badge = panel(
    'badge',
    [0, 0, 9, 9],
    {},
    { visible: when({ scope: 'item', field: 'dsq' }, 'eq', true) },
  );
  const back = to({ ...results, row: [...results.row, badge] }, 'standingsAll');
  expect(back.row.at(-1)).toMatchObject({ id: 'badge', off: true });
  expect(back.row.at(-1)).not.toHaveProperty('visible');
});

test('the lists of all templates can show anything that lists show, and go back', () => {
  const faults: string[] = [];
  // Changes the lists one after another. Each is looked up in the document as it stands after the
  // earlier edits, because the first document still holds the old elements.
  const change = (doc: GraphicDoc, kind: ListSource['type']) =>
    doc.elements.reduce((next, { id, type }) => {
      if (type !== 'repeater') return next;
      const list = next.elements.find((one): one is RepeaterElement => one.id === id && one.type === type);
      const known = { tables, triggers: [], classIds: [3], before: (list as RepeaterElement).list };
      return setSource(newSource(kind, known) as ListSource, tables)(next, { ids: [id] }) as GraphicDoc;
    }, doc);
  for (const entry of templateRegistry) {
    const doc = createOverlayFromTemplate(entry, entry.id);
    if (!doc.elements.some(({ type }) => type === 'repeater')) continue;
    // A triggered list cannot begin without a trigger, and none is given here.
    for (const { kind } of LIST_KINDS.filter((one) => one.kind !== 'triggered')) {
      const there = change(doc, kind);
      // Both the changed document and the one changed back must pass the check, as a fault may
      // arise on either way.
      for (const next of [there, change(there, 'standingsAll')]) {
        const fault = faultOf(next);
        if (fault) faults.push(`${entry.id} ${kind}: ${fault}`);
      }
    }
  }
  expect(faults).toEqual([]);
});

test('rows are numbered by a column that is made once, with a free name', () => {
  const order = { binding: own('number', 'cd-points'), direction: 'desc' } as const;
  // A text column already has the name Place, so the new one must be called Place 2.
  const taken = [
    { ...table, fields: [...table.fields, { id: 'cd-x', name: 'Place', type: 'text' as const }] },
  ];
  const place = addPlaceField(taken, order, 'Place', () => 'cd-place');
  expect(place?.tables[0]?.fields.at(-1)).toMatchObject({ id: 'cd-place', name: 'Place 2', unit: 'count' });
  // The table now has a place column for this order. The second call finds it and adds nothing, so
  // the id cd-no goes unused.
  expect(addPlaceField(place?.tables ?? [], order, 'Place', () => 'cd-no')).toMatchObject({ added: false });

  const list = { ...tower, list: { type: 'customData', ...order } } as RepeaterElement;
  expect(numberingOf(list, taken)).toMatchObject({ isNumbered: false, otherPlaceIn: 'text' });
  const made = place?.tables ?? [];
  // Null would mean that nothing was numbered; the empty row then fails the checks on length
  // below.
  const row = numberRows(list, made, place?.key ?? '', () => 'new', 'Place') ?? [];
  const numbered = { ...list, row: showOrderValue({ ...list, row }, made) };
  expect(numberingOf(numbered, made)).toMatchObject({ isNumbered: true, otherPlace: null, otherValue: null });
  // The place is bound to the new column where it stands, and no further text is added for it.
  expect(numbered.row).toHaveLength(tower.row.length);
  const back = { ...numbered, row: withRacePlace(numbered.row, made, car('row', 'position')) };
  expect(shown(back)[0]).toBe('car.position');

  // Without a text for the place there is nothing to rebind, so one is appended with the id that
  // the callback gives. Its x is left open, as it depends on the room in the row.
  const nameless = { ...list, row: list.row.filter(({ id }) => id !== 'place') };
  const [added] = numberRows(nameless, made, place?.key ?? '', () => 'new', 'Place')?.slice(-1) ?? [];
  expect(added).toMatchObject({ id: 'new', frame: { x: expect.any(Number), w: 64 }, format: 'ordinal' });
});

test('a frame that ends with the last row goes on doing so', () => {
  const [next] = (setRows(5)(docOf(tower), { ids: ['tower'] }) as GraphicDoc).elements;
  // Five rows take 5 × 40 + 4 × 4 = 216.
  expect(next).toMatchObject({ rowCount: 5, frame: { h: 216 } });
  const heightAfter = (h: number) =>
    (setRows(5)(docOf({ ...tower, frame: { ...tower.frame, h } }), { ids: ['tower'] }) as GraphicDoc)
      .elements[0]?.frame.h;
  // At 800 the frame does not end with its rows, so its height is taken as meant and stays. With 4
  // px to spare, in the next check, it still follows, and the 4 are kept: 216 + 4 = 220.
  expect(heightAfter(800), 'drawn larger').toBe(800);
  expect(heightAfter(tower.frame.h + 4), 'a little room below').toBe(220);
});

test('as many rows as the field has cars get low enough for the picture', () => {
  // From y 192, 24 rows would need 24 × 40 + 23 × 4 = 1052, but down to 1016 there are 824. That
  // is a factor of about 0.78: rows of 31 with gaps of 3, 813 in all, ending at 1005.
  const doc = docOf({ ...tower, frame: { ...tower.frame, y: 192 } });
  const [full] = (setRows(24)(doc, { ids: ['tower'] }) as GraphicDoc).elements;
  const { frame, rowHeight, rowGap = 0, rowCount } = full as RepeaterElement;
  expect([rowCount, frame.h]).toEqual([24, 24 * (rowHeight + rowGap) - rowGap]);
  expect(frame.y + frame.h).toBeLessThanOrEqual(1080 - 64);
  const changed = (list: GraphicElement, count: number) =>
    (setRows(count)(docOf(list as RepeaterElement), { ids: ['tower'] }) as GraphicDoc).elements[0];
  // One row fewer starts from the remembered height of 40 and is lowered afresh, not lowered a
  // second time.
  const fewer = changed(full as RepeaterElement, 23) as RepeaterElement;
  expect(fewer.frame.y + fewer.frame.h).toBeLessThanOrEqual(1080 - 64);
  // With five rows there is room again, and the remembered row comes back as it was. The memory
  // hangs on the row array itself, which the edits in between must therefore pass on.
  expect(changed(fewer, 5)).toMatchObject({ rowHeight: tower.rowHeight, row: tower.row, frame: { h: 216 } });
  // The gap is no longer the one that the lowering set, so the old measures are not restored and
  // the rows stay low.
  const spaced = { ...(full as RepeaterElement), rowGap: 7 };
  expect(changed(spaced, 5), 'a gap that was set since').toMatchObject({ rowGap: 7, rowHeight });
});

test('names that shrink leave a row as it was designed when there are many rows and few again', () => {
  const ruler = textRuler({
    styles: [],
    // A made-up measure that gives the same width on any machine: 24 letters at size 20 take 240,
    // four times the 60 of the name's box, so the name has to shrink.
    widthOf: (words, { fontSize }) => words.length * fontSize * 0.5,
    sampleOf: ({ id }) => (id === 'name' ? 'Hiro Eskerly-Castellanos' : '1'),
  });
  const row = tower.row.map((one) => ({ ...one, fit: 'shrink' }) as GraphicElement);
  const doc = docOf({ ...tower, row, frame: { ...tower.frame, y: 192 } });
  // Texts are fitted after each change of rows. That must not replace the row in a way that loses
  // its earlier design.
  const after = (before: GraphicDoc, count: number) =>
    growTexts(setRows(count)(before, { ids: ['tower'] }) as GraphicDoc, before, ruler);
  expect(after(after(doc, 24), 5).elements[0]).toMatchObject({ rowHeight: tower.rowHeight, row });
});

test('lower rows have lower plates, and what is smaller stays in the middle', () => {
  // Half as high as the row, so below the 0.75 from which a part counts as filling it. Rows that
  // lose 10 move it up by 5, from 10 to 5, while card and place lose the 10 in height.
  const dot = panel('dot', [0, 10, 20, 20], {});
  const list = { ...tower, row: [...tower.row.slice(0, 2), dot] };
  const [next] = (setRowHeight(30)(docOf(list), { ids: ['tower'] }) as GraphicDoc).elements;
  const { row } = next as RepeaterElement;
  expect(row.map(({ frame }) => [frame.y, frame.h])).toEqual([
    [0, 30],
    [0, 30],
    [5, 20],
  ]);
});

test('columns keep their width while there is room; then all of a row gets narrower, and stays within its column', () => {
  const { x, y, w, h } = tower.frame;
  const after = (edit: Edit, doc: GraphicDoc) => edit(doc, { ids: ['tower'] }) as GraphicDoc;
  const listOf = ({ elements }: GraphicDoc) => elements[0] as RepeaterElement;
  const rowEnd = (list: RepeaterElement) => Math.max(...list.row.map(({ frame }) => frame.x + frame.w));
  // The picture has room for 2 × 400 + 10 = 810, so neither column has to give up width and the
  // row stays as it is.
  const wide = after(setColumns({ columns: 2, columnGap: 10 }), docOf(tower));
  expect(listOf(wide)).toMatchObject({ frame: { x, w: 2 * w + 10 }, row: tower.row });
  expect(listOf(after(setColumns({ columns: 1 }), wide))).toMatchObject({ frame: { x, w }, row: tower.row });
  // The title ends 4 px above the list and is as wide, so it counts as its plate and is widened
  // and narrowed along with it.
  const title = panel('title', [0, -40, 400, 36], {});
  const titled = after(setColumns({ columns: 2 }), docOf(tower, title));
  expect(titled.elements[1]?.frame.w).toBe(2 * w);
  expect(after(setColumns({ columns: 1 }), titled).elements[1]).toEqual(title);
  // The graphic ends where the list ends, so there is no room to grow. Each column gets (400 - 10)
  // / 2 = 195, and the row is narrowed to that.
  const tight = after(setColumns({ columns: 2, columnGap: 10 }), {
    ...docOf(tower),
    box: { w: x + w, h: y + h },
  });
  expect(listOf(tight).frame.w).toBe(w);
  expect(rowEnd(listOf(tight))).toBe((w - 10) / 2);
  const wider = setFrames(new Map([['tower', { x, y, w: w + 100, h }]]));
  // A list of 500 has columns of (500 - 10) / 2 = 245: the row must be measured against its
  // column, not against the whole frame.
  expect(rowEnd(listOf(after(wider, tight)))).toBe((w + 90) / 2);
});

test('a tower that is pulled wider gives the room to its names, and takes it back from them', () => {
  const widths = { place: 40, name: 190, gap: 80 } as const;
  const row = tower.row.map((one) =>
    one.id in widths ? { ...one, frame: { ...one.frame, w: widths[one.id as keyof typeof widths] } } : one,
  );
  const pull = (doc: GraphicDoc, w: number) =>
    setFrames(new Map([['tower', { ...tower.frame, w }]]))(doc, { ids: ['tower'] }) as GraphicDoc;
  const doc = docOf({ ...tower, row } as RepeaterElement);
  // The 120 more go to the name, 190 + 120 = 310; the gap keeps its width of 80 and moves from 300
  // to 420.
  const wide = pull(doc, 520);
  const places = (wide.elements[0] as RepeaterElement).row.map(({ id, frame }) => [id, frame.x, frame.w]);
  expect(places).toEqual([
    ['card', 0, 520],
    ['place', 10, 40],
    ['name', 80, 310],
    ['gap', 420, 80],
  ]);
  expect(pull(wide, 400)).toEqual(doc);

  // Narrower than the names can get, and back: the columns fill the list again, up to its edges.
  const [back] = pull(pull(doc, 160), 400).elements as RepeaterElement[];
  const [card, ...columns] = back?.row ?? [];
  expect(card?.frame).toMatchObject({ x: 0, w: 400 });
  // After such a squeeze the exact widths are not asked for, only that the columns end 10 px
  // before the edge of the list.
  expect(Math.max(...columns.map(({ frame }) => frame.x + frame.w))).toBe(390);
});

test('a list without drivers that is pulled wider gives the room to words, not to wider numbers', () => {
  const row = [
    value('number', [10, 0, 220, 40], car('row', 'carNumber'), {}),
    value('team', [240, 0, 150, 40], car('row', 'team'), {}),
  ];
  const wider = setFrames(new Map([['tower', { ...tower.frame, w: tower.frame.w + 100 }]]));
  const [list] = (wider(docOf({ ...tower, row }), { ids: ['tower'] }) as GraphicDoc).elements;
  // The number is the wider column, but the 100 go to the team: what a text shows decides, not its
  // size.
  expect((list as RepeaterElement).row.map(({ frame }) => frame.w)).toEqual([220, 250]);
});

test('a championship that is pulled wider gives the room to its drivers and their teams', () => {
  const template = templateRegistry.find(({ id }) => id === 'champStandingsTop10');
  // A template that is gone or renamed ends the test here, with a clear message.
  const doc = createOverlayFromTemplate(template ?? expect.fail('no template'), 'd');
  const rows = (from: GraphicDoc) => from.elements.find(({ id }) => id === 'cst-rows') as RepeaterElement;
  const pull = (from: GraphicDoc, by: number) => {
    // Measured from the first document, not from the one being pulled, so that 0 means the width
    // as designed.
    const { frame } = rows(doc);
    const wider = setFrames(new Map([['cst-rows', { ...frame, w: frame.w + by }]]));
    return wider(from, { ids: ['cst-rows'] }) as GraphicDoc;
  };
  const widths = (from: GraphicDoc) =>
    rows(from).row.flatMap((part) => {
      // Parts of a stack are listed too, with x counted from the stack, so they begin at 0. They
      // must widen along with it.
      const inside = part.type === 'stack' ? part.children : [];
      return [part, ...inside].map(({ id, frame }) => [id, frame.x, frame.w]);
    });
  expect(widths(pull(doc, 100))).toEqual([
    ['cst-card', 0, 588],
    ['cst-pos', 12, 52],
    ['cst-who', 76, 360],
    ['cst-name', 0, 360],
    ['cst-team', 0, 360],
    ['cst-pts', 488, 92],
  ]);
  expect(pull(pull(doc, 100), 0)).toEqual(doc);
});

test('the lists of all templates have their columns back after they were too narrow for them', () => {
  const columnsOutside = (list: RepeaterElement) =>
    list.row.flatMap(({ id, frame }) => (frame.x + frame.w > (rowBox(list)?.w ?? 0) + 1 ? id : []));
  const lost = templateRegistry.flatMap((template) => {
    const doc = createOverlayFromTemplate(template, template.id);
    return doc.elements.flatMap((list, at) => {
      if (list.type !== 'repeater') return [];
      // The frames name the list themselves, so the selection can stay empty.
      const pull = (from: GraphicDoc, by: number) =>
        setFrames(new Map([[list.id, { ...list.frame, w: list.frame.w + by }]]))(from, {
          ids: [],
        }) as GraphicDoc;
      const back = pull(pull(doc, -120), 0).elements[at] as RepeaterElement;
      const before = columnsOutside(list);
      // Parts that stick out by design are no loss; just those that did not before are reported.
      return columnsOutside(back).filter((id) => !before.includes(id));
    });
  });
  expect(lost).toEqual([]);
});

test('classes get a heading, and an own one stays', () => {
  const grouped = groupByClass(true)(docOf(tower), { ids: ['tower'] }) as GraphicDoc;
  expect(faultOf(grouped)).toBeNull();
  expect(grouped.elements[0]).toMatchObject({ groupBy: 'class', groupHeaderHeight: 22 });
  // An empty heading is still one that was set: grouping looks for its presence, not its contents,
  // and leaves the height of 40 alone.
  const own40 = docOf({ ...tower, groupHeader: [], groupHeaderHeight: 40 });
  const kept = groupByClass(true)(own40, { ids: ['tower'] }) as GraphicDoc;
  expect(kept.elements[0]).toMatchObject({ groupHeader: [], groupHeaderHeight: 40 });
});
