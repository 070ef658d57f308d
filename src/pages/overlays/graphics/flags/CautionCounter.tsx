/*
 * Shows the caution count of the live data on a card that comes and goes with three conditions: a
 * complete tally, a reason to show it, and a race. A forced show stands in for the reason and the
 * race, but not for the tally: without live data, or with a partial tally, the card stays away
 * even then.
 */
import './cautionCounter.css';
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { isCautionTallyPartial } from '#common/race/raceStates.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useHoldAfterEnd } from '../../../core/frame/useTimedReveal.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';

const HOLD_SEC = 6;
/** Between the status strip and the live badge. */
const LABEL_PX = 125;

/** How many cautions the race has had. */
export function CautionCounter() {
  const t = useTranslate();
  const entrance = useEntrance('fromRight');
  const forced = useForcedShow();
  const cue = useFrameCue();
  const autoShows = useSceneValue(({ ovalPylon }) => ovalPylon.cautionCounterAutoShow);
  // The selector builds a new object at each call, so `equal` compares by content. A missing count
  // is shown as 0.
  const tally = useTopic(
    'liveData',
    ({ cautionCount = 0, flag }) => ({ count: cautionCount, active: flag === 'caution' }),
    equal,
  );
  // Until the session is known, the tally is taken as complete.
  const isPartial = useTopic('session', isCautionTallyPartial) ?? false;
  const isRace = !useIsNonRace();
  const isRecent = useHoldAfterEnd(tally?.active ?? false, HOLD_SEC);
  // With automatic showing off, the card is wanted all the time. With it on, it needs a caution
  // that is recent, the operator's cue or a forced show.
  const isWanted = !autoShows || isRecent || cue.on || forced;
  return (
    <AnimatePresence>
      {tally && !isPartial && isWanted && (isRace || forced) && (
        <motion.div
          className="air-card air-solid caution-counter"
          data-active={tally.active ? '' : undefined}
          data-slot="card"
          {...entrance}
        >
          <FittedText
            text={t('overlay.cautionCounter.label')}
            room={LABEL_PX}
            size={17}
            className="air-say"
            slot="headerTitle"
          />
          <b className="air-big" data-slot="statValue">
            {tally.count}
          </b>
        </motion.div>
      )}
    </AnimatePresence>
  );
}
