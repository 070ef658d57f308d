/*
 * Shows a card about a cycle of pit stops, either with the stops or with the cars that stayed out,
 * as the settings say. The cycle from `usePitCycle` feeds both lists and the reveal, which decides
 * when the card may come. A forced show skips these conditions and draws samples, so that the card
 * can be seen without a race.
 */
import './stayedOut.css';
import './flagTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { gapDecimals } from '#common/domain/scene/features.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useMayShow } from '../../../core/frame/useMayShow.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useStayedOutReveal } from '../../../logic/race/stayedOutReveal.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { PitStopsBoard, StayedOutChips } from './stayedOutBoards.tsx';
import { samplePitStopsView, sampleStayedOut } from './stayedOutSamples.ts';
import { usePitCycle, usePitStops, useStayedOutCars } from './usePitStops.ts';

/** After a run of pit stops: who stayed out and leads now, or how long the stops took. */
export function StayedOut() {
  const forced = useForcedShow();
  const entrance = useEntrance('card');
  const settings = useSceneValue((config) => config.stayedOut);
  const actions = useSceneValue((config) => config.strategy.pitCycle.actions);
  const decimals = useSceneValue(gapDecimals);
  const mayShow = useMayShow('stayed-out');
  const pitCycle = usePitCycle();
  const isRevealed = useStayedOutReveal(pitCycle, actions);
  const cars = useStayedOutCars(pitCycle);
  const stops = usePitStops(pitCycle);

  const showsStops = settings.content === 'stops';
  // Only the list that will be drawn counts: cars that stayed out don't bring up an empty board of
  // stops.
  const hasContent = showsStops ? stops.rows.length > 0 : cars.length > 0;
  // A reveal alone is not enough: the overlay must be allowed to show and have something to tell.
  const isShown = forced || (isRevealed && mayShow && hasContent);
  // Without a cycle the chips are given zero stopped of zero eligible cars.
  const chips = forced
    ? sampleStayedOut
    : { cars, stopped: pitCycle?.stopped.length ?? 0, eligible: pitCycle?.eligible.length ?? 0 };
  return (
    <AnimatePresence>
      {isShown && (
        <motion.div className="air-card stayed-out" {...entrance}>
          <FrameCover overlay="stayed-out" />
          {showsStops ? (
            <PitStopsBoard
              view={forced ? samplePitStopsView(settings, decimals) : stops}
              settings={settings}
            />
          ) : (
            <StayedOutChips {...chips} />
          )}
        </motion.div>
      )}
    </AnimatePresence>
  );
}
