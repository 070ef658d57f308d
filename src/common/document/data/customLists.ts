// Lists of drivers in the order of a field of the operator's own tables.
import { parseCustomFieldKey } from '../../domain/data/customFields.ts';
import type { CustomListFilter, CustomListSource } from '../../domain/data/listSource.ts';
import { isPlaced, UNCLASSIFIED } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { hasOnly } from '../../lib/hasOnly.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { customDataLimits } from './customDataLimits.ts';
import { type CustomDataSources, findCustomField, readFoundField } from './readCustomField.ts';
import type { CustomCellValue } from './types.ts';

export interface CustomListRow {
  custId: number;
  /** Null for a driver who isn't in the session. */
  car: StandingsCar | null;
}

const filterOps = ['hasValue', 'eq', 'ne', 'gt', 'gte', 'lt', 'lte'];
const listKeys = ['type', 'binding', 'direction', 'onlySavedRows', 'includeAbsent', 'filter'];

/** The cars of the session, without those that the list leaves out. */
export function customListCars(
  list: CustomListSource,
  cars: readonly StandingsCar[],
  sources: CustomDataSources,
): StandingsCar[] {
  // A list that fails validation or whose field can't be found gives no cars at all, not an error,
  // so callers get the same empty result as for a session without matches.
  const table = tableOf(list, sources);
  if (!table) return [];
  const { rows } = table.collection;
  // Rows of driver tables are keyed by customer id and no key starts with 0 or a minus, so a car
  // with such an id is dropped before its value is read. The number is turned into a string key by
  // Object.hasOwn. Each value is read once and carried along, so the filter and the sort see the
  // same one; the later sort keys, down to carIdx, keep the order fixed when values tie.
  return cars
    .filter(({ custId }) => custId > 0 && (!list.onlySavedRows || Object.hasOwn(rows, custId)))
    .map((car) => ({ car, value: readFoundField(table, sources, { car, custId: car.custId }) }))
    .filter(({ value }) => matchesCustomListFilter(list.filter, value))
    .sort(
      (a, b) =>
        compareValues(a.value, b.value, list.direction) ||
        placeOf(a.car) - placeOf(b.car) ||
        a.car.custId - b.car.custId ||
        a.car.carIdx - b.car.carIdx,
    )
    .map(({ car }) => car);
}

/** With `includeAbsent` one row for each driver whom the table holds, else the cars. */
export function customListRows(
  list: CustomListSource,
  cars: readonly StandingsCar[],
  sources: CustomDataSources,
): CustomListRow[] {
  if (!list.includeAbsent)
    return customListCars(list, cars, sources).map((car) => ({ custId: car.custId, car }));
  const table = tableOf(list, sources);
  if (!table) return [];
  // A Map keeps the last entry for a repeated key, so walking the cars backwards lets the first
  // car of a customer id win. toReversed makes a copy and leaves the caller's list in order.
  const carOf = new Map(cars.toReversed().map((car) => [car.custId, car]));
  // Rows decide who is listed here, so a car whose driver has no row is left out, even if the
  // field has a default.
  return Object.keys(table.collection.rows)
    .map(Number)
    .filter((custId) => Number.isSafeInteger(custId) && custId > 0)
    .map((custId) => {
      // An absent driver still gets a value, because the row is looked up by custId when there is
      // no car.
      const car = carOf.get(custId) ?? null;
      return { custId, car, value: readFoundField(table, sources, { car, custId }) };
    })
    .filter(({ value }) => matchesCustomListFilter(list.filter, value))
    .sort(
      (a, b) =>
        compareValues(a.value, b.value, list.direction) ||
        placeOf(a.car) - placeOf(b.car) ||
        a.custId - b.custId,
    )
    .map(({ custId, car }) => ({ custId, car }));
}

export function matchesCustomListFilter(
  filter: CustomListFilter | undefined,
  value: CustomCellValue,
): boolean {
  if (!filter) return true;
  // A missing value fails every filter, also 'ne': a driver without a value is not listed under
  // "ne 5".
  if (value === null) return false;
  const { op, value: wanted } = filter;
  // 0 and false count as values; only null and the empty text do not.
  if (op === 'hasValue') return value !== '';
  if (op === 'eq') return value === wanted;
  if (op === 'ne') return value !== wanted;
  // Ordering is for numbers alone. Without this check the operators below would compare texts by
  // their characters.
  if (typeof value !== 'number' || typeof wanted !== 'number') return false;
  if (op === 'gt') return value > wanted;
  if (op === 'gte') return value >= wanted;
  // What is left is 'lte', as validation admits no operator outside filterOps.
  return op === 'lt' ? value < wanted : value <= wanted;
}

