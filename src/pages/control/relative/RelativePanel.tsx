/*
 * Shows the cars around the focused car in a table and cuts to the row that is opened. Live topics
 * and scene settings go into relativeRows on each render, keepSame sets the result against the
 * rows of the render before, and Table draws what comes out. Without a focused car there are no
 * rows and Empty takes the table's place. Opening a row sends cam-number with group 0, while the
 * keys from CameraKeys pick the kind of camera themselves.
 */
import { useMemo, useRef } from 'react';
import { towToDnfSeconds } from '#common/domain/scene/features.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBeforeStart, isNonRace } from '#common/race/raceStates.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import type { FieldRow } from '../standings/fieldRow.ts';
import { useRecentIncidents } from '../standings/useRecentIncidents.ts';
import { CameraKeys } from './CameraKeys.tsx';
import { relativeRows } from './relativeRows.ts';
import './relativeTexts.ts';
import './relative.css';

/**
 * Counted on each side of the focused car, so a full table has 8 + 1 + 8 = 17 rows.
 */
const PER_SIDE = 8;
/**
 * One shared array, because a literal [] in the component would be a new reference on each render
 * while no standings have arrived.
 */
const noCars: readonly never[] = [];

/** The cars around the one in the picture. */
export function RelativePanel() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  // Car index 0 is a real car and passes through ??, which replaces only null and undefined; null
  // leads to an empty table.
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const onTrack = useSceneValue((config) => config.relative.onTrackRelative);
  const decimals = useSceneValue((config) => config.gapIntervalDecimals);
  const towToDnfSec = useSceneValue(towToDnfSeconds);
  const kind = useTopic('session', (session) => session.sessionKind) ?? 'unknown';
  // False until a session is known. It matters for cars that are out: before the start their gap
  // is a dash instead of the tow text.
  const isWaiting =
    useTopic('session', ({ sessionKind, racePhase }) => isBeforeStart(sessionKind, racePhase)) ?? false;
  const incidents = useRecentIncidents(cars);
  const columns = useMemo(() => relativeColumns(t), [t]);
  // Holds the rows of the last render. A ref fits because writing to it during a render doesn't
  // cause another one.
  const last = useRef<readonly FieldRow[]>([]);
  const options = {
    t,
    perSide: PER_SIDE,
    onTrack,
    isNonRace: isNonRace(kind),
    isBeforeStart: isWaiting,
    decimals,
    towToDnfSec,
    incidents,
  };
  // Only rows that say something else are drawn again.
  last.current = keepSame(last.current, relativeRows(cars, focusedIdx, options));
  const rows = last.current;
  return (
    <Panel id="relative" className="rel">
      {rows.length === 0 ? (
        <Empty icon="arrows-vertical" fact={t('control.relative.empty')} />
      ) : (
        <Table
          label={t('control.dock.panel.relative')}
          columns={columns}
          rows={rows}
          keyOf={({ carIdx }) => carIdx}
          lookOf={({ isOnAir, hasIncident }) =>
            [isOnAir && 'air', hasIncident && 'incident'].filter(Boolean).join(' ')
          }
          railOf={({ classColour }) => classColour}
          isCurrent={({ isOnAir }) => isOnAir}
          titleOf={({ carNumber, driverName }) =>
            t('control.relative.cutTitle', { n: carNumber, driver: driverName })
          }
          onOpen={({ carNumber: n, carIdx: ci }) => sendDirectorCommand('cam-number', { n, ci, group: 0 })}
        />
      )}
    </Panel>
  );
}

/**
 * Headings and key labels are translated while the columns are built, so the caller has to build
 * them anew when t changes.
 */
function relativeColumns(t: Translate): readonly Column<FieldRow>[] {
  return [
    { key: 'pos', head: t('control.relative.col.pos'), align: 'r', look: 'pos', cell: (row) => row.place },
    {
      key: 'num',
      head: '#',
      align: 'r',
      cell: ({ carNumber }) => (
        <b>
          <i className="ui-hash">#</i>
          {carNumber}
        </b>
      ),
    },
    {
      key: 'name',
      head: t('control.relative.col.driver'),
      look: 'name',
      cell: ({ driverName }) => <PersonName name={driverName} />,
    },
    {
      key: 'cams',
      head: '',
      from: 280,
      // The car on air gets no keys. For the others the number and the index go along together, as
      // several cars may have the same number.
      cell: ({ isOnAir, carNumber: n, carIdx, driverName: driver }) =>
        isOnAir ? null : (
          <CameraKeys
            carNumber={n}
            carIdx={carIdx}
            onboardLabel={t('control.relative.cam.onboard', { n, driver })}
            tvLabel={t('control.relative.cam.tv', { n, driver })}
          />
        ),
    },
    { key: 'gap', head: t('control.relative.col.gap'), align: 'r', cell: (row) => row.gap },
  ];
}
