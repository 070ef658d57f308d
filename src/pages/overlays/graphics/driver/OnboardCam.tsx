/*
 * Shows a driver's camera at a height given in percent, and labels it once the frame reports that
 * it is online.
 */
import { type CSSProperties, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';

/** Px at 100 %. */
const HEIGHT = 316;

/** The driver's own camera beside the bug; takes no place without a picture. */
export function OnboardCam({ custId, sizePct }: { custId: number; sizePct: number }) {
  const t = useTranslate();
  // Set only by the frame's `onOnlineChange`, so the label waits for that report.
  const [isLive, setLive] = useState(false);
  // Whole px: 75 % gives 237.
  const height = Math.round((HEIGHT * sizePct) / 100);
  return (
    <div
      className="air-card onboard-cam"
      data-online={isLive}
      style={{ '--cam-h': `${height}px` } as CSSProperties}
    >
      <DriverCamFrame custId={custId} collapse onOnlineChange={setLive} />
      {isLive && <span className="air-head air-say">{t('overlay.driverCam.live')}</span>}
    </div>
  );
}
