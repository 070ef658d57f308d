/*
 * Finds a field of the operator's tables from a binding and reads its value for one subject.
 * Finding and reading are separate steps, so a caller with many subjects can find the field once
 * and read it for each row. Stored fields come from the table's rows with the default as fallback,
 * calculated ones from a snapshot that must match the revision of the tables. Whatever can't be
 * found or doesn't fit the field's type reads as null.
 */
import type { DataBinding } from '../../domain/data/binding.ts';
import { parseCustomFieldKey } from '../../domain/data/customFields.ts';
import { isBrandColour, isCustomCellValue } from './cells.ts';
import { type RowSubject, scopeFitsBinding, scopeKeyFor } from './scopeKeys.ts';
import type {
  CalculatedSnapshot,
  CustomCellValue,
  CustomDataCollection,
  CustomDataField,
  LiveCustomData,
} from './types.ts';

export interface CustomDataSources {
  readonly customData: LiveCustomData | null | undefined;
  readonly calculatedData: CalculatedSnapshot | null | undefined;
}

interface FoundField {
  collection: CustomDataCollection;
  field: CustomDataField;
}

/** The value of a field of the operator's own tables; null without one. */
export function readCustomField(
  binding: Pick<DataBinding, 'scope' | 'field'>,
  sources: CustomDataSources,
  subject: RowSubject = {},
): CustomCellValue {
  const found = findCustomField(binding, sources.customData?.collections ?? []);
  return found && readFoundField(found, sources, subject);
}

/** None when the field doesn't exist, has another type or can't be read with the binding's scope. */
export function findCustomField(
  { scope, field: text }: Pick<DataBinding, 'scope' | 'field'>,
  collections: readonly CustomDataCollection[],
): FoundField | null {
  const key = parseCustomFieldKey(text);
  const collection = key && collections.find(({ id }) => id === key.collectionId);
  if (!collection || !scopeFitsBinding(collection.scope, scope)) return null;
  // The type is part of the key, so a binding made for a number finds nothing once the field holds
  // text.
  const field = collection.fields.find(({ id, type }) => id === key.fieldId && type === key.type);
  return field ? { collection, field } : null;
}

export function readFoundField(
  { collection, field }: FoundField,
  { customData, calculatedData }: CustomDataSources,
  subject: RowSubject,
): CustomCellValue {
  const rowKey = scopeKeyFor(collection.scope, subject);
  if (rowKey === null) return null;
  const valid = (value: unknown) => (isCustomCellValue(field.type, value) ? value : null);
  if (field.calculation === undefined) {
    const row = ownValue(collection.rows, rowKey);
    // A null cell falls back to the default just as a missing one does, while 0, false and ''
    // stand as they are.
    return valid((row && ownValue(row, field.id)) ?? field.defaultValue);
  }
  // Results of an older version of the formulas may mean something else.
  if (!calculatedData || calculatedData.definitionRevision !== customData?.revision) return null;
  // The snapshot may lack the table, the row or the field; each gap ends in null.
  const results = ownValue(ownValue(calculatedData.values, collection.id) ?? {}, rowKey);
  const result = results && ownValue(results, field.id);
  if (!result || result.error) return null;
  // A calculated colour may also be a brand colour, which a stored cell is not given this extra
  // way in for.
  return field.type === 'color' && isBrandColour(result.value) ? result.value : valid(result.value);
}

function ownValue<T>(record: Readonly<Record<string, T>>, key: string): T | undefined {
  // Keys come from data, so a plain lookup of a word such as 'constructor' would find what objects
  // inherit.
  return Object.hasOwn(record, key) ? record[key] : undefined;
}
