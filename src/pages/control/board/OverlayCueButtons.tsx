import { isCueHeld, isOverlayCueKey, type OverlayCueKey } from '#common/domain/control/cues.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { cueEmptyReason } from '#common/race/cueContent.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { cueContentContext, cueEmptyText } from '../availability/fire/cueContentContext.ts';
import { SceneFireButton } from '../availability/fire/SceneFireButton.tsx';
import { useCueTopics } from '../availability/fire/useCueTopics.ts';
import './boardTexts.ts';
import './board.css';

const REASON_MS = 8000;

interface Props {
  overlayKey: string;
  /** The overlay's name. */
  label: string;
  /** "card" in drawers and forms, "qcs" beside quick cues. */
  variant?: 'card' | 'qcs';
}

/** Shows an overlay once, or holds it on air, in place of waiting for its moment. */
export function OverlayCueButtons({ overlayKey, ...rest }: Props) {
  return isOverlayCueKey(overlayKey) ? <CueButtons overlayKey={overlayKey} {...rest} /> : null;
}

/** These boards choose the session that they show, and work while they are off. */
function isBoard(key: OverlayCueKey): key is 'results' | 'podium' {
  return key === 'results' || key === 'podium';
}

function CueButtons({ overlayKey: key, label, variant = 'card' }: Props & { overlayKey: OverlayCueKey }) {
  const t = useTranslate();
  const { config, actions } = useSceneConfig();
  const session = useTopic('session', sessionKey) ?? null;
  useCueTopics(key);
  const [why, setWhy] = useBriefState<string | null>(null, REASON_MS);

  const isOn = isOverlayOn(config, key);
  const isCard = variant === 'card';
  // Among quick cues they keep their room, so that no key moves when one is switched on.
  if (isCard && !isOn && !isBoard(key)) return null;
  const isHeld = isCueHeld(config, key, session);
  const cue = (mode: 'show' | 'hold') => {
    const isRelease = mode === 'hold' && isHeld;
    const empty = isRelease ? null : cueEmptyReason(key, cueContentContext(config, key));
    setWhy(empty && cueEmptyText(t, empty));
    if (!empty) actions.cueOverlay(key, mode);
  };
  const look = isCard ? 'set-ovcard-cuebtn' : 'qcs-btn compact';
  return (
    <div className={`ob-cues ob-cues--${variant}`}>
      <div className={`ui-group ${isCard ? '' : 'joined'}`}>
        {(isOn || !isCard) && (
          <Button
            kind={isCard ? 'key' : 'quiet'}
            icon="player-play"
            size={isCard ? 'm' : 'l'}
            className={look}
            disabled={!isOn}
            aria-label={t('control.overlays.cue.showAria', { label })}
            title={t('control.overlays.cue.showTitle', { label })}
            onClick={() => cue('show')}
          >
            {isCard && t('control.overlays.cue.show')}
          </Button>
        )}
        {isBoard(key) ? (
          <SceneFireButton cue={key} variant={variant} />
        ) : (
          <Button
            kind={isCard ? 'key' : 'quiet'}
            icon="pin"
            size={isCard ? 'm' : 'l'}
            on={isHeld}
            className={`${look} ${isHeld && !isCard ? 'live' : ''}`}
            disabled={!isOn}
            aria-label={t('control.overlays.cue.holdAria', { label })}
            title={t(isHeld ? 'control.overlays.cue.releaseTitle' : 'control.overlays.cue.holdTitle', {
              label,
            })}
            onClick={() => cue('hold')}
          >
            {isCard && t('control.overlays.cue.hold')}
          </Button>
        )}
      </div>
      <p role="status" className={isCard ? 'set-ovcard-cuewhy' : 'qcs-cue-why fire-notice'}>
        {why}
      </p>
    </div>
  );
}
