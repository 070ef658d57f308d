import type { CustomDataCollection } from '#common/document/data/types.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { saveCsv } from '../../core/storage/saveFile.ts';
import { useDecimalComma, useTranslate } from '../../core/texts/useTranslate.ts';
import { exportCustomDataCsv } from '../data/csv/exportCustomDataCsv.ts';
import { truthLabel } from '../data/dataWords.ts';

/** Gives a table to the operator as a file that his spreadsheet opens. `order`: keys of the rows that come first. */
export function useSaveTable(): (table: CustomDataCollection, order?: readonly string[]) => void {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  return (table, order = []) =>
    saveCsv(
      `${nameSlug(table.name, 'league-data')}.csv`,
      exportCustomDataCsv(table, {
        separator: decimalComma ? ';' : ',',
        yes: truthLabel(true, t),
        no: truthLabel(false, t),
        order,
      }),
    );
}
