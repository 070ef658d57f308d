/*
 * Draws the small badge for the state that useReplayBadge gives, and nothing while that is hidden.
 * The state is also the card's key, so going from replay to live swaps two cards, one after the
 * other, instead of changing the text in place.
 */
import './session.css';
import './smallCards.css';
import './sessionTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { useReplayBadge } from './useReplayBadge.ts';

/** Says that the picture is a replay, and for a moment that it is live again. */
export function ReplayBadge() {
  const t = useTranslate();
  const scene = useSceneMotion();
  const state = useReplayBadge();
  // Start and end are the same point, so the badge drops in from above and leaves upwards.
  const away = { opacity: 0, y: -8 };
  return (
    <AnimatePresence mode="wait">
      {state !== 'hidden' && (
        <motion.div
          key={state}
          className="air-card replay-badge"
          data-state={state}
          data-slot="card"
          initial={away}
          animate={{ opacity: 1, y: 0 }}
          exit={away}
          transition={scene.transition({ duration: 0.32, ease: [0.16, 1, 0.3, 1] as const })}
        >
          <div className="air-solid">
            <i data-slot="lamp" />
            <b className="air-say" data-slot="headerTitle">
              {t(state === 'replay' ? 'overlay.replayBadge.replay' : 'overlay.replayBadge.live')}
            </b>
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}
