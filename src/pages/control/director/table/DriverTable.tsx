import equal from 'fast-deep-equal';
import { type MouseEvent, useCallback, useMemo, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { useCameraGroups } from '../../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { sendDirectorCommand } from '../../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Empty } from '../../../core/ui/Empty.tsx';
import type { FloatAnchor } from '../../../core/ui/Float.tsx';
import { Menu } from '../../../core/ui/Menu.tsx';
import { moveFocus } from '../../../core/ui/moveFocus.ts';
import { pointOf } from '../../../core/ui/pointOf.ts';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useElementSize } from '../../monitor/useElementSize.ts';
import { columnMenu } from './columnMenu.ts';
import { type DriverRow, driverRows, hasColumnData, type TableFacts } from './driverRows.ts';
import { fitColumns, shareWidth } from './fitColumns.ts';
import { HeadCell } from './HeadCell.tsx';
import { flashClasses } from './rowFlashes.ts';
import { TableRow } from './TableRow.tsx';
import { useRowFlashes } from './useRowFlashes.ts';
import { useSteadyRows } from './useSteadyRows.ts';
import { PLACE, useTableLayout } from './useTableLayout.ts';
import './table.css';

const PLACE_WIDTH = 38;
const noCars: readonly StandingsCar[] = [];

interface OpenMenu {
  readonly anchor: FloatAnchor;
  /** A column, or a car. */
  readonly of: string | DriverRow;
}

/** The whole field, live: a double click brings a car into the picture. */
export function DriverTable({ label }: { label: string }) {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const facts = useTableFacts();
  const arrangement = useTableLayout();
  const { columns, layout, change } = arrangement;
  const [place, setPlace] = useState<HTMLElement | null>(null);
  const room = useElementSize(place).width - (layout.hidesPlace ? 0 : PLACE_WIDTH);
  const fitted = useMemo(
    () => fitColumns(columns, room > 0 ? room : null, layout.widths),
    [columns, room, layout.widths],
  );
  const widths = useMemo(() => shareWidth(fitted, room, layout.widths), [fitted, room, layout.widths]);
  const rows = useRows(cars, fitted.shown, facts);
  const steady = useSteadyRows(rows);
  const flashes = useRowFlashes(cars);
  const onAir = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const [menu, setMenu] = useState<OpenMenu | null>(null);
  const openRowMenu = useCallback((of: DriverRow, anchor: FloatAnchor) => setMenu({ of, anchor }), []);
  const head = useRef<HTMLTableRowElement>(null);
  const headKeys = useArrowKeys(head, 'row');
  const body = useRef<HTMLTableSectionElement>(null);
  /** The row that Tab leads to. */
  const [stop, setStop] = useState<number | null>(null);
  const hasStop = rows.some(({ carIdx }) => carIdx === stop);

  const headOf = (key: string) => ({
    width: key === PLACE ? PLACE_WIDTH : (widths.get(key) ?? 0),
    onMenu: (event: MouseEvent) => {
      event.preventDefault();
      setMenu({ of: key, anchor: pointOf(event) });
    },
    onResize: (px: number) => change({ widths: { ...layout.widths, [key]: px } }),
  });

  return (
    <div ref={setPlace} className="lt-place">
      {cars.length === 0 ? (
        <Empty icon="list-numbers" fact={t('control.lt.waiting')}>
          {t('control.lt.waitingBody')}
        </Empty>
      ) : (
        <table className="ui-table lt" aria-label={label}>
          <thead>
            <tr ref={head} {...headKeys}>
              {!layout.hidesPlace && (
                <HeadCell
                  {...headOf(PLACE)}
                  align="r"
                  label={t('control.lt.pos.head')}
                  title={t('control.lt.pos.name')}
                  onResize={undefined}
                />
              )}
              {fitted.shown.map(({ key, align, labelKey, titleKey, titleVars }) => (
                <HeadCell
                  key={key}
                  {...headOf(key)}
                  align={align}
                  label={t(labelKey)}
                  title={t(titleKey, titleVars)}
                />
              ))}
              {/* Takes the room that no column wants. */}
              <td />
            </tr>
          </thead>
          <tbody
            ref={body}
            {...steady.pointer}
            onKeyDown={(event) => {
              const all = body.current?.querySelectorAll<HTMLElement>('tr') ?? [];
              moveFocus(event, [...all], 'column');
            }}
          >
            {steady.rows.map((row, index) => (
              <TableRow
                key={row.carIdx}
                row={row}
                columns={fitted.shown}
                widths={layout.widths}
                hidesPlace={layout.hidesPlace}
                isOnAir={row.carIdx === onAir}
                flash={flashClasses(flashes, row.carIdx)}
                isStop={hasStop ? row.carIdx === stop : index === 0}
                onFocus={setStop}
                onMenu={openRowMenu}
              />
            ))}
          </tbody>
        </table>
      )}
      {menu && typeof menu.of === 'string' && (
        <Menu
          label={t('control.lt.ctx.addHdr')}
          items={columnMenu(menu.of, arrangement, (key) => hasColumnData(cars, key, facts), t)}
          anchor={menu.anchor}
          onClose={() => setMenu(null)}
        />
      )}
      {menu && typeof menu.of !== 'string' && (
        <CarMenu row={menu.of} anchor={menu.anchor} onClose={() => setMenu(null)} />
      )}
    </div>
  );
}

function CarMenu({ row, anchor, onClose }: { row: DriverRow; anchor: FloatAnchor; onClose: () => void }) {
  const t = useTranslate();
  const cameras = useCameraGroups();
  const { carNumber: n, driverName } = row;
  const name = `#${n} ${driverName}`;
  return (
    <Menu
      label={name}
      items={[
        { heading: name },
        {
          label: t('control.lt.ctx.cut'),
          icon: 'video',
          onSelect: () => sendDirectorCommand('cam-number', { n, group: 0 }),
        },
        ...(cameras.length > 0 ? [{ heading: t('control.lt.ctx.cutWith') }] : []),
        ...cameras.map((group) => ({
          label: group.name,
          onSelect: () => sendDirectorCommand('cam-number', { n, group: group.num }),
        })),
      ]}
      anchor={anchor}
      onClose={onClose}
    />
  );
}

/** Rows that say the same stay the same objects. */
function useRows(
  cars: readonly StandingsCar[],
  columns: ReturnType<typeof fitColumns>['shown'],
  facts: TableFacts,
): readonly DriverRow[] {
  const last = useRef<readonly DriverRow[]>([]);
  return useMemo(() => {
    const keys = columns.map(({ key }) => key);
    last.current = keepSame(last.current, driverRows(cars, keys, facts));
    return last.current;
  }, [cars, columns, facts]);
}

function useTableFacts(): TableFacts {
  const t = useTranslate();
  const session = useTopic(
    'session',
    ({ sessionKind, racePhase }) => ({
      sessionKind,
      preGreen: sessionKind === 'race' && racePhase === 'pre',
    }),
    equal,
  );
  const settings = useSceneValue(
    (config) => ({
      gapDecimals: config.gapIntervalDecimals,
      timeDecimals: config.overlayTimeDecimals,
      towToDnfSec: config.towToDnfSec,
      isImperial: config.units === 'imperial',
      closenessSec: config.battles.closenessSec,
    }),
    equal,
  );
  return useMemo(
    () => ({ t, sessionKind: 'unknown', preGreen: false, ...session, ...settings }),
    [t, session, settings],
  );
}
