/*
 * Puts a driver's camera in a card whose height goes to the style sheet as `--zeb-cam-h`. The
 * camera frame reports whether it is online, and that report drives both the live tag and the
 * caller's `onLiveChange`.
 */
import './kit.css';
import '../../core/texts/graphics/graphicsTexts.ts';
import { type CSSProperties, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { DriverCamFrame } from './DriverCamFrame.tsx';

interface Props {
  custId: number;
  /** Px at 100 %. */
  baseHeightPx: number;
  sizePct?: number;
  className?: string;
  onLiveChange?: (isLive: boolean) => void;
}

/** The driver's own camera beside a graphic; takes no place without a picture. */
export function ZebCamWindow({ custId, baseHeightPx, sizePct = 100, className = '', onLiveChange }: Props) {
  const t = useTranslate();
  // Starts as off, so the tag waits for the first report.
  const [isLive, setLive] = useState(false);
  // Kept to whole px: 135 at 75 % is 101.25 and becomes 101.
  const height = Math.round((baseHeightPx * sizePct) / 100);
  return (
    <div
      className={`air-card zeb-cam ${className}`}
      data-online={isLive}
      style={{ '--zeb-cam-h': `${height}px` } as CSSProperties}
    >
      <DriverCamFrame
        className="zeb-cam-win"
        custId={custId}
        collapse
        onOnlineChange={(online) => {
          setLive(online);
          onLiveChange?.(online);
        }}
      />
      {isLive && <span className="air-head air-say zeb-cam-tag">{t('overlay.driverCam.live')}</span>}
    </div>
  );
}
