import './ui.css';
import {
  type CSSProperties,
  type KeyboardEvent,
  memo,
  type ReactNode,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useArrowKeys } from './useArrowKeys.ts';

export interface Column<R> {
  readonly key: string;
  readonly head: ReactNode;
  readonly cell: (row: R) => ReactNode;
  /** Numbers stand right, signs in the middle. */
  readonly align?: 'r' | 'c';
  /** Of the cells: "name", "pos", "soft", or one that depends on the row. */
  readonly look?: string | ((row: R) => string);
  /** The panel's width, in px, from which there is room for it. */
  readonly from?: number;
}

interface Props<R> {
  label: string;
  /** The same list at every drawing, or all rows are drawn again. */
  columns: readonly Column<R>[];
  rows: readonly R[];
  keyOf: (row: R) => string | number;
  /** "air" for the car in the picture, "pit", "sel". */
  lookOf?: (row: R) => string;
  /** The colour of the rail beside the position. */
  railOf?: (row: R) => string | undefined;
  /** A double click, or Enter. The same function at every drawing. */
  onOpen?: (row: R) => void;
}

/** Columns leave with their room, the least wanted first; rows are drawn again only when they change. */
export function Table<R>({ label, columns, rows, keyOf, lookOf, railOf, onOpen }: Props<R>) {
  const table = useRef<HTMLTableElement>(null);
  const body = useRef<HTMLTableSectionElement>(null);
  const width = useWidthStep(table, columns);
  const keys = useArrowKeys(body, 'column', 'tr');
  const shown = columns.filter(({ from = 0 }) => from <= width);
  const shownKey = shown.map(({ key }) => key).join();
  const cached = useRef({ shownKey, columns, shown });
  if (cached.current.shownKey !== shownKey || cached.current.columns !== columns) {
    cached.current = { shownKey, columns, shown };
  }
  return (
    <table ref={table} className="ui-table" aria-label={label}>
      <thead>
        <tr>
          {shown.map(({ key, head, align }) => (
            <th key={key} scope="col" className={align}>
              {head}
            </th>
          ))}
        </tr>
      </thead>
      <tbody ref={body} {...(onOpen && keys)}>
        {rows.map((row) => (
          <TableRow
            key={keyOf(row)}
            row={row}
            columns={cached.current.shown as readonly Column<unknown>[]}
            look={lookOf?.(row) ?? ''}
            rail={railOf?.(row)}
            onOpen={onOpen as ((row: unknown) => void) | undefined}
          />
        ))}
      </tbody>
    </table>
  );
}

interface RowProps {
  row: unknown;
  columns: readonly Column<unknown>[];
  look: string;
  rail: string | undefined;
  onOpen: ((row: unknown) => void) | undefined;
}

const TableRow = memo(function TableRow({ row, columns, look, rail, onOpen }: RowProps) {
  const open = onOpen && {
    tabIndex: -1,
    onDoubleClick: () => onOpen(row),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key === 'Enter' && event.target === event.currentTarget) onOpen(row);
    },
  };
  return (
    <tr className={look} style={rail ? ({ '--cls': rail } as CSSProperties) : undefined} {...open}>
      {columns.map((column) => (
        <td key={column.key} className={cellClass(column, row)}>
          {column.cell(row)}
        </td>
      ))}
    </tr>
  );
});

function cellClass({ align, look = '' }: Column<unknown>, row: unknown): string {
  return `${align ?? ''} ${typeof look === 'string' ? look : look(row)}`.trim();
}

/** The largest `from` that the table's place has room for: it changes only when a column comes or goes. */
function useWidthStep<R>(table: { current: HTMLElement | null }, columns: readonly Column<R>[]): number {
  const [step, setStep] = useState(0);
  useEffect(() => {
    const place = table.current?.parentElement;
    if (!place) return;
    const steps = columns.map(({ from = 0 }) => from);
    const observer = new ResizeObserver(() => {
      setStep(Math.max(0, ...steps.filter((from) => from <= place.clientWidth)));
    });
    observer.observe(place);
    return () => observer.disconnect();
  }, [table, columns]);
  return step;
}
