/*
 * Turns the live standings into rows of text and hands them to the shared Table, together with the
 * row classes, the menu and the columns. Data runs in a loop: the Table reports its visible
 * columns through `onShown`, those keys go into `useRows`, and the rows come back with cells for
 * just these columns. Flashes and the car on air are laid over the rows on each render. Double
 * click and camera menu both end in a `cam-number` command, and are wired only where the user may
 * change things.
 */
import { type ReactNode, useMemo, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useCameraGroups } from '../../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useMayChange } from '../../../core/server/mayChange.ts';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import type { MenuItem } from '../../../core/ui/Menu.tsx';
import { PersonName } from '../../../core/ui/PersonName.tsx';
import { type Column, Table } from '../../../core/ui/Table.tsx';
import { cellText, type DriverRow, driverRows, hasColumnData, type TableFacts } from './driverRows.ts';
import { columnHead, type DriverColumn, driverColumn, driverTableColumns } from './driverTableColumns.ts';
import { flashClasses } from './rowFlashes.ts';
import { useRowFlashes } from './useRowFlashes.ts';
import { useTableFacts } from './useTableFacts.ts';
import './table.css';

/**
 * One shared array, so that `cars` keeps its identity while there are no standings and the memo in
 * `useRows` holds.
 */
const noCars: readonly StandingsCar[] = [];
const keyOf = ({ carIdx }: DriverRow) => carIdx;
const railOf = ({ classColor }: DriverRow) => classColor;
const nameOf = ({ carNumber, driverName }: DriverRow) => `#${carNumber} ${driverName}`;
/**
 * The index goes along with the number, which several cars may share. Group 0 is sent where no
 * other camera was picked.
 */
const cutTo = ({ carNumber: n, carIdx: ci }: DriverRow) =>
  sendDirectorCommand('cam-number', { n, ci, group: 0 });

/** The whole field, live: a double click brings a car into the picture, where that is allowed. */
export function DriverTable({ label }: { label: string }) {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const facts = useTableFacts();
  // Empty until the Table calls `onShown`. Rows built before that have no cells, which `cellText`
  // reads as empty text.
  const [shown, setShown] = useState<readonly string[]>([]);
  const flashes = useRowFlashes(cars);
  const flashOf = (carIdx: number) => flashClasses(flashes, carIdx);
  // The mark is laid on after the memo in `useRows`, so a flash that comes or goes doesn't rebuild
  // the rows. Just the flashing rows are copied; the others keep their identity.
  const rows = useRows(cars, shown, facts).map((row) =>
    flashOf(row.carIdx).includes('incident') ? { ...row, hasIncident: true } : row,
  );
  // Without a focused car this is null, which equals no `carIdx`, so no row is marked.
  const onAir = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  // Comparing with the first car is enough: classes 1, 1, 2 give true, 1, 1, 1 give false, and so
  // does an empty field.
  const hasClasses = cars.some(({ classId }) => classId !== cars[0]?.classId);
  const columns = useMemo(() => tableColumns(t, hasClasses), [t, hasClasses]);
  const cameraMenu = useCameraMenu(t);
  const mayDirect = useMayChange();

  // This return must stay below the hooks: React needs the same hooks in the same order on each
  // render, with cars or without.
  if (cars.length === 0) {
    return (
      <Empty icon="list-numbers" fact={t('control.lt.waiting')}>
        {t('control.lt.waitingBody')}
      </Empty>
    );
  }
  return (
    <Table
      label={label}
      columns={columns}
      rows={rows}
      keyOf={keyOf}
      nameOf={nameOf}
      lookOf={(row) => rowClasses(row, row.carIdx === onAir, flashOf(row.carIdx))}
      railOf={railOf}
      isCurrent={({ carIdx }) => carIdx === onAir}
      {...(mayDirect && {
        // Without the right to direct, `mayDirect` is false and the spread adds nothing: no title,
        // no double click, no menu.
        titleOf: ({ carNumber: num, driverName: name }: DriverRow) =>
          t('control.lt.rowCutTitle', { num, name }),
        onOpen: cutTo,
        menuOf: cameraMenu,
      })}
      arrange="qor.liveTiming.layout.v1"
      isColumnEmpty={(key) => {
        // Asks the cars and not the rows, because rows hold no cells for hidden columns. A key
        // that `driverColumn` doesn't know never counts as empty.
        const column = driverColumn(key);
        return column !== undefined && !hasColumnData(cars, column.key, facts);
      }}
      onShown={setShown}
    />
  );
}

