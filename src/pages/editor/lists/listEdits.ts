// Changes of a list that reach further than one of its fields.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicDoc, GraphicTrigger, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { listLimits } from '#common/document/format/limits.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import type { CustomListSource, ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList, type ListKind, listDef } from '#common/domain/data/lists.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { car } from '#common/templates/kit/data.ts';
import { panel, value } from '#common/templates/kit/elements.ts';
import { listGrid } from '../../overlays/custom/lists/listGrid.ts';
import type { Edit } from '../doc/edit.ts';
import { changeElements, type Selection, withElements } from '../doc/elements.ts';
import { placeMargin } from '../doc/place/presets.ts';
import { pictureAround, seenOf } from '../doc/place/screenPlace.ts';
import { withFittingFrame } from '../doc/rowRoom.ts';
import { scaledInside } from '../doc/scale.ts';
import { withRowsFilled } from '../doc/siblings.ts';
import { walkElements } from '../doc/walk.ts';
import { rebindRow } from './rebindRow.ts';
import { tableNameField } from './rowMeanings.ts';

type Tables = readonly CustomDataCollection[];

/** Lists of cars in an order that can be chosen. */
export const isStandings = (list: ListSource) => canGroup(list) && list.type !== 'triggered';
/** Tables have an order of their own, and drivers without a class. */
export const canGroup = ({ type }: ListSource) => listDef(type)?.rows === 'cars' && type !== 'customData';

/** Changes the selected lists. */
export const changeLists =
  (change: (list: RepeaterElement) => RepeaterElement): Edit =>
  (doc, selection: Selection) =>
    changeElements(doc, selection, (element) => (element.type === 'repeater' ? change(element) : element));

export const patchList = (patch: Patch<RepeaterElement>): Edit =>
  changeLists((list) => withFittingFrame(list, withRowsFilled(list, patched(list, patch))));

/** Another source, and a row that shows the same of it, as near as it has it. */
export const setSource =
  (list: ListSource, tables: Tables): Edit =>
  (doc, selection) => {
    const next = changeElements(doc, selection, (element) =>
      element.type === 'repeater' ? withSource(element, list, tables) : element,
    );
    return withoutStaleFields(next, doc);
  };

/** A quick setting that chooses between values has none to offer for a text that shows something else now. */
function withoutStaleFields(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  if (!doc.controls || doc === before) return doc;
  const shown = new Map(
    walkElements(before).flatMap(({ element }) =>
      element.type === 'dataText' ? [[element.id, element.binding] as const] : [],
    ),
  );
  const rebound = new Set(
    walkElements(doc).flatMap(({ element }) =>
      element.type === 'dataText' && element.binding !== shown.get(element.id) ? [element.id] : [],
    ),
  );
  const controls = doc.controls.flatMap((control): QuickControl[] => {
    if (control.kind !== 'dataField') return [control];
    const targets = control.targets.filter(({ elementId }) => !rebound.has(elementId));
    return targets.length > 0 ? [patched(control, { targets })] : [];
  });
  return patched(doc, { controls });
}

export function withSource(element: RepeaterElement, list: ListSource, tables: Tables): RepeaterElement {
  const { popout, list: before } = element;
  const rebind = (row: RepeaterElement['row']) => rebindRow(row, before, list, tables);
  const next = patched(element, {
    list,
    row: rebind(element.row),
    ...(popout?.card && {
      popout: patched(popout, { card: patched(popout.card, { row: rebind(popout.card.row) }) }),
    }),
    ...(!isStandings(list) && { sortBy: undefined }),
    // While nothing happens it is no gap in the data: a popup that leaves would end as a dash.
    ...(list.type === 'triggered' && element.emptyText === '—' && { emptyText: undefined }),
    ...(!canGroup(list) && {
      groupBy: undefined,
      groupHeader: undefined,
      groupHeaderHeight: undefined,
    }),
  });
  return withFittingFrame(element, next);
}

/** As many as can show, whatever is stored; around a car they are counted to each side. */
export function rowsOf(element: RepeaterElement): { readonly count: number; readonly max: number } {
  const { list } = element;
  if (list.type === 'focusedNeighbours')
    return { count: list.n ?? 3, max: Math.floor((listLimits.rows - 1) / 2) };
  const max = list.type === 'triggered' ? listLimits.triggeredRows : listLimits.rows;
  return { count: repeaterRowCount(element), max };
}

/**
 * How many cars or records the list shows; of the neighbours of a car how many on either side. More than the picture has
 * room for below its top get lower, until there are fewer again.
 */
export const setRows =
  (count: number): Edit =>
  (doc, selection) =>
    changeLists((shown) => {
      const element = asBeforeLower(shown);
      const { list } = element;
      const n = clamp(Math.round(count), 1, listLimits.rows);
      const counts = list.type === 'topN' || list.type === 'focusedNeighbours';
      const rowCount = Math.min(listLimits.rows, list.type === 'focusedNeighbours' ? 2 * n + 1 : n);
      const next = patched(element, { rowCount, ...(counts && { list: { ...list, n } }) });
      const picture = pictureAround(doc);
      const bottom = picture.y + picture.h - placeMargin(picture, false).y;
      return withLowerRows(shown, withFittingFrame(element, next), bottom);
    })(doc, selection);

