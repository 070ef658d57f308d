import type { FormRow } from './rows.ts';

/** Rows that are there only together, each still by its own rule. */
export function showWhen(show: NonNullable<FormRow['show']>, rows: readonly FormRow[]): readonly FormRow[] {
  return rows.map((row) => ({
    ...row,
    show: (config, look) => show(config, look) && (row.show?.(config, look) ?? true),
  }));
}
