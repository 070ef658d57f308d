/*
 * Draws the running order as a board: a title and a clock on top, then the mark, a line of column
 * headings and the rows. The hooks run as a chain: the free room decides how many rows the field
 * is asked for, the field gives the look of the rows, and both give the columns and tracks that
 * headings and rows share. While the field has no cars, a waiting line takes the place of the rows
 * and the headings are left out. Each heading measures itself and shrinks its letters when its
 * column is too narrow.
 */
import './road.css';
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { ClassHeading } from './ClassHeading.tsx';
import { columnsByKey } from './columns.tsx';
import { PopoutColumn } from './PopoutColumn.tsx';
import { RoadClock } from './RoadClock.tsx';
import { pitchWithin, rowsWithin, useRowsRoom } from './rowsInPicture.ts';
import { type OwnCells, TowerRow } from './TowerRow.tsx';
import { TowerRowList, towerItems } from './TowerRowList.tsx';
import { TowerTakeovers } from './TowerTakeovers.tsx';
import { usePopoutColumn } from './usePopoutColumn.ts';
import { useTowerField } from './useTowerField.ts';
import { useTowerHead } from './useTowerHead.ts';
import { useTowerLayout } from './useTowerLayout.ts';
import { useTowerRows } from './useTowerRows.ts';

/**
 * Only the slots differ: TowerRow lays these entries over its own columns, so each cell keeps its
 * column's render. The object stands outside the component so that the memoised TowerRow gets the
 * same one at each drawing.
 */
const ownCells: OwnCells = {
  best: { slot: 'bestLap' },
  last: { slot: 'lastLap' },
  avg: { slot: 'avgLap' },
  mfr: { slot: 'manufacturer' },
};

/** Above the rows. */
const BESIDE_ROWS_PX = 112;
const PITCH_PX = 30;
const HEADING_PX = 16;
/**
 * Here a heading stops shrinking, even if it is still too wide. Where 16 px letters need 50 px, a
 * cell of 40 px gives 16 * 40 / 50 = 12.8 px; one of 30 px would give 9.6 and gets 11.5.
 */
const LEAST_HEADING_PX = 11.5;
/** The clock, and the padding. */
const BESIDE_TITLE_PX = 165;

/** The running order as a timing board: headings over the columns, and the mark of the series above them. */
export function RoadImsaTower() {
  const roomPx = useRowsRoom(BESIDE_ROWS_PX);
  const view = useTowerField(rowsWithin(roomPx));
  const look = useTowerRows(view);
  const head = useTowerHead(view);
  const { cells, columns, tracks, width } = useTowerLayout(view, look);
  const popout = usePopoutColumn(view, look, 'road', columns);
  const raceFlag = useRaceFlag();
  const { t, tower } = look;
  const items = towerItems(view.rows);
  const connecting = view.field.length === 0;
  // Where there are rows but no headings, the class header names the manufacturer column instead,
  // if that column is shown.
  const hasHeadings = tower.columnHeadings && !connecting;
  // Only a missing series name gives way to the subtitle; with neither, no title is drawn.
  const title = view.session?.seriesName ?? head.subtitle;
  return (
    <section
      className={`lb-tower rb-board ${popout.classes}`}
      style={{ width, '--pitch': `${pitchWithin(roomPx, items.length, PITCH_PX)}px` } as CSSProperties}
      data-slot="board"
      data-flag={connecting ? 'sync' : view.flag}
      data-race-flag={raceFlag}
    >
      <header className="air-head rb-head" data-slot="header">
        {title && (
          <FittedText
            text={title}
            room={width - BESIDE_TITLE_PX}
            lines={2}
            size={17}
            className="air-say"
            slot="eventTitle"
          />
        )}
        {head.progress && <RoadClock text={head.progress.text} isUrgent={head.progress.urgent} />}
      </header>
      <div className="air-head rb-mark" data-slot="markPanel">
        <BrandMark slot="logo" />
      </div>
      {hasHeadings && (
        <div className="air-head rb-headings" style={{ gridTemplateColumns: tracks }}>
          <i />
          {columnsByKey(columns).map(({ key, labelKey, className }) => (
            <Heading
              key={`${key} ${tracks}`}
              column={key}
              text={t(labelKey)}
              className={className.includes('lb-centre') ? '' : className}
            />
          ))}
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
              {...cells}
              popCols={popout.columns}
              ownCells={ownCells}
            />
          )}
          drawHeader={(group) => (
            <>
              <ClassHeading group={group} field={view.field} look={look} />
              {columns.includes('mfr') && !hasHeadings && (
                <span className="air-note" data-slot="classTag">
                  {t('overlay.roadTower.manufacturer')}
                </span>
              )}
            </>
          )}
        />
      )}
      <PopoutColumn popout={popout} rows={view.rows} />
      <TowerTakeovers looks={['road', 'imsa']} />
    </section>
  );
}

/** Narrow columns get smaller letters, or their headings would lie on each other. */
function Heading({ column, text, className }: { column: string; text: string; className: string }) {
  const cell = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const { current } = cell;
    if (!current) return;
    const measure = () => {
      current.style.fontSize = '';
      const { clientWidth, scrollWidth } = current;
      if (scrollWidth > clientWidth && clientWidth > 0)
        current.style.fontSize = `${Math.max(LEAST_HEADING_PX, (HEADING_PX * clientWidth) / scrollWidth)}px`;
    };
    // At once, before the browser paints, so that a heading isn't first seen in letters too large.
    // Each measuring clears the size set before, since letters already shrunk would seem to fit.
    measure();
    // Once it is seen, and once its font has arrived.
    const observer = new ResizeObserver(measure);
    observer.observe(current);
    // Runs before a new text is measured and when the heading goes. New tracks change the
    // heading's key, so it then starts afresh with a new observer.
    return () => observer.disconnect();
  }, [text]);
  return (
    <span ref={cell} className={className} data-slot="columnHeader" data-col={column}>
      {text}
    </span>
  );
}
