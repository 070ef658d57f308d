/*
 * Shows an oval race around a restart: the lanes while the field is pacing, and the places won and
 * lost once there is a snapshot to compare with. Live topics feed an effect that passes them to
 * ovalRestartReducer, whose state holds the snapshot, the lap of the restart and, where set, the
 * final places. restartOrder then corrects the snapshot from the position history, and changeRows
 * turns the two orders into table rows. Lanes and changes are decided separately, and the empty
 * text stands there only when neither has anything to show.
 */
import equal from 'fast-deep-equal';
import { useEffect, useMemo, useState } from 'react';
import { isCautionFlag, isPacing, isPlaced } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { PositionHistory } from '#common/domain/live/raceRecords.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { leaderLap } from '#common/race/laps.ts';
import { useSessionReset } from '../../core/live/sessionHooks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { type Column, Table } from '../../core/ui/Table.tsx';
import { restartGrid } from '../../logic/grid/restartGrid.ts';
import { lapCountsOf } from '../../logic/race/lapDisplay.ts';
import { gainText, positionText } from '../../logic/race/positionText.ts';
import { usePositionHistory } from '../../logic/race/usePositionHistory.ts';
import { placeAfter, restartLap } from '../../overlays/timing/analysis/movers.ts';
import {
  FREEZE_LAPS,
  ovalRestartReducer,
  type PositionsSnapshot,
  positionsOf,
  type RestartTrackerState,
} from './ovalRestartReducer.ts';
import { PaceLane } from './PaceLane.tsx';
import './ovalTexts.ts';
import './oval.css';

/**
 * One shared array, so that missing standings don't give the effect and the memos below a new
 * dependency on each render.
 */
const noCars: readonly never[] = [];
const idle: RestartTrackerState = { phase: 'idle' };

/** Behind the pace car: the line-up. After the green: who has won and lost by the restart. */
export function OvalRacePanel() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  // paceFacts builds a new object each time; the deep comparison keeps updates without a relevant
  // change from counting as new.
  const session = useTopic('session', paceFacts, equal);
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const [restart, setRestart] = useState(idle);
  // Places of the last session mean nothing in the next one, so the tracker starts over.
  useSessionReset(() => setRestart(idle));
  useEffect(() => {
    // Without a session or cars the tracker keeps its state instead of taking an empty field for a
    // real one.
    if (!session || cars.length === 0) return;
    const { laps, paceMode, racePhase } = session;
    const lap = leaderLap(laps, cars[0]?.lap);
    // The updater form reads the latest state, so `restart` needn't be a dependency; as one, it
    // would run the effect again after each of its own changes.
    setRestart((before) => ovalRestartReducer(before, { paceMode, racePhase, flag, cars, leaderLap: lap }));
  }, [cars, session, flag]);

  const isLinedUp = session && isPacing(session.paceMode, flag, session.racePhase);
  // Outside pacing the grid is built from no cars, so the lanes go away.
  const { inside, outside, count } = restartGrid(isLinedUp ? cars : noCars);
  const { endPositions, sinceLap } = restart;
  // The history is asked for only while there is a snapshot that it could correct.
  const history = usePositionHistory(restart.snapshot !== undefined);
  const lap = restartLap(session?.raceStats, flag);
  // Not always restart.snapshot itself: it may be the order rebuilt from the history.
  const snapshot = useMemo(() => restartOrder(restart, cars, lap, history), [restart, cars, lap, history]);
  const paceCarIdx = session?.paceCarIdx ?? null;
  // Part of two text keys, such as "forming" and "formingBody", so a new value needs both texts.
  const moment = isCautionFlag(flag) ? 'forming' : 'empty';
  return (
    <Panel id="oval-race">
      {count > 0 && (
        <div className="ovl-lanes">
          {[inside, outside].map((slots, line) =>
            slots.length === 0 ? null : (
              <PaceLane
                key={line === 0 ? 'inside' : 'outside'}
                title={t(
                  outside.length === 0
                    ? 'control.ovalRace.single'
                    : line === 0
                      ? 'control.ovalRace.inside'
                      : 'control.ovalRace.outside',
                )}
                slots={slots}
                paceCarIdx={paceCarIdx}
                paceTag={t('control.ovalRace.paceCar')}
              />
            ),
          )}
        </div>
      )}
      {snapshot && (
        <section>
          <h3 className="ovl-head">
            {restart.phase === 'frozen'
              ? t('control.ovalRace.firstLaps', { n: FREEZE_LAPS })
              : sinceLap === undefined
                ? t('control.ovalRace.since')
                : t('control.ovalRace.sinceLap', { lap: sinceLap })}
          </h3>
          <Changes cars={cars} from={snapshot} to={endPositions} />
        </section>
      )}
      {count === 0 && !snapshot && (
        <Empty icon="oval" fact={t(`control.ovalRace.${moment}`)}>
          {t(`control.ovalRace.${moment}Body`)}
        </Empty>
      )}
    </Panel>
  );
}

