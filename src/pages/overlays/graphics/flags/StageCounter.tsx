/*
 * Draws a card that names the current stage and how far it has got, and nothing while there is no
 * status. `useStageStatus` gathers the flag, the standings, the session and the scene settings,
 * settles where the stages end and hands all of it to `stageStatus`. `StageCounter` animates the
 * card in and out, and `StageLap` chooses its second text: laps to go near the end, otherwise the
 * lap out of the stage's length.
 */
import './callStrips.css';
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import { finishSeen } from '#common/race/raceStates.ts';
import { stageLaps } from '#common/race/stages.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapCountsOf } from '../../../logic/race/lapDisplay.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { type StageStatus, stageStatus } from './stageStatus.ts';

/** Which stage the race is in, and how far; towards its end, how many laps are left of it. */
export function StageCounter() {
  const t = useTranslate();
  const entrance = useEntrance('fromAbove');
  const raceFlag = useRaceFlag();
  const status = useStageStatus();
  // The bar counts laps done, not the lap being driven: on lap 6 of 20, `--v` is 5 / 20 = 0.25.
  // Without a known `length` there is nothing to divide by, and the bar is left out.
  return (
    <AnimatePresence>
      {status && (
        <motion.div
          className="air-card air-solid stage-counter"
          data-closing={status.isClosing ? '' : undefined}
          data-race-flag={raceFlag}
          {...entrance}
        >
          <span className="air-say">
            {status.isFinal
              ? t('overlay.stageCounter.final')
              : t('overlay.stageCounter.stage', { n: status.stage })}
          </span>
          <StageLap status={status} />
          {status.length !== null && (
            <div className="air-line" style={{ '--v': (status.lap - 1) / status.length } as CSSProperties}>
              <i />
            </div>
          )}
        </motion.div>
      )}
    </AnimatePresence>
  );
}

function StageLap({ status: { isClosing, toGo, lap, length } }: { status: StageStatus }) {
  const t = useTranslate();
  if (isClosing && toGo !== null) return <b>{t('overlay.stageCounter.toGo', { n: toGo })}</b>;
  return length !== null && <b>{t('overlay.stageCounter.lap', { a: lap, b: length })}</b>;
}

function useStageStatus(): StageStatus | null {
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const field = useTopic(
    'standings',
    ({ cars }) => ({
      firstCarLap: cars.find(({ position }) => position === 1)?.lap ?? null,
      hasFinished: finishSeen(cars),
    }),
    equal,
  );
  // An empty list of frozen boundaries becomes null here, so that it counts as no plan at all.
  const session = useTopic(
    'session',
    (payload) => ({
      kind: payload.sessionKind,
      phase: payload.racePhase,
      laps: lapCountsOf(payload),
      plan: payload.stageBoundariesFrozen?.length ? payload.stageBoundariesFrozen : null,
    }),
    equal,
  );
  const settings = useSceneValue(
    ({ ovalPylon, autoRaceControl }) => ({
      stageMode: ovalPylon.stageMode,
      stageLaps: ovalPylon.stageLaps,
      cautions: autoRaceControl.config.scheduler.stageCautions,
    }),
    equal,
  );
  if (!session) return null;
  const { kind, phase, laps } = session;
  // The race is run by the plan that it started with, whatever the settings say by now.
  const plan = settings.stageMode === 'off' ? [] : session.plan;
  // With stages off the plan is an empty list, which `??` keeps, so nothing is worked out from the
  // settings. Only null, a session without frozen boundaries, gets there.
  const ends = plan ?? stageLaps(settings, settings.cautions, laps.sessionLapsTotal);
  // `field` is spread last to replace the two defaults before it; they stand only while it is
  // missing.
  return stageStatus(ends, { ...laps, kind, phase, flag, firstCarLap: null, hasFinished: false, ...field });
}
