// The row of a list whose source changes: each element shows the same of the new one, as near as it has it.
import equal from 'fast-deep-equal';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { DataTextElement, GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { formatOptionsFor, isRaceGapFormat, usualForm } from '#common/domain/data/formats.ts';
import { itemDataPointFor, itemDataPoints } from '#common/domain/data/items.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { isItemList } from '#common/domain/data/lists.ts';
import { type DataPoint, isNumericValueType } from '#common/domain/data/types.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { car } from '#common/templates/kit/data.ts';
import { type Meaning, type RowMeanings, rowMeanings } from './rowMeanings.ts';

type Row = readonly GraphicElement[];

const nameOf = ({ scope, field }: DataBinding) => `${scope}.${field}`;

/** The very same row when it fits the new source as it is. */
export function rebindRow(
  row: Row,
  from: ListSource,
  to: ListSource,
  tables: readonly CustomDataCollection[],
): Row {
  const [before, after] = [rowMeanings(from, tables), rowMeanings(to, tables)];
  if (equal(before, after)) return row;
  const sources = { before, after, from, to };
  const shown = newFields(row, sources);
  const next = (binding: DataBinding) => {
    const meaning = meaningOf(binding, before);
    return shown.get(nameOf(binding)) ?? (meaning && after[meaning]?.[0]);
  };
  const isPast = (binding: DataBinding) =>
    isItemList(to) && momentary.has(nameOf(binding)) && !shown.has(nameOf(binding));
  return mapSame(row, (element) =>
    element.type === 'dataText' && isPast(element.binding)
      ? { ...element, off: true }
      : rebound(element, { next, from, to }),
  );
}

/** What a car is told of at this moment: each row of its records would repeat it. */
const momentary: ReadonlySet<string> = new Set(
  (['gapToLeaderSec', 'intervalSec', 'lastLapTimeSec'] as const).map((field) => nameOf(car('row', field))),
);

interface Sources {
  readonly before: RowMeanings;
  readonly after: RowMeanings;
  readonly from: ListSource;
  readonly to: ListSource;
}

interface Change extends Pick<Sources, 'from' | 'to'> {
  /** What the new source has for it. */
  readonly next: (binding: DataBinding) => DataBinding | undefined;
}

const isOfRow = ({ scope, selector }: DataBinding) =>
  scope === 'item' || scope === 'listRow' || selector?.type === 'row';

/** What texts show now, by what they showed. No two values become one. */
function newFields(row: Row, { before, after, from, to }: Sources): ReadonlyMap<string, DataBinding> {
  const fields = new Map<string, DataBinding>();
  const taken = new Set<string>();
  const take = (binding: DataBinding, next: DataBinding | undefined) => {
    if (!next) return;
    fields.set(nameOf(binding), next);
    taken.add(nameOf(next));
  };
  const isFree = (binding: DataBinding) => !taken.has(nameOf(binding));
  const shown = [...new Map(bindingsIn(row).map((binding) => [nameOf(binding), binding])).values()];
  // The points of the championship may have stood in a list of cars already.
  for (const binding of shown)
    if (!meaningIn(binding, before) && meaningIn(binding, after)) take(binding, binding);
  const open = shown.filter((one) => !fields.has(nameOf(one)));
  // A lap's time belongs where the time of a lap stood.
  const laps = open.filter((one) => meaningOf(one, before) === 'lap');
  for (const binding of new Set([...laps, ...open])) {
    const meaning = meaningOf(binding, before);
    const isLeftOut = binding.scope === 'item' || (isItemList(to) && momentary.has(nameOf(binding)));
    const others =
      meaning === 'figure' && isItemList(to)
        ? [...(after.figure ?? []), ...(after.next ?? [])]
        : after[meaning ?? 'name'];
    if (meaning) take(binding, others?.find(isFree) ?? (isLeftOut ? undefined : binding));
  }
  // What is left of records can't stay. Values of cars can: most records are about one, and the next list may have them.
  const others = isItemList(to) ? fieldsOf(to.type) : [];
  for (const binding of shown.filter((one) => one.scope === 'item' && !fields.has(nameOf(one)))) {
    const meaning = meaningOf(binding, before);
    const ofCar = meaning && ofCars[meaning]?.[0];
    const type = pointOf(binding, from)?.valueType;
    const alike = others.find((one) => isFree(one) && pointOf(one, to)?.valueType === type);
    take(binding, ofCar ?? alike ?? car('row', carFieldForItemPoint(pointOf(binding, from)) as 'position'));
  }
  return fields;
}

/** What the texts of the row show of it, in their order. */
function bindingsIn(row: Row): DataBinding[] {
  return row.flatMap((element) => {
    if (element.type === 'stack') return bindingsIn(element.children);
    return element.type === 'dataText' && isOfRow(element.binding) ? [element.binding] : [];
  });
}

function meaningIn(binding: DataBinding, meanings: RowMeanings): Meaning | undefined {
  const known = Object.entries(meanings) as [Meaning, readonly DataBinding[]][];
  return known.find(([, bindings]) => bindings.some((one) => nameOf(one) === nameOf(binding)))?.[0];
}

/** Also of what was left standing when the list was another one. */
function meaningOf(binding: DataBinding, meanings: RowMeanings): Meaning | undefined {
  const found = [meanings, ...usualMeanings].find((one) => meaningIn(binding, one));
  return found && meaningIn(binding, found);
}

const ofCars = rowMeanings({ type: 'standingsAll' }, []);
const usualMeanings = [ofCars, rowMeanings({ type: 'championshipStandings' }, [])];

const fieldsOf = (kind: string): DataBinding[] =>
  itemDataPoints
    .filter(({ itemKind }) => itemKind === kind)
    .map(({ key }) => ({ scope: 'item', field: key }));

/** What a car has in place of a value that only records have. */
function carFieldForItemPoint(point: DataPoint | undefined): string {
  if (!point) return 'driverName';
  if (point.imageValued) return 'teamLogo';
  if (point.colorValued) return 'classColor';
  if (point.countryValued) return 'country';
  if (point.valueType === 'timeSec') return 'lastLapTimeSec';
  if (point.valueType === 'gapSec') return 'gapToLeaderSec';
  if (isNumericValueType(point.valueType)) return 'position';
  return point.valueType === 'boolean' ? 'onPitRoad' : 'driverName';
}

const pointOf = ({ scope, field }: DataBinding, list: ListSource): DataPoint | undefined =>
  scope === 'item' ? itemDataPointFor(list.type, field) : findDataPoint(scope, field);

function rebound(element: GraphicElement, change: Change): GraphicElement {
  // What stands in the rows of another list is about that one.
  if ('row' in element) return element;
  if (element.type === 'stack') {
    const { children, ...stack } = element;
    const next = withBindings(stack, change) as typeof stack;
    const inside = mapSame(children, (child) => rebound(child, change));
    return next === stack && inside === children ? element : { ...next, children: inside };
  }
  const next = withBindings(element, change) as GraphicElement;
  // It waited for something that never comes in this list: without its condition it would always be there.
  const isLoose = element.visible !== undefined && next.visible === undefined;
  const kept = isLoose ? { ...next, off: true } : next;
  return element.type === 'dataText' && kept.type === 'dataText' ? reworded(element, kept, change) : kept;
}

/** In the form of the new value. */
function reworded(before: DataTextElement, text: DataTextElement, { from, to }: Change): DataTextElement {
  const { binding, fallback } = text;
  if (binding === before.binding) {
    // Records may be of no car at all: then nothing shows.
    const isLost = isItemList(to) && isOfRow(binding) && binding.scope !== 'listRow';
    return isLost ? { ...text, fallback: { mode: 'hide' } } : text;
  }
  const [was, is] = [pointOf(before.binding, from), pointOf(binding, to)];
  const isOtherKind = was?.valueType !== is?.valueType;
  // Drivers who aren't here have no car, and so neither a number nor a dash in its place.
  const isOfCarAlone = to.type === 'customData' && to.includeAbsent && is?.topic === 'standings';
  const formats = is ? formatOptionsFor(is) : [];
  const kept = formats.find((one) => one === text.format) ?? formats.find(isRaceGapFormat);
  return patched(text, {
    format: kept ?? is?.defaultFormatter ?? 'plain',
    ...(is?.nullable && fallback === undefined && { fallback: '—' }),
    ...(isOfCarAlone && { fallback: { mode: 'hide' } }),
    formatWords: undefined,
    ...(isOtherKind && { prefix: undefined, suffix: undefined, decimals: is && usualForm(is).decimals }),
  });
}

/** All bindings within a part of an element. Undefined: it can't be without what is gone. */
function withBindings(value: unknown, change: Change): unknown {
  if (Array.isArray(value)) {
    const next = value.map((one) => withBindings(one, change));
    if (next.every((one, index) => one === value[index])) return value;
    const left = next.filter((one) => one !== undefined);
    return left.length > 0 ? left : undefined;
  }
  if (!isRecord(value)) return value;
  if (isBinding(value)) return newBinding(value, change);
  if (isCondition(value)) return newCondition(value, change);
  const next = Object.fromEntries(
    Object.entries(value).map(([key, part]) => [key, withBindings(part, change)]),
  );
  return value.when !== undefined && next.when === undefined ? undefined : patched(value, next);
}

const isBinding = (value: object): value is DataBinding =>
  'scope' in value && 'field' in value && typeof value.field === 'string';
const isCondition = (value: object): value is VisibilityCondition =>
  'all' in value && Array.isArray(value.all);

function newBinding(binding: DataBinding, change: Change): DataBinding {
  if (!isOfRow(binding)) return binding;
  const next = change.next(binding);
  if (next) return equal(next, binding) ? binding : next;
  return binding.scope === 'item'
    ? car('row', carFieldForItemPoint(pointOf(binding, change.from)) as 'position')
    : binding;
}

/** A test goes with its value, unless the new one can be tested in the same way. */
function newCondition(condition: VisibilityCondition, change: Change): VisibilityCondition | undefined {
  const { from, to } = change;
  const all = condition.all.flatMap((test) => {
    const { binding } = test;
    if (!isOfRow(binding)) return [test];
    const next = change.next(binding);
    const isAlike = next && pointOf(next, to)?.valueType === pointOf(binding, from)?.valueType;
    if (isAlike) return [equal(next, binding) ? test : { ...test, binding: next }];
    return binding.scope === 'item' ? [] : [test];
  });
  if (all.length === 0) return undefined;
  return all.length === condition.all.length && all.every((test, index) => test === condition.all[index])
    ? condition
    : { ...condition, all };
}
