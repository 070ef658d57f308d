// An element as an outside model reads it: what it is, how it looks, and what it shows now.
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import {
  type ColourValue,
  type FillSpec,
  type GradientFill,
  type StyleSpec,
  texturePrefix,
} from '#common/document/format/style.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import { isChampionshipList, isItemList } from '#common/domain/data/lists.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type BindingContext, type RowContext, rowContext } from '#common/race/dataPoints/context.ts';
import { repeaterSourceCars } from '#common/race/dataPoints/repeaterCars.ts';
import { resolveRepeaterRows } from '#common/race/dataPoints/repeaterRows.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';

type Described = Readonly<Record<string, unknown>>;

/** Without a context it tells of the design alone. */
export function describeElement(element: GraphicElement, context: BindingContext | null): Described {
  // The parts below are spread in one after another, and those that don't apply add no key. A
  // stack calls this again for its children with the same context; a repeater gives its rows a
  // context of their own.
  const { id, type, frame, name = '', style, visible } = element;
  return {
    id,
    type,
    frame,
    ...(name.trim() && { name: name.trim() }),
    ...(style && describeStyle(style)),
    ...(visible && { visibleWhen: visible }),
    ...(context && { visible: conditionHolds(visible, context) }),
    ...members(element, ['enter', 'exit', 'emphasis', 'states', 'mask', 'keyframes']),
    ...members(element, ['animateValue', 'rowMotion']),
    ...members(element, ['text', 'source', 'binding', 'format', 'fallback', 'icon']),
    ...(context && 'binding' in element && element.binding
      ? { value: resolveDataPoint(element.binding, context) }
      : {}),
    ...describeCar(element, context),
    ...(element.type === 'stack' && {
      children: element.children.map((child) => describeElement(child, context)),
    }),
    ...(element.type === 'repeater' && describeRepeater(element, context)),
  };
}

/** Those that are there; empty lists count as absent. */
function members(record: object, keys: readonly string[]): Described {
  // Goes through the record, so the result keeps the record's order and not that of the keys asked
  // for. Null, false and empty texts stay; only undefined and empty lists drop out.
  return Object.fromEntries(
    Object.entries(record).filter(
      ([key, value]) =>
        keys.includes(key) && value !== undefined && !(Array.isArray(value) && value.length === 0),
    ),
  );
}

/**
 * The style goes out whole; fill, material and boundColors stand beside it as a short reading of
 * it.
 */
function describeStyle(style: StyleSpec): Described {
  const { fill, materialId } = style;
  const bound = boundColours(style);
  return {
    style,
    ...(fill && { fill: describeFill(fill) }),
    ...(materialId && { material: materialId }),
    ...(bound.length > 0 && { boundColors: bound }),
  };
}

const isBound = (colour: ColourValue) => 'bind' in colour;

function describeFill(fill: FillSpec): Described {
  // Narrowed by kind; what is neither solid nor an image is read as a gradient with stops.
  switch (fill.kind) {
    case 'solid':
      return { kind: fill.kind, ...(isBound(fill.color) && { bound: true }) };
    case 'image': {
      // Whether a texture is built in shows only in the prefix of its asset id.
      const { kind, assetId, mode } = fill;
      return { kind, assetId, mode, builtin: assetId.startsWith(texturePrefix) };
    }
    default: {
      const { kind, stops } = fill;
      // Stops are counted, not listed: three of them with one bound colour give stops 3 and bound
      // true.
      return { kind, stops: stops.length, ...(stops.some(({ color }) => isBound(color)) && { bound: true }) };
    }
  }
}

function boundColours({ fill, textStroke, textShadow, boxShadow, filters, sheen }: StyleSpec) {
  // Solid fills and images have no stops and add no places here.
  const stops = fill && 'stops' in fill ? (fill as GradientFill).stops : [];
  // Names where a colour sits, counted from 0: the second stop is "stop1", the first box shadow
  // "boxShadow0".
  const places: (readonly [where: string, colour: ColourValue | undefined])[] = [
    ['fill', fill?.kind === 'solid' ? fill.color : undefined],
    ...stops.map(({ color }, index) => [`stop${index}`, color] as const),
    ['textStroke', textStroke?.color],
    ['textShadow', textShadow?.color],
    ...(boxShadow ?? []).map(({ color }, index) => [`boxShadow${index}`, color] as const),
    ['filters.dropShadow', filters?.dropShadow?.color],
    ['sheen', sheen?.color],
  ];
  return places.flatMap(([where, colour]) => {
    // Drops places that are empty or hold a fixed colour, so only those that follow data remain.
    if (!colour || !('bind' in colour)) return [];
    const { scope, field, selector } = colour.bind;
    return [{ where, scope, field, ...(selector && { selector: selector.type }) }];
  });
}

