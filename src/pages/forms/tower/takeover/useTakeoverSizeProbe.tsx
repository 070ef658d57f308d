/*
 * Measures the tower by loading it in a hidden frame and waiting for the message in which that
 * page reports its size. The caller must render `frame`, or no report ever comes; until then
 * `report` is null.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import {
  isTowerSizeReport,
  type TowerSize,
  towerMeasureUrl,
} from '../../../overlays/timing/takeovers/towerSize.ts';
import '../towerFormTexts.ts';
import '../tower.css';

/** How large the tower is on air: `frame` shows one out of sight, which tells. */
export function useTakeoverSizeProbe(enabled: boolean): { report: TowerSize | null; frame: ReactNode } {
  const t = useTranslate();
  const frame = useRef<HTMLIFrameElement>(null);
  const [report, setReport] = useState<TowerSize | null>(null);
  useEffect(() => {
    if (!enabled) return;
    const listen = ({ source, data }: MessageEvent) => {
      // Other windows and frames post messages here too, so the sender is compared with this frame
      // before the shape of the data is looked at.
      const isOurs = source !== null && source === frame.current?.contentWindow;
      if (isOurs && isTowerSizeReport(data)) setReport(data.report);
    };
    addEventListener('message', listen);
    return () => {
      removeEventListener('message', listen);
      // Forgets the size along with the frame, so that switching on again starts from null and not
      // from an old measurement.
      setReport(null);
    };
  }, [enabled]);
  return {
    report: enabled ? report : null,
    frame: enabled && (
      <iframe
        ref={frame}
        className="twf-probe"
        src={towerMeasureUrl()}
        title={t('control.bt.video.coverage.tower')}
        tabIndex={-1}
        aria-hidden
        width={1920}
        height={1080}
      />
    ),
  };
}
