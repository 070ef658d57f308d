/*
 * Draws one row of the sheet: an editor for each cell that is typed, and a read-only cell for each
 * calculated column. Edits and removal go up with the row's key, so the same two callbacks serve
 * all rows. Results come down ready made in `results`, and CalculatedCell turns each into words, a
 * picture, a colour swatch or a number. The memo helps only while the props stay the same objects,
 * which TableSheet sees to for the row, the fields and the callbacks.
 */
import { type CSSProperties, memo } from 'react';
import type { CalculatedValue, CustomCellValue, CustomDataField } from '#common/document/data/types.ts';
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { useDecimalComma, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import '../../../core/texts/themeColours/themeColourTexts.ts';
import { calcErrorMessage, truthLabel } from '../../data/dataWords.ts';
import { CellEditor } from '../cells/CellEditor.tsx';
import { cellText } from '../cells/cellText.ts';
import type { GridRowData } from './DataTableGrid.tsx';

export type CalculatedRow = Readonly<Record<string, CalculatedValue>>;

interface Props {
  index: number;
  row: GridRowData;
  /**
   * Puts the row's key in small print beside its name.
   */
  hasId: boolean;
  names: CustomDataField | undefined;
  fields: readonly CustomDataField[];
  /** What is worked out, by column. */
  results: CalculatedRow | undefined;
  onCell: (rowKey: string, fieldId: string, value: CustomCellValue | undefined) => void;
  onRemove: (rowKey: string, label: string) => void;
}

/** Drawn again only when something in it is different. */
export const GridRow = memo(function GridRow({
  index,
  row,
  hasId,
  names,
  fields,
  results,
  onCell,
  onRemove,
}: Props) {
  const t = useTranslate();
  const { key, cells, label, hint, canGo } = row;
  // `place` is the row's index and the column's number, as in "4:2". The names column has number
  // 0.
  const editor = (field: CustomDataField, column: number, placeholder?: string) => (
    <CellEditor
      field={field}
      value={cells[field.id]}
      onChange={(value) => onCell(key, field.id, value)}
      placeholder={placeholder}
      place={`${index}:${column}`}
      label={t('control.myData.cellLabel', { column: field.name, row: label })}
    />
  );
  // Moves the other columns up by one when the names column has taken 0. Calculated columns use up
  // a number as well: with names, then Points, Double (calculated) and Town, the editors get 0, 1
  // and 3.
  const first = names ? 1 : 0;
  const worked = ({ id }: CustomDataField) => {
    const result = results?.[id];
    // Somebody in the session who has no row can't miss anything in it.
    if (result?.error === 'missing' && !canGo) return undefined;
    return result;
  };
  /** The columns that it reads and that have nothing in this row, or letters in place of a number. */
  const emptyOnes = ({ calculation }: CustomDataField) => {
    // Looks for column ids in the calculation's JSON, at whatever depth they are nested. The
    // quotes around the id in the search make it match whole, so "cd-1" isn't found in "cd-10".
    // Call it for calculated fields only: without a calculation there is no text to search.
    const read = JSON.stringify(calculation);
    // In a number column anything but a number counts as empty, so "many" does and 0 doesn't. In
    // other columns it is a missing value or an empty text. Calculated columns are never listed,
    // as nobody can fill them in.
    const isEmpty = ({ id, type, calculation: isWorked }: CustomDataField) =>
      !isWorked && (type === 'number' ? typeof cells[id] !== 'number' : (cells[id] ?? '') === '');
    return fields.filter((field) => read.includes(`"fieldId":"${field.id}"`) && isEmpty(field));
  };
  return (
    <tr data-key={key}>
      <th scope="row">
        <div>
          {names ? (
            editor(names, 0, hint)
          ) : (
            <span className="ui-cut" dir="auto" title={label}>
              {label}
            </span>
          )}
          {hasId && <small>{key}</small>}
          {canGo ? (
            <Button
              size="s"
              kind="quiet"
              icon="x"
              label={t('control.myData.removeRow', { row: label })}
              onClick={({ currentTarget }) => {
                // Has to come before the removal: it finds the neighbours through this row, which
                // must still be in the page.
                toNextRow(currentTarget);
                onRemove(key, label);
              }}
            />
          ) : (
            <span className="mydata-stays" />
          )}
        </div>
      </th>
      {fields.map((field, column) =>
        field.calculation === undefined ? (
          <td key={field.id} className={field.type === 'number' ? 'r' : ''}>
            {editor(field, column + first)}
          </td>
        ) : (
          <td key={field.id} className={`calc ${field.type === 'number' ? 'r' : ''}`}>
            <CalculatedCell result={worked(field)} empty={emptyOnes(field)} />
          </td>
        ),
      )}
      <td />
    </tr>
  );
});

/** Else the keyboard would go with the row. Not to the next key: a long press would remove all. */
function toNextRow(key: Element): void {
  const row = key.closest('tr');
  // The row below is preferred, and the one above serves when the last row goes. If neither has a
  // cell, the focus isn't moved.
  const beside = [row?.nextElementSibling, row?.previousElementSibling];
  const cells = beside.map((other) => other?.querySelector<HTMLElement>('[data-cell]'));
  cells.find((cell) => cell)?.focus();
}

/** Nothing is wrong: the race or the row may have it later. */
const isForNow: ReadonlySet<string> = new Set(['missing', 'source_unavailable', 'not_enough_laps']);

interface CalculatedCellProps {
  result: CalculatedValue | undefined;
  /** What it reads and doesn't find. */
  empty?: readonly CustomDataField[];
}

/** What a calculation gives, or why it gives nothing. */
export function CalculatedCell({ result, empty = [] }: CalculatedCellProps) {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  // A column without a result, or one that `worked` has held back, shows a dash and no error.
  if (!result) return <span className="empty">—</span>;
  const { value, error } = result;
  if (error !== undefined) {
    // The names of the empty columns go into the message, as in "Missing: Points".
    const why = calcErrorMessage(
      error,
      t,
      empty.map(({ name }) => name),
    );
    return (
      <span className={`wrong ui-cut ${isForNow.has(error) ? 'later' : ''}`} title={why}>
        {why}
      </span>
    );
  }
  // The special kinds of value are sorted out from here on, before the rest is written as plain
  // text by `cellText`.
  if (typeof value === 'boolean') return truthLabel(value, t);
  if (typeof value === 'string' && value.startsWith('data:image/')) return <img src={value} alt="" />;
  // Theme colours are stored as "brand:" and the token's key. A text that matches no token falls
  // through and is shown as it is.
  const token = typeof value === 'string' && themeColourTokens.find(({ key }) => value === `brand:${key}`);
  if (token)
    return (
      <>
        <i className="ui-swatch" style={{ '--swatch': token.swatch } as CSSProperties} />{' '}
        {t(`control.themes.colour.${token.key}`)}
      </>
    );
  // Tenths and quarters don't meet in binary: 0.1 + 0.2.
  const shown = typeof value === 'number' ? Number(value.toPrecision(12)) : value;
  // 0.1 + 0.2 has become 0.3 by now. The hyphen turns into a real minus sign only at the start and
  // before a digit, so -5 changes and "-abc" doesn't.
  return cellText(shown, decimalComma).replace(/^-(?=\d)/, '−');
}
