/*
 * Draws the running order as separate signs: a capsule with series, clock and flag, a strip with
 * track and session, the rows, and a bar with the fastest lap. The free room limits the rows asked
 * of the field; the field then feeds the look, the layout and the popout, in that order, as each
 * needs what the one before returned. The time columns get cells of their own, built from the
 * columns that the layout settled on. The bar at the foot speaks for one class or for the whole
 * field, depending on which cars are listed.
 */
import './road.css';
import type { CSSProperties } from 'react';
import type { TowerColumnKey } from '#common/domain/columns/surfaces.ts';
import { clockText, formatLapTime } from '#common/lib/timeText.ts';
import { carByIdx, fastestCarsOfClasses } from '#common/race/carTables.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { fastestLapSec } from '../../../logic/tower/popoutFire.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { LastLap } from '../../kit/LastLap.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { ClassHeading } from './ClassHeading.tsx';
import { pitCell } from './columns.tsx';
import { PopoutColumn } from './PopoutColumn.tsx';
import { RoadClock } from './RoadClock.tsx';
import { type RoadTimeColumn, roadTimeColumns, roadTowerCellText } from './roadTowerCellText.ts';
import { pitchWithin, rowsWithin, useRowsRoom } from './rowsInPicture.ts';
import { type OwnCells, TowerRow } from './TowerRow.tsx';
import { TowerRowList, towerItems } from './TowerRowList.tsx';
import { TowerTakeovers } from './TowerTakeovers.tsx';
import { usePopoutColumn } from './usePopoutColumn.ts';
import { type TowerField, useTowerField } from './useTowerField.ts';
import { useTowerHead } from './useTowerHead.ts';
import { useTowerLayout } from './useTowerLayout.ts';
import { type TowerRowsLook, useTowerRows } from './useTowerRows.ts';

/** Outside races the time itself counts, not only what it lacks. */
const practiceColumns: readonly TowerColumnKey[] = ['pos', 'num', 'name', 'best', 'gap'];

/** Above and below the rows. */
const BESIDE_ROWS_PX = 110;
const PITCH_PX = 30;
const PADDING_PX = 32;
/** The mark, the clock and the flag. */
const BESIDE_SERIES_PX = 230;

/** The running order as road signs: a capsule for the race, one for each car, and a bar with the fastest lap. */
export function RoadTower() {
  const roomPx = useRowsRoom(BESIDE_ROWS_PX);
  const view = useTowerField(rowsWithin(roomPx));
  const look = useTowerRows(view);
  const head = useTowerHead(view);
  // Outside races the layout is handed a fixed set of columns; in a race it gets undefined and
  // chooses without one. What follows reads layout.columns, not practiceColumns, so that cells and
  // popout match what is drawn.
  const layout = useTowerLayout(view, look, view.isNonRace ? practiceColumns : undefined);
  const popout = usePopoutColumn(view, look, 'road', layout.columns);
  const raceFlag = useRaceFlag();
  const { t, tower } = look;
  const items = towerItems(view.rows);
  const connecting = view.field.length === 0;
  const ownCells = roadCells(layout.columns, tower.pitTimer);
  // An empty track name counts as a missing one. The waiting text steps in only while the field
  // has no cars; after that the track is simply left out.
  const track =
    view.session?.trackName || (connecting ? t('overlay.waiting.connecting').toUpperCase() : null);
  const isKnown = view.session !== undefined && view.session?.sessionKind !== 'unknown';
  // Empty parts fall out before the joining, so no dash is left over: "Monza" and "Race" give
  // "Monza - Race", a session of unknown kind gives "Monza" alone. With nothing left the text is
  // empty and the strip isn't drawn.
  const event = [track, isKnown && head.title].filter(Boolean).join(' - ');
  // An empty progress text also gives way to the time that remains. If that is empty too, the
  // capsule shows the sync word while connecting, and otherwise no text.
  const clock = head.progress?.text || clockText(view.session?.sessionTimeRemainingSec);
  return (
    <section
      className={`lb-tower rt-board ${popout.classes}`}
      style={
        {
          width: layout.width,
          '--pitch': `${pitchWithin(roomPx, items.length, PITCH_PX)}px`,
        } as CSSProperties
      }
      data-slot="board"
      data-flag={connecting ? 'sync' : view.flag}
      data-race-flag={raceFlag}
    >
      <header className="air-head rt-capsule" data-slot="capsule">
        <BrandMark className="rt-mark" slot="logo" />
        {view.session?.seriesName && (
          <FittedText
            text={view.session.seriesName}
            room={layout.width - BESIDE_SERIES_PX}
            lines={2}
            size={17}
            className="air-say"
            slot="series"
          />
        )}
        <i className="rt-rule" data-slot="capsuleRule" />
        <RoadClock
          text={clock || (connecting ? t('overlay.leaderboard.sync') : '')}
          isUrgent={head.progress?.urgent}
        />
        <i className="rt-flag" data-slot="flagBar" />
      </header>
      {event && (
        <div className="air-head rt-event" data-slot="eventHeader">
          <FittedText
            text={event}
            room={layout.width - PADDING_PX}
            size={17}
            className="air-say"
            slot="eventTitle"
          />
        </div>
      )}
      {connecting ? (
        <p className="air-solid rt-waiting">{t('overlay.waiting.connecting')}</p>
      ) : (
        <TowerRowList
          rows={view.rows}
          glideMs={tower.classSwitchGlideMs}
          drawRow={(car, key) => (
            <TowerRow
              key={key}
              rowKey={key}
              {...look.rowOf(car)}
              {...layout.cells}
              popCols={popout.columns}
              ownCells={ownCells}
            />
          )}
          drawHeader={(group) => <ClassHeading group={group} field={view.field} look={look} />}
        />
      )}
      <StatusBar view={view} look={look} />
      <PopoutColumn popout={popout} rows={view.rows} />
      <TowerTakeovers looks={['road']} />
    </section>
  );
}

