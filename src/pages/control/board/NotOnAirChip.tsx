import equal from 'fast-deep-equal';
import { type NotOnAirReason, notOnAirReason } from '#common/domain/scene/visibility.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { useFittingCamera } from '../availability/useFittingCamera.ts';
import { useLivePicture } from '../shell/quickCues/useLivePicture.ts';
import './boardTexts.ts';

type LabelOf = (overlayKey: string) => string;

interface Props {
  overlayKey: string;
  labelOf: LabelOf;
  /** Offers the settings of the rule that hides it. */
  withFix?: boolean;
  /** The live camera group, where it counts. */
  cameraGroup?: string | null;
}

/** What keeps an overlay that is switched on from the picture; nothing when it is off or shows. */
export function NotOnAirChip({ overlayKey, labelOf, withFix = true, cameraGroup = null }: Props) {
  const t = useTranslate();
  const picture = useLivePicture();
  const reason = useSceneValue(
    (config) => notOnAirReason(config, overlayKey, { ...picture, cameraGroup }),
    equal,
  );
  if (!reason || reason.reason === 'off') return null;
  return (
    <>
      <KeptOffText overlayKey={overlayKey} reason={reason} labelOf={labelOf} />
      {withFix && reason.reason === 'autoHide' && hasControlPage('settings', 'automations') && (
        <Button
          kind="quiet"
          size="s"
          onClick={(event) => {
            event.stopPropagation();
            openControlPage('settings', 'automations');
          }}
        >
          {t('control.notOnAir.autoHideGo')}
        </Button>
      )}
    </>
  );
}

interface TextProps {
  overlayKey: string;
  reason: NotOnAirReason;
  labelOf: LabelOf;
}

export function KeptOffText({ overlayKey, reason, labelOf }: TextProps) {
  const t = useTranslate();
  const fitting = useFittingCamera(overlayKey);
  const vars = {
    ...('by' in reason && { by: labelOf(reason.by) }),
    ...('camera' in reason && { camera: reason.camera }),
  };
  return (
    <span className={`noa noa--${reason.reason}`} data-testid={`not-on-air-${overlayKey}`}>
      {reason.reason === 'camera' && fitting
        ? t('control.notOnAir.cameraOnly', { camera: fitting })
        : t(`control.notOnAir.${reason.reason}`, vars)}
    </span>
  );
}
