/*
 * Puts one table together as a sheet, with its tools, grid, footer and import dialog. Row keys
 * pass through a chain: all keys, put in order, narrowed by the search, cut to the page, then made
 * into row data for the grid. Search, page and dialog are state here; the cells are not, as edits
 * go through `changeTable` and come back in `table`. Much of the code keeps objects the same
 * between renders, so that a key press in one cell doesn't redraw the other rows.
 */
import { type ReactNode, useMemo, useRef, useState } from 'react';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { MAX_ABSENT_DRIVERS } from '#common/document/engine/computeCalculatedSnapshot.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { useDecimalComma, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { CsvImportDialog } from '../../data/csv/CsvImportDialog.tsx';
import { scopeText } from '../../data/dataWords.ts';
import { type DriverSources, driverNameLookup, keepNames, nameColumnField } from '../../data/driverNames.ts';
import { type EntityCar, previewRows } from '../../data/previewRows.ts';
import { newId } from '../../doc/newId.ts';
import { changeTable, removeRow, setCell } from '../changeTable.ts';
import { AddRows } from '../rows/AddRows.tsx';
import { DataTableGrid, type GridRowData } from './DataTableGrid.tsx';
import type { OpenColumn } from './GridHead.tsx';
import { SheetBar } from './SheetBar.tsx';
import { matchesSearch, rowLabel, rowOf, tableRowKeys } from './tableRows.ts';
import { typedCells } from './typedCells.ts';
import { useCalculatedRows } from './useCalculatedRows.ts';
import { useRowOrder } from './useRowOrder.ts';

interface Props {
  table: CustomDataCollection;
  /**
   * All tables, as names and calculations may draw on others than this one.
   */
  tables: readonly CustomDataCollection[];
  cars: readonly EntityCar[];
  drivers: DriverSources;
  open: OpenColumn;
  onOpen: (column: OpenColumn) => void;
  /**
   * A cell to be shown. Its row is drawn even if it lies beyond the page.
   */
  target: { readonly rowKey: string; readonly fieldId: string } | null;
  onRemoveTable: (() => void) | undefined;
  /** Between the tools and the rows. */
  children?: ReactNode;
}

/** As many more come with each press, and with the key that goes down. */
const PAGE = 50;

