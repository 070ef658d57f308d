import { isAnyOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { isSameMachine } from '../../core/server/mayChange.ts';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { CornerLamp } from '../../core/ui/CornerLamp.tsx';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { hasOutput, useSeenOverlays } from '../monitor/obsSources.ts';
import { useConnection } from './banners/useConnection.ts';
import './banners/bannerTexts.ts';
import './shellTexts.ts';

const words = { one: 'control.lamp.graphics.one', other: 'control.lamp.graphics.other' };

const otherWords = { one: 'control.lamp.edited.one', other: 'control.lamp.edited.other' };

interface Props {
  strip?: boolean;
  /** The key of the graphic that this window changes: the lamp says when viewers see it. */
  edited?: string | undefined;
}

/**
 * The corner of the operator's windows: do viewers see graphics? A press opens the board of them. All these windows tell
 * here when the service is gone, for what they show is old then; those without room for notices also when no race comes.
 */
export function OnAirLamp({ strip, edited }: Props) {
  const t = useTranslate();
  const language = useLanguage();
  const seen = useSeenOverlays();
  const count = seen.size;
  const isHeld = useSceneValue((config) => config.overlaysHidden);
  const { lostLink: lost, frozen, waitingForSim, bannerKey, sender = '' } = useConnection();
  const isStill = strip && frozen && !waitingForSim;
  const isAnyOn = useSceneValue(isAnyOverlayOn);
  const isEditedSeen = seen.has(edited ?? '');
  const isUnseen = useTopic('session', hasOutput) === false;
  const detail = () => {
    if (lost) return t(isSameMachine() ? 'control.lamp.lost' : 'control.lamp.lostAway');
    if (isStill) return t(bannerKey, { sender });
    if (isEditedSeen && !isHeld) {
      return count > 1 ? pluralText(language, count - 1, otherWords) : t('control.lamp.edited');
    }
    // How many will come up again nobody knows: some have nothing to show by then, or lie below others.
    if (isHeld && isAnyOn) return t('control.lamp.held');
    if (count > 0) return pluralText(language, count, words);
    return isAnyOn && isUnseen ? `OBS ${t('control.top.noSource')}` : t('control.lamp.none');
  };
  const state = () => {
    if (lost) return 'lost';
    if (isStill) return 'still';
    if (isHeld) return 'held';
    return count > 0 ? 'air' : 'off';
  };
  return (
    <CornerLamp
      state={state()}
      detail={detail()}
      strip={strip}
      title={t('control.lamp.tip')}
      onClick={() => openControlPage('overlays') || openControlPage('live')}
    />
  );
}