/** Lower than that part of their height they would be hard to read. */
const LEAST_LOWER = 0.5;

type Rows = Pick<RepeaterElement, 'row' | 'rowHeight' | 'rowGap'>;

/** Rows that got lower, the gap that they got, and how they were before. Known while the window is open and the row as it was. */
const beforeLower = new WeakMap<Rows['row'], { readonly gap: Rows['rowGap']; readonly before: Rows }>();

/** Somebody may have set another gap since: that stays, and so do the rows. */
function asBeforeLower(element: RepeaterElement): RepeaterElement {
  const lower = beforeLower.get(element.row);
  if (!lower || lower.gap !== element.rowGap) return element;
  return withFittingFrame(element, patched(element, lower.before));
}

function withLowerRows(before: RepeaterElement, next: RepeaterElement, bottom: number): RepeaterElement {
  const { frame, rowHeight, rowGap = 0, row } = next;
  const isOut = frame.h > before.frame.h && frame.y + frame.h > bottom;
  const by = (bottom - frame.y) / frame.h;
  if (!isOut || by < LEAST_LOWER || before.frame.y + before.frame.h > bottom) return next;
  const lower = patched(next, {
    rowHeight: Math.floor(rowHeight * by),
    ...(rowGap > 0 && { rowGap: Math.floor(rowGap * by) }),
    row: scaledInside(row, { x: 1, y: by, text: by }),
  });
  const lines = Math.round((frame.h + rowGap) / (rowHeight + rowGap));
  const h = lines * (lower.rowHeight + (lower.rowGap ?? 0)) - (lower.rowGap ?? 0);
  beforeLower.set(lower.row, { gap: lower.rowGap, before: { row, rowHeight, rowGap: next.rowGap } });
  return patched(lower, { frame: { ...frame, h } });
}

/** What fills its row goes on doing so, or rows would cover each other; all else keeps its place about the middle. */
export const setRowHeight = (height: number): Edit =>
  changeLists((list) => {
    const more = height - list.rowHeight;
    const row = list.row.map((part) => {
      const { y, h } = part.frame;
      const fills = h >= FILLS * list.rowHeight && h + more > 0;
      const frame = fills ? { ...part.frame, h: h + more } : { ...part.frame, y: y + Math.round(more / 2) };
      return patched(part, { frame });
    });
    return withFittingFrame(list, patched(list, { rowHeight: height, row }));
  });

/** So much of a row's height fills it. */
const FILLS = 0.75;

/**
 * So many columns, so far apart. Each keeps its width as far as the graphic has room beside the list, else all of the row
 * becomes narrower: what stood at its end would lie under the next column.
 */
export const setColumns =
  (change: Partial<Record<'columns' | 'columnGap', number>>): Edit =>
  (doc, selection) => {
    const next = changeLists((list) => {
      const columns = clamp(Math.round(change.columns ?? list.columns ?? 1), 1, listLimits.columns);
      const gap = columns > 1 ? Math.max(0, change.columnGap ?? list.columnGap ?? 0) : 0;
      const { columnWidth } = listGrid(list, 0, []);
      const [seen, picture] = [seenOf(doc), pictureAround(doc)];
      const { frame } = list;
      const edge = Math.min(seen.x + seen.w, picture.x + picture.w - placeMargin(picture, false).x);
      const room = Math.max(frame.w, edge - frame.x);
      const next = patched(list, {
        columns: columns > 1 ? columns : undefined,
        columnGap: gap || undefined,
        // One column alone has no step to the next.
        ...(columns === 1 && { columnStagger: undefined }),
        frame: { ...frame, w: Math.round(Math.min(room, columns * columnWidth + (columns - 1) * gap)) },
      });
      const narrower = listGrid(next, 0, []).columnWidth / columnWidth;
      // A pixel less is mere rounding.
      const isNarrower = columnWidth * (1 - narrower) > 1;
      const row = isNarrower ? scaledInside(list.row, { x: narrower, y: 1, text: 1 }) : list.row;
      return withFittingFrame(list, patched(next, { row }));
    })(doc, selection);
    return 'elements' in next ? withGroundsFollowing(next, doc) : next;
  };

/** So near to a list its title lies, with names of its values between them, px. */
const NEAR = 80;

