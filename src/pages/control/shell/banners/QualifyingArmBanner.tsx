/*
 * Asks about calling the hot laps while a qualifying session runs that nobody has answered for,
 * and keeps the answer under that session's key. The key comes from the session topic through
 * runningQualifying, the mode and the automatic switch from the scene config. When the laps are
 * armed already, or are set to arm by themselves, the effect answers in the operator's place and
 * nothing is shown; otherwise one of the three buttons does.
 */
import { useEffect } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isQualifyingArmed, isShowcallerActive } from '#common/domain/scene/showcallerRules.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useDoneOnce } from '../../../core/live/showNotes.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useFittingCamera } from '../../availability/useFittingCamera.ts';
import './bannerTexts.ts';

/** Offers to call the hot laps when a qualifying session begins; asks once a session, whoever answers. */
export function QualifyingArmBanner() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const camera = useFittingCamera('hot-lap-cards');
  const mode = useSceneValue(modeOf);
  const isAuto = useSceneValue(isAutoArmed);
  const isArmed = useSceneValue(isQualifyingArmed);
  const session = useTopic('session', runningQualifying) ?? null;
  const eligible = isShowcallerActive(mode, 'qualifying') ? session : null;
  const [answered, setAnswered] = useDoneOnce('qualArm');
  // While answered is undefined, neither the banner nor the effect acts. After that the keys are
  // compared, so an answer given for one session leaves the next one open.
  const isOpen = eligible !== null && answered !== undefined && eligible !== answered;

  useEffect(() => {
    // Whoever takes called laps off again has answered.
    if (!isOpen || !(isAuto || isArmed)) return;
    setAnswered(eligible);
    // With isAuto set and nothing armed, the laps are called here. Laps that are armed already
    // need just the recorded answer.
    if (!isArmed) actions.armQualifying();
  }, [isOpen, isAuto, isArmed, eligible, actions, setAnswered]);

  // The effect runs after rendering, so without the last two checks the question could flash up
  // before it is answered automatically.
  if (!isOpen || isAuto || isArmed) return null;
  const answer = (act?: () => void) => () => {
    setAnswered(eligible);
    act?.();
  };
  return (
    <Banner
      lane
      level="note"
      fact={t('control.qualArm.title')}
      actions={
        <>
          <Button size="s" onClick={answer(() => actions.armQualifying())}>
            {t('control.qualArm.arm')}
          </Button>
          <Button size="s" kind="quiet" onClick={answer(() => actions.armQualifying({ autoArm: true }))}>
            {t('control.qualArm.always')}
          </Button>
          <Button size="s" kind="quiet" onClick={answer()}>
            {t('control.qualArm.notNow')}
          </Button>
        </>
      }
    >
      {camera ? t('control.qualArm.camera', { camera }) : t('control.qualArm.body')}
    </Banner>
  );
}

/** After the flag nothing begins any more. */
function runningQualifying(live: SessionPayload): string | null {
  const isOver = isFlagOut(live.racePhase);
  const key = live.sessionKind === 'qualifying' && !isOver ? sessionKey(live) : null;
  // A null key or a positive subSessionId passes through unchanged. With an id of 0 the epoch and
  // the local date are added, so a rehearsal on the next day has a new key and asks again.
  if (key === null || live.subSessionId > 0) return key;
  // Away from the service every rehearsal on a track has the same key.
  return [key, live.eventEpoch ?? 0, new Date().toDateString()].join(':');
}

const modeOf = ({ showcaller }: SceneConfig) => showcaller.qualifying.mode;
const isAutoArmed = ({ showcaller }: SceneConfig) => showcaller.qualifying.autoArm;
