/*
 * Draws the board of cars around the one the director follows, with the gap of each to that car.
 * The director's focus is first settled, then the field is filtered and a window is cut around the
 * settled car. Gaps come either from the places on the track, worked out once for the whole
 * window, or from the running order, worked out in each row. The screen sets one row height for
 * all rows, and each row places itself by its index times that height, so cars can slide past each
 * other.
 */
import './session.css';
import './relative.css';
import './sessionTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals, towToDnfSeconds } from '#common/domain/scene/features.ts';
import { isBeforeStart, isNonRace } from '#common/race/raceStates.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { filterOverlayCars } from '../../../logic/director/filterOverlayCars.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { orderGapText } from '../../../logic/race/relativeText.ts';
import { relativeWindow } from '../../../logic/race/relativeWindow.ts';
import { trackGapTexts } from '../../../logic/race/trackGaps.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { NameAmongOthers } from '../../kit/ListName.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { PositionText } from '../../kit/PositionText.tsx';
import { LETTERS_BY_NAME } from '../../kit/useClassWord.ts';
import { useReadableName } from '../../kit/useNameInRoom.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { useRoom } from '../../kit/useRoom.ts';

/** The car in the picture among those around it. */
export function RelativeScreen() {
  useSceneClass('relative-scene');
  const t = useTranslate();
  const settings = useSceneValue(({ relative }) => relative, equal);
  const raceFlag = useRaceFlag();
  const isCaution = useTopic('liveData', (live) => live.flag === 'caution') ?? false;
  const width = useBoardWidth('relative');
  const { cars, focus, field, isMultiClass, onRoad } = useRelativeCars(
    settings.range,
    settings.onTrackRelative,
  );
  // Stands after the last hook of this component, because React needs the same hooks to run on
  // each render.
  if (!focus || (settings.hideUnderCaution && isCaution)) return null;
  const rowPx = rowHeight(cars.length);
  // Limits the operator's scale so that the largest board still fits. With a range of 3 the full
  // height is 34 + 7 × 36 = 286, so the zoom ends at 530 / 286, about 1.85, even if 2 is asked
  // for.
  const zoom = Math.min(settings.fontScale, MOST_BELOW_PX / fullHeight(settings.range));
  const style = { '--row': `${rowPx}px`, '--rows': cars.length } as CSSProperties;
  return (
    <div className="relative-home" style={{ '--ovl-w': `${width}px`, '--zoom': zoom } as CSSProperties}>
      <FrameCover overlay="relative" />
      <div
        className="air-card relative"
        style={style}
        data-race-flag={raceFlag}
        data-single={isMultiClass ? undefined : ''}
        data-dense={cars.length > MOST_TALL ? '' : undefined}
        data-fit-names={settings.fitNames ? '' : undefined}
        data-slot="board"
      >
        <div className="air-head relative-head" data-slot="header">
          <BrandMark className="relative-mark" />
          <b className="air-say" data-slot="headerTitle">
            {t('overlay.relative.title')}
          </b>
        </div>
        <div className="air-rows relative-rows">
          <AnimatePresence initial={false}>
            <motion.div
              key={focus.carIdx}
              {...swap}
              transition={{ duration: motionReduced() ? 0 : 0.2, ease: 'easeInOut' }}
            >
              <AnimatePresence initial={false}>
                {cars.map((car, index) => (
                  <RelativeRow
                    key={car.carIdx}
                    {...{ car, focus, field, index, rowPx, isMultiClass }}
                    roadGap={onRoad && (onRoad.get(car.carIdx) ?? '')}
                    fitNames={settings.fitNames}
                  />
                ))}
              </AnimatePresence>
            </motion.div>
          </AnimatePresence>
        </div>
      </div>
    </div>
  );
}

/**
 * The list around another car comes from above, and the one before ends where it begins: the board is never empty, and no
 * name lies on another. A longer list doesn't hang out below; the mark of the followed car stands out beside it.
 */
const swap = {
  initial: { clipPath: 'inset(0% -32px 100% -32px)' },
  animate: { clipPath: 'inset(0% -32px 0% -32px)' },
  exit: { clipPath: 'inset(100% -32px 0% -32px)' },
};

const ROW_PX = 36;
/**
 * Up to this many rows keep the full ROW_PX; with more, the rows shrink and the board is marked as
 * dense.
 */