function describeCar(element: GraphicElement, context: BindingContext | null): Described {
  // Null without a context. The callers below then leave the key out, while a key with null means
  // that there is a context but no car or no value.
  const carOf = (selector: CarSelector) => context && selectCar(selector, context);
  switch (element.type) {
    case 'carRender':
      return { car: element.car };
    case 'tyre':
      return {
        ...members(element, ['car', 'shape', 'showLabel', 'labelInk']),
        ...(context && { tyreCompound: carOf(element.car)?.tyreCompound ?? null }),
      };
    case 'sectors':
      return {
        ...members(element, ['car', 'segments', 'gap']),
        ...(context && { sectorTimes: carOf(element.car)?.sectorTimes ?? null }),
      };
    default:
      return {};
  }
}

function describeRepeater(element: RepeaterElement, context: BindingContext | null): Described {
  const { popout, groupBy, groupHeader = [], row } = element;
  // The parts of a card are described without a context, so they show their design but no current
  // values.
  const card = popout?.card?.row.map((part) => describeElement(part, null));
  // Row parts are resolved for the first row only, as an example of all rows. If the context or
  // the row is missing, they tell of the design alone.
  const inRow = (parts: readonly GraphicElement[], first: RowContext | null) =>
    parts.map((part) => describeElement(part, context && first && rowContext(context, first)));
  // What is left in counts goes into the answer; noRow has no counts, so without a context these
  // keys are absent.
  const { first, leader, ...counts } = context ? firstRow(element, context) : noRow;
  return {
    ...members(element, ['list', 'rowCount', 'groupBy', 'groupHeaderHeight', 'sortBy']),
    ...(popout && { popout: { ...popout, ...(card && { card: { ...popout.card, row: card } }) } }),
    ...counts,
    row: inRow(row, first),
    ...(groupBy && { groupHeader: inRow(groupHeader, leader) }),
  };
}

interface FirstRow {
  first: RowContext | null;
  /** The car that stands for the first group. */
  leader: RowContext | null;
  /**
   * Rows that are filled now, at most rowCount.
   */
  resolvedRows?: number;
  resolvedGroups?: number;
}
const noRow: FirstRow = { first: null, leader: null };

function firstRow(
  { list, rowCount, sort, sortBy, groupBy }: RepeaterElement,
  context: BindingContext,
): FirstRow {
  // These lists bring rows of their own instead of cars, and no groups are formed: the first row
  // also serves the group header. An empty list gives a row context with null in it, not null
  // itself.
  if (isItemList(list) || isChampionshipList(list)) {
    const rows = resolveRepeaterRows(list, context);
    const [row = null] = rows;
    const first = { row, rowCar: row?.car ?? null, listRow: 1 };
    // With a rowCount of 10, a list of 30 rows gives 10 and one of 4 gives 4.
    return { first, leader: first, resolvedRows: Math.min(rows.length, rowCount) };
  }
  // Cut before grouping, so a class counts only if one of its cars is among the rows shown:
  // classes A, A, B with a rowCount of 2 make one group.
  const cars = repeaterSourceCars(list, context, sort, sortBy).slice(0, rowCount);
  const ofCar = (car: StandingsCar | undefined) => ({ row: null, rowCar: car ?? null, listRow: 1 });
  const groups = Map.groupBy(cars, ({ classId }) => classId);
  // Groups come in the order of their first car. With no cars there is no group, and the empty
  // list stands in, so that the leader gets a null car instead of failing.
  const [firstGroup = cars] = groups.values();
  return {
    first: ofCar(cars[0]),
    leader: ofCar(firstGroup[0]),
    resolvedRows: cars.length,
    ...(groupBy && { resolvedGroups: groups.size }),
  };
}