function rowClasses(row: DriverRow, isOnAir: boolean, flash: string): string {
  const classes = [
    'lt-row',
    isOnAir && 'air on-air',
    row.inPit && 'pit in-pit',
    row.isLeader && 'is-leader',
    row.isClassLeader && 'is-class-leader',
    flash,
  ];
  // False and empty entries drop out: a leader in the pits without a flash gets "lt-row pit in-pit
  // is-leader".
  return classes.filter(Boolean).join(' ');
}

/**
 * The place column is written out by hand since its text is `row.place` and not one of the
 * `cells`. With a single class in the field, `class` and `clpos` are marked idle.
 */
function tableColumns(t: Translate, hasClasses: boolean): readonly Column<DriverRow>[] {
  return [
    {
      key: 'pos',
      align: 'r',
      look: 'pos',
      minWidth: 44,
      head: t('control.lt.pos.head'),
      title: t('control.lt.pos.name'),
      cell: ({ place }) => place,
    },
    ...driverTableColumns.map((column): Column<DriverRow> => {
      const { key, align, minWidth, drop, extra, titleKey, titleVars } = column;
      return {
        key,
        align,
        minWidth,
        drop,
        extra,
        isName: key === 'driver',
        isIdle: !hasClasses && (key === 'class' || key === 'clpos'),
        head: columnHead(t, key, hasClasses),
        title: t(titleKey, titleVars),
        look: (row) => cellClasses(column, row),
        cell: (row) => (key === 'driver' ? <Driver row={row} t={t} /> : contentOf(row, key)),
      };
    }),
  ];
}

/**
 * A plain text has neither tone nor `by`. For `best` with align `r`, a cell with tone "own" gives
 * "lt-r lt-best lt-t-own", while "—" gives "lt-r lt-best lt-pending". A missing cell gets just the
 * first two.
 */
function cellClasses({ key, align }: DriverColumn, { cells }: DriverRow): string {
  const cell = cells[key];
  const classes = [
    `lt-${align}`,
    `lt-${key}`,
    key === 'clpos' && 'lt-pos',
    (cell === '—' || cell === '') && 'lt-pending',
    typeof cell === 'object' && cell.tone && `lt-t-${cell.tone}`,
    typeof cell === 'object' && cell.by && 'lt-of-mate',
  ];
  return classes.filter(Boolean).join(' ');
}

function contentOf(row: DriverRow, key: DriverColumn['key']): ReactNode {
  const cell = row.cells[key];
  const text = cellText(row, key);
  // Only a cell with `by` needs an element of its own, to carry the team-mate's name as its title.
  return typeof cell === 'object' && cell.by ? <span title={cell.by}>{text}</span> : text;
}

/** The name, and what is the matter with the car. */
function Driver({ row, t }: { row: DriverRow; t: Translate }) {
  return (
    <span className="ui-table-name">
      <PersonName name={row.driverName} />
      {row.flag && <Badge tone="warn">{row.flag}</Badge>}
      {row.hasIncident && <Badge tone="warn">{t('control.lt.badge.incident')}</Badge>}
      {row.inPit && <Badge>{t('control.lt.badge.pit')}</Badge>}
    </span>
  );
}

/** Brings the car into the picture, as the camera is or with another one. */
function useCameraMenu(t: Translate): (row: DriverRow) => readonly MenuItem[] {
  const cameras = useCameraGroups();
  // The items are built when the menu is asked for, from the camera groups of the latest render.
  // Without groups the second heading is left out too.
  return (row) => {
    const { carNumber: n, carIdx: ci } = row;
    return [
      { heading: nameOf(row) },
      { label: t('control.lt.ctx.cut'), icon: 'video', onSelect: () => cutTo(row) },
      ...(cameras.length > 0 ? [{ heading: t('control.lt.ctx.cutWith') }] : []),
      ...cameras.map((group) => ({
        label: group.name,
        onSelect: () => sendDirectorCommand('cam-number', { n, ci, group: group.num }),
      })),
    ];
  };
}

/** Rows that say the same stay the same objects. */
function useRows(
  cars: readonly StandingsCar[],
  shown: readonly string[],
  facts: TableFacts,
): readonly DriverRow[] {
  const last = useRef<readonly DriverRow[]>([]);
  return useMemo(() => {
    // Unknown keys fall out here. `driverRows` calls a function for each key it gets, and would
    // throw on a key that has none.
    const keys = shown.flatMap((key) => driverColumn(key)?.key ?? []);
    // The previous result is kept in a ref because the memo forgets it as soon as `cars` changes,
    // and the comparison needs it then.
    last.current = keepSame(last.current, driverRows(cars, keys, facts));
    return last.current;
  }, [cars, shown, facts]);
}
