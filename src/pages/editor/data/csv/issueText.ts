/*
 * Turns an issue's code into a sentence through `t`. A known code picks its own text and is filled
 * with what else the issue carries; the row is held back, because it is put in front afterwards.
 * Faults of the file, its header or its size go without a row, and so does whatever stands in row
 * 1.
 */
import type { CustomDataScope } from '#common/document/data/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { CsvIssue } from './issues.ts';
import '../dataTexts.ts';

/** Faults of a file or of one of its lines; those of whole tables are named by their code. */
const known: ReadonlySet<string> = new Set([
  ...[
    'file_too_large',
    'file_empty',
    'file_read_failed',
    'file_workbook',
    'too_many_columns',
    'too_many_rows',
  ],
  ...['quote_unexpected', 'characters_after_quote', 'quote_unclosed'],
  ...['headers_invalid', 'header_empty', 'header_duplicate', 'column_count_mismatch'],
  ...['customer_id_required', 'broadcast_needs_one_row', 'field_mapping_invalid', 'driver_key_missing'],
  ...['driver_name_unknown', 'driver_name_ambiguous', 'car_number_unknown', 'car_number_ambiguous'],
  ...['customer_id_invalid', 'customer_id_duplicate', 'cell_type_invalid'],
]);

/** "Line 12: “many” doesn’t go into “Points”." */
export function csvIssueText(
  { error, row, type: _, decimalComma: __, ...vars }: CsvIssue,
  t: Translate,
  scope: CustomDataScope,
): string {
  // Comes first, so that no text key is asked for under an unlisted code: the code itself is
  // shown, without a row.
  if (!known.has(error)) return t('control.myData.csv.issue.other', { code: error });
  const isClass = error === 'customer_id_invalid' && scope === 'class';
  const text = t(`control.myData.csv.issue.${isClass ? 'class_number' : error}`, vars);
  const isOfFile = error.startsWith('file_') || error.startsWith('header') || error.startsWith('too_many');
  return isOfFile || row === 1 ? text : t('control.myData.csv.atRow', { row, text });
}
