/*
 * Shows the cars in the pit lane as a stack that grows upwards, each with its position, its name,
 * the state of its stop and two times. PitPopup takes the cards from usePitPopup and hands them to
 * the look of the theme, or to PitStack if the theme has none. The stack decides once for all
 * cards whether the cycle label fits, and each PitCardView then shares out its line of text to
 * match.
 */
import './session.css';
import './pitPopup.css';
import './sessionTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { lettersWide } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { PositionText } from '../../kit/PositionText.tsx';
import { useIsTiny } from '../../kit/useNameInRoom.ts';
import { pitCardLooks } from './pitCardLooks.ts';
import type { PitCard } from './pitCards.ts';
import { pitCardStateKey, pitCardTimeText } from './pitCardText.ts';
import { StackPlace } from './StackPlace.tsx';
import { usePitLift } from './usePitLift.ts';
import { usePitPopup } from './usePitPopup.ts';

/** Each car in the pit lane: its times run while it is there, and stay for a while once it has left. */
export function PitPopup() {
  const cards = usePitPopup();
  const look = pitCardLooks[useOverlayThemeId('pit-popup')];
  if (look) {
    const Look = lazyPage(look);
    return <Look cards={cards} />;
  }
  return <PitStack cards={cards} />;
}

/** From foot to foot. */
const STEP_PX = 64;
/**
 * The room for the name, and also for the state when no cycle delta stands beside it.
 */
const NAME_PX = 128;
const NAME_SIZE = 22;
/**
 * The state and the cycle label share one line. Without the label its 44 px go to the state.
 */
const STATE_PX = 52;
const CYCLE_PX = 44;
/** Both words give way to ten places and more. */
const digitPx = (delta: number) => (Math.abs(delta) > 9 ? 5 : 0);

/**
 * The last card sits at the foot and the earlier ones above it: of three cards the first is at (0
 * + 1 - 3) × 64 = -128 px, the last at 0. The lift then raises them all by the same amount.
 */
function PitStack({ cards }: { cards: readonly PitCard[] }) {
  const chosenName = useOverlayName('pit-popup');
  const entrance = useEntrance('pit');
  const lift = usePitLift();
  const cycleLabel = useCycleLabel(cards);
  return (
    <div className="pit-stack">
      <AnimatePresence>
        {cards.map((card, index) => (
          <StackPlace key={card.key} y={(index + 1 - cards.length) * STEP_PX - lift} className="pit-place">
            <FrameCover overlay="pit-popup" />
            <motion.div {...entrance}>
              <PitCardView card={card} name={chosenName(card)} cycleLabel={cycleLabel} />
            </motion.div>
          </StackPlace>
        ))}
      </AnimatePresence>
    </div>
  );
}

/**
 * The live flag does two things here: it sets data-state, and it lets both times show a waiting
 * mark while they have no value.
 */
