// The field of a table that says which place a driver has by another field of it.
import equal from 'fast-deep-equal';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { findCustomField } from '#common/document/data/readCustomField.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import { storeFault } from '../data/storableTables.ts';

type Tables = readonly CustomDataCollection[];

/** What a list of drivers is ordered by. */
export interface DriverOrder {
  readonly binding: DataBinding;
  readonly direction?: 'asc' | 'desc' | undefined;
}

interface PlaceField {
  readonly tables: Tables;
  /** As bindings name the field. */
  readonly key: string;
  readonly added: boolean;
}

/** None for an order that no table has. */
export function findPlaceField(tables: Tables, order: DriverOrder): string | null {
  const wanted = placeBy(tables, order);
  if (!wanted) return null;
  for (const table of tables) {
    const field = table.fields.find(({ calculation }) => equal(calculation, wanted.calculation));
    if (field) return keyOf(table, field);
  }
  return null;
}

/** One that is there already is taken. Null where the tables can't hold it. */
export function addPlaceField(
  tables: Tables,
  order: DriverOrder,
  name: string,
  newFieldId: () => string,
): PlaceField | null {
  const known = findPlaceField(tables, order);
  if (known) return { tables, key: known, added: false };
  const place = placeBy(tables, order);
  if (!place) return null;
  const { collection, calculation } = place;
  const field: CustomDataField = {
    id: newFieldId(),
    name: freeName(collection, name),
    type: 'number',
    unit: 'count',
    calculation,
  };
  const table = { ...collection, fields: [...collection.fields, field] };
  const next = tables.map((one) => (one === collection ? table : one));
  return storeFault(next) ? null : { tables: next, key: keyOf(table, field), added: true };
}

function placeBy(tables: Tables, { binding, direction = 'asc' }: DriverOrder) {
  const found = findCustomField(binding, tables);
  if (found?.collection.scope !== 'driver') return null;
  const { collection, field } = found;
  return {
    collection,
    calculation: { kind: 'tableRank', collectionId: collection.id, fieldId: field.id, order: direction },
  };
}

const keyOf = ({ id: collectionId }: CustomDataCollection, { type, id: fieldId }: CustomDataField) =>
  customFieldKey({ type, collectionId, fieldId });

/** So much of a name stays in front of a number. */
const NAME_BEFORE_NUMBER = customDataLimits.nameLength - 4;

function freeName({ fields }: CustomDataCollection, wanted: string): string {
  const isTaken = (name: string) => fields.some((field) => field.name === name);
  let name = wanted.slice(0, customDataLimits.nameLength);
  for (let count = 2; isTaken(name); count++) name = `${wanted.slice(0, NAME_BEFORE_NUMBER)} ${count}`;
  return name;
}
