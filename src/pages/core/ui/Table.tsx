import './ui.css';
import {
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Count } from './Badge.tsx';
import type { FloatAnchor } from './Float.tsx';
import { Menu, type MenuItem } from './Menu.tsx';
import { pointOf } from './pointOf.ts';
import { columnMenu } from './table/columnMenu.ts';
import { HeadCell } from './table/HeadCell.tsx';
import { linesOf, type RowGroup, type SortOrder, type SortValue, sortRows } from './table/rowOrder.ts';
import { type RowColumn, TableRow } from './table/TableRow.tsx';
import type { TypeCells } from './table/TypedCell.tsx';
import { PLACE } from './table/useArrangement.ts';
import { useColumns } from './table/useColumns.ts';
import { useRowKeys } from './table/useRowKeys.ts';
import { useRowWindow } from './table/useRowWindow.ts';
import { useSteadyRows } from './table/useSteadyRows.ts';
import { useArrowKeys } from './useArrowKeys.ts';
import { useKeptState } from './useKeptState.ts';

export interface Column<R> {
  /** "pos" for the place: an arranged table keeps it first. */
  readonly key: string;
  readonly head: ReactNode;
  /** The head in full: its tip, and its name in menus. */
  readonly title?: string;
  readonly cell?: (row: R) => ReactNode;
  /** Numbers stand right, signs in the middle. */
  readonly align?: 'l' | 'c' | 'r';
  /** Of the cells: "name", "pos", "soft", or one that depends on the row. */
  readonly look?: string | ((row: R) => string);
  /** The panel's width, in px, from which there is room for it. */
  readonly from?: number;
  /** A press on the head puts the rows in the order of this. */
  readonly sort?: (row: R) => SortValue;
  /** Makes it a column to type in; `onType` hears what was typed. */
  readonly text?: (row: R) => string;
  /** With `arrange`, in px: the narrowest that shows all of it. */
  readonly minWidth?: number;
  /** With `arrange`: the lowest goes first when there isn't room for all; absent = it always stays. */
  readonly drop?: number;
  /** With `arrange`: cut when there isn't even room for those that stay. */
  readonly isName?: boolean;
  /** With `arrange`: only on the table once the operator adds it. */
  readonly extra?: boolean;
  /** With `arrange`: it has nothing to tell now. Others get its room until it has. */
  readonly isIdle?: boolean;
}

export interface TypedText<R> {
  readonly row: R;
  readonly column: string;
  readonly text: string;
}

type Key = string | number;

interface Props<R> {
  label: string;
  /** The same list at every drawing, or all rows are drawn again. */
  columns: readonly Column<R>[];
  /** Thousands are no burden; those that equal the last ones should be the same objects. */
  rows: readonly R[];
  keyOf: (row: R) => Key;
  /** Names the row in its tip, its menu and its cells to type in. */
  nameOf?: (row: R) => string;
  /** "air" for the car in the picture, "pit", "sel"; "incident", "pos-gained" and "pos-lost" while they flash. */
  lookOf?: (row: R) => string;
  /** The colour of the rail beside the position. */
  railOf?: (row: R) => string | undefined;
  /** Told to screen readers: the car in the picture, or the one that is shown beside. */
  isCurrent?: (row: R) => boolean;
  /** The row's tip, where it says more than the name. */
  titleOf?: (row: R) => string;
  /** Puts rows together under heads, as by class. */
  groupOf?: (row: R) => RowGroup;
  /** A double click, or Enter. */
  onOpen?: (row: R) => void;
  /** A single press, or Enter: shows the row beside the table. */
  onPick?: (row: R) => void;
  /** A right click, or the menu key. */
  menuOf?: (row: R) => readonly MenuItem[];
  /** The operator can choose rows, several with Ctrl and Shift. */
  chosen?: ReadonlySet<Key>;
  onChoose?: (keys: ReadonlySet<Key>) => void;
  /** Hears one cell, or all that were pasted from a sheet at once; `rest` are its lines that found no row. */
  onType?: (typed: readonly TypedText<R>[], rest: readonly (readonly string[])[]) => void;
  /** The operator can hide, add, move and widen columns; stored under this name. */
  arrange?: string;
  /** Marks columns in the menu that no row would fill now. */
  isColumnEmpty?: (key: string) => boolean;
  /** Hears the keys of the columns that are shown, to work out no others. */
  onShown?: (keys: readonly string[]) => void;
  /** Rows that the operator moves himself do so at once; others wait while the pointer is among them. */
  movesAtOnce?: boolean;
}