function PitCardView({ card, name, cycleLabel }: { card: PitCard; name: string; cycleLabel: string | null }) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const byClass = useSceneValue(({ pitPopup }) => pitPopup.positionMode === 'class');
  const showsCycle = useSceneValue(({ pitPopup }) => pitPopup.showCycleDelta);
  const { live, cycleDelta, laneSec, boxSec, boxLive, leavesAtOnce } = card;
  const stateKey = pitCardStateKey(card);
  // The delta belongs to the numbered stop alone, so in other states it is null and the state gets
  // the full width. A delta of 0 is not null and is shown as ±0.
  const cycle = showsCycle && stateKey === 'overlay.pit.stopN' ? cycleDelta : null;
  const state = t(stateKey, { n: card.stopCount });
  // For a delta of 12, digitPx takes 5 px: the state gets 52 + 44 - 5 = 91 px without the label,
  // and 52 - 5 = 47 px with it.
  const cyclePx = cycleLabel ? 0 : CYCLE_PX;
  return (
    <div
      className={leavesAtOnce ? 'air-card pit-card is-gone' : 'air-card pit-card'}
      style={classStyle(card.classColor)}
      data-state={live ? 'live' : 'done'}
      data-slot="card"
    >
      <div className="air-solid pit-body" data-slot="header">
        <span className="air-big pit-pos" data-slot="position">
          <PositionText text={positionText(byClass ? card.classPosition : card.position)} />
        </span>
        <NumberPlate carNumber={card.carNumber} className="ses-no" />
        <div className="pit-who">
          <AlikeDriverName of="pits" car={card} chosen={name} room={NAME_PX} size={NAME_SIZE} />
          <span className="pit-state">
            <FittedText
              text={state}
              room={cycle === null ? NAME_PX : STATE_PX + cyclePx - digitPx(cycle)}
              slot="headerTitle"
            />
            {cycle !== null && <CycleDelta delta={cycle} label={cycleLabel} />}
          </span>
        </div>
        <PitTime label={t('overlay.pit.laneTime')} sec={laneSec} isWaiting={live} />
        <PitTime label={t('overlay.pit.stopTime')} sec={boxSec} isWaiting={live} isRunning={boxLive} />
      </div>
    </div>
  );
}

/** Null where nobody could read it beside the stop of some card: the arrow says enough. The same on all cards. */
function useCycleLabel(cards: readonly PitCard[]): string | null {
  const t = useTranslate();
  // Measured with the highest stop count, so that the answer suits the other cards too. The 1
  // covers an empty list, for which Math.max would give -Infinity.
  const state = t('overlay.pit.stopN', { n: Math.max(1, ...cards.map(({ stopCount }) => stopCount)) });
  const isTiny = useIsTiny(useOverlayThemeId('pit-popup'));
  const label = t('overlay.pit.cycleDelta');
  // Both texts must stay readable in their own room; if either would be tiny, the label goes and
  // the state gains its place.
  const hasRoom = !isTiny(lettersWide(state), STATE_PX) && !isTiny(lettersWide(label), CYCLE_PX);
  return hasRoom ? label : null;
}

function CycleDelta({ delta, label }: { delta: number; label: string | null }) {
  // The sign moves into the arrow: 3 gives ▲3, -2 gives ▼2 without a minus, and 0 gives ±0. The
  // direction is also handed to the style sheet.
  const direction = delta > 0 ? 'up' : delta < 0 ? 'down' : 'even';
  const text = { up: `▲${delta}`, down: `▼${-delta}`, even: '±0' }[direction];
  return (
    <>
      {label && <FittedText text={label} room={CYCLE_PX - digitPx(delta)} slot="statLabel" />}
      <b className="air-note pit-cycle" data-direction={direction} data-slot="statValue">
        {text}
      </b>
    </>
  );
}

/**
 * The waiting mark needs both a missing time and a car that is still live. Once the car is done, a
 * missing time is written out as pitCardTimeText gives it for null.
 */
function PitTime({
  label,
  sec,
  isWaiting,
  isRunning = false,
}: {
  label: string;
  /**
   * Null while there is no time; 0 is a time and is written as one.
   */
  sec: number | null;
  isWaiting: boolean;
  /**
   * Changes the class only. The lane time leaves it out, so just the stop time can be marked as
   * running.
   */
  isRunning?: boolean;
}): ReactNode {
  // Its length goes to the style sheet as --len, since this text is not drawn by FittedText.
  const text = pitCardTimeText(sec);
  return (
    <div className={isRunning ? 'pit-time is-running' : 'pit-time'} data-slot="statCell">
      <FittedText text={label} room={50} />
      {sec === null && isWaiting ? (
        <i className="pit-wait" role="img" aria-label="—" />
      ) : (
        <b className="air-big" style={{ '--len': text.length } as CSSProperties} data-slot="timing">
          {text}
        </b>
      )}
    </div>
  );
}
