import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Table } from './table.ts';

/** Rows that are looked at for their keys. */
const SAMPLE_ROWS = 50;
/** All fields that a table can have, its key and one more. */
const MAX_HEADERS = customDataLimits.fields + 2;

/** The list at the path as a table; null when there is none. */
export function jsonFeedTable(value: unknown, rowsPath: string): Table | null {
  const list = valueAtPath(value, rowsPath.trim());
  if (!Array.isArray(list)) return null;
  const found = list.flatMap((row: unknown, index) => (isRecord(row) ? [{ row, number: index + 1 }] : []));
  const keys = found.slice(0, SAMPLE_ROWS).flatMap(({ row }) => Object.keys(row));
  const headers = [...new Set(keys)].slice(0, MAX_HEADERS);
  return {
    headers,
    rows: found.map(({ row }) => headers.map((key) => (Object.hasOwn(row, key) ? row[key] : undefined))),
    rowNumbers: found.map(({ number }) => number),
  };
}

/** "data.rows.0" steps through records by key and through lists by number. */
function valueAtPath(value: unknown, path: string): unknown {
  return path
    .split('.')
    .filter(Boolean)
    .reduce<unknown>((inner, step) => {
      if (Array.isArray(inner)) return /^\d+$/.test(step) ? inner[Number(step)] : undefined;
      return isRecord(inner) && Object.hasOwn(inner, step) ? inner[step] : undefined;
    }, value);
}
