import { useEffect, useState } from 'react';
import type { NorvaneCard } from '#common/domain/scene/norvane/cards.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { TimersPausedContext } from '../../../core/timers/TimersPausedContext.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { raceForOverlay } from '../../../editor/preview/race/overlayMoments.ts';
import { OffAir } from '../../../overlays/OverlayPicture.tsx';
import { PictureFrame } from '../../../overlays/PictureFrame.tsx';
import { studioCard } from './cards.ts';
import type { StudioRace } from './studioRace.ts';

interface Props {
  card: NorvaneCard;
  race: StudioRace;
  label: string;
  /** The operator can come closer; else it stands still. */
  zoomable?: boolean;
  /** Says that the track is a sample. */
  sampleNote: string;
}

/** A card of the set over a picture of a race, in the set's look whatever is on air. */
export function Stage({ card, race, label, zoomable = false, sampleNote }: Props) {
  const t = useTranslate();
  const { overlay, isBoard = false, needsTrack = false, moves = false } = studioCard(card);
  const [isClose, setClose] = useState(true);
  const [canvas, setCanvas] = useState<HTMLElement | null>(null);
  const isEmpty = useIsEmpty(canvas);
  const canZoom = zoomable && !isBoard;
  const shown = raceForOverlay(needsTrack ? race.onTrack : race.race, overlay);
  return (
    <div className="nvst-stage">
      <PictureFrame label={label} zoomed={canZoom && isClose}>
        <LiveDataOverrideContext value={shown}>
          <ThemeIdOverrideContext value="norvane">
            {/* Cards that leave after a while stay to be looked at. */}
            <TimersPausedContext value={!(zoomable && moves)}>
              <div ref={setCanvas} className="nvst-canvas">
                <OffAir overlayKey={overlay} />
              </div>
            </TimersPausedContext>
          </ThemeIdOverrideContext>
        </LiveDataOverrideContext>
      </PictureFrame>
      {isEmpty && <p className="nvst-empty">{t('control.nv.stageEmpty')}</p>}
      {!isEmpty && needsTrack && race.isSampleTrack && <span className="nvst-sample">{sampleNote}</span>}
      {!isEmpty && canZoom && (
        <Button
          size="s"
          icon={isClose ? 'zoom-out' : 'zoom-in'}
          aria-pressed={isClose}
          onClick={() => setClose(!isClose)}
        >
          {t(isClose ? 'control.nv.stageWhole' : 'control.nv.stageFit')}
        </Button>
      )}
    </div>
  );
}

/** Whether nothing is drawn in it; false while it isn't there. */
function useIsEmpty(canvas: HTMLElement | null): boolean {
  const [isEmpty, setEmpty] = useState(false);
  useEffect(() => {
    if (!canvas) return;
    const look = () =>
      setEmpty(canvas.textContent?.trim() === '' && !canvas.querySelector('svg, img, canvas, video'));
    look();
    const observer = new MutationObserver(look);
    observer.observe(canvas, { childList: true, characterData: true, subtree: true });
    return () => observer.disconnect();
  }, [canvas]);
  return canvas !== null && isEmpty;
}