const MOST_TALL = 10;
/** What the rows of a long list share. */
const MOST_PX = 346;
const HEAD_PX = 34;
/** From its usual place to the end of the picture, before it is enlarged. */
const MOST_BELOW_PX = 530;

/** With all cars that it may show: its letters keep their size while some come and go. */
function fullHeight(perSide: number): number {
  // Both sides plus the followed car. The cap at MOST_TALL is enough for longer lists too: ten
  // full rows take 360 px, while shrunken rows share no more than MOST_PX.
  return HEAD_PX + ROW_PX * Math.min(MOST_TALL, 2 * perSide + 1);
}

/**
 * Rounds down so that the rows together never pass MOST_PX: eleven rows get 31 px each, 341 in
 * all. Motion moves the rows by this same number, so it has to match the --row style.
 */
function rowHeight(rows: number): number {
  return rows <= MOST_TALL ? ROW_PX : Math.floor(MOST_PX / rows);
}

/**
 * Gathers what the board draws: the window with its focus, the whole field, and the road gaps if
 * the list goes by the track.
 */
function useRelativeCars(range: number, onTrack: boolean) {
  // Filter and window both use the settled index, not the raw one, so the list and its focus
  // change in the same render.
  const focusedIdx = useSettledFocus(useTopic('director', (director) => director.focusedCarIdx) ?? null);
  const director = useSceneValue((config) => config.autoDirector);
  const field = useTopic('standings', (standings) => standings.cars) ?? [];
  const listed = filterOverlayCars(field, director, focusedIdx);
  // Counted before the window is cut, so the class chips don't come and go with the few cars that
  // happen to be near.
  const isMultiClass = new Set(listed.map(({ classId }) => classId)).size > 1;
  const decimals = useSceneValue(gapDecimals);
  const kind = useTopic('session', (session) => session.sessionKind) ?? 'unknown';
  const isTimed = isNonRace(kind);
  const around = relativeWindow(listed, focusedIdx, range, onTrack, isTimed);
  // Null tells the rows to work out gaps by order. In track mode a car without a text gets an
  // empty string instead, so it doesn't fall back to the other kind of gap.
  const onRoad = onTrack ? trackGapTexts(around, field, { isNonRace: isTimed, decimals }) : null;
  return { ...around, field, isMultiClass, onRoad };
}

/** A camera that flicks between cars doesn't shake the list. */
const FOCUS_MS = 250;
/**
 * Longer than a change of car, so that a short moment without focus doesn't take the board away.
 */
const NO_FOCUS_MS = 750;

/**
 * Follows the focus only after it has held still. If car 4 is settled and the camera goes to 9 for
 * 100 ms and back, the list stays with 4. If the focus is lost and car 9 comes 300 ms later, the
 * pending loss is dropped and 9 takes over 250 ms after that.
 */
export function useSettledFocus(focusedIdx: number | null): number | null {
  const [settled, setSettled] = useState(focusedIdx);
  useEffect(() => {
    // Back at the settled car there is nothing to wait for: the cleanup of the run before has
    // already dropped its timer.
    if (focusedIdx === settled) return;
    // From no focus to a first one there is no list to shake, so it settles without a delay.
    const wait = settled === null ? 0 : focusedIdx === null ? NO_FOCUS_MS : FOCUS_MS;
    const timer = setTimeout(() => setSettled(focusedIdx), wait);
    return () => clearTimeout(timer);
  }, [focusedIdx, settled]);
  // While nothing is settled the raw focus is used, so the first car shows in the same render. A
  // lost focus keeps the old car until its timer fires.
  return settled ?? focusedIdx;
}

interface RowProps {
  car: StandingsCar;
  focus: StandingsCar;
  /**
   * The whole field, including cars the board leaves out; the gap by order is worked out against
   * it.
   */
  field: readonly StandingsCar[];
  /**
   * Place in the list from the top, which sets the height at which the row lies and its stripe.
   */
  index: number;
  rowPx: number;
  isMultiClass: boolean;
  /** Null where the order of the race counts. */
  roadGap: string | null;
  fitNames: boolean;
}

const GAP_PX = 50;

/**
 * One car's row. It picks between a name that stands as chosen and one that is fitted among the
 * others, and shows the live sign instead of a gap for the followed car.
 */
