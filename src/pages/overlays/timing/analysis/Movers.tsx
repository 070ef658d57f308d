/*
 * Shows a card with the cars that have gained and lost places, and takes it away when there is
 * nothing to list. The settings go into a hook that turns the standings, and for the restart
 * baseline also the position history, into a net per car and then into two lists. A null from that
 * hook empties AnimatePresence, which lets the card play its exit first. The style picks the look
 * from a table and is also the key, so another style brings a new card instead of reshaping the
 * old one.
 */
import '../../../core/texts/graphics/graphicsTexts.ts';
import './analysisTexts.ts';
import './movers.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { Movers as MoversSettings } from '#common/domain/scene/movers.ts';
import { isRaceLive } from '#common/race/raceStates.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { usePositionHistory } from '../../../logic/race/usePositionHistory.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { type MoverLists, moverLists, netsSince, restartLap } from './movers.ts';
import { moversLooks } from './moversLooks.tsx';

/** Who has won and who has lost most places in the race. */
export function Movers() {
  useSceneClass('movers-scene');
  const settings = useSceneValue((config) => config.movers, equal);
  const entrance = useEntrance('fromRight');
  const lists = useMoverLists(settings);
  const { style, mode } = settings;
  const hidesClass = useHideClass();
  const inClass = usePlacesInClass();
  // Whoever has moved: the card would change its shape with the first car of another class.
  const namesClass = inClass && !hidesClass;
  const Look = moversLooks[style];
  return (
    <AnimatePresence>
      {lists && (
        <motion.div key={style} className="mv" data-look={style} {...entrance}>
          <FrameCover overlay="movers" />
          <Look {...lists} mode={mode} namesClass={namesClass} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Null when there is nothing to tell. */
function useMoverLists({ mode, baseline }: MoversSettings): MoverLists | null {
  const sinceRestart = baseline === 'restart';
  const cars = useTopic('standings', (standings) => standings.cars);
  const session = useTopic(
    'session',
    ({ sessionKind, racePhase, raceStats }) => ({ sessionKind, racePhase, raceStats }),
    equal,
  );
  // The flag and the history serve only the restart baseline, so sinceRestart goes along to both
  // hooks. They still run on every render, ahead of the early return below, as hooks must.
  const flag = useTopic('liveData', (live) => live.flag, Object.is, sinceRestart);
  const history = usePositionHistory(sinceRestart);
  const inClass = usePlacesInClass();
  if (!cars || !session || !isRaceLive(session.sessionKind, session.racePhase)) return null;
  // Null with any other baseline. A null from restartLap is treated alike: the nets then come from
  // placesGained.
  const restart = sinceRestart ? restartLap(session.raceStats, flag) : null;
  const nets =
    restart === null
      ? placesGained(cars, session.sessionKind, session.racePhase, inClass)
      : netsSince(restart, history, cars, inClass);
  const lists = moverLists(cars, nets, mode, inClass);
  // One car in either list is enough: 0 gained and 1 lost still shows the card.
  return lists.gained.length + lists.lost.length > 0 ? lists : null;
}
