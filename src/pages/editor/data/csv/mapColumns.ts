// Where each column of a file goes: proposed by its name, then decided by the operator.
import { customDataLimits as limits } from '#common/document/data/customDataLimits.ts';
import { keyHeads, normaliseHeader } from '#common/document/data/tableHeads.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import type { CalcUnit } from '#common/domain/calcLimits.ts';
import { resultHeaders } from '#common/domain/columns/csv.ts';
import type { CustomFieldType } from '#common/domain/data/customFields.ts';
import { readForeignNumber } from '../../../core/texts/numbers.ts';
import { type DriverKeys, isNameHead, nameColumnField } from '../driverNames.ts';
import type { ImportMapping } from './importRows.ts';
import type { ParsedCsv } from './parseCustomDataCsv.ts';
import { parseCsvBoolean } from './readCell.ts';

export type CsvColumnPlan =
  | { readonly kind: 'skip' }
  | { readonly kind: 'field'; readonly fieldId: string }
  /** The names of the drivers. */
  | { readonly kind: 'names' }
  | { readonly kind: 'new'; readonly type: CustomFieldType };

export interface CsvMappingProposal {
  /** The column that says whom a line is about. */
  readonly keyColumn?: number;
  /** What it holds in place of member ids. */
  readonly keyKind?: keyof DriverKeys;
  /** One for each header. */
  readonly columns: readonly CsvColumnPlan[];
}

type Csv = Omit<ParsedCsv, 'ok'>;

/** `keyNames`: what the key is called in the operator's language. */
export function proposeCsvMapping(
  table: CustomDataCollection,
  csv: Csv,
  keyNames: readonly string[],
): CsvMappingProposal {
  const { headers } = csv;
  const isDriver = table.scope === 'driver';
  const key = keyColumnOf(table, headers, keyNames);
  const names = isDriver ? nameColumnField(table) : undefined;
  const free = new Set(
    table.fields.filter(({ type, calculation }) => type !== 'image' && calculation === undefined),
  );
  let room = limits.fields - table.fields.length;
  let hasNames = false;

  const columns = headers.map((header, index): CsvColumnPlan => {
    if (index === key?.column) return { kind: 'skip' };
    const name = normaliseHeader(header);
    const field = [...free].find((candidate) => normaliseHeader(candidate.name) === name);
    if (field) {
      free.delete(field);
      hasNames ||= field === names;
      return field === names ? { kind: 'names' } : { kind: 'field', fieldId: field.id };
    }
    const isName = isDriver && isNameHead(header);
    if (isName && !hasNames && (names ? free.delete(names) : room > 0)) {
      hasNames = true;
      if (!names) room -= 1;
      return { kind: 'names' };
    }
    if (isName || (isDriver && isNumberHead(header)) || room <= 0) return { kind: 'skip' };
    room -= 1;
    return { kind: 'new', type: typeOfColumn(csv, index) };
  });
  return {
    ...(key && { keyColumn: key.column }),
    ...(key?.kind && { keyKind: key.kind }),
    columns,
  };
}

/** Whether a column with that head holds car numbers. */
export function isNumberHead(header: string): boolean {
  const names = [...resultHeaders.carNumber, 'startnummer', 'dorsal', 'númerodocarro', 'numerodocarro', 'nr'];
  return names.includes(normaliseHeader(header));
}

/** Member ids are sure; names and car numbers do where there are none. */
function keyColumnOf(
  { scope }: CustomDataCollection,
  headers: readonly string[],
  keyNames: readonly string[],
): { readonly column: number; readonly kind?: keyof DriverKeys } | null {
  if (scope === 'broadcast') return null;
  const known = [...keyHeads[scope], ...keyNames.map(normaliseHeader)];
  // "Driver" may be what the operator calls the key, and still be the head of a column of names.
  const isOfNames = (header: string) => scope === 'driver' && isNameHead(header);
  const column = headers.findIndex((header) => known.includes(normaliseHeader(header)) && !isOfNames(header));
  if (column >= 0) return { column };
  if (scope !== 'driver') return null;
  const byName = headers.findIndex(isNameHead);
  if (byName >= 0) return { column: byName, kind: 'name' };
  const byNumber = headers.findIndex(isNumberHead);
  return byNumber >= 0 ? { column: byNumber, kind: 'number' } : null;
}

