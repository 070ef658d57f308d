// Which rows a sheet shows, and what they are called.
import type { CustomCellValue, CustomDataCollection } from '#common/document/data/types.ts';
import { calcLimits } from '#common/domain/calcLimits.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { PreviewRow } from '../../data/previewRows.ts';

export type Row = Readonly<Record<string, CustomCellValue>>;

const emptyRow: Row = {};

/** A table that works something out also shows who is in the session and has no row yet. */
export function tableRowKeys(
  table: CustomDataCollection,
  session: readonly Pick<PreviewRow, 'key'>[],
): readonly string[] {
  if (table.scope === 'broadcast') return ['broadcast'];
  const stored = Object.keys(table.rows);
  if (!table.fields.some(({ calculation }) => calculation !== undefined)) return stored;
  return [...new Set([...session.slice(0, calcLimits.fieldRows).map(({ key }) => key), ...stored])];
}

export function rowOf({ rows }: CustomDataCollection, key: string): Row {
  return (Object.hasOwn(rows, key) && rows[key]) || emptyRow;
}

/** `labels`: of those who are in the session; `nameOf`: of drivers who are known from anywhere. */
export function rowLabel(
  { scope }: Pick<CustomDataCollection, 'scope'>,
  key: string,
  known: { readonly labels: ReadonlyMap<string, string>; readonly nameOf: (custId: number) => string | null },
  t: Translate,
): string {
  if (scope === 'broadcast') return t('control.myData.broadcast');
  if (scope === 'driver') return known.nameOf(Number(key)) ?? t('control.myData.driverNumber', { id: key });
  return known.labels.get(key) ?? key;
}

/** All that can be read in the row, as it is compared. */
const readable = oncePer((row: Row) =>
  Object.values(row)
    .filter((cell) => cell !== null && !String(cell).startsWith('data:image/'))
    .map((cell) => normalizeSearchText(String(cell)))
    .join('\n'),
);

export function matchesSearch(search: string, key: string, label: string, row: Row): boolean {
  const wanted = normalizeSearchText(search);
  const typed = search.trim();
  if (typed === '') return true;
  if (key.includes(typed)) return true;
  return wanted !== '' && (normalizeSearchText(label).includes(wanted) || readable(row).includes(wanted));
}
