import type { NotOnAirReason } from '#common/domain/scene/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { keptOffText } from '../availability/keptOff.ts';
import { useFittingCamera } from '../availability/useFittingCamera.ts';
import './boardTexts.ts';

type LabelOf = (overlayKey: string) => string;

interface Props {
  overlayKey: string;
  reason: NotOnAirReason;
  labelOf: LabelOf;
}

/** What keeps an overlay that is switched on from the picture, with the settings of the rule that hides it. */
export function NotOnAirChip({ overlayKey, reason, labelOf }: Props) {
  const t = useTranslate();
  return (
    <>
      <KeptOffText overlayKey={overlayKey} reason={reason} labelOf={labelOf} />
      {reason.reason === 'autoHide' && hasControlPage('settings', 'automations') && (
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

export function KeptOffText({ overlayKey, reason, labelOf }: Props) {
  const t = useTranslate();
  const fitting = useFittingCamera(overlayKey);
  return (
    <span className={`noa noa--${reason.reason}`} data-testid={`not-on-air-${overlayKey}`}>
      {reason.reason === 'camera' && fitting
        ? t('control.notOnAir.cameraOnly', { camera: fitting })
        : keptOffText(t, reason, labelOf)}
    </span>
  );
}
