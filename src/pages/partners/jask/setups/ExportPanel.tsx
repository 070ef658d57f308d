/*
 * Asks whether camera ids go into the exported file before the export starts. The panel only holds
 * that one choice and hands it to onExport; the export itself, the busy state and the closing
 * belong to the parent.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Tip } from '../shell/Tip.tsx';

interface Props {
  name: string;
  isBusy: boolean;
  onExport: (includeCameraIds: boolean) => void;
  onClose: () => void;
}

export function ExportPanel({ name, isBusy, onExport, onClose }: Props) {
  const t = useTranslate();
  // Off at first, so camera ids are included only after the operator ticks the box, which also
  // brings up the warning. The choice is forgotten when the panel is unmounted.
  const [withCameras, setWithCameras] = useState(false);
  const title = t('control.jask.export.title', { name });
  return (
    <section className="jask-panel" aria-label={title}>
      <b>{title}</b>
      <div className="jask-panel-choice">
        <Check checked={withCameras} onChange={setWithCameras}>
          {t('control.jask.export.cams')}
        </Check>
        {withCameras && <p className="jask-unsaved">{t('control.jask.export.camsWarn')}</p>}
      </div>
      <span className="jask-keys">
        <Button kind="primary" busy={isBusy} onClick={() => onExport(withCameras)}>
          {t('control.jask.league.export')}
        </Button>
        <Button kind="quiet" onClick={onClose}>
          {t('control.jask.cancel')}
        </Button>
        <Tip text={t('control.jask.league.export.tip')} />
      </span>
    </section>
  );
}
