/*
 * Draws a time scale, a row for each layer that has a timing and, while an entrance runs, a
 * playhead across them. All are placed as shares of one `spanMs` worked out from the draft, which
 * keeps marks, bars and playhead in line. Changes are made in the rows and come back through the
 * draft.
 */
import { type CSSProperties, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { layerTimings } from '../../doc/timing.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { usePace } from '../usePace.ts';
import { timelineScale } from './retimeEntrance.ts';
import { TimelineRow } from './TimelineRow.tsx';
import { usePlayhead } from './usePlayhead.ts';
import '../motionTexts.ts';
import './timeline.css';

/** When each layer comes in. Bars and keyframes are dragged; the graphic changes when they are let go. */
export function Timeline() {
  const t = useTranslate();
  const draft = useGraphic((doc) => doc);
  // While a `listId` is set, the selected ids light up no row.
  const selected = useGraphic((_, { selection: { ids, listId } }) => (listId === undefined ? ids : []));
  const seconds = useSeconds(1);
  const pace = usePace();
  // `run` is also the playhead's key, so a new run starts its animation afresh. `end` sets it back
  // to null when the animation is over.
  const { run, end } = usePlayhead();
  const rows = useRef<HTMLUListElement>(null);
  // Bars and keyframe marks both have the role slider, so both are found.
  const arrows = useArrowKeys(rows, 'column', '[role=slider]');
  // Hooks belong above this return, since React needs the same ones on each render, even for an
  // empty graphic.
  if (draft.elements.length === 0)
    return <Empty icon="player-play" fact={t('control.studio.animate.timelineEmpty')} />;
  // If the last movement ends at 800 ms, the span is 1000, the step 200 and the marks 0, 200, 400
  // and 600.
  const { spanMs, marks } = timelineScale(draft);
  // Matched to the elements by index; one without a timing gets no row.
  const timings = layerTimings(draft);
  const hasKeys = draft.elements.some(({ keyframes }) => keyframes?.length);
  return (
    <>
      <div className="mo-play">
        <Button icon="player-play" on={run !== null} onClick={() => playOnCanvas('entrance')}>
          {t('control.studio.animate.play')}
        </Button>
        <span>
          {t('control.studio.animate.timelineHint')}
          {hasKeys && ` ${t('control.studio.animate.kf.timelineHint')}`}
        </span>
      </div>
      <div className="mo-timeline">
        <p className="mo-scale" aria-hidden="true">
          {marks.map((ms) => (
            <i key={ms} style={{ '--from': ms / spanMs } as CSSProperties}>
              {seconds(ms)}
            </i>
          ))}
          <span>{t('control.studio.animate.exit')}</span>
        </p>
        <ul ref={rows} {...arrows}>
          {draft.elements.map((element, index) => {
            const timing = timings[index];
            return (
              timing && (
                <TimelineRow
                  key={element.id}
                  element={element}
                  timing={timing}
                  spanMs={spanMs}
                  isSelected={selected.includes(element.id)}
                />
              )
            );
          })}
        </ul>
        {run !== null && (
          <i
            key={run}
            className="mo-playhead"
            style={{ animationDuration: `${spanMs * pace}ms` }}
            onAnimationEnd={end}
          />
        )}
      </div>
    </>
  );
}
