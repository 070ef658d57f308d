/*
 * Shows the button that arms and disarms automatic race control in the scene settings. Before it
 * arms the mode that acts without asking, it turns into a question for a short while, and a second
 * press in that time is the answer. It also counts the entries that wait for the operator, and
 * warns when a stage is going to end without a caution because race control is not armed.
 */
import { raceLeader } from '#common/race/carTables.ts';
import { isBeforeStart, isRacing } from '#common/race/raceStates.ts';
import { stageBoundariesOf } from '#common/race/stages.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Count } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { trackUsage } from '../../core/windows/trackUsage.ts';
import { useActionLog } from './actionLog.ts';
import './raceControlTexts.ts';

const SURE_MS = 3000;

/** Lets race control act, or stops it at once. Where it will act without asking, a second press is wanted. */
export function ArmKey() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // Both flags must be set to count as armed. That is why arming writes both, while disarming
  // needs to clear only one.
  const isArmed = useSceneValue(({ autoRaceControl }) => autoRaceControl.armed && autoRaceControl.enabled);
  const isAuto = useSceneValue(({ autoRaceControl }) => autoRaceControl.mode === 'auto');
  const [isSure, ask] = useBriefState(false, SURE_MS);
  const log = useActionLog();
  const waiting = isArmed
    ? log.filter(({ status }) => status === 'suggested' || status === 'pending').length
    : 0;
  const stageEnd = useUncalledStageEnd(isArmed);
  const usual = t(isArmed ? 'control.arc.disarmTitle' : 'control.arc.armTitle');
  const hint = stageEnd === null ? usual : t('control.arc.armStagesTitle', { n: stageEnd });
  const name = isArmed ? 'control.arc.armed' : 'control.arc.arm';
  const press = () => {
    // The question comes only on the way into auto mode. Disarming, and arming in suggest mode,
    // take effect at the first press, so stopping is never held up.
    if (!isArmed && isAuto && !isSure) return ask(true);
    // Withdraws the question once it is answered; losing the focus does the same.
    ask(false);
    setters.setAutoRaceControl(isArmed ? { armed: false } : { enabled: true, armed: true });
    trackUsage('auto_director_armed', { kind: 'race-control', armed: !isArmed });
  };
  return (
    <Button
      size="s"
      icon="flag-cog"
      on={isArmed}
      kind={isSure || stageEnd !== null ? 'warn' : 'key'}
      className={isSure ? 'sure' : ''}
      title={waiting > 0 ? `${t('control.arc.waiting', { n: waiting })}\n${hint}` : hint}
      onClick={press}
      onBlur={() => ask(false)}
    >
      {isSure ? t('control.arc.sure') : stageEnd === null ? t(name) : t('control.arc.armStages')}
      {waiting > 0 && <Count value={waiting} />}
    </Button>
  );
}

/** The lap after which viewers expect a caution that nobody will call: graphics count the stages, armed or not. */
function useUncalledStageEnd(isArmed: boolean): number | null {
  // Both are needed: stages that are counted automatically, and stage cautions that race control
  // would call if it were armed.
  const isPlanned = useSceneValue(
    ({ ovalPylon, autoRaceControl }) =>
      ovalPylon.stageMode === 'auto' && autoRaceControl.config.scheduler.stageCautions.enabled,
  );
  const lap = useTopic('standings', ({ cars }) => raceLeader(cars)?.lap ?? 0) ?? 0;
  const next = useTopic('session', (session) => {
    const { sessionKind: kind, racePhase: phase } = session;
    if (!isBeforeStart(kind, phase) && !isRacing(kind, phase)) return null;
    // The first boundary that the leader has not passed: with ends at 30 and 60, lap 30 still
    // gives 30 and lap 31 gives 60. After the last one there is nothing to warn of.
    return stageBoundariesOf(session).find((end) => end >= lap) ?? null;
  });
  return isPlanned && !isArmed ? (next ?? null) : null;
}
