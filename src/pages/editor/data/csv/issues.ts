import type { CustomFieldType } from '#common/domain/data/customFields.ts';

/** What is wrong with a file, and where: rows count from 1, blank ones too; the first is the header. */
export interface CsvIssue {
  readonly error: string;
  readonly row: number;
  readonly column?: number;
  readonly header?: string;
  readonly value?: string;
  readonly expected?: number;
  readonly found?: number;
  /** Of the field that can't hold the value. */
  readonly type?: CustomFieldType;
  /** Numbers of the file have a decimal comma. */
  readonly decimalComma?: true;
  /** Where a repeated key stands first. */
  readonly firstRow?: number;
}

export interface CsvFailure {
  readonly ok: false;
  readonly issues: readonly CsvIssue[];
}

export function failed(...issues: readonly CsvIssue[]): CsvFailure {
  return { ok: false, issues };
}