/**
 * Takes only what the panel uses from the session, so that other session changes don't reach the
 * effect.
 */
function paceFacts(session: SessionPayload) {
  const { paceMode, racePhase, paceCarIdx, raceStats } = session;
  return { paceMode, racePhase, paceCarIdx, raceStats, laps: lapCountsOf(session) };
}

/**
 * The order in which the field crossed the line at the green. At that moment itself the simulator still tells the places
 * of the lap before, also of cars that have lined up far ahead of them.
 */
export function restartOrder(
  { snapshot, sinceLap = 0 }: RestartTrackerState,
  cars: readonly StandingsCar[],
  lap: number | null,
  history: PositionHistory | null,
): PositionsSnapshot | undefined {
  // The recorded lap has to belong to this restart, or the snapshot stands. With sinceLap 12, lap
  // 11 is accepted, while lap 10 is from an earlier one. A missing history or lap also leaves the
  // snapshot as it is.
  if (!snapshot || !history || lap === null || lap < sinceLap - 1) return snapshot;
  return new Map(
    cars.flatMap(({ carIdx }): [number, number][] => {
      // A car without a recorded place is left out of the map, and so gets no row in the changes.
      const place = placeAfter(lap, history, carIdx, false);
      return place ? [[carIdx, place]] : [];
    }),
  );
}

interface ChangeRow {
  readonly car: StandingsCar;
  /**
   * At the end of the comparison, not at the restart.
   */
  readonly place: number;
  /**
   * Positive for places won, negative for places lost; cars with 0 get no row.
   */
  readonly gained: number;
}

interface ChangesProps {
  cars: readonly StandingsCar[];
  from: PositionsSnapshot;
  /** Absent: as they run now. */
  to: PositionsSnapshot | undefined;
}

/** Those that have moved, the greatest gain first. */
function Changes({ cars, from, to }: ChangesProps) {
  const t = useTranslate();
  // While the tracker has no final places, the current ones are used and the table moves with the
  // standings; afterwards it compares two fixed orders.
  const rows = useMemo(() => changeRows(cars, from, to ?? positionsOf(cars)), [cars, from, to]);
  const columns = useMemo(() => changeColumns(t), [t]);
  if (rows.length === 0) return <p className="ovl-none">{t('control.ovalRace.noChange')}</p>;
  return (
    <Table
      label={t('control.ovalRace.since')}
      columns={columns}
      rows={rows}
      keyOf={({ car }) => car.carIdx}
      railOf={({ car }) => car.classColor}
    />
  );
}

/**
 * Compares two orders car by car; only cars in the current standings can appear.
 */
export function changeRows(
  cars: readonly StandingsCar[],
  from: PositionsSnapshot,
  to: PositionsSnapshot,
): ChangeRow[] {
  // flatMap gives a new array, so the sort leaves the standings alone. Equal gains are ordered by
  // the better place: of two cars that won 3, the one now 4th stands above the one now 9th.
  return cars
    .flatMap((car) => {
      const [before, place] = [from.get(car.carIdx), to.get(car.carIdx)];
      // Drops cars that lack a valid place on either side, for which a difference would mean
      // nothing, and those that haven't moved.
      if (!isPlaced(before) || !isPlaced(place) || before === place) return [];
      // A smaller place is better, hence before minus after: from 8th to 5th is +3, from 5th to
      // 8th is -3.
      return [{ car, place, gained: before - place }];
    })
    .sort((a, b) => b.gained - a.gained || a.place - b.place);
}

function changeColumns(t: Translate): readonly Column<ChangeRow>[] {
  return [
    { key: 'pos', head: t('control.ovalRace.col.pos'), look: 'pos', cell: (row) => positionText(row.place) },
    { key: 'num', head: '#', align: 'r', cell: ({ car }) => <b>{car.carNumber}</b> },
    {
      key: 'name',
      head: t('control.ovalRace.col.driver'),
      look: 'name',
      cell: ({ car }) => <PersonName name={car.driverName} />,
    },
    {
      key: 'gained',
      head: '±',
      align: 'r',
      // Gains stand out and losses are muted; zero doesn't occur here, as changeRows has removed
      // it.
      look: ({ gained }) => (gained > 0 ? 'own' : 'soft'),
      cell: ({ gained }) => gainText(gained),
    },
  ];
}
