/*
 * Turns one raw cell into a value that a field can keep. Empty cells are settled first, then
 * `read` converts by the field's type and `isCustomCellValue` has the last word.
 */
import { isCustomCellValue } from '#common/document/data/cells.ts';
import type { CustomCellValue, CustomDataField } from '#common/document/data/types.ts';

/**
 * Stricter than `Number`, which would also take "0x10" and "Infinity".
 */
const numberForm = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:e[+-]?\d+)?$/i;
const truths: Readonly<Record<string, boolean>> = {
  true: true,
  yes: true,
  1: true,
  false: false,
  no: false,
  0: false,
};

/** The value as the field keeps it, null for an empty cell; undefined when it can't. */
export function parseImportedCell(field: CustomDataField, raw: unknown): CustomCellValue | undefined {
  if (field.calculation !== undefined) return undefined;
  if (raw === undefined || raw === null || (typeof raw === 'string' && raw.trim() === '')) return null;
  const value = read(field.type, raw);
  // A null from `read` means unreadable, but to the caller null means empty: hence undefined.
  return value !== null && isCustomCellValue(field.type, value) ? value : undefined;
}

function read(type: CustomDataField['type'], raw: unknown): unknown {
  const text = typeof raw === 'string' ? raw.trim() : null;
  if (type === 'number') return text === null ? raw : numberForm.test(text) ? Number(text) : null;
  if (type === 'boolean') {
    if (typeof raw === 'boolean') return raw;
    // Numbers pass through text as well, so 1 is true and 2 is refused.
    const word = String(raw).trim().toLowerCase();
    return Object.hasOwn(truths, word) ? truths[word] : null;
  }
  if (type === 'text') return typeof raw === 'number' || typeof raw === 'boolean' ? String(raw) : raw;
  return text ?? raw;
}
