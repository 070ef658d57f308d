/*
 * Shows up to two hints in the top bar: put a graphic on air, and add the program address to OBS.
 * Each hint has its own condition, so both can stand side by side, and nothing is drawn once both
 * are met. The scene tells whether an overlay is on and how large the output is, while the session
 * topic tells whether there is an output to see it.
 */
import { isAnyOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { hasOutput } from '../../monitor/obsSources.ts';
import { useObsAddresses, withoutKey } from '../../obs/useObsAddresses.ts';
import '../shellTexts.ts';

/** What is still missing until viewers see graphics: one on air, and OBS that shows it. */
export function FirstSteps() {
  const t = useTranslate();
  // The copy button gets this address in full, while the screen shows only what withoutKey leaves
  // of it.
  const address = useObsAddresses().addressOf('/program');
  const { width, height } = useSceneValue(({ outputResolution }) => outputResolution);
  const isAnyOn = useSceneValue(isAnyOverlayOn);
  const hasViewers = useTopic('session', hasOutput);
  // Until the session topic has answered, hasViewers is undefined. It would pass for "no viewers"
  // further down and bring up the OBS hint too early, so nothing is drawn yet.
  if (hasViewers === undefined || (isAnyOn && hasViewers)) return null;
  return (
    <div className="cp-first">
      {!isAnyOn && (
        <span className="cp-first-step">
          <Icon name="arrow-up" size={14} />
          {t('control.first.graphic', { name: overlayDisplayName('leaderboard', undefined, t) ?? '' })}
        </span>
      )}
      {!hasViewers && (
        <span className="cp-first-step">
          <span className="cp-first-words">{t('control.first.obs', { width, height })}</span>
          <code className="ui-code">{withoutKey(address)}</code>
          <CopyButton size="s" text={address} />
        </span>
      )}
    </div>
  );
}