/** The code of the first fault; null for a valid list. */
export function validateCustomList(list: unknown): string | null {
  if (!isRecord(list) || !hasOnly(list, listKeys) || list.type !== 'customData')
    return 'repeater_custom_list_invalid';
  // The binding is checked before the filter, because the field's type decides which filters are
  // valid.
  const fieldType = boundFieldType(list.binding);
  if (!fieldType) return 'repeater_custom_binding_invalid';
  const { direction, onlySavedRows, includeAbsent, filter } = list;
  const isSwitch = (value: unknown) => value === undefined || typeof value === 'boolean';
  if (direction !== undefined && direction !== 'asc' && direction !== 'desc')
    return 'repeater_custom_list_invalid';
  if (!isSwitch(onlySavedRows) || !isSwitch(includeAbsent)) return 'repeater_custom_list_invalid';
  return filter === undefined || isFilter(filter, fieldType) ? null : 'repeater_custom_filter_invalid';
}

/**
 * Reads the type out of the field key alone, without looking whether such a field exists. Types
 * that a list can't sort or filter by, such as 'color', give null.
 */
function boundFieldType(binding: unknown): 'number' | 'text' | 'boolean' | null {
  if (!isRecord(binding) || !hasOnly(binding, ['scope', 'selector', 'field'])) return null;
  const { scope, selector, field } = binding;
  if (scope !== 'car' || !isRecord(selector) || !hasOnly(selector, ['type']) || selector.type !== 'row')
    return null;
  const type = typeof field === 'string' ? parseCustomFieldKey(field)?.type : undefined;
  return type === 'number' || type === 'text' || type === 'boolean' ? type : null;
}

function isFilter(filter: unknown, fieldType: 'number' | 'text' | 'boolean'): boolean {
  if (!isRecord(filter) || !hasOnly(filter, ['op', 'value'])) return false;
  const { op, value } = filter;
  if (typeof op !== 'string' || !filterOps.includes(op)) return false;
  // This operator compares with nothing, so a value beside it makes the filter invalid.
  if (op === 'hasValue') return value === undefined;
  // Number.isFinite converts nothing, so the text '5' is refused along with NaN and Infinity.
  if (fieldType === 'number') return Number.isFinite(value);
  if (op !== 'eq' && op !== 'ne') return false;
  return fieldType === 'boolean'
    ? typeof value === 'boolean'
    : typeof value === 'string' && value.length <= customDataLimits.textLength;
}

/**
 * Validates the list on each call, so both list functions can rely on its shape afterwards. The
 * scope check leaves out team and class tables, which a car binding could also read but whose rows
 * are not keyed by driver.
 */
function tableOf(list: CustomListSource, { customData }: CustomDataSources) {
  if (!customData || validateCustomList(list) !== null) return null;
  const found = findCustomField(list.binding, customData.collections);
  return found?.collection.scope === 'driver' ? found : null;
}

/** Cars without a place come after the others, and drivers without a car last. */
function placeOf(car: StandingsCar | null): number {
  // Two absent drivers differ by 0 here and fall through to the comparison by customer id.
  if (!car) return Number.MAX_SAFE_INTEGER;
  return isPlaced(car.position) ? car.position : UNCLASSIFIED;
}

/** Cars without a value stand last in both directions. */
function compareValues(a: CustomCellValue, b: CustomCellValue, direction: CustomListSource['direction']) {
  // Two nulls are equal too, which hands the decision to the place.
  if (a === b) return 0;
  // The null cases return before the direction is applied, otherwise 'desc' would move them to the
  // front.
  if (a === null) return 1;
  if (b === null) return -1;
  // For 3 and 5 the first factor is -1: 'asc' keeps 3 first, 'desc' turns it into 1 and puts 5
  // first. Texts compare by character code, so 'Z' comes before 'a', and false comes before true.
  return (a < b ? -1 : 1) * (direction === 'desc' ? -1 : 1);
}
