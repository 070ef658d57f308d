import type { CustomCellValue, CustomDataField } from '#common/document/data/types.ts';
import { writeNumber } from '../../../core/texts/numbers.ts';
import { readCustomDataCell } from '../../data/csv/readCell.ts';

/** As it stands in a cell to type in. */
export function cellText(value: CustomCellValue | undefined, decimalComma: boolean): string {
  if (typeof value === 'number') return writeNumber(value, decimalComma);
  return value == null ? '' : String(value);
}

/** What can't be read is kept as it was typed: the cell then says so, and nothing of it goes on air. */
export function typedCell(field: CustomDataField, text: string, decimalComma: boolean): CustomCellValue {
  const read = readCustomDataCell(field, text, { decimalComma });
  return read.ok ? read.value : text;
}
