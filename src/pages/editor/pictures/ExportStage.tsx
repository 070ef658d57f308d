/*
 * Draws one graphic into a hidden portal on the body and hands its element over once it has come
 * to rest. The race is picked first and passed down by context, so the drawing reads it in place
 * of live data. After that either onReady or onFailed is called, unless the stage was unmounted
 * before.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { createPortal } from 'react-dom';
import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { AlwaysShowContext } from '../../overlays/custom/contexts.ts';
import { Graphic } from '../../overlays/custom/core/Graphic.tsx';
import { RevealHiddenContext } from '../../overlays/custom/RevealHiddenContext.ts';
import { OnlyShown } from '../../overlays/OnlyShown.tsx';
import { useShownRace } from '../graphic/shownRace.ts';
import { InItsLook } from '../preview/InItsLook.tsx';
import { useLastFinish, withFinish } from '../preview/race/lastFinish.ts';
import { useStillRace } from '../preview/race/stillRace.ts';
import { usePostedRace } from '../preview/race/usePostedRace.ts';
import { whenDrawn } from './pictureOf.ts';
import './pictures.css';

interface Props {
  doc: GraphicDoc;
  onReady: (stage: HTMLElement) => void;
  onFailed: () => void;
}

/**
 * The graphic in its own size, out of sight, with the race as it is: what the canvas makes up beside it mustn't be posted.
 * Without a race it has the canvas' example.
 */
export function ExportStage({ doc, onReady, onFailed }: Props) {
  const stage = useRef<HTMLDivElement>(null);
  const { w, h } = docCanvas(doc);
  const sample = useStillRace(doc);
  const posted = usePostedRace();
  const finish = useLastFinish(doc);
  const shown = useShownRace();
  // A posted race goes first and is combined with the last finish. Without one, the race that the
  // canvas shows is taken, and the still sample only if that is missing, too.
  const race = posted ? withFinish(posted, finish) : (shown ?? sample);
  const tell = useEffectEvent((element: HTMLElement) => {
    // A graphic that broke down has left nothing.
    if (element.querySelector('.custom-overlay')) onReady(element);
    else onFailed();
  });
  // Reports once per mount: a doc that is swapped later is drawn but not told again, so each
  // export needs a stage of its own.
  useEffect(() => {
    // The wait can outlast the stage, and a drawing that is gone must not be told as ready or
    // failed.
    let isGone = false;
    const element = stage.current;
    if (element) void whenDrawn(element).then(() => isGone || tell(element));
    return () => {
      isGone = true;
    };
  }, []);
  // A portal moves the DOM but keeps the React contexts, so a theme set above the stage still
  // reaches the drawing.
  return createPortal(
    <div className="pic-host" aria-hidden inert>
      <InItsLook>
        <div ref={stage} className="pic-stage" style={{ width: w, height: h }}>
          <SceneErrorBoundary label={`export of graphic ${doc.id}`} source="image-export">
            <LiveDataOverrideContext value={race}>
              <AlwaysShowContext value>
                <RevealHiddenContext value={false}>
                  <OnlyShown>
                    <Graphic def={doc} motion="off" />
                  </OnlyShown>
                </RevealHiddenContext>
              </AlwaysShowContext>
            </LiveDataOverrideContext>
          </SceneErrorBoundary>
        </div>
      </InItsLook>
    </div>,
    document.body,
  );
}
