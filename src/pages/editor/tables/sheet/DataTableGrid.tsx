import {
  type ClipboardEvent,
  type FocusEvent,
  type KeyboardEvent,
  type ReactNode,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import type { CustomCellValue, CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { readCopiedCells } from '#common/league/csv.ts';
import { useRowWindow } from '../../../core/ui/table/useRowWindow.ts';
import { GridHead, type GridHeadProps } from './GridHead.tsx';
import { type CalculatedRow, GridRow } from './GridRow.tsx';
import type { Row } from './tableRows.ts';
import './grid.css';

export interface GridRowData {
  readonly key: string;
  readonly cells: Row;
  readonly label: string;
  /** Of a driver whose name the table doesn't have itself. */
  readonly hint: string;
  readonly canGo: boolean;
}

interface Props extends Omit<GridHeadProps, 'fields'> {
  table: CustomDataCollection;
  /** The column that names the rows. */
  names: CustomDataField | undefined;
  fields: readonly CustomDataField[];
  rows: readonly GridRowData[];
  /** More rows than these match: the keys go on into them. */
  hasMore: boolean;
  onMore: () => void;
  /** Somebody wants to go below the last row. Null: he has gone elsewhere. */
  onEnd: (isAtEnd: boolean) => void;
  /** What is worked out for a row; asked only for those that are drawn. */
  calculate: ((rowKey: string) => CalculatedRow) | null;
  onCell: (rowKey: string, fieldId: string, value: CustomCellValue | undefined) => void;
  /** Cells from a spreadsheet, for the rows from that one on. */
  onPaste: (row: number, columns: readonly CustomDataField[], texts: readonly (readonly string[])[]) => void;
  onRemove: (rowKey: string, label: string) => void;
  /** A cell that is to be seen and typed in. */
  target: { readonly rowKey: string; readonly fieldId: string } | null;
  empty: ReactNode;
}

interface Place {
  readonly row: number;
  readonly column: number;
}

/** A sheet: names stay in sight, and the keys go from cell to cell. Of a long table only what is near is drawn. */
export function DataTableGrid(props: Props) {
  const { table, names, fields, rows, hasMore, onMore, onEnd, calculate, target, empty } = props;
  const [body, setBody] = useState<HTMLTableSectionElement | null>(null);
  const [active, setActive] = useState<number | null>(null);
  const [wanted, setWanted] = useState<Place | null>(null);
  const { from, to, height } = useRowWindow(body, rows.length);
  const columns = names ? [names, ...fields] : fields;

  useLayoutEffect(() => {
    if (!wanted) return;
    body?.querySelector<HTMLElement>(`[data-cell="${wanted.row}:${wanted.column}"]`)?.focus();
  }, [wanted, body]);
  const shownTarget = useRef<Props['target']>(null);
  useLayoutEffect(() => {
    if (!target || target === shownTarget.current) return;
    const row = rows.findIndex(({ key }) => key === target.rowKey);
    if (row < 0) return;
    shownTarget.current = target;
    const column = columns.findIndex(({ id }) => id === target.fieldId);
    setWanted({ row, column: Math.max(0, column) });
  });

  const goTo = ({ row, column }: Place) => {
    if (row < 0) return;
    if (row >= rows.length && !hasMore) return onEnd(true);
    if (row >= rows.length) onMore();
    setWanted({ row, column });
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const place = placeOf(event.target);
    if (!place || event.altKey || event.ctrlKey || event.metaKey) return;
    const step = stepOf(event);
    if (!step) return;
    event.preventDefault();
    event.stopPropagation();
    if (step.row) return goTo({ ...place, row: place.row + step.row });
    // What is worked out can't be typed in.
    let column = place.column + step.column;
    while (columns[column]?.calculation !== undefined) column += step.column;
    if (columns[column]) goTo({ ...place, column });
  };
  const paste = (event: ClipboardEvent) => {
    const place = placeOf(event.target);
    const copied = event.clipboardData.getData('text');
    const texts = readCopiedCells(copied);
    if (!place || (texts.length <= 1 && (texts[0]?.length ?? 0) <= 1)) return;
    event.preventDefault();
    props.onPaste(place.row, columns.slice(place.column), texts);
  };
  const onFocus = ({ target: cell }: FocusEvent) => {
    setActive(placeOf(cell)?.row ?? null);
    onEnd(false);
  };
  const onBlur = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (currentTarget.contains(relatedTarget)) return;
    setActive(null);
    onEnd(false);
  };

  // Whoever types in a row keeps it, however far he scrolls meanwhile.
  const kept = [active, wanted?.row].filter(
    (row) => row != null && row < rows.length && (row < from || row >= to),
  );
  const window = Array.from({ length: Math.max(0, to - from) }, (_, index) => from + index);
  const drawn = [...new Set([...window, ...(kept as number[])])].sort((a, b) => a - b);
  return (
    <div className="mydata-grid">
      <table>
        <GridHead {...props} />
        <tbody ref={setBody} onKeyDown={onKeyDown} onPaste={paste} onFocus={onFocus} onBlur={onBlur}>
          {rows.length === 0 && (
            <tr>
              <td className="mydata-none" colSpan={fields.length + 2}>
                {empty}
              </td>
            </tr>
          )}
          {drawn.flatMap((index, nth) => {
            const row = rows[index];
            const before = nth === 0 ? -1 : (drawn[nth - 1] ?? -1);
            const gap = index - before - 1;
            return [
              gap > 0 && <Gap key={`gap ${before}`} height={gap * height} />,
              row && (
                <GridRow
                  key={row.key}
                  index={index}
                  row={row}
                  hasId={table.scope === 'driver'}
                  names={names}
                  fields={fields}
                  results={calculate?.(row.key)}
                  onCell={props.onCell}
                  onRemove={props.onRemove}
                />
              ),
            ];
          })}
          <Gap height={(rows.length - 1 - (drawn.at(-1) ?? -1)) * height} />
        </tbody>
      </table>
    </div>
  );
}

/** In place of rows that nobody sees. */
function Gap({ height }: { height: number }) {
  return height > 0 ? <tr className="mydata-gap" style={{ height }} /> : null;
}

function placeOf(cell: EventTarget): Place | null {
  const text = cell instanceof HTMLElement ? cell.dataset.cell : undefined;
  if (text === undefined) return null;
  const [row = 0, column = 0] = text.split(':').map(Number);
  return { row, column };
}

/** Null for keys that belong to the cell. */
function stepOf({ key, shiftKey, target, defaultPrevented }: KeyboardEvent): Place | null {
  const isText = target instanceof HTMLInputElement;
  const isChoice = target instanceof HTMLSelectElement;
  if (key === 'Enter') return isText || isChoice ? { row: shiftKey ? -1 : 1, column: 0 } : null;
  if ((key === 'ArrowDown' || key === 'ArrowUp') && !isChoice)
    return { row: key === 'ArrowDown' ? 1 : -1, column: 0 };
  // In a text that is being edited they move the caret.
  if ((key === 'ArrowLeft' || key === 'ArrowRight') && (!isText || defaultPrevented))
    return { row: 0, column: key === 'ArrowRight' ? 1 : -1 };
  return null;
}
