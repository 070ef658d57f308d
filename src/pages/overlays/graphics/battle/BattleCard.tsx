/*
 * Shows the focused pair of cars as one animated card with a pane for each and the gap in the
 * middle. The pair comes from a hook and decides the rest: without one nothing new is drawn, with
 * one the head, both panes and the gap take their cars from it. The scene's layout setting picks
 * the kind of pane, and both kinds get the same props.
 */
import './battle.css';
import { AnimatePresence, motion } from 'motion/react';
import { use } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { battlePairKey } from '../../../logic/race/focusedBattle.ts';
import { BattleGap } from './BattleGap.tsx';
import { BattleHead } from './BattleHead.tsx';
import { BattleLiveryPane } from './BattleLiveryPane.tsx';
import { BattleSectorPane } from './BattleSectorPane.tsx';
import { useFocusedBattle } from './useFocusedBattle.ts';

const rise = { duration: 0.35, ease: [0.16, 1, 0.3, 1] } as const;

/** The fight of the car in the picture, large: both cars side by side and the gap between them. */
export function BattleCard() {
  useSceneClass('battle-scene');
  const layout = useSceneValue(({ battleCard }) => battleCard.layout);
  const t = useTranslate();
  const scene = useSceneMotion();
  const pair = useFocusedBattle();
  // With reduced motion the card only fades; otherwise it also moves by 16 px.
  const away = { opacity: 0, y: motionReduced() ? 0 : 16 };
  const Pane = layout === 'sectors' ? BattleSectorPane : BattleLiveryPane;

  // Stands outside the condition below, since hooks must run in each render; the flag tells
  // whether there is a card.
  useCoverReport('battle-card', use(FrameRootContext), pair !== null);
  // With `wait`, one card leaves completely before the next comes in. The key follows the pair
  // alone, so a change of layout plays no entrance.
  return (
    <AnimatePresence mode="wait">
      {pair && (
        <motion.div
          key={battlePairKey(pair)}
          className="air-card battle-card"
          data-layout={layout}
          data-slot="board"
          initial={away}
          animate={{ opacity: 1, y: 0 }}
          exit={away}
          transition={scene.transition(rise)}
        >
          <BattleHead leader={pair.leader} />
          <div className="battle-panes">
            <Pane car={pair.leader} rival={pair.chaser} side="left" />
            <div className="air-head battle-between">
              <span className="air-say">{t('overlay.leaderboard.gap')}</span>
              <BattleGap pair={pair} />
            </div>
            <Pane car={pair.chaser} rival={pair.leader} side="right" />
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}
