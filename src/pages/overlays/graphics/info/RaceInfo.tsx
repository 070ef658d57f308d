/*
 * Decides when the race info card is up and what it gets. Settings, content and partner mark come
 * from hooks, the times hook says when to leave and when the billboard is due, and all of it ends
 * in one visible flag. That flag drives the card as well as the reports to the frame.
 * AnimatePresence stays mounted without a card, so that the fade out can play.
 */
import './infoTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence } from 'motion/react';
import { use } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { billboardMark } from '../../../logic/boards/raceInfoCard.ts';
import { RaceInfoCard } from './RaceInfoCard.tsx';
import { useRaceInfoContent } from './useRaceInfoContent.ts';
import { useRaceInfoTimes } from './useRaceInfoTimes.ts';

/** Where is raced, how far, and in what weather. It comes by the operator's switch and leaves by itself. */
export function RaceInfo() {
  useSceneClass('race-info-scene');
  const forced = useForcedShow();
  const settings = useSceneValue((config) => config.raceInfo, equal);
  const isUnderGrid = useSceneValue((config) => config.grid.active);
  const mark = useSceneValue((config) => billboardMark(config.raceInfo, config.partners), equal);
  const { active, takeover, holdSec } = settings;
  const { afterSec, holdSec: billboardHoldSec } = settings.venue.billboard;
  const content = useRaceInfoContent(settings, active || forced);
  // With a mark the billboard sets the end and holdSec is ignored: afterSec 10 and a billboard of
  // 5 make 15.
  const { isLeaving, hasBillboard } = useRaceInfoTimes({
    isUp: active && !isUnderGrid && content !== null,
    totalSec: mark ? afterSec + billboardHoldSec : holdSec,
    billboardSec: mark ? afterSec : null,
  });
  // A forced show passes over the switch, the grid and the end of the time, but not over missing
  // content.
  const visible = content !== null && (forced || (active && !isUnderGrid && !isLeaving));
  useReportShowing('race-info', visible && takeover);
  useCoverReport('race-info', use(FrameRootContext), visible);
  return (
    <AnimatePresence>
      {visible && (
        <RaceInfoCard
          key="card"
          settings={settings}
          content={content}
          mark={mark}
          hasBillboard={hasBillboard}
        />
      )}
    </AnimatePresence>
  );
}