/** The card on which a list stands, and the plate of its title, get as much wider or narrower. */
function withGroundsFollowing(doc: GraphicDoc, { elements: before, box }: GraphicDoc): GraphicDoc {
  const old = new Map(before.map((element) => [element.id, element]));
  const grown = doc.elements.flatMap(({ id, frame }) => {
    const from = old.get(id)?.frame;
    return from && from.w !== frame.w ? [{ from, more: frame.w - from.w }] : [];
  });
  const follow = (element: GraphicElement): GraphicElement => {
    const { frame, type, locked } = element;
    const list = grown.find(({ from }) => isGroundOf(frame, from));
    if (type !== 'panel' || locked || !list || frame.w >= box.w) return element;
    const inner = frame.x + frame.w - (list.from.x + list.from.w);
    // Narrower only as far as nothing else on it would stand beside it.
    const ends = doc.elements
      .filter((other) => other.type !== 'panel' && intersects(other.frame, frame))
      .map((other) => other.frame.x + other.frame.w + inner - frame.x);
    const least = Math.min(frame.w, Math.max(...ends, 1));
    const most = Math.max(frame.w, box.w - frame.x);
    return patched(element, { frame: { ...frame, w: clamp(frame.w + list.more, least, most) } });
  };
  return withElements(doc, doc.elements.map(follow));
}

/** It runs over the whole width of the list, behind it or right above or below it. */
function isGroundOf(panel: Rect, list: Rect): boolean {
  const isAsWide = panel.x <= list.x + 1 && panel.x + panel.w >= list.x + list.w - 1;
  return isAsWide && panel.y <= list.y + list.h + NEAR && panel.y + panel.h >= list.y - NEAR;
}

interface Known {
  readonly tables: Tables;
  readonly triggers: readonly GraphicTrigger[];
  /** That race now. */
  readonly classIds: readonly number[];
  /** What the list showed until now. */
  readonly before: ListSource;
}

const focused = { type: 'focused' } as const;

/** How a list of that kind begins. Null while it has nothing to show. */
export function newSource(kind: ListKind, known: Known): ListSource | null {
  switch (kind) {
    case 'standingsByClass':
      return { type: kind, classId: known.classIds[0] ?? 0 };
    case 'topN':
      return { type: kind, n: 10 };
    case 'focusedNeighbours':
      return { type: kind, n: 3 };
    case 'triggered': {
      const trigger = carTriggers(known.triggers)[0]?.id;
      return trigger === undefined ? null : { type: kind, trigger };
    }
    case 'customData':
      return newTableSource(known);
    case 'carLaps':
      return { type: kind, car: focused, newestFirst: true };
    case 'carStints':
      return { type: kind, car: focused, includeCurrent: true };
    case 'teamDrivers':
    case 'recentForm':
      return { type: kind, car: focused };
    case 'sessionResults':
      return { type: kind, session: 'previous' };
    case 'stageResults':
      return { type: kind, stage: 'latest' };
    default:
      return { type: kind };
  }
}

/** Those that name the cars for which they fire. */
export const carTriggers = (triggers: readonly GraphicTrigger[]): readonly GraphicTrigger[] =>
  triggers.filter(({ scope }) => scope === 'car');

export interface CustomListField {
  readonly key: string;
  readonly name: string;
  readonly type: 'number' | 'text' | 'boolean';
}

/** The fields by which a list can be ordered. */
export function customListFields(tables: Tables): readonly CustomListField[] {
  const drivers = tables.filter(({ scope }) => scope === 'driver');
  return drivers.flatMap((table) =>
    table.fields.flatMap(({ id: fieldId, type, name }): CustomListField[] => {
      if (type !== 'number' && type !== 'text' && type !== 'boolean') return [];
      const key = customFieldKey({ type, collectionId: table.id, fieldId });
      return [{ key, type, name: drivers.length > 1 ? `${table.name} / ${name}` : name }];
    }),
  );
}

/** A championship is read from the top, and not all of its drivers race today. */
function newTableSource({ tables, before }: Known): CustomListSource | null {
  const fields = customListFields(tables);
  const field = fields.find(({ type }) => type === 'number') ?? fields[0];
  if (!field) return null;
  const isTable = isChampionshipList(before) && field.type === 'number';
  return {
    type: 'customData',
    binding: { scope: 'car', selector: { type: 'row' }, field: field.key },
    ...(isTable && { direction: 'desc' }),
    // Without a column of names the absent would be rows without a name.
    ...(isTable && tableNameField(field.key, tables) && { includeAbsent: true }),
  };
}

const HEADER_HEIGHT = 22;

/** The class of the cars below it, on its colour. */
export function groupByClass(isOn: boolean): Edit {
  return changeLists((list) => {
    if (!isOn)
      return patched(list, { groupBy: undefined, groupHeader: undefined, groupHeaderHeight: undefined });
    return patched(list, { groupBy: 'class', ...(!list.groupHeader && newGroupHeader(list)) });
  });
}

/** A band over each class, as wide as the list. */
export function newGroupHeader({
  id: listId,
  frame: { w },
}: RepeaterElement): Pick<RepeaterElement, 'groupHeader' | 'groupHeaderHeight'> {
  const h = HEADER_HEIGHT;
  return {
    groupHeader: [
      panel(`${listId}-hdr-bg`, [0, 0, w, h], { fill: { bind: car('row', 'classColor') } }),
      value(`${listId}-hdr-name`, [8, 0, w - 16, h], car('row', 'className'), {
        font: [14, 700],
        textTransform: 'uppercase',
        ink: { bind: car('row', 'classColor'), ink: true },
      }),
    ],
    groupHeaderHeight: h,
  };
}
