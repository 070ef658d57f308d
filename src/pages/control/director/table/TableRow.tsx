/*
 * Draws one car as a table row and turns mouse and keys into a camera cut or a request for the
 * menu. The pointer, blur and key handlers share `isClicked`, which tells a row that was clicked
 * from one that was reached by keyboard. The row keeps no selection itself: it reports its focus
 * through `onFocus`, and the parent answers with `isStop`.
 */
import { type CSSProperties, type KeyboardEvent, memo, useRef } from 'react';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import type { FloatAnchor } from '../../../core/ui/Float.tsx';
import type { DriverCell, DriverRow } from './driverRows.ts';
import type { DriverColumn } from './driverTableColumns.ts';

interface Props {
  row: DriverRow;
  columns: readonly DriverColumn[];
  /** Those that the operator has set. */
  widths: Readonly<Record<string, number | undefined>>;
  hidesPlace: boolean;
  isOnAir: boolean;
  flash: string;
  /** Tab leads here; the arrow keys lead on. */
  isStop: boolean;
  onFocus: (carIdx: number) => void;
  onMenu: (row: DriverRow, anchor: FloatAnchor) => void;
}

/**
 * `memo` compares the props by identity, so `row`, `columns`, `widths` and both callbacks must
 * stay the same objects for an unchanged row to be skipped.
 */
export const TableRow = memo(function TableRow(props: Props) {
  const { row, columns, widths, hidesPlace, isOnAir, flash, isStop, onFocus, onMenu } = props;
  const t = useTranslate();
  const { carIdx, carNumber, driverName } = row;
  /** A row that was clicked has the focus too, but Enter isn't meant for it. */
  const isClicked = useRef(false);
  const cut = () => sendDirectorCommand('cam-number', { n: carNumber, group: 0 });

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // After a click Enter does nothing here, and its default isn't prevented either. It cuts once
    // the row has lost the focus and got it back without a press.
    if (event.key === 'Enter' && !isClicked.current) {
      event.preventDefault();
      cut();
    } else if (event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey)) {
      event.preventDefault();
      // A key press has no pointer position, so the menu is anchored to the row: at its lower
      // edge, 24 pixels in from the left.
      const { left, bottom } = event.currentTarget.getBoundingClientRect();
      onMenu(row, { x: left + 24, y: bottom });
    }
  };
  const classes = [
    'lt-row',
    isOnAir && 'on-air',
    row.inPit && 'in-pit',
    row.isLeader && 'is-leader',
    row.isClassLeader && 'is-class-leader',
    flash,
  ];
  return (
    <tr
      className={classes.filter(Boolean).join(' ')}
      style={{ '--cls': row.classColor } as CSSProperties}
      title={t('control.lt.rowCutTitle', { num: carNumber, name: driverName })}
      aria-current={isOnAir || undefined}
      tabIndex={isStop ? 0 : -1}
      onFocus={() => onFocus(carIdx)}
      onBlur={() => {
        isClicked.current = false;
      }}
      onPointerDown={() => {
        // Set on the press, before any click or double click follows, and kept until the blur.
        isClicked.current = true;
      }}
      onDoubleClick={cut}
      onKeyDown={onKeyDown}
      onContextMenu={(event) => {
        // The browser's own menu is suppressed in either case, but only the right button opens
        // ours from here.
        event.preventDefault();
        // The menu key has been heard already.
        if (event.button === 2) onMenu(row, { x: event.clientX, y: event.clientY });
      }}
    >
      {!hidesPlace && <td className="lt-pos">{row.place}</td>}
      {columns.map((column, index) => (
        <td key={column.key} className={cellClass(column, row.cells[index], widths)}>
          {column.key === 'driver' ? <Driver row={row} flash={flash} /> : textOf(row.cells[index])}
        </td>
      ))}
      <td />
    </tr>
  );
});

/** The name, and what is the matter with the car. */
function Driver({ row, flash }: { row: DriverRow; flash: string }) {
  const t = useTranslate();
  // Splits at the spaces: "A B C" gives "A" as first name and "B C" as the rest. A single word has
  // no rest and is shown whole, without the first-name style.
  const [first, ...rest] = row.driverName.split(' ');
  return (
    <span className="lt-driver">
      <span className="ui-cut">
        {rest.length > 0 && <span className="ui-first-name">{first} </span>}
        {rest.length > 0 ? rest.join(' ') : first}
      </span>
      {row.flag && <Badge tone="warn">{row.flag}</Badge>}
      {flash.includes('incident') && <Badge tone="warn">{t('control.lt.badge.incident')}</Badge>}
      {row.inPit && <Badge>{t('control.lt.badge.pit')}</Badge>}
    </span>
  );
}

/**
 * `lt-resized` asks for a defined width and not just for the key, since resetting a width leaves
 * the key with undefined.
 */
function cellClass(
  { key, align }: DriverColumn,
  cell: DriverCell | undefined,
  widths: Props['widths'],
): string {
  const classes = [
    `lt-${align}`,
    `lt-${key}`,
    key === 'clpos' && 'lt-pos',
    widths[key] !== undefined && 'lt-resized',
    (cell === '—' || cell === '') && 'lt-pending',
    typeof cell === 'object' && `lt-t-${cell.tone}`,
  ];
  return classes.filter(Boolean).join(' ');
}

function textOf(cell: DriverCell | undefined): string {
  // A cell that is missing becomes empty text.
  return typeof cell === 'object' ? cell.text : (cell ?? '');
}
