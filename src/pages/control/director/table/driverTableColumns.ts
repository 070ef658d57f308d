// The columns of the operator's live timing, in the order that they have at first.

import type { Translate } from '#common/lib/translateType.ts';
import texts from '../../../core/texts/timing/texts.en.json' with { type: 'json' };
import { addTexts } from '../../../core/texts/translate.ts';

addTexts(texts);

interface ColumnRow {
  readonly key: string;
  readonly align: 'l' | 'c' | 'r';
  /** In px: the narrowest that shows all of it; a name may be cut. */
  readonly minWidth: number;
  /** The lowest goes first when there isn't room for all; absent = it always stays. */
  readonly drop?: number;
  /** Only on the table once the operator adds it. */
  readonly extra?: true;
  /** Sectors share their title. */
  readonly sector?: number;
}

// biome-ignore format: one column a line
const rows = [
  { key: 'gained', align: 'c', minWidth: 38, drop: 12 },
  { key: 'num', align: 'c', minWidth: 36 },
  { key: 'driver', align: 'l', minWidth: 112 },
  { key: 'team', align: 'l', minWidth: 96, drop: 5 },
  { key: 'ir', align: 'r', minWidth: 42, drop: 3, extra: true },
  { key: 'lic', align: 'c', minWidth: 48, drop: 3, extra: true },
  { key: 'class', align: 'l', minWidth: 58, drop: 7 },
  { key: 'mfr', align: 'c', minWidth: 42, drop: 3, extra: true },
  { key: 'clpos', align: 'c', minWidth: 32, drop: 10 },
  { key: 'startPos', align: 'c', minWidth: 40, drop: 3, extra: true },
  { key: 'laps', align: 'r', minWidth: 38, drop: 8 },
  { key: 'gap', align: 'r', minWidth: 60 },
  { key: 'int', align: 'r', minWidth: 54, drop: 14 },
  { key: 'best', align: 'r', minWidth: 60, drop: 11 },
  { key: 'last', align: 'r', minWidth: 60, drop: 13 },
  { key: 'pit', align: 'c', minWidth: 44, drop: 9 },
  { key: 'pitTime', align: 'r', minWidth: 46, drop: 3, extra: true },
  { key: 'pitBox', align: 'r', minWidth: 46, drop: 3, extra: true },
  { key: 'sincePit', align: 'c', minWidth: 44, drop: 6 },
  { key: 'tyre', align: 'c', minWidth: 40, drop: 6 },
  { key: 'inc', align: 'c', minWidth: 38, drop: 6 },
  { key: 'flag', align: 'c', minWidth: 60, drop: 3, extra: true },
  { key: 'gear', align: 'c', minWidth: 40, drop: 1, extra: true },
  { key: 'rpm', align: 'r', minWidth: 46, drop: 1, extra: true },
  { key: 's1', align: 'r', minWidth: 50, drop: 4, sector: 1 },
  { key: 's2', align: 'r', minWidth: 50, drop: 4, sector: 2 },
  { key: 's3', align: 'r', minWidth: 50, drop: 4, sector: 3 },
  { key: 'spd', align: 'r', minWidth: 46, drop: 1, extra: true },
  { key: 'top', align: 'r', minWidth: 42, drop: 2, extra: true },
] as const satisfies readonly ColumnRow[];

export type DriverColumnKey = (typeof rows)[number]['key'];

export interface DriverColumn extends ColumnRow {
  readonly key: DriverColumnKey;
  readonly labelKey: string;
  readonly titleKey: string;
  readonly titleVars?: { readonly n: number };
}

export const driverTableColumns: readonly DriverColumn[] = rows.map(
  (row: ColumnRow & { key: DriverColumnKey }) => ({
    ...row,
    labelKey: `control.lt.col.${row.key}`,
    titleKey: `control.lt.col.${row.sector ? 'sector' : row.key}.title`,
    ...(row.sector !== undefined && { titleVars: { n: row.sector } }),
  }),
);

const byKey = new Map<string, DriverColumn>(driverTableColumns.map((column) => [column.key, column]));

export function driverColumn(key: string): DriverColumn | undefined {
  return byKey.get(key);
}

/** Intervals are those of the class. Where the list mixes several, the car above is often another one. */
export function columnHead(t: Translate, key: DriverColumnKey, hasClasses: boolean): string {
  const head = t(`control.lt.col.${key}`);
  return key === 'int' && hasClasses ? `${head} ${t('control.lt.col.clpos')}` : head;
}