/** The first time cell tells of the pits. */
function roadCells(columns: readonly TowerColumnKey[], hasPitTimes: boolean): OwnCells {
  // Keeps the order of the columns on the screen, so index 0 below is the first time cell that
  // viewers see. With pos, num, name, best and gap that is best.
  const shown = columns.filter((key): key is RoadTimeColumn => roadTimeColumns.some((time) => time === key));
  return Object.fromEntries(
    shown.map((key, index): [RoadTimeColumn, OwnCells[TowerColumnKey]] => [
      key,
      {
        slot: 'timeBox',
        // Takes the place of the column's own render. The pits come first, and only in the first
        // time cell, so the others keep their times while a car has a pit slot. The text stays the
        // direct child of whatever wraps it: TowerRow reads it from there to mark long times.
        render(car, row) {
          if (index === 0 && row.pitSlot) return pitCell(car, row.pitSlot, row, hasPitTimes);
          const text = roadTowerCellText(key, car, row);
          if (key === 'last') return <LastLap car={car}>{text}</LastLap>;
          return key === 'best' && row.isFastest ? <b className="lb-fastest">{text}</b> : text;
        },
      },
    ]),
  );
}

/** Of the class, beside its fastest lap. */
const STATUS_LETTERS = 12;

/** Who is listed, and who holds the fastest lap. */
function StatusBar({ view, look }: { view: TowerField; look: TowerRowsLook }) {
  const sessionBestSec = useTopic('liveData', fastestLapSec) ?? null;
  const classWord = useClassWord(STATUS_LETTERS);
  const { cars } = view.rows;
  const { t } = look;
  // Stands after the hooks, which have to run at each drawing. From here on there is a first car
  // to compare with.
  if (cars.length === 0) return null;
  const isOneClass = cars.every((car) => car.classId === cars[0]?.classId);
  // Set only if all listed cars share a class and the session has several. A list of one class in
  // a session of one class stays undefined: it is measured against the whole field but can still
  // show its class name.
  const ofClass = isOneClass && view.isMulticlass ? cars[0]?.classId : undefined;
  // Looked up in the whole field, not among the listed cars, so the holder may be a car that has
  // no row here.
  const fastest =
    ofClass === undefined
      ? carByIdx(view.field, look.fastestIdx)
      : (fastestCarsOfClasses(view.field).get(ofClass) ?? null);
  // For a class the time is the holder's own best lap; for the whole field it comes from the live
  // data. So the session's time can stand without a car number when no holder is found, and with
  // no time at all only the label remains.
  const fastestSec = ofClass === undefined ? sessionBestSec : (fastest?.bestLapTimeSec ?? null);
  const className = isOneClass ? (cars[0]?.className ?? '') : '';
  return (
    <footer className="air-head rt-status" data-slot="statusBar">
      <b className="air-say" data-slot="statusTab">
        {ofClass === undefined
          ? (className && classWord(className)) || t('overlay.roadTower.overall')
          : classWord(className) || classLabel(className, t)}
      </b>
      {fastestSec !== null && (
        <>
          <span className="air-note" data-slot="statusTab">
            {t('overlay.roadTower.fastestLap')}
          </span>
          {fastest && (
            <b className="air-chip" style={look.classStyleOf(fastest.classColor)} data-slot="statusNumber">
              {fastest.carNumber}
            </b>
          )}
          <b className="air-num" data-slot="statusValue">
            {formatLapTime(fastestSec, look.timeDecimals)}
          </b>
        </>
      )}
    </footer>
  );
}
