/*
 * Lists the fastest laps, as a board of its own or docked inside another graphic. Both take their
 * rows from useFastestLaps, which joins the standings with the best laps of the drivers, and both
 * draw them with the same list. The board adds the entrance, the cover and, when forced with no
 * laps yet, made-up rows. The list sorts nothing: the order in which the rows arrive is the
 * ranking it numbers.
 */
import './popups.css';
import './popupTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { partnerMarks } from '../../../core/logos/partnerMarks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { AlikeDriverCell } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { sampleLap } from './fastestLapCard.ts';
import { type FastestLapRow, fastestLapRows } from './fastestLapRows.ts';

/** The fastest laps of the session, all the time. */
export function FastestLapsBoard() {
  const forced = useForcedShow();
  const entrance = useEntrance('moment');
  const live = useFastestLaps();
  const rowCount = useSceneValue(({ fastestLaps }) => fastestLaps.rows);
  // Real laps go before samples even when forced; samples fill in only while there is no lap at
  // all.
  const rows = live.length === 0 && forced ? sampleRows(rowCount) : live;
  return (
    <AnimatePresence>
      {rows.length > 0 && (
        <motion.div className="flb-home" data-mode="board" {...entrance}>
          <FrameCover overlay="fastest-lap" />
          <FastestLapsList rows={rows} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** The same list as a part of another graphic; nothing without lap times. */
export function FastestLapsDocked() {
  // Takes no notice of forcing, so made-up rows do not get into the other graphic.
  const rows = useFastestLaps();
  return rows.length > 0 ? <FastestLapsList rows={rows} isDocked /> : null;
}

/**
 * Docked, the list leaves out the lap number in both the head and the rows, and keeps the time.
 * Rows are keyed by carIdx, so a car may stand in the list only once.
 */
function FastestLapsList({ rows, isDocked = false }: { rows: readonly FastestLapRow[]; isDocked?: boolean }) {
  const t = useTranslate();
  const nameOf = useOverlayName('fastest-lap');
  const classStyle = useClassStyle();
  const decimals = useSceneValue(lapTimeDecimals);
  // A title of nothing but spaces counts as none and gives way to the translated one.
  const { title, showTrack } = useSceneValue(({ fastestLaps }) => fastestLaps, equal);
  // Undefined before there is a session and empty for a blank name; in both cases the track is
  // left out even with showTrack on.
  const track = useTopic('session', ({ trackName }) => trackName.trim());
  return (
    <div
      className={isDocked ? 'air-card flb is-docked' : 'air-card flb'}
      data-rows={rows.length}
      data-slot="card"
    >
      <div className="air-head flb-head" data-slot="header">
        <PartnerMark />
        <b className="air-say" data-slot="headerTitle">
          {title.trim() || t('overlay.fastestLaps.title')}
          {showTrack && track && <small className="air-note">{track}</small>}
        </b>
        {!isDocked && <span className="air-note">{t('overlay.fastestLaps.lap')}</span>}
        <span className="air-note">{t('overlay.fastestLaps.time')}</span>
      </div>
      <div className="air-rows">
        {rows.map((row, index) => (
          <div
            key={row.carIdx}
            className="air-row flb-row"
            style={
              {
                ...classStyle(row.classColor),
                '--accent': row.classColor,
              } as CSSProperties
            }
            data-pos={index + 1}
          >
            <span className="air-pos">
              <b>{index + 1}</b>
            </span>
            <NumberPlate carNumber={row.carNumber} />
            <AlikeDriverCell of="fastest laps" car={row} chosen={nameOf(row)} size={21} />
            {!isDocked && <span className="air-num is-soft">{row.lap}</span>}
            <span className="air-num" data-slot="lapTime">
              {formatLapTime(row.bestSec, decimals)}
            </span>
          </div>
        ))}
      </div>
    </div>
  );
}

/** Who presents the list. */
function PartnerMark() {
  // Asks for one partner at most and takes the first mark that comes back. A partnerId of null
  // asks for none.
  const mark = useSceneValue(
    ({ fastestLaps: { partnerId }, partners }) =>
      partnerMarks(partnerId === null ? [] : [partnerId], partners)[0],
    equal,
  );
  // A partner without a logo leaves no gap or placeholder in the head.
  if (!mark?.logo) return null;
  // Written into the style only if it is above 0 and not 1: 1.5 sets the variable, while 1, 0 or a
  // negative number leaves it unset.
  const { scale } = mark;
  return (
    <Picture
      sources={[resolveMediaPath(mark.logo)]}
      className={mark.knockout ? 'flb-partner is-knockout' : 'flb-partner'}
      style={scale > 0 && scale !== 1 ? ({ '--flb-partner-scale': scale } as CSSProperties) : undefined}
    />
  );
}

/**
 * The number of rows comes from the scene, for the board and the docked list alike. The result is
 * an empty list until there are standings.
 */
export function useFastestLaps(): readonly FastestLapRow[] {
  const limit = useSceneValue(({ fastestLaps }) => fastestLaps.rows);
  // Missing driver bests count as an empty list, so the standings are still asked for rows.
  const driverBests = useTopic('session', (session) => session.driverBests, equal) ?? [];
  // The rows are built anew by the selector, so they are compared by content and not by reference.
  return useTopic('standings', ({ cars }) => fastestLapRows(cars, driverBests, limit), equal) ?? [];
}

/**
 * Ten entries, which is also the most that a forced board can show without real laps.
 */
const samples: readonly (readonly [carNumber: string, lap: number])[] = [
  ['7', 12],
  ['42', 31],
  ['11', 8],
  ['3', 27],
  ['99', 44],
  ['24', 19],
  ['48', 36],
  ['5', 9],
  ['12', 22],
  ['88', 40],
];

/**
 * Makes up to count rows, with times that grow from row to row so that they agree with their
 * ranking. The third has index 2: carIdx -3, the name 'C. DRIVER' and a time 0.274 seconds above
 * the sample lap. The negative numbers keep the row keys distinct.
 */
function sampleRows(count: number): FastestLapRow[] {
  return samples.slice(0, count).map(([carNumber, lap], index) => ({
    carIdx: -1 - index,
    custId: 0,
    carNumber,
    driverName: `${String.fromCharCode(65 + index)}. DRIVER`,
    team: null,
    classColor: sampleLap.classColor,
    bestSec: sampleLap.timeSec + index * 0.137,
    lap,
  }));
}