/** One table as a spreadsheet. */
export function TableSheet({
  table,
  tables,
  cars,
  drivers,
  open,
  onOpen,
  target,
  onRemoveTable,
  children,
}: Props) {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  // `keys` holds the rows found when the text was typed. Null means no search, and an empty set
  // means that nothing was found.
  const [search, setSearch] = useState<{ text: string; keys: ReadonlySet<string> | null }>(noSearch);
  const [page, setPage] = useState(PAGE);
  const [isAtEnd, setAtEnd] = useState(false);
  const [isImporting, setImporting] = useState(false);
  const names = nameColumnField(table);
  // Compared by identity, so `names` has to be the very object from `table.fields`. The memo
  // matters too: a new array on each render would redraw every row.
  const fields = useMemo(() => table.fields.filter((field) => field !== names), [table.fields, names]);
  const session = useMemo(() => previewRows(table.scope, cars), [table.scope, cars]);
  const known = useMemo(
    () => ({
      labels: new Map(session.map(({ key, label }) => [key, label])),
      nameOf: driverNameLookup(drivers, tables),
    }),
    [session, drivers, tables],
  );
  const keys = useMemo(() => tableRowKeys(table, session), [table, session]);
  // A blank name, such as two spaces, becomes null and not an empty text, so that `??` in
  // `labelOf` goes on to the row's general label.
  const ownName = (key: string) => (names && String(rowOf(table, key)[names.id] ?? '').trim()) || null;
  const labelOf = (key: string) => ownName(key) ?? rowLabel(table, key, known, t);
  // "label" is the same word that OrderChoice uses, and sorts by the name on screen. Anything else
  // is a column id and sorts by the stored cell.
  const rowOrder = useRowOrder(table.id, keys, (key, by) =>
    by === 'label' ? labelOf(key) : rowOf(table, key)[by],
  );
  const calculate = useCalculatedRows(table, tables);

  // What was found stays while it is typed in.
  const { keys: found } = search;
  // Filtering the ordered keys keeps the sort among what was found. Pasting also fills along this
  // list, so cells land in the next row that matches, not in the next row of the table.
  const matching = found ? rowOrder.order.filter((key) => found.has(key)) : rowOrder.order;
  // This is -1 without a target, or when the search hides its row.
  const wantedRow = target ? matching.indexOf(target.rowKey) : -1;
  // A target at index 120 makes 121 rows, even with a page of 50. With -1 the page alone decides.
  const shown = matching.slice(0, Math.max(page, wantedRow + 1));
  const hasMore = matching.length > shown.length;
  // `hint` leaves out the row's own name, so an emptied name cell still shows whose row it is.
  // `canGo` asks for a stored row: one that is listed without being stored has nothing to remove.
  const rows = useKeptRows(
    shown.map((key) => ({
      key,
      cells: rowOf(table, key),
      label: labelOf(key),
      hint: rowLabel(table, key, known, t),
      canGo: table.scope !== 'broadcast' && Object.hasOwn(table.rows, key),
    })),
  );

  const searchFor = (text: string) => {
    const isEmpty = text.trim() === '';
    const matches = (key: string) => matchesSearch(text, key, labelOf(key), rowOf(table, key));
    // Goes through all keys, not just those on the page. A search for spaces alone counts as none.
    setSearch({ text, keys: isEmpty ? null : new Set(keys.filter(matches)) });
    setPage(PAGE);
  };
  // Takes rows from both AddRows and the import. `filled` holds the keys of the rows concerned,
  // whether new or already there.
  const takeRows = (next: CustomDataCollection, filled: readonly string[]) => {
    const column = { id: newId('cd'), name: scopeText('driver', 'input', t) };
    changeTable(table.id, () => keepNames(next, filled, known.nameOf, column));
    // `table` is still the one from before the change in this render, so this picks out the keys
    // that are really new.
    rowOrder.append(filled.filter((key) => !Object.hasOwn(table.rows, key)));
    // New rows aren't in the set of found keys and would stay hidden under an old search.
    setSearch(noSearch);
  };
  // Counts from the latest value, so two calls before a render go from 50 to 150.
  const more = () => setPage((before) => before + PAGE);
  const hasScopeRows = table.scope !== 'broadcast';
  // Depends on the table's id alone. If it depended on `table`, each edit would make new callbacks
  // and redraw all rows in spite of their memo.
  const actions = useMemo(
    () => ({
      onCell: (rowKey: string, fieldId: string, value: Parameters<typeof setCell>[2]) =>
        changeTable(table.id, setCell(rowKey, fieldId, value)),
      onRemove: (rowKey: string) => changeTable(table.id, removeRow(rowKey)),
    }),
    [table.id],
  );

  return (
    <div className="mydata-sheet">
      <SheetBar
        table={table}
        search={search.text}
        onSearch={searchFor}
        sort={rowOrder.sort}
        onSort={rowOrder.setSort}
        order={rowOrder.order}
        onImport={() => setImporting(true)}
        onRemoveTable={onRemoveTable}
      />
      {children}
      {table.fields.length === 0 && <p className="mydata-note">{t('control.myData.noColumns')}</p>}
      {calculate && table.scope === 'driver' && keys.length > MAX_ABSENT_DRIVERS && (
        <p className="mydata-note">
          {t('control.myData.calculatedCap', { max: MAX_ABSENT_DRIVERS, rows: keys.length })}
        </p>
      )}
      <DataTableGrid
        {...{ table, names, fields, rows, hasMore, calculate, open, onOpen, target }}
        {...actions}
        onMore={more}
        onEnd={setAtEnd}
        onPaste={(row, columns, texts) =>
          changeTable(table.id, typedCells(matching.slice(row), columns, texts, decimalComma))
        }
        empty={
          hasScopeRows &&
          (search.text.trim() ? (
            <>
              {t('control.myData.search.none', { text: search.text.trim() })}
              <Button size="s" onClick={() => searchFor('')}>
                {t('control.myData.search.clear')}
              </Button>
            </>
          ) : (
            <>
              {t(`control.myData.empty.${table.scope}`)}
              <Button size="s" icon="table-import" onClick={() => setImporting(true)}>
                {t('control.myData.importCsv')}
              </Button>
            </>
          ))
        }
      />
      <footer className="mydata-foot">
        {hasScopeRows && <AddRows table={table} cars={cars} drivers={drivers} onAdd={takeRows} />}
        {hasMore && (
          <Button kind="quiet" icon="chevron-down" onClick={more}>
            {t('control.myData.showMore', { n: matching.length - shown.length })}
          </Button>
        )}
        {isAtEnd && hasScopeRows && (
          <span className="mydata-end" role="status">
            {t('control.myData.lastRow', { add: t(`control.myData.add.${table.scope}.name`) })}
          </span>
        )}
      </footer>
      {isImporting && (
        <CsvImportDialog
          {...{ table, tables, drivers }}
          onApply={takeRows}
          onClose={() => setImporting(false)}
        />
      )}
    </div>
  );
}

/**
 * One shared object, so clearing a search that is already clear changes no state.
 */
const noSearch = { text: '', keys: null };

/** Rows in which nothing has changed stay the same objects, and needn't be drawn again. */
function useKeptRows(rows: readonly GridRowData[]): readonly GridRowData[] {
  // The rows are built anew on each render, so the last ones are kept here to compare with. A ref
  // is used because storing them must not cause another render.
  const last = useRef(rows);
  last.current = keepSame(last.current, rows);
  return last.current;
}
