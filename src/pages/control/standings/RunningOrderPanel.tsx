/*
 * Shows the field as a table whose rows are put together from the standings, the director's focus,
 * the session and the scene settings. A hook gathers these on each render, has the rows built and
 * compares them with the previous ones, so unchanged rows can be kept. Opening a row sends a
 * camera command to the director. The row on air changes when the director topic reports a new
 * focus, not when the command is sent.
 */
import { useMemo, useRef } from 'react';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBeforeStart, isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { fastestWord } from '../../logic/race/statusGapText.ts';
import { CameraKeys } from '../relative/CameraKeys.tsx';
import type { FieldRow } from './fieldRow.ts';
import { runningOrderRows } from './runningOrderRows.ts';
import { useRecentIncidents } from './useRecentIncidents.ts';
import './standingsTexts.ts';
import './standings.css';

/** The field in order. A double click brings a car into the picture. */
export function RunningOrderPanel() {
  const t = useTranslate();
  const rows = useFieldRows(t);
  const columns = useMemo(() => orderColumns(t), [t]);
  // A row can bear both marks at once, giving "air on-air incident". With neither, the filter
  // leaves an empty look.
  return (
    <Panel id="running-order">
      {rows.length === 0 ? (
        <Empty icon="list-details" fact={t('control.standings.waiting')} />
      ) : (
        <Table
          label={t('control.dock.panel.runningOrder')}
          columns={columns}
          rows={rows}
          keyOf={({ carIdx }) => carIdx}
          lookOf={({ isOnAir, hasIncident }) =>
            [isOnAir && 'air on-air', hasIncident && 'incident'].filter(Boolean).join(' ')
          }
          railOf={({ classColour }) => classColour}
          onOpen={cutTo}
        />
      )}
    </Panel>
  );
}

/** Keeps the camera as it is. */
function cutTo({ carNumber: n, carIdx: ci }: FieldRow): void {
  sendDirectorCommand('cam-number', { n, ci, group: 0 });
}

/**
 * A constant, so that waiting for the standings doesn't make a new list on each render.
 */
const noCars: readonly never[] = [];

/**
 * Gathers all that a row depends on. Every topic has a fallback, so the rows can be built before
 * the session or the director has told anything.
 */
function useFieldRows(t: Translate): readonly FieldRow[] {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const kind = useTopic('session', ({ sessionKind }) => sessionKind) ?? 'unknown';
  const preGreen = useTopic('session', (now) => isBeforeStart(now.sessionKind, now.racePhase)) ?? false;
  const decimals = useSceneValue((config) => config.gapIntervalDecimals);
  const towToDnfSec = useSceneValue((config) => config.towToDnfSec);
  // Compares each car's count with the one it remembers, so it has to run on every render and
  // before the rows are built. A car seen for the first time isn't marked. A mark lasts 8 s and
  // goes with the first render after that.
  const incidents = useRecentIncidents(cars);
  // Carries the rows of one render over to the next. A ref is used because storing them must not
  // cause another render.
  const last = useRef<readonly FieldRow[]>([]);
  const words = {
    leader: fastestWord(t, kind === 'qualifying', t('control.standings.leader')),
    winner: t('control.standings.winner'),
  };
  // The kind is 'unknown' until the session has come, and the gaps are then worded by what
  // isNonRace says of that.
  const isOfLaps = isNonRace(kind);
  // The number of decimals depends on the kind of session as well as on the setting, so it is
  // worked out here and not taken straight from the scene.
  const gap = {
    ...{ t, isNonRace: isOfLaps, preGreen, towToDnfSec, words },
    decimals: inGapDecimals(isOfLaps, decimals),
  };
  // Only rows that say something else are drawn again.
  last.current = keepSame(last.current, runningOrderRows(cars, focusedIdx, incidents, gap));
  return last.current;
}

function orderColumns(t: Translate): readonly Column<FieldRow>[] {
  return [
    { key: 'pos', head: t('control.standings.col.pos'), align: 'r', look: 'pos', cell: (row) => row.place },
    { key: 'num', head: '#', align: 'r', cell: (row) => row.carNumber },
    {
      key: 'name',
      head: t('control.standings.col.driver'),
      look: 'name',
      cell: ({ driverName }) => <PersonName name={driverName} />,
    },
    {
      key: 'cams',
      head: '',
      look: 'ro-cams',
      from: 280,
      // The keys are left out of the Tab order, or the keyboard would have to step through them in
      // every row. The column has no head, so each label names the car and driver itself.
      cell: ({ carNumber: n, carIdx, driverName: driver }) => (
        <CameraKeys
          carNumber={n}
          carIdx={carIdx}
          onboardLabel={t('control.standings.cam.onboard', { n, driver })}
          tvLabel={t('control.standings.cam.tv', { n, driver })}
          tabIndex={-1}
        />
      ),
    },
    { key: 'gap', head: t('control.standings.col.gap'), align: 'r', cell: (row) => row.gap },
  ];
}
