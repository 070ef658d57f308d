import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isZebLook, zebDeploymentFor } from '#common/domain/scene/zebSafetyCar.ts';
import { latestEntry } from '#common/race/raceControlFeed.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { useSettled } from '../../../core/timers/useSettled.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import '../shellTexts.ts';
import './bannerTexts.ts';

/** Whoever shows the green flag as the race restarts needs no reminder. */
const OPERATOR_MS = 3000;

/** The race is green again, and viewers still read of the safety car that the operator has called. */
export function SafetyCarBanner() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const { themeId } = useTheme().theme;
  const isZeb = useSceneValue((config) => isZebLook(themeId, config.overlayThemes));
  const state = useSceneValue((config) => config.zebSafetyCar);
  const session = useTopic('session', sessionKey) ?? null;
  const greenAt = useTopic('session', greenAgainAt) ?? null;
  const called = session === null ? null : zebDeploymentFor(state, session);
  const isBehindRace = called !== null && greenAt !== null && greenAt > called.since;
  const isOverdue = useSettled(isBehindRace, OPERATOR_MS);
  if (!isZeb || !isBehindRace || !isOverdue) return null;
  return (
    <Banner
      lane
      alert
      level="warn"
      fact={t('control.cp.safetyCar.title')}
      actions={
        <Button size="s" icon="flag" onClick={() => actions.fireZebGreenFlag()}>
          {t('control.qcs.zebGreen.label')}
        </Button>
      }
    >
      {t('control.cp.safetyCar.body')}
    </Banner>
  );
}

/**
 * Wall clock at which the simulator started or restarted the race that runs. In many races it shows green all the time that
 * a safety car is out: that tells nothing.
 */
function greenAgainAt({ racePhase, raceControl }: SessionPayload): number | null {
  if (isFlagOut(racePhase)) return null;
  const flags = raceControl?.cues.filter(({ kind }) => ['green', 'safetyCar', 'red'].includes(kind));
  const last = latestEntry(flags);
  return last?.kind === 'green' ? last.at : null;
}
