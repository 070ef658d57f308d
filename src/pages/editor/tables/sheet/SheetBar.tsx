/*
 * Draws the tools above a table: its name, search, order, import, export and removal. Search text
 * and sort belong to TableSheet and are only passed through here, while a new name goes straight
 * to `changeTable`. OrderChoice translates between the sort object and the plain text values that
 * a Select works with.
 */
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { scopeText } from '../../data/dataWords.ts';
import { nameColumnField } from '../../data/driverNames.ts';
import { changeTable } from '../changeTable.ts';
import { TableNameField } from '../columns/TableNameField.tsx';
import { useSaveTable } from '../useSaveTable.ts';
import type { RowSort } from './useRowOrder.ts';

interface Props {
  table: CustomDataCollection;
  search: string;
  onSearch: (text: string) => void;
  sort: RowSort | null;
  /**
   * Null stands for the order in which rows were added.
   */
  onSort: (sort: RowSort | null) => void;
  /** Of the rows, as they are shown. */
  order: readonly string[];
  onImport: () => void;
  /**
   * When undefined, the button is still drawn but disabled.
   */
  onRemoveTable: (() => void) | undefined;
}

export function SheetBar({ table, search, onSearch, sort, onSort, order, onImport, onRemoveTable }: Props) {
  const t = useTranslate();
  // TableSheet hands in the whole order, not just what a search has found, so a search doesn't
  // shorten what is passed to `save`.
  const save = useSaveTable();
  // A broadcast table gets neither search nor order, but import and export stay.
  const hasScopeRows = table.scope !== 'broadcast';
  // Looks at stored rows alone. It changes the wording from export to template, and the press does
  // the same in both cases.
  const isEmpty = Object.keys(table.rows).length === 0;
  return (
    <>
      <div className="mydata-bar">
        <TableNameField
          className="mydata-name"
          label={t('control.myData.collectionName')}
          value={table.name}
          onChange={(name) => changeTable(table.id, (now) => ({ ...now, name }))}
        />
        {hasScopeRows && (
          <>
            <SearchField
              className="mydata-search"
              label={t('control.myData.search')}
              value={search}
              onChange={onSearch}
            />
            <OrderChoice {...{ table, sort, onSort }} />
          </>
        )}
        <span className="mydata-tools">
          <Button kind="quiet" icon="table-import" title={t('control.myData.importCsv')} onClick={onImport}>
            <span>{t('control.myData.importCsv')}</span>
          </Button>
          <Button
            kind="quiet"
            icon="table-export"
            title={t(isEmpty ? 'control.myData.csv.template' : 'control.myData.csv.export')}
            onClick={() => save(table, order)}
          >
            <span>{t(isEmpty ? 'control.myData.csv.template' : 'control.myData.csv.export')}</span>
          </Button>
          <Button
            kind="quiet"
            icon="trash"
            className="mydata-remove"
            title={t('control.myData.removeCollection')}
            disabled={!onRemoveTable}
            onClick={onRemoveTable}
          >
            <span>{t('control.myData.removeCollection')}</span>
          </Button>
        </span>
      </div>
      <p className="mydata-hint">{scopeText(table.scope, 'help', t)}</p>
    </>
  );
}

/**
 * A sort travels as "column:way" in the option values: `{ by: 'cd-p', desc: true }` is
 * "cd-p:desc", and null is the empty text.
 */
function OrderChoice({ table, sort, onSort }: Pick<Props, 'table' | 'sort' | 'onSort'>) {
  const t = useTranslate();
  const row = scopeText(table.scope, 'row', t);
  const names = nameColumnField(table);
  // The names column is left out because "label" already sorts by what the rows are called.
  // Calculated columns and types other than text and number can't be chosen.
  const columns = table.fields.filter(
    (field) =>
      field !== names &&
      field.calculation === undefined &&
      (field.type === 'text' || field.type === 'number'),
  );
  const option = (by: string, way: 'asc' | 'desc', word: string, name: string) => ({
    value: `${by}:${way}`,
    label: t(`control.myData.order.${word}`, { name }),
  });
  // Numbers offer the highest first, texts start with A to Z. A column "cd-p" of numbers gives
  // "cd-p:desc" and then "cd-p:asc".
  const options = [
    { value: '', label: t('control.myData.order.added') },
    option('label', 'asc', 'az', row),
    option('label', 'desc', 'za', row),
    ...columns.flatMap(({ id, name, type }) =>
      type === 'number'
        ? [option(id, 'desc', 'high', name), option(id, 'asc', 'low', name)]
        : [option(id, 'asc', 'az', name), option(id, 'desc', 'za', name)],
    ),
  ];
  // The sorted column may since have been removed or changed its type. Its value is then not among
  // the options, and the Select shows the order of adding. The sort itself isn't touched by that.
  const value = sort ? `${sort.by}:${sort.desc ? 'desc' : 'asc'}` : '';
  return (
    <Select
      className="mydata-order"
      label={t('control.myData.order')}
      value={options.some((one) => one.value === value) ? value : ''}
      options={options}
      onChange={(chosen) => {
        // "label:asc" gives `by` "label" and `desc` false, and the empty text gives null. This
        // relies on column ids without a colon.
        const [by = '', way] = chosen.split(':');
        onSort(by ? { by, desc: way === 'desc' } : null);
      }}
    />
  );
}
