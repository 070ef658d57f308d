// Rows that say which place a driver has by what the list is ordered by, and that show it.

import { findCustomField } from '#common/document/data/readCustomField.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { DataTextElement, GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { usualForm } from '#common/domain/data/formats.ts';
import { isNumericValueType } from '#common/domain/data/types.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { car } from '#common/templates/kit/data.ts';
import { value } from '#common/templates/kit/elements.ts';
import { insertIntoRow } from '../doc/place/insertIntoRow.ts';
import { rowBox } from '../doc/siblings.ts';
import { type DriverOrder, findPlaceField } from './tablePlace.ts';

type Tables = readonly CustomDataCollection[];
type Row = readonly GraphicElement[];

const PLACE_WIDTH = 64;

const placeFields: Readonly<Record<string, readonly string[]>> = {
  car: ['position', 'classPosition', 'divisionPosition', 'startPosition'],
  championship: ['rank', 'classRank', 'projectedRank'],
  item: ['position', 'classPosition', 'rank', 'projectedRank', 'finish', 'start'],
};

/** Whether it is a place: of the race or the championship, or one that a table works out. */
function placeKind(binding: DataBinding, tables: Tables): 'place' | 'leaguePlace' | null {
  if (placeFields[binding.scope]?.includes(binding.field)) return 'place';
  const calculation = findCustomField(binding, tables)?.field.calculation;
  const kind = isRecord(calculation) ? calculation.kind : null;
  return kind === 'tableRank' || kind === 'rank' ? 'leaguePlace' : null;
}

/** By what the list is ordered, when that is a value of its own. */
function orderOf({ list, sortBy }: RepeaterElement): DriverOrder | null {
  if (list.type === 'customData') return { binding: list.binding, direction: list.direction };
  return sortBy ?? null;
}

export interface Numbering {
  readonly order: DriverOrder;
  /** The place by that order, where a table has it. */
  readonly placeKey: string | null;
  /** What says another place: a text, or a rule of an element. */
  readonly otherPlace: DataBinding | null;
  readonly otherPlaceIn: 'text' | 'rule' | null;
  /** Shown in place of the order's own value. */
  readonly otherValue: DataBinding | null;
  readonly isNumbered: boolean;
}

/** How well the rows tell the order of the list. Null for an order that needs no telling. */
export function numberingOf(element: RepeaterElement, tables: Tables): Numbering | null {
  const order = orderOf(element);
  if (!order) return null;
  const placeKey = findPlaceField(tables, order);
  const texts = textsIn(element.row);
  const isOther = (binding: DataBinding) => placeKind(binding, tables) !== null && binding.field !== placeKey;
  const otherText = texts.find(({ binding }) => isOther(binding))?.binding ?? null;
  const otherRule = otherText ? null : testedIn(element.row).find(isOther);
  const otherPlace = otherText ?? otherRule ?? null;
  return {
    order,
    placeKey,
    otherPlace,
    otherPlaceIn: otherPlace && (otherText ? 'text' : 'rule'),
    otherValue: mainFigure(texts, order, tables)?.binding ?? null,
    isNumbered: placeKey !== null && !otherPlace && texts.some(({ binding }) => binding.field === placeKey),
  };
}

/** The number at the end of the row, unless the row shows the order's own value. */
function mainFigure(
  texts: readonly DataTextElement[],
  { binding: wanted }: DriverOrder,
  tables: Tables,
): DataTextElement | undefined {
  const isNumber = ({ scope, field }: DataBinding) =>
    isNumericValueType(findDataPoint(scope, field)?.valueType ?? 'string');
  if (!isNumber(wanted) || texts.some(({ binding }) => binding.field === wanted.field)) return undefined;
  return texts
    .filter(({ binding }) => isNumber(binding) && binding.scope !== 'listRow' && !placeKind(binding, tables))
    .toSorted((a, b) => b.frame.x - a.frame.x)[0];
}

