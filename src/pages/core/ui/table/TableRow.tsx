/*
 * Draws one body row of a table from the columns it is given. A column with `text` gets a field to
 * type in, which reports through `onType`, even if it has a `cell` too; the others show what
 * `cell` returns. The row carries its key in `data-key`, by which the typing cells find their
 * neighbours above and below and pass over lines without one.
 */
import { type CSSProperties, memo, type ReactNode } from 'react';
import type { SetWidths } from './fitColumns.ts';
import { type TypeCells, TypedCell } from './TypedCell.tsx';

export interface RowColumn<R> {
  readonly key: string;
  readonly head: ReactNode;
  readonly title?: string;
  readonly align?: 'l' | 'c' | 'r';
  readonly cell?: (row: R) => ReactNode;
  readonly look?: string | ((row: R) => string);
  readonly text?: (row: R) => string;
}

interface Props {
  row: unknown;
  rowKey: string;
  name: string;
  columns: readonly RowColumn<unknown>[];
  look: string;
  rail: string | undefined;
  title: string | undefined;
  /** Absent where nothing can be done with rows. */
  tabIndex: number | undefined;
  /**
   * Undefined leaves `aria-selected` out, while false is written as such; `isCurrent` differs, as
   * its false leaves the attribute out.
   */
  isChosen: boolean | undefined;
  isCurrent: boolean | undefined;
  /** Those that the operator has set, where the table shares its width out itself. */
  widths: SetWidths | undefined;
  onType: TypeCells;
}

/**
 * `memo` compares the props by identity: `columns`, `widths` and `onType` have to stay the same
 * objects between drawings to spare any work, and a `row` that is changed in place isn't drawn
 * anew.
 */
export const TableRow = memo(function TableRow(props: Props) {
  const { row, rowKey, name, columns, look, rail, title, tabIndex, isChosen, isCurrent, widths, onType } =
    props;
  return (
    <tr
      data-key={rowKey}
      className={isChosen ? `${look} sel` : look}
      style={rail ? ({ '--cls': rail } as CSSProperties) : undefined}
      title={title}
      tabIndex={tabIndex}
      aria-selected={isChosen}
      aria-current={isCurrent || undefined}
    >
      {columns.map((column) => (
        <td key={column.key} className={cellClass(column, row, widths?.[column.key] !== undefined)}>
          {column.text ? (
            <TypedCell
              label={[name, column.title ?? column.head]
                .filter((part) => typeof part === 'string')
                .join(': ')}
              text={column.text(row)}
              rowKey={rowKey}
              column={column.key}
              onType={onType}
            />
          ) : (
            column.cell?.(row)
          )}
        </td>
      ))}
      {widths && <td />}
    </tr>
  );
});

/**
 * Empty parts fall out: right-aligned, without a look, typed and resized gives `r typed
 * lt-resized`.
 */
function cellClass({ align, look = '', text }: RowColumn<unknown>, row: unknown, isResized: boolean): string {
  const own = typeof look === 'string' ? look : look(row);
  return [align, own, text && 'typed', isResized && 'lt-resized'].filter(Boolean).join(' ');
}
