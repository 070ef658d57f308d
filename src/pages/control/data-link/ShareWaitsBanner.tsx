/*
 * Warns while this machine's share waits for its port, and lets the share be stopped on the spot.
 * It keeps no state of its own about that: stopping only calls the bridge, and the banner goes
 * when a pushed status no longer carries the waiting mark.
 */
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import './dataLinkTexts.ts';

/** The graphics of the machines that show this race stand still, and only here can that be mended. */
export function ShareWaitsBanner() {
  const t = useTranslate();
  const { dataLinkSenderStatus, onDataLinkSenderStatus, dataLinkStop } = getBridge();
  const [shared] = useBridgeStatus(dataLinkSenderStatus, onDataLinkSenderStatus);
  // The presence of the key counts, not its value, so a status that no longer waits has to leave
  // `isWaiting` out.
  if (!shared || !('isWaiting' in shared)) return null;
  const tellFailure = () => showToast({ text: t('control.dataLink.failed'), isWarning: true });
  return (
    <Banner
      lane
      alert
      level="warn"
      fact={t('control.dataLink.share.waits', { port: shared.port })}
      actions={
        <Button kind="quiet" size="s" onClick={() => void dataLinkStop?.().catch(tellFailure)}>
          {t('control.dataLink.share.stop')}
        </Button>
      }
    >
      {t('control.dataLink.share.waits.fix')}
    </Banner>
  );
}
