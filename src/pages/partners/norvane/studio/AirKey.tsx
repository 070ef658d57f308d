import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { type CueFacts, cueState } from '../../../control/shell/quickCues/cueState.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { CueKey } from '../../../core/ui/Lamp.tsx';

interface Props {
  overlay: OverlayKey;
  /** The card's name. */
  title: string;
  facts: CueFacts;
  large?: boolean;
}

/** Puts a card on air or takes it off, and says whether viewers see it. */
export function AirKey({ overlay, title, facts, large = false }: Props) {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const { lamp, isOn } = cueState(overlay, facts);
  return (
    <CueKey
      state={lamp}
      label={t(`control.nv.lamp.${lamp}`)}
      className={`nvst-air ${large ? 'large' : ''}`}
      aria-pressed={isOn}
      aria-label={t('control.nv.onAirAria', { label: title })}
      onClick={() => actions.setFeatureManual(overlay, !isOn)}
    />
  );
}
