// Everyone who writes the operator's tables runs this check first and refuses the whole change when it fails.
import { calcUnits } from '../../domain/calcLimits.ts';
import { customFieldTypes, isCustomDataId } from '../../domain/data/customFields.ts';
import { hasOnly } from '../../lib/hasOnly.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { compileCollections } from '../calc/compileCollections.ts';
import { isCustomCellValue } from './cells.ts';
import { customDataLimits } from './customDataLimits.ts';
import { isScopeKey } from './scopeKeys.ts';
import { type CustomDataCollection, type CustomDataField, customDataScopes } from './types.ts';

/** `path` leads to the fault: "collections.0.fields.2.id". */
export interface CollectionsFault {
  error: string;
  path: string;
}

const collectionKeys = ['id', 'name', 'scope', 'fields', 'rows'];
const fieldKeys = ['id', 'name', 'type', 'defaultValue', 'unit', 'calculation'];

/** The first fault; null for valid tables. Without `checkSize` whoever writes them checks the size. */
export function validateCollections(collections: unknown, checkSize = true): CollectionsFault | null {
  if (!Array.isArray(collections) || collections.length > customDataLimits.collections)
    return { error: 'collections_invalid', path: 'collections' };
  // Shared by all tables of one call, so that an id used twice is found at its second use.
  const ids = new Set<string>();
  for (const [i, collection] of collections.entries()) {
    const fault = collectionFault(collection, `collections.${i}`, ids);
    if (fault) return fault;
  }
  // Compiling needs tables whose shape is already known to be right, so it comes after the loop.
  // The size comes last, because it writes out the whole set.
  return calculationFault(collections) ?? (checkSize ? sizeFault(collections) : null);
}

function collectionFault(collection: unknown, path: string, ids: Set<string>): CollectionsFault | null {
  if (!isRecord(collection) || !isNamed(collection) || !isOneOf(collection.scope, customDataScopes))
    return { error: 'collection_invalid', path };
  if (!hasOnly(collection, collectionKeys)) return { error: 'collection_property_unknown', path };
  // The cast runs ahead of the checks: only id, name and scope are proven here, fields and rows
  // are still unknown and are tested below.
  const { id, fields, rows, scope } = collection as unknown as CustomDataCollection;
  if (ids.has(id)) return { error: 'collection_id_duplicate', path: `${path}.id` };
  ids.add(id);

  if (!Array.isArray(fields) || fields.length > customDataLimits.fields)
    return { error: 'fields_invalid', path: `${path}.fields` };
  // Fields go first, because the cells of the rows are checked against this map.
  const known = new Map<string, CustomDataField>();
  for (const [i, field] of fields.entries()) {
    const fault = fieldFault(field, `${path}.fields.${i}`, known);
    if (fault) return fault;
    // Added only after its own check, otherwise each field would be found as its own duplicate.
    known.set(field.id, field);
  }

  // The broadcast has a single row, and the key test below also demands that it is called
  // 'broadcast'. No row at all is valid too.
  const maxRows = scope === 'broadcast' ? 1 : customDataLimits.rows;
  if (!isRecord(rows) || Object.keys(rows).length > maxRows)
    return { error: 'rows_invalid', path: `${path}.rows` };
  // Object.entries gives keys that look like whole numbers in rising order before the others, so
  // the first fault reported need not be the first one written.
  for (const [key, row] of Object.entries(rows)) {
    const rowPath = `${path}.rows.${key}`;
    if (!isScopeKey(scope, key)) return { error: 'row_key_invalid', path: rowPath };
    if (!isRecord(row)) return { error: 'row_invalid', path: rowPath };
    for (const [fieldId, value] of Object.entries(row)) {
      // A cell whose field isn't in the table gets undefined here and comes back as
      // 'field_unknown'.
      const error = cellError(known.get(fieldId), value);
      if (error) return { error, path: `${rowPath}.${fieldId}` };
    }
  }
  return null;
}

function fieldFault(
  field: unknown,
  path: string,
  known: ReadonlyMap<string, CustomDataField>,
): CollectionsFault | null {
  if (!isRecord(field) || !isNamed(field) || !isOneOf(field.type, customFieldTypes))
    return { error: 'field_invalid', path };
  if (!hasOnly(field, fieldKeys)) return { error: 'field_property_unknown', path };
  const { id, type, unit, defaultValue, calculation } = field as unknown as CustomDataField;
  // Only numbers carry a unit; even a known unit on a text is refused.
  if (unit !== undefined && (type !== 'number' || !isOneOf(unit, calcUnits)))
    return { error: 'unit_invalid', path };
  // Reading a calculated field never looks at the default, so one that was set would have no
  // effect.
  if (calculation !== undefined && defaultValue !== undefined)
    return { error: 'calculation_default_invalid', path };
  if (known.has(id)) return { error: 'field_id_duplicate', path: `${path}.id` };
  if (defaultValue !== undefined && !isCustomCellValue(type, defaultValue))
    return { error: 'default_type_invalid', path: `${path}.defaultValue` };
  return null;
}

function cellError(field: CustomDataField | undefined, value: unknown): string | null {
  if (!field) return 'field_unknown';
  // Comes before the type check, so even a null cell is refused in a calculated field.
  if (field.calculation !== undefined) return 'calculated_cell_readonly';
  return isCustomCellValue(field.type, value) ? null : 'cell_type_invalid';
}

/**
 * Turns the compiler's issue into this module's kind of fault. It must see all tables at once,
 * since an expression may read fields of another table.
 */
function calculationFault(collections: readonly CustomDataCollection[]): CollectionsFault | null {
  const compiled = compileCollections(collections);
  if (compiled.ok) return null;
  const { code, path, field } = compiled.issue;
  // An issue 'unknown_field' at '$.right' in field cd-f of table cd-t becomes
  // 'calculation_unknown_field' at 'cd-t.cd-f$.right'. An issue of the whole set has no field and
  // keeps its bare path.
  return {
    error: `calculation_${code}`,
    path: field ? `${field.collectionId}.${field.fieldId}${path}` : path,
  };
}

function sizeFault(collections: unknown): CollectionsFault | null {
  const path = 'collections';
  try {
    // Counts UTF-8 bytes, not characters: 'é' has a length of 1 but takes 2 bytes.
    const { length } = new TextEncoder().encode(JSON.stringify(collections));
    return length > customDataLimits.storeBytes ? { error: 'data_too_large', path } : null;
  } catch {
    // An expression of a newer version may hold anything, also what nests too deeply to be written.
    return { error: 'collections_invalid', path };
  }
}

function isNamed({ id, name }: Readonly<Record<string, unknown>>): boolean {
  // Trimming serves only to refuse blank names. The length is that of the name as given, spaces
  // included.
  return (
    isCustomDataId(id) &&
    typeof name === 'string' &&
    name.trim() !== '' &&
    name.length <= customDataLimits.nameLength
  );
}

function isOneOf(value: unknown, choices: readonly string[]): boolean {
  // The cast is for the compiler alone; includes compares strictly, so a value that is no string
  // simply isn't found.
  return choices.includes(value as string);
}
