/*
 * Shows two keys: one puts the safety car out or takes it back, the other fires the green flag.
 * Whether the car counts as out is worked out on each render from the scene's stored state and the
 * live session. A deployment that is stored but no longer holds is withdrawn by an effect, without
 * a press.
 */
import { useEffect } from 'react';
import { zebDeploymentFor } from '#common/domain/scene/zebSafetyCar.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { CueKey } from '../../../core/ui/Lamp.tsx';
import '../shellTexts.ts';

/** The safety car and the green flag that operators call by hand. */
export function ZebCueGroup() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const state = useSceneValue((config) => config.zebSafetyCar);
  // Undefined until the service has told of the session.
  const session = useTopic('session', sessionKey);
  // Without session data this is false, but `isOut` and `isLeftOver` both ask for a known session
  // as well.
  const isOver = useTopic('session', ({ racePhase }) => isFlagOut(racePhase)) ?? false;
  // A stored deployment isn't enough: the session must be known, its flag not out, and
  // `zebDeploymentFor` must find the deployment valid for this session.
  const isOut = session !== undefined && !isOver && zebDeploymentFor(state, session) !== null;
  // Needs a known session, or a page that has just loaded would withdraw a car that is rightly
  // out.
  const isLeftOver = session !== undefined && state.deployed !== null && !isOut;
  // Withdrawing changes the shared scene, so it waits for the effect and doesn't happen while
  // rendering. The boolean dependency keeps it from running again on each session update.
  useEffect(() => {
    if (isLeftOver) actions.withdrawZebSafetyCar();
  }, [isLeftOver, actions]);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't stand in a line of keys.
    <span role="group" className="qcs-cue-group" aria-label={t('control.qcs.zebCues.aria')}>
      <CueKey
        state={isOut ? 'air' : 'off'}
        flash={isOut}
        label={t('control.qcs.zebSc.label')}
        className={`qcs-btn qcs-zeb-sc ${isOut ? 'live' : ''}`}
        aria-pressed={isOut}
        title={t(isOut ? 'control.qcs.zebSc.titleOn' : 'control.qcs.zebSc.title')}
        onClick={() => (isOut ? actions.withdrawZebSafetyCar() : actions.deployZebSafetyCar())}
      />
      <Button
        size="l"
        icon="flag"
        className="qcs-btn qcs-zeb-green"
        title={t('control.qcs.zebGreen.title')}
        onClick={() => actions.fireZebGreenFlag()}
      >
        {t('control.qcs.zebGreen.label')}
      </Button>
    </span>
  );
}
