import { useSceneValue } from '../../core/scene/useSceneConfig.ts';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { CornerLamp } from '../../core/ui/CornerLamp.tsx';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { useOnAirCount } from './quickCues/useOnAirCount.ts';
import './shellTexts.ts';

const words = { one: 'control.lamp.graphics.one', other: 'control.lamp.graphics.other' };
const heldWords = { one: 'control.lamp.held.one', other: 'control.lamp.held.other' };

/** The corner of the operator's windows: do viewers see graphics? A press opens the board of them. */
export function OnAirLamp({ strip }: { strip?: boolean }) {
  const t = useTranslate();
  const language = useLanguage();
  const count = useOnAirCount();
  const isHeld = useSceneValue((config) => config.overlaysHidden);
  const detail =
    count === 0 ? t('control.lamp.none') : pluralText(language, count, isHeld ? heldWords : words);
  return (
    <CornerLamp
      state={isHeld ? 'held' : count > 0 ? 'air' : 'off'}
      detail={detail}
      strip={strip}
      title={t('control.lamp.tip')}
      onClick={() => openControlPage('overlays') || openControlPage('live')}
    />
  );
}