function RelativeRow({ car, focus, field, index, rowPx, isMultiClass, roadGap, fitNames }: RowProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const decimals = useSceneValue(gapDecimals);
  const towToDnfSec = useSceneValue(towToDnfSeconds);
  const kind = useTopic('session', (session) => session.sessionKind) ?? 'unknown';
  const isWaiting =
    useTopic('session', ({ sessionKind, racePhase }) => isBeforeStart(sessionKind, racePhase)) ?? false;
  const isFlagged = car.carFlag !== 'none';
  const [place, room] = useRoom(130);
  // Letters shrink only when the row gets too low for them: 20 in rows of 36 or 31 px, 14 in rows
  // of 16 px.
  const size = Math.min(20, rowPx - 2);
  const name = useOverlayName('relative')(car);
  const hasNamesake = useNamesakes();
  // True when the name comes back unchanged for this room and size. With fitNames such a name
  // stands as it is; a name that differs from the driver's own stands even if it isn't readable by
  // this test.
  const isRead = useReadableName(useOverlayThemeId('relative'))(name, room, size) === name;
  // What the operator has chosen to show stays.
  const isFixed = (fitNames && isRead) || name !== car.driverName.trim();
  const isFocus = car.carIdx === focus.carIdx;
  // With reduced motion both the slide and the durations become zero, so rows jump to their place.
  const away = motionReduced() ? 0 : 12;
  const fade = { duration: motionReduced() ? 0 : 0.2 };
  // Tests for null, not for emptiness: an empty road gap has to stay empty.
  const gap =
    roadGap ??
    orderGapText(car, focus, {
      t,
      cars: field,
      isNonRace: isNonRace(kind),
      decimals,
      towToDnfSec,
      isBeforeStart: isWaiting,
    });
  // The parent keys rows by car, so a change of index moves the same element along y. A new row
  // stays on the lowest layer until it has faded in, and a leaving one drops there at once.
  return (
    <motion.div
      className="relative-place"
      // The one that gains a place passes over the other. Below both are those that come and go: one sees through them.
      initial={{ opacity: 0, x: -away, y: index * rowPx, zIndex: 0 }}
      animate={{ opacity: 1, x: 0, y: index * rowPx, zIndex: isFocus ? 2 : 1 }}
      exit={{ opacity: 0, x: away, zIndex: 0, transition: { ...fade, zIndex: { duration: 0 } } }}
      transition={{
        ...fade,
        ...(!motionReduced() && { y: { type: 'spring', stiffness: 520, damping: 40 } }),
        zIndex: { duration: 0, delay: fade.duration },
      }}
    >
      <div
        className={isFocus ? 'air-row relative-row is-followed' : 'air-row relative-row'}
        style={classStyle(car.classColor)}
        data-stripe={index % 2}
        data-flagged={isFlagged ? '' : undefined}
        data-slot="row"
      >
        <i className="relative-rail" />
        <span className="air-pos" data-slot="position">
          <PositionText text={positionText(car.position)} />
        </span>
        <NumberPlate carNumber={car.carNumber} className="ses-no" />
        <span ref={place} className="air-rest">
          {isFixed ? (
            <DriverName name={name} room={room} size={size} list="rows" hasSign={isFlagged} />
          ) : (
            <NameAmongOthers
              name={name}
              hasNamesake={hasNamesake(name)}
              room={room}
              size={size}
              of="rows"
              hasSign={isFlagged}
            />
          )}
        </span>
        <span className="relative-signs">
          {isFlagged && <i className="air-flag" data-flag={car.carFlag} />}
          {isMultiClass && <ClassChip name={car.className} letters={LETTERS_BY_NAME} />}
        </span>
        <span className="air-num" data-slot="gap">
          {isFocus ? (
            <LiveSign />
          ) : (
            <FittedText text={gap} room={GAP_PX} size={Math.min(21, rowPx - 2)} className="relative-value" />
          )}
        </span>
      </div>
    </motion.div>
  );
}

/** In place of the followed car's gap, unless a replay plays. */
function LiveSign() {
  const t = useTranslate();
  // Until the director's state is known, the picture counts as live.
  const isLive = useTopic('director', ({ replay }) => replay.state === 'live') ?? true;
  return (
    isLive && (
      <FittedText text={t('overlay.relative.live')} room={GAP_PX} size={17} className="relative-value" />
    )
  );
}
