/*
 * Shows the fastest lap either as a card that pops up or as a standing list, as the scene's mode
 * says. For the card, useShownLap chooses between a sample, the holder of the lap on a cue, and
 * the queue of new laps. The card then goes to the theme's own drawing if it has one, and
 * otherwise to the common MomentCard together with its key.
 */
import './popupTexts.ts';
import equal from 'fast-deep-equal';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { fastestLapHolder } from '#common/race/cardContent.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useFastestLapEvents } from '../../../logic/race/fastestLapTracker.ts';
import { FastestLapsBoard } from './FastestLapsBoard.tsx';
import { cuedCardKey, type FastestLapCard, sampleLap } from './fastestLapCard.ts';
import { fastestLapLooks } from './fastestLapLooks.ts';
import { MomentCard } from './MomentCard.tsx';
import { useFastestLapQueue } from './useFastestLapQueue.ts';

/** Announces each new fastest lap, or lists the fastest laps all the time. */
export function FastestLap() {
  // Two components rather than one, so that the queue and the topics of the popup are not used
  // while the list is on.
  const isBoard = useSceneValue(({ fastestLaps }) => fastestLaps.mode === 'board');
  return isBoard ? <FastestLapsBoard /> : <FastestLapPopup />;
}

function FastestLapPopup() {
  const t = useTranslate();
  const { card, cardKey } = useShownLap();
  const look = fastestLapLooks[useOverlayThemeId('fastest-lap')];
  if (look) {
    const Look = lazyPage(look);
    return <Look card={card} />;
  }
  return (
    <MomentCard
      overlayKey="fastest-lap"
      cardKey={cardKey}
      title={t('overlay.fastestLap.title')}
      card={card}
    />
  );
}

const noBests: readonly DriverBest[] = [];

function useShownLap(): { card: FastestLapCard | null; cardKey: string } {
  const forced = useForcedShow();
  const { on, shot } = useFrameCue();
  const announces = useSceneValue(({ popups }) => popups.fastestLap);
  const queued = useFastestLapQueue();
  const events = useFastestLapEvents();
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx, Object.is, on);
  const driverBests = useTopic('session', (session) => session.driverBests, equal, on) ?? noBests;
  const cued = useTopic(
    'standings',
    ({ cars }) => fastestLapHolder(events, cars, focusedIdx, driverBests),
    equal,
    on,
  );
  // Forcing comes before a cue. On a cue the announcement setting is not asked, so the card can
  // come up with announcements switched off. The key holds the shot, the car and the time: a new
  // shot makes a new key even for the same lap, and so does a faster lap within a shot.
  if (!forced && on) {
    return {
      card: cued ? { ...cued, key: cuedCardKey(shot) } : null,
      cardKey: `cue-${shot}-${cued?.carIdx}-${cued?.timeSec}`,
    };
  }
  const card = forced ? sampleLap : announces ? queued : null;
  // Without a card this is the text 'undefined', one steady key for having nothing to show.
  return { card, cardKey: String(card?.key) };
}
