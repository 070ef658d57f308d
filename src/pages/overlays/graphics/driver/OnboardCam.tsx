import { type CSSProperties, useState } from 'react';
import { RelayCamFrame } from '../../../core/cameras/RelayCamFrame.tsx';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';

/** Px at 100 %. */
const HEIGHT = 316;

/** The driver's own camera beside the bug; takes no place without a picture. */
export function OnboardCam({ custId, sizePct }: { custId: number; sizePct: number }) {
  const t = useTranslate();
  const entry = useSceneValue(({ driverCams }) => (custId > 0 ? driverCams?.[custId] : undefined));
  const [isLive, setLive] = useState(false);
  const height = Math.round((HEIGHT * sizePct) / 100);
  return (
    <div
      className="air-card onboard-cam"
      data-online={isLive}
      style={{ '--cam-h': `${height}px` } as CSSProperties}
    >
      <RelayCamFrame entry={entry} collapse onOnlineChange={setLive} />
      {isLive && <span className="air-head air-say">{t('overlay.driverCam.live')}</span>}
    </div>
  );
}