/** The row with the order's value in place of another one. */
export function showOrderValue(element: RepeaterElement, tables: Tables): Row {
  const order = orderOf(element);
  const figure = order && mainFigure(textsIn(element.row), order, tables);
  if (!figure) return element.row;
  const { scope, field } = order.binding;
  const point = findDataPoint(scope, field);
  return changeTexts(element.row, (text) =>
    text.id === figure.id
      ? patched(text, {
          binding: order.binding,
          decimals: undefined,
          ...(point ? usualForm(point) : { format: 'plain' }),
          fallback: text.fallback ?? '—',
          prefix: undefined,
          suffix: undefined,
          formatWords: undefined,
        })
      : text,
  );
}

/** The row with that place: in the texts and rules that tell another one, else in a text of its own. Null: it is full. */
export function numberRows(
  element: RepeaterElement,
  tables: Tables,
  placeKey: string,
  newLayerId: () => string,
  layerName: string,
): Row | null {
  const place = car('row', placeKey as `custom.${string}`);
  const isOther = (binding: DataBinding) =>
    binding.field !== placeKey && (placeKind(binding, tables) !== null || isRowNumber(binding));
  const row = mapSame(element.row, (layer) => rebindConditions(layer, isOther, place));
  const renumbered = changeTexts(row, (text) =>
    isOther(text.binding)
      ? patched(text, { binding: place, format: 'ordinal', fallback: text.fallback ?? '—' })
      : text,
  );
  const isShown = textsIn(renumbered).some(({ binding }) => binding.field === placeKey);
  const box = rowBox(element);
  if (isShown || !box) return renumbered;
  const layer = value(
    newLayerId(),
    [0, 0, PLACE_WIDTH, element.rowHeight],
    place,
    { align: 'center', numerals: 'tabular' },
    { name: layerName, format: 'ordinal', fallback: '—' },
  );
  const bold = { ...layer, style: { ...layer.style, fontWeight: 800 } };
  return insertIntoRow({ row: renumbered, ...box }, [bold], { side: 'start' });
}

/** The row as it tells a place of the race in place of one that an own table works out. */
export function withRacePlace(row: Row, tables: Tables, place: DataBinding): Row {
  const isOwn = (binding: DataBinding) => placeKind(binding, tables) === 'leaguePlace';
  const ruled = mapSame(row, (layer) => rebindConditions(layer, isOwn, place));
  return changeTexts(ruled, (text) => (isOwn(text.binding) ? { ...text, binding: place } : text));
}

const isRowNumber = ({ scope, field }: DataBinding) => scope === 'listRow' && field === 'number';

/** The tests of a layer's conditions that read one value read another. */
function rebindConditions(
  layer: GraphicElement,
  isMeant: (binding: DataBinding) => boolean,
  binding: DataBinding,
): GraphicElement {
  const inCondition = <C extends VisibilityCondition | undefined>(condition: C): C =>
    condition &&
    patched(condition, {
      all: mapSame(condition.all, (test) => (isMeant(test.binding) ? { ...test, binding } : test)),
    });
  const { visible, emphasis, states } = layer;
  const next = patched(layer, {
    ...(visible && { visible: inCondition(visible) }),
    ...(emphasis && { emphasis: patched(emphasis, { when: inCondition(emphasis.when) }) }),
    ...(states && { states: mapSame(states, (state) => patched(state, { when: inCondition(state.when) })) }),
  });
  if (next.type !== 'stack') return next;
  return patched(next, {
    children: mapSame(next.children, (child) => rebindConditions(child, isMeant, binding)),
  });
}

function textsIn(row: Row): DataTextElement[] {
  return row.flatMap((element) => {
    if (element.type === 'stack') return textsIn(element.children);
    return element.type === 'dataText' ? [element] : [];
  });
}

function changeTexts(row: Row, change: (text: DataTextElement) => DataTextElement): Row {
  return mapSame(row, (element) => {
    if (element.type === 'stack')
      return patched(element, { children: changeTexts(element.children, change) });
    return element.type === 'dataText' ? change(element) : element;
  });
}

function testedIn(row: Row): DataBinding[] {
  return row.flatMap((layer) => [
    ...[layer.visible, layer.emphasis?.when, ...(layer.states ?? []).map(({ when }) => when)].flatMap(
      (condition) => (condition?.all ?? []).map(({ binding }) => binding),
    ),
    ...(layer.type === 'stack' ? testedIn(layer.children) : []),
  ]);
}
