/*
 * Shows the board with the restart order, in two lanes or as a single file. It comes up by itself
 * when one lap to green is announced, or on the frame's cue while the field is lined up, and it
 * needs a line-up that holds a restart. Once the field races, the automatic showing stays blocked
 * until one lap to go is announced again. The board then splits the entries into columns and
 * derives one row height from the longest, which the lanes use for their letters.
 */
import './session.css';
import './restartGrid.css';
import './sessionTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, useState } from 'react';
import { isPacing } from '#common/domain/enums.ts';
import { clamp } from '#common/lib/clamp.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useRevealOnRise } from '../../../core/frame/useTimedReveal.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { RestartEntry } from '../../../logic/grid/restartGrid.ts';
import type { RestartLineup } from '../../../logic/grid/stepRestartGrid.ts';
import { AlikeDriverCell } from '../../kit/AlikeDriverName.tsx';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useRestartLineup } from './useRestartLineup.ts';

export const RESTART_REVEAL_SEC = 30;

/** Where each car stands for the restart, from one lap before the green flag. */
export function RestartGrid() {
  useSceneClass('restart-grid-scene');
  const lineup = useRestartLineup();
  // Undefined until the session is known. The racing test below asks for exactly false, so missing
  // data doesn't count as a green flag.
  const oneToGreen = useTopic('session', (session) => session.oneToGreen);
  const isRevealed = useRevealOnRise(oneToGreen, RESTART_REVEAL_SEC);
  const flag = useTopic('liveData', (live) => live.flag);
  const phase = useTopic('session', (session) => session.racePhase);
  const isLinedUp = useTopic(
    'session',
    ({ paceMode, racePhase }) => flag !== undefined && isPacing(paceMode, flag, racePhase),
  );
  // The last lap may be short: once the field races, its line-up is out of date.
  const isRacing = oneToGreen === false && flag !== undefined && flag !== 'caution';
  // Also when the next caution comes at once: until there is one lap to go again.
  const [isReleased, setReleased] = useState(isRacing);
  // Set during the render, so React renders again before anything is painted and the old line-up
  // doesn't flash. The two conditions can't hold together, since racing needs oneToGreen to be
  // false, and each is met only while the state still differs, so this doesn't loop.
  if (isRacing && !isReleased) setReleased(true);
  if (oneToGreen && isReleased) setReleased(false);
  const { on } = useFrameCue();
  const entrance = useEntrance('board');
  // Where the race ends under caution the field stays behind the pace car, and no restart follows.
  const isOver = isFlagOut(phase, flag);
  // The release blocks only the timed reveal, not the cue. If green comes 10 seconds into the
  // reveal and a caution follows at once, the rest of the 30 seconds stays hidden, but the cue can
  // still bring up the board while the field is lined up.
  const shown =
    !isOver && ((isRevealed && !isReleased) || (on && isLinedUp)) && lineup?.restart ? lineup : null;
  return (
    <AnimatePresence>
      {shown && (
        <motion.div
          className="restart-home"
          {...entrance}
          exit={{ ...entrance.exit, transition: { duration: 0.25 } }}
        >
          <FrameCover overlay="restart-grid" />
          <RestartBoard lineup={shown} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** What the rows of a lane share, and how high each may be. */
const LANE_PX = 715;
/**
 * Limits in px for the height worked out from LANE_PX: 10 rows would get 71 and are held at 55, 20
 * rows get 35.
 */
const ROW_PX = { least: 24, most: 55 };
/** Lower rows have narrower plates. */
const DENSE_PX = 30;
/** A longer single file stands in two columns. */
const MOST_IN_COLUMN = 30;

/**
 * An empty outside lane is what makes the grid a single file; the file's name in the head comes
 * separately, from fileKey.
 */
function RestartBoard({ lineup: { grid, fileKey } }: { lineup: RestartLineup }) {
  const t = useTranslate();
  const { inside, outside } = grid;
  const isSingle = outside.length === 0;
  // 30 cars stay in one column, 31 are split into 16 and 15: the odd one goes to the first.
  const half = inside.length > MOST_IN_COLUMN ? Math.ceil(inside.length / 2) : inside.length;
  const columns = isSingle ? [inside.slice(0, half), inside.slice(half)] : [inside, outside];
  // A short single file leaves its second column empty. Dropping it here lets the number of lanes
  // decide the layout and the room for the head's texts.
  const lanes = columns.filter((lane) => lane.length > 0);
  // At least 1, so that a grid without entries doesn't divide by zero below.
  const longest = Math.max(1, ...lanes.map((lane) => lane.length));
  // 24 in the longest lane gives 29 px, which is already under DENSE_PX.
  const rowPx = clamp(Math.floor(LANE_PX / longest), ROW_PX.least, ROW_PX.most);
  return (
    <div
      className="air-card restart"
      data-lanes={lanes.length}
      data-single={isSingle ? '' : undefined}
      data-dense={rowPx < DENSE_PX ? '' : undefined}
      style={{ '--row': `${rowPx}px` } as CSSProperties}
    >
      <div className="air-head restart-head">
        <FittedText
          text={t('overlay.restart.restart')}
          room={lanes.length > 1 ? 330 : 150}
          size={38}
          className="air-say"
        />
        <FittedText text={t(fileKey)} room={lanes.length > 1 ? 200 : 100} size={23} />
        <BrandMark className="restart-mark" />
      </div>
      <div className="restart-lanes">
        {lanes.map((lane, index) => (
          <RestartLane
            key={index === 0 ? 'inside' : 'outside'}
            title={laneTitle(index, isSingle)}
            lane={lane}
            rowPx={rowPx}
          />
        ))}
      </div>
    </div>
  );
}

/** A single file has no side, also where it stands in two columns. */
function laneTitle(index: number, isSingle: boolean): string | null {
  // Without this, the second half of a split file would be titled as the outside lane.
  if (isSingle) return null;
  return index === 0 ? 'overlay.restart.inside' : 'overlay.restart.outside';
}

function RestartLane({
  title,
  lane,
  rowPx,
}: {
  /**
   * A text key, translated here; null leaves the title out.
   */
  title: string | null;
  /**
   * The number drawn is the slot each entry carries, not its index in the column, so splitting a
   * file doesn't renumber it.
   */
  lane: readonly RestartEntry[];
  rowPx: number;
}) {
  const t = useTranslate();
  // Leaves 4 px of the row free: 20 in the lowest rows, 25 from a height of 29 px up. The front
  // row gets 3 more on top of that.
  const size = Math.min(25, rowPx - 4);
  const chosenName = useOverlayName('restart-grid');
  const classStyle = useClassStyle();
  const paceCarIdx = useTopic('session', (session) => session.paceCarIdx);
  return (
    <div className="restart-lane">
      {title && <b className="air-say">{t(title)}</b>}
      {lane.map(({ car, row, slot }) => {
        // Hides the imported isPacing inside this callback: here it only says whether this entry
        // is the pace car, which marks the row and reserves a sign beside the name.
        const isPacing = car.carIdx === paceCarIdx;
        return (
          <div
            key={car.carIdx}
            className="restart-row"
            style={{ ...classStyle(car.classColor), '--accent': car.classColor } as CSSProperties}
            data-front={row === 0 ? '' : undefined}
            data-pace={isPacing ? '' : undefined}
          >
            <b className="air-big ses-place">{slot}</b>
            <NumberPlate carNumber={car.carNumber} className="ses-no" />
            <AlikeDriverCell
              of="lanes"
              car={car}
              chosen={chosenName(car)}
              size={row === 0 ? size + 3 : size}
              hasSign={isPacing}
            />
          </div>
        );
      })}
    </div>
  );
}