interface OpenMenu<R> {
  readonly anchor: FloatAnchor;
  readonly column?: string;
  readonly row?: R;
}

const always = () => false;

/** Columns leave with their room, the least wanted first; rows are drawn again only when they change. */
export function Table<R>(props: Props<R>) {
  const { label, columns, rows, keyOf, nameOf, lookOf, railOf, titleOf, groupOf, arrange, chosen } = props;
  const { onOpen, onPick, menuOf, onChoose, onShown, movesAtOnce } = props;
  const t = useTranslate();
  const [table, setTable] = useState<HTMLTableElement | null>(null);
  const [body, setBody] = useState<HTMLTableSectionElement | null>(null);
  const head = useRef<HTMLTableRowElement>(null);
  const headKeys = useArrowKeys(head, 'row');
  const shown = useColumns(table, columns, arrange);
  const [menu, setMenu] = useState<OpenMenu<R> | null>(null);
  const [order, setOrder] = useKeptState<SortOrder | null>(`sort ${arrange ?? label}`, null);

  const sortBy = columns.find(({ key }) => key === order?.key)?.sort;
  const sorted = useMemo(
    () => (sortBy && order ? sortRows(rows, sortBy, order.isDown) : rows),
    [rows, sortBy, order],
  );
  const steady = useSteadyRows(sorted, keyOf, movesAtOnce);
  const lines = linesOf(steady.rows, groupOf);
  const seen = useRowWindow(body, lines.length);

  const shownKeys = shown.columns.map(({ key }) => key).join(' ');
  useLayoutEffect(() => onShown?.(shownKeys.split(' ')), [onShown, shownKeys]);

  const isAlive = Boolean(onOpen || onPick || menuOf || onChoose);
  const inOrder = lines.flatMap((line) => ('row' in line ? [line.row] : []));
  const keys = useRowKeys({
    body,
    rows: inOrder,
    lines,
    seen,
    keyOf,
    chosen,
    onOpen,
    onPick,
    onChoose,
    isAlive,
  });
  const openRowMenu = (row: R | undefined, anchor: FloatAnchor) => {
    if (row !== undefined && menuOf) setMenu({ row, anchor });
  };
  const onType = useTypedCells(props, inOrder, shown.columns);

  const pressHead = (column: string) => {
    if (order?.key !== column) setOrder({ key: column, isDown: false });
    else setOrder(order.isDown ? null : { key: column, isDown: true });
  };
  const openColumnMenu = (column: string) => (event: MouseEvent) => {
    event.preventDefault();
    setMenu({ column, anchor: pointOf(event) });
  };
  const { arrangement, change } = shown;
  const columnCount = shown.columns.length + (shown.widths ? 1 : 0);

  return (
    <>
      <table
        ref={setTable}
        className={`ui-table ${shown.widths ? 'fixed' : ''}`}
        aria-label={label}
        aria-rowcount={seen.to - seen.from < lines.length ? lines.length : undefined}
      >
        <thead>
          <tr ref={head} {...headKeys}>
            {shown.columns.map(({ key, head: words, title, align, sort }) => (
              <HeadCell
                key={key}
                align={align}
                title={title}
                width={shown.widths?.get(key)}
                sorted={order?.key !== key ? undefined : order.isDown ? 'descending' : 'ascending'}
                onSort={sort && (() => pressHead(key))}
                onMenu={arrange === undefined ? undefined : openColumnMenu(key)}
                onResize={
                  arrange === undefined || key === PLACE
                    ? undefined
                    : (px) => change({ widths: { ...arrangement.widths, [key]: px } })
                }
              >
                {words}
              </HeadCell>
            ))}
            {/* Takes the room that no column wants. */}
            {shown.widths && <td />}
          </tr>
        </thead>
        <Gap height={seen.from * seen.height} />
        <tbody
          ref={setBody}
          {...steady.pointer}
          {...(isAlive && keys.hand)}
          onContextMenu={(event) => {
            const row = keys.rowAt(event.target);
            if (!menuOf || row === undefined) return;
            event.preventDefault();
            // The menu key has been heard already.
            if (event.button === 2) openRowMenu(row, pointOf(event));
          }}
          onKeyDown={(event: KeyboardEvent<HTMLElement>) => {
            const isMenuKey = event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey);
            if (!isMenuKey) return keys.onKeyDown(event);
            const row = keys.rowAt(event.target);
            if (!menuOf || row === undefined) return;
            event.preventDefault();
            const { left, bottom } = (event.target as Element).getBoundingClientRect();
            openRowMenu(row, { x: left + 24, y: bottom });
          }}
        >
          {lines.slice(seen.from, seen.to).map((line) => {
            if ('group' in line) {
              const { key, label: words, colour } = line.group;
              return (
                <tr key={`group ${key}`} className="ui-table-group">
                  <th scope="rowgroup" colSpan={columnCount} style={{ '--cls': colour } as object}>
                    {words} <Count value={line.count} />
                  </th>
                </tr>
              );
            }
            const { row } = line;
            const key = keyOf(row);
            return (
              <TableRow
                key={key}
                row={row}
                rowKey={String(key)}
                name={nameOf?.(row) ?? ''}
                columns={shown.columns as readonly RowColumn<unknown>[]}
                look={lookOf?.(row) ?? ''}
                rail={railOf?.(row)}
                title={titleOf?.(row) ?? nameOf?.(row)}
                isCurrent={props.isCurrent?.(row)}
                tabIndex={isAlive ? (key === keys.stop ? 0 : -1) : undefined}
                isChosen={chosen?.has(key)}
                widths={arrange === undefined ? undefined : arrangement.widths}
                onType={onType}
              />
            );
          })}
        </tbody>
        <Gap height={(lines.length - seen.to) * seen.height} />
      </table>
      {menu?.column !== undefined && (
        <Menu
          label={t('control.lt.ctx.addHdr')}
          items={columnMenu(
            menu.column,
            columns.map(({ key, title, head: words }) => ({ key, title: title ?? String(words) })),
            shown.columns.map(({ key }) => key),
            arrangement,
            change,
            props.isColumnEmpty ?? always,
            t,
          )}
          anchor={menu.anchor}
          onClose={() => setMenu(null)}
        />
      )}
      {menu?.row !== undefined && menuOf && (
        <Menu
          label={nameOf?.(menu.row) ?? label}
          items={menuOf(menu.row)}
          anchor={menu.anchor}
          onClose={() => setMenu(null)}
        />
      )}
    </>
  );
}

/** The room of rows that aren't drawn. */
function Gap({ height }: { height: number }) {
  if (height <= 0) return null;
  return (
    <tbody aria-hidden="true" className="ui-table-gap">
      <tr style={{ height }} />
    </tbody>
  );
}

/** Tells the table's owner what was typed or pasted, by rows and columns. */
function useTypedCells<R>(
  { keyOf, onType }: Props<R>,
  rows: readonly R[],
  columns: readonly Column<R>[],
): TypeCells {
  const type: TypeCells = (rowKey, column, texts) => {
    const typedColumns = columns.filter(({ text }) => text);
    const firstRow = rows.findIndex((row) => String(keyOf(row)) === rowKey);
    const firstColumn = typedColumns.findIndex(({ key }) => key === column);
    const typed = texts.flatMap((line, down) =>
      line.flatMap((text, right) => {
        const row = rows[firstRow + down];
        const key = typedColumns[firstColumn + right]?.key;
        return row === undefined || key === undefined ? [] : [{ row, column: key, text }];
      }),
    );
    onType?.(typed, texts.slice(rows.length - firstRow));
  };
  const latest = useRef(type);
  useEffect(() => {
    latest.current = type;
  });
  return useCallback((...cells) => latest.current(...cells), []);
}