/** What all cells of the column can be read as. */
function typeOfColumn({ rows, decimalComma }: Csv, column: number): CustomFieldType {
  const cells = rows.map((row) => row[column]?.trim() ?? '').filter((cell) => cell !== '');
  const all = (test: (cell: string) => boolean) => cells.length > 0 && cells.every(test);
  // "007" is a name.
  if (all((cell) => !/^0\d/.test(cell) && readForeignNumber(cell, decimalComma) !== null)) return 'number';
  if (all((cell) => cell.length > 1 && parseCsvBoolean(cell) !== null)) return 'boolean';
  return all((cell) => /^#(?:[\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.test(cell)) ? 'color' : 'text';
}

const units: readonly (readonly [RegExp, CalcUnit])[] = [
  [/km\/h|kph|kmh/i, 'kph'],
  [/°c|celsius/i, 'celsius'],
  [/\bsec(?:ond)?s?\b|\bsekunden\b|\bsegundos\b|[([]s[)\]]/i, 'seconds'],
];

interface ApplyOptions {
  /** The id of the field that a column may make, one for each header. */
  readonly newIds: readonly string[];
  readonly mode?: ImportMapping['mode'];
  /** For lines that name drivers in another way than by their ids. */
  readonly drivers?: DriverKeys;
  /** What a new column of names is called where the file calls it nothing. */
  readonly nameFieldName?: string;
}

/** The table with its new fields, and which column fills which. */
export function applyCsvMapping(
  table: CustomDataCollection,
  { headers }: Csv,
  { keyColumn, keyKind, columns }: CsvMappingProposal,
  { newIds, mode = 'merge', drivers, nameFieldName = 'Name' }: ApplyOptions,
): { readonly table: CustomDataCollection; readonly mapping: ImportMapping } {
  const fields: CustomDataField[] = [...table.fields];
  const mapped: Record<string, number> = {};
  const map = (fieldId: string, column: number) => {
    if (!Object.hasOwn(mapped, fieldId)) mapped[fieldId] = column;
  };
  const add = (column: number, name: string, type: CustomFieldType) => {
    const id = newIds[column];
    if (!id || fields.length >= limits.fields) return;
    const unit = type === 'number' ? units.find(([form]) => form.test(name))?.[1] : undefined;
    fields.push({ id, name: freeName(name || String(column + 1), fields), type, ...(unit && { unit }) });
    map(id, column);
  };
  for (const [column, plan] of columns.entries()) {
    const header = headers[column] ?? '';
    const names = plan.kind === 'names' && table.scope === 'driver' ? nameColumnField({ fields }) : undefined;
    if (column === keyColumn && plan.kind !== 'names') continue;
    if (plan.kind === 'field') map(plan.fieldId, column);
    else if (names) map(names.id, column);
    else if (plan.kind === 'new') add(column, header, plan.type);
    else if (plan.kind === 'names' && table.scope === 'driver')
      add(column, isNameHead(header) ? header : nameFieldName, 'text');
  }
  return {
    table: { ...table, fields },
    mapping: {
      mode,
      fields: mapped,
      ...(keyColumn !== undefined && { keyColumn }),
      ...(keyKind && { driverKey: { by: keyKind, ids: drivers?.[keyKind] ?? new Map() } }),
    },
  };
}

/** "Points 2" where there are points already. */
function freeName(wanted: string, fields: readonly CustomDataField[]): string {
  const taken = new Set(fields.map(({ name }) => name.toLowerCase()));
  const name = wanted.trim().slice(0, limits.nameLength);
  if (!taken.has(name.toLowerCase())) return name;
  const base = name.slice(0, limits.nameLength - 3);
  let number = 2;
  while (taken.has(`${base} ${number}`.toLowerCase())) number += 1;
  return `${base} ${number}`;
}
