/*
 * Asks before the race source changes, with the number of overlays seen on air, then stores the
 * choice and restarts through the bridge. Confirming makes the dialog busy. It stays so on
 * success, while a failure shows a toast and closes it.
 */
import { useState } from 'react';
import { type SimId, simLabels } from '#common/domain/simulators.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ConfirmDialog } from '../../../core/ui/Dialog.tsx';
import { showToast } from '../../../core/ui/toasts.ts';
import { useSeenOverlays } from '../../monitor/obsSources.ts';

/** The service starts anew with another race, and this window with it. */
export function SwitchSimulatorDialog({ to, onCancel }: { to: SimId | 'sample'; onCancel: () => void }) {
  const t = useTranslate();
  const onAir = useSeenOverlays().size;
  const [isBusy, setBusy] = useState(false);
  const onConfirm = async () => {
    setBusy(true);
    const { setSimulator, restartForSimulator } = getBridge();
    try {
      // The bridge takes null for the sample race. The restart waits for the stored choice, and a
      // failure to store it skips the restart.
      await setSimulator?.(to === 'sample' ? null : to);
      await restartForSimulator?.();
    } catch {
      showToast({ text: t('control.top.switchFailed'), isWarning: true });
      // The owner takes the dialog away on this call, which is why the busy state need not be
      // reset.
      onCancel();
    }
  };
  return (
    <ConfirmDialog
      title={
        to === 'sample' ? t('control.top.askSample') : t('control.top.askSimulator', { sim: simLabels[to] })
      }
      text={t('control.top.askBody')}
      confirmWords={t('control.top.switch')}
      onAir={onAir}
      busy={isBusy}
      onConfirm={() => void onConfirm()}
      onCancel={onCancel}
    />
  );
}
