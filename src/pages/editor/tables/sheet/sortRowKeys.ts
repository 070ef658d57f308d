import type { CustomCellValue } from '#common/document/data/types.ts';

const collator = new Intl.Collator(undefined, { sensitivity: 'base', numeric: true });

/** Rows without a value stand last, whichever way the others go; equal ones stay as they were. */
export function sortRowKeys(
  keys: readonly string[],
  cellOf: (key: string) => CustomCellValue | undefined,
  isDescending: boolean,
): readonly string[] {
  const entries = keys.map((key) => ({ key, value: cellOf(key) ?? '' }));
  const compare = (a: CustomCellValue, b: CustomCellValue) =>
    typeof a === 'number' && typeof b === 'number' ? a - b : collator.compare(String(a), String(b));
  return entries
    .toSorted((a, b) => {
      if (a.value === '' || b.value === '') return Number(a.value === '') - Number(b.value === '');
      return isDescending ? compare(b.value, a.value) : compare(a.value, b.value);
    })
    .map(({ key }) => key);
}
