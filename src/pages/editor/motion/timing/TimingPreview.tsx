import { useEffect, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { GraphicThumbnail } from '../../preview/GraphicThumbnail.tsx';
import { useSeconds } from '../../style/motion/useSeconds.ts';

interface Props {
  /** Ms from the beginning. */
  time: number;
  /** From when the graphic leaves. */
  exitStart: number;
}

/** The graphic as it is at one moment of its way in or out. */
export function TimingPreview({ time, exitStart }: Props) {
  const t = useTranslate();
  const seconds = useSeconds(1);
  const graphic = useGraphic((draft) => draft);
  const isLeaving = time >= exitStart;
  const place = useRef<HTMLDivElement>(null);
  const moment = useRef(0);
  moment.current = isLeaving ? time - exitStart : time;
  useEffect(() => {
    // What comes in later, with another phase or a changed graphic, begins to move by itself.
    let next = requestAnimationFrame(function hold() {
      for (const animation of place.current?.getAnimations({ subtree: true }) ?? []) {
        if (animation.playState !== 'paused') animation.pause();
        // One that has ended is taken away, and couldn't be turned back.
        const end = Number(animation.effect?.getComputedTiming().endTime ?? 0) - 1;
        animation.currentTime = Math.min(moment.current, end);
      }
      next = requestAnimationFrame(hold);
    });
    return () => cancelAnimationFrame(next);
  }, []);
  return (
    <div ref={place} className="mo-moment">
      <GraphicThumbnail
        key={String(isLeaving)}
        plays
        leaves={isLeaving}
        graphic={graphic}
        label={t('control.builder.motionTiming.previewAria', { seconds: seconds(time) })}
      />
    </div>
  );
}
