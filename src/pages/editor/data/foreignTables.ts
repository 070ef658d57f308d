// Tables that come along with a graphic or a package, brought in without spoiling what is there.
import equal from 'fast-deep-equal';
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { CustomDataCollection, CustomDataField, FieldRef } from '#common/document/data/types.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { MAX_DOCUMENT_DEPTH } from '#common/document/isDeeper.ts';
import { customFieldKey, isCustomDataId, parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { newId } from '../doc/newId.ts';
import './dataTexts.ts';
import { storeFault } from './storableTables.ts';

type Tables = readonly CustomDataCollection[];
type Failure = { readonly ok: false; readonly error: string };

const fail = (error: string): Failure => ({ ok: false, error });

/** The result, unless it would break the rules of tables. */
function checked<T extends { readonly tables: Tables }>(result: T): ({ readonly ok: true } & T) | Failure {
  // Looks at the joined tables as a whole, so a fault that arises only from both sides together is
  // found too.
  const fault = storeFault(result.tables);
  return fault ? fail(fault.error) : { ok: true, ...result };
}

/**
 * Adds tables and fields by their ids. A field that both sides have must be the same one. `copyRows`: with the cells that
 * are missing here; those that are there stay.
 */
export function mergeCustomDataCollections(
  current: Tables,
  incoming: Tables,
  copyRows = false,
): { readonly ok: true; readonly tables: Tables } | Failure {
  if (validateCollections(incoming)) return fail('custom_data_invalid');
  const added = new Map(incoming.map((table) => [table.id, table]));
  // Clashes are looked for before anything is joined: a single one refuses the whole import.
  const clashes = current.some((table) => {
    const other = added.get(table.id);
    return other !== undefined && !fits(table, other);
  });
  if (clashes) return fail('custom_data_conflict');
  const merged = current.map((table) => {
    const other = added.get(table.id);
    // What is left in `added` after this pass are the tables that are unknown here, so `fresh`
    // must be worked out after `merged`.
    added.delete(table.id);
    if (!other) return table;
    const known = new Set(table.fields.map(({ id }) => id));
    const rows = { ...table.rows };
    // The own row is spread last and wins: { a: 9, b: 2 } from there and { a: 1 } from here give {
    // a: 1, b: 2 }. `rows` is a copy, so the current table stays as it was.
    for (const [key, row] of copyRows ? Object.entries(other.rows) : []) rows[key] = { ...row, ...rows[key] };
    return { ...table, fields: [...table.fields, ...other.fields.filter(({ id }) => !known.has(id))], rows };
  });
  const fresh = [...added.values()].map((table) => (copyRows ? table : { ...table, rows: {} }));
  return checked({ tables: [...merged, ...fresh] });
}

/**
 * Looks at the incoming fields alone: one that is missing here fits, as it will be added, and
 * further own fields don't matter. Names aren't compared; the own ones stay.
 */
function fits(table: CustomDataCollection, other: CustomDataCollection): boolean {
  return (
    table.scope === other.scope &&
    other.fields.every((field) => {
      const own = table.fields.find(({ id }) => id === field.id);
      return !own || (isSameKind(own, field) && equal(own.calculation, field.calculation));
    })
  );
}

function isSameKind(a: CustomDataField, b: CustomDataField): boolean {
  return a.type === b.type && (a.unit ?? 'scalar') === (b.unit ?? 'scalar');
}

/** Whether an own field can take the place of a foreign one: what reads it goes on working. */
export function canConnect(
  foreign: { readonly table: CustomDataCollection; readonly field: CustomDataField },
  own: { readonly table: CustomDataCollection; readonly field: CustomDataField },
): boolean {
  // Unlike `fits` this leaves calculations aside: a typed column may stand in for a calculated one
  // as long as scope, type and unit agree.
  return foreign.table.scope === own.table.scope && isSameKind(foreign.field, own.field);
}

export interface FieldMapping {
  readonly source: FieldRef;
  readonly target: FieldRef;
}

export interface ImportedTables {
  readonly tables: Tables;
  /** Where each foreign field has gone. */
  readonly mappings: readonly FieldMapping[];
  readonly newFields: number;
  readonly connectedFields: number;
}

/** By `fieldRefKey` of every foreign field: the own field that takes its place, or null for a new one. */
export type ImportChoices = Readonly<Record<string, FieldRef | null>>;

/**
 * Leaves room for the ending: 65 characters and " imported" make 74, with " 2" behind it 76.
 */
const MAX_BASE_NAME = 65;

/**
 * Works in two passes. The first gives each foreign field its target, an own field or a new id;
 * the second builds the new tables and rewrites their calculations with the finished mappings.
 * `own` is never changed: new tables are put behind it, and the first failure ends the import with
 * nothing but an error code.
 */
export function mapImportedCollections(
  own: Tables,
  foreign: Tables,
  choices: ImportChoices,
  { copyRows = false, makeId = () => newId('cd') } = {},
): ({ readonly ok: true } & ImportedTables) | Failure {
  if (storeFault(own) || validateCollections(foreign)) return fail('custom_data_invalid');
  // Table and field ids share one set, with the foreign ones in it: a new id that equals an old
  // foreign one would make it unclear which of them a reference means.
  const used = new Set(
    [...own, ...foreign].flatMap(({ id, fields }) => [id, ...fields.map((field) => field.id)]),
  );
  const takeId = () => {
    const id = makeId();
    if (used.has(id) || !isCustomDataId(id)) return null;
    used.add(id);
    return id;
  };

  const mappings: FieldMapping[] = [];
  const made: {
    readonly table: CustomDataCollection;
    readonly from: CustomDataCollection;
    readonly moved: [CustomDataField, string][];
  }[] = [];
  for (const from of foreign) {
    for (const field of from.fields) {
      const source = { collectionId: from.id, fieldId: field.id };
      const choice = choices[fieldRefKey(source)];
      // Undefined is a field nobody has decided on; null is the decision to make a new one.
      if (choice === undefined) return fail('custom_data_mapping_incomplete');
      if (choice) {
        const table = own.find(({ id }) => id === choice.collectionId);
        const target = table?.fields.find(({ id }) => id === choice.fieldId);
        if (!table || !target || !canConnect({ table: from, field }, { table, field: target }))
          return fail('custom_data_mapping_incompatible');
        mappings.push({ source, target: { ...choice } });
        continue;
      }
      // A new table is made with its first new field, so a foreign table whose fields are all
      // connected leaves none behind.
      let entry = made.find((one) => one.from === from);
      if (!entry) {
        const id = takeId();
        if (id === null) return fail('custom_data_id_collision');
        const name = importedName(from.name, [...own, ...made.map(({ table }) => table)]);
        entry = { table: { id, name, scope: from.scope, fields: [], rows: {} }, from, moved: [] };
        made.push(entry);
      }
      const fieldId = takeId();
      if (fieldId === null) return fail('custom_data_id_collision');
      entry.moved.push([field, fieldId]);
      mappings.push({ source, target: { collectionId: entry.table.id, fieldId } });
    }
  }

  // Has to wait until all mappings are known, as a calculation may read a field that comes later
  // or in another table. The new id is set after the spread, or the foreign one would remain.
  const tables = made.map(({ table, from, moved }) => ({
    ...table,
    fields: moved.map(([field, id]) => ({ ...remapCustomFieldRefs(field, mappings), id })),
    rows: copyRows ? movedRows(from, moved) : {},
  }));
  const newFields = made.reduce((sum, { moved }) => sum + moved.length, 0);
  return checked({
    tables: [...own, ...tables],
    mappings,
    newFields,
    connectedFields: mappings.length - newFields,
  });
}

/** "Stars imported", "Stars imported 2". */
function importedName(name: string, tables: Tables): string {
  const base = `${name.slice(0, MAX_BASE_NAME)} imported`;
  const isTaken = (text: string) => tables.some((table) => table.name === text);
  if (!isTaken(base)) return base;
  let number = 2;
  while (isTaken(`${base} ${number}`)) number += 1;
  return `${base} ${number}`;
}

/**
 * Row keys stay, cells move to their new field ids. Cells of connected fields are not copied, and
 * a row with nothing else disappears: with cd-x connected and cd-y moved to cd-new1, { 5: { cd-x:
 * 1 }, 6: { cd-y: 2 } } becomes { 6: { cd-new1: 2 } }.
 */
function movedRows(
  { rows }: CustomDataCollection,
  moved: readonly (readonly [CustomDataField, string])[],
): CustomDataCollection['rows'] {
  const entries = Object.entries(rows).map(([key, row]) => {
    const cells = moved.flatMap(([{ id }, newId]) => (Object.hasOwn(row, id) ? [[newId, row[id]]] : []));
    return [key, Object.fromEntries(cells)] as const;
  });
  return Object.fromEntries(entries.filter(([, row]) => Object.keys(row).length > 0));
}

const readers: ReadonlySet<unknown> = new Set(['field', 'lookup', 'tableRank']);

/** A copy of a graphic, a field or a calculation that reads the fields at their new places. */
export function remapCustomFieldRefs<T>(value: T, mappings: readonly FieldMapping[]): T {
  const targets = new Map(mappings.map(({ source, target }) => [fieldRefKey(source), target]));
  const visit = (part: unknown, depth: number): unknown => {
    // The depth limit bounds the recursion; what lies deeper is handed back as it is, neither
    // copied nor remapped.
    if (typeof part !== 'object' || part === null || depth > MAX_DOCUMENT_DEPTH) return part;
    if (Array.isArray(part)) return part.map((item) => visit(item, depth + 1));
    const copy: Record<string, unknown> = Object.fromEntries(
      Object.entries(part).map(([name, member]) => [name, visit(member, depth + 1)]),
    );
    const { scope, field, kind, collectionId, fieldId } = copy;
    // Bindings name their field in a single text key. It is taken apart, looked up and written
    // again with the type it had; a key without a mapping stays.
    const bound =
      (scope === 'car' || scope === 'session') && typeof field === 'string' && parseCustomFieldKey(field);
    const boundTo = bound && targets.get(fieldRefKey(bound));
    if (boundTo) copy.field = customFieldKey({ ...boundTo, type: bound.type });
    // Parts of a calculation hold the two ids separately, so the target simply replaces both. Each
    // reference is looked up once by its old place, and a new place is never mapped again.
    const isRead = readers.has(kind) && typeof collectionId === 'string' && typeof fieldId === 'string';
    const target = isRead && targets.get(fieldRefKey({ collectionId, fieldId }));
    return target ? { ...copy, ...target } : copy;
  };
  return visit(value, 0) as T;
}

/** Why tables could not come in. */
export function foreignTablesFault(error: string, t: Translate): string {
  // Comes first, as a code that speaks of a lookup may also contain a word that the test for
  // limits looks for.
  if (/lookup/.test(error)) return t('control.myData.bundle.error.lookup');
  const isLimit = /collections|fields|limit|too_large/.test(error);
  return t(`control.myData.bundle.error.${isLimit ? 'limits' : 'incompatible'}`);
}
