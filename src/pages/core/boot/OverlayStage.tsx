/*
 * Scales a canvas of fixed size into whatever window or source shows it. By default the whole
 * canvas is fitted; with a size given in alone, the drawn overlay is measured and enlarged to fill
 * the source instead. A graphic inside can ask for its own canvas through the context, and that
 * takes precedence over alone. Both ways of fitting write the transform straight to the element,
 * so a resize causes no render, and each returns the function that stops it.
 */
import { createContext, type ReactNode, use, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay, observeOverlay } from '../edit/measureOverlayBox.ts';
import { ENTRANCE_MS } from './constants.ts';
import { fitCanvas, fitOverlay, type StageBox, type StageFit, usualBox } from './stageFit.ts';
import './stage.css';

/**
 * Outside a stage the setter does nothing, so a graphic can be rendered on its own.
 */
const StageBoxContext = createContext<(box: StageBox | null) => void>(() => {});

/** For a graphic that is made for another canvas than 1920 × 1080; null = the usual one. */
export function useStageBox(box: StageBox | null): void {
  const setBox = use(StageBoxContext);
  const { w, h } = box ?? { w: 0, h: 0 };
  // A layout effect sets the box before the browser paints, so the graphic isn't seen on the wrong
  // canvas first. It depends on the two numbers, so a new object of the same size changes nothing.
  // Leaving gives the usual canvas back.
  useLayoutEffect(() => {
    if (w > 0 && h > 0) setBox({ w, h });
    return () => setBox(null);
  }, [setBox, w, h]);
}

interface Props {
  /** The size of a source that shows the one overlay alone; null: the whole canvas. */
  alone: StageBox | null;
  /** In a window of the application nothing lies behind it. */
  grounded?: boolean;
  children: ReactNode;
}

/** Everything on air is drawn on it in stage pixels, whatever the size of the source in OBS. */
export function OverlayStage({ alone, grounded = false, children }: Props) {
  const [ownBox, setBox] = useState<StageBox | null>(null);
  const { w, h } = ownBox ?? usualBox;
  const outer = useRef<HTMLDivElement>(null);
  const inner = useRef<HTMLDivElement>(null);
  const size = ownBox ? null : alone;
  // Taken apart into numbers so that the effect below restarts only when the size changes, not
  // with each new object.
  const sourceW = size?.w ?? 0;
  const sourceH = size?.h ?? 0;
  useEffect(() => {
    if (!outer.current || !inner.current) return;
    return sourceW > 0 && sourceH > 0
      ? keepOverlayFitted(outer.current, inner.current, { w: sourceW, h: sourceH })
      : keepCanvasFitted(outer.current, inner.current, { w, h });
  }, [w, h, sourceW, sourceH]);
  return (
    <StageBoxContext value={setBox}>
      <div ref={outer} className={`overlay-stage ${grounded ? 'grounded' : ''}`}>
        <div ref={inner} className="overlay-stage-canvas" style={{ width: w, height: h }}>
          {children}
        </div>
      </div>
    </StageBoxContext>
  );
}

/**
 * Only the frame is watched, as the canvas has a fixed size. A frame of 960 × 540 around a canvas
 * of 1920 × 1080 gives a scale of 0.5.
 */
function keepCanvasFitted(frame: HTMLElement, canvas: HTMLElement, box: StageBox): () => void {
  const fit = () => apply(canvas, fitCanvas(sizeOf(frame), box));
  fit();
  const sizes = new ResizeObserver(fit);
  sizes.observe(frame);
  return () => sizes.disconnect();
}

function keepOverlayFitted(frame: HTMLElement, canvas: HTMLElement, size: StageBox): () => void {
  // The pending animation frame, or 0 when there is none.
  let request = 0;
  let settledAt = 0;

  function fit() {
    // Cleared first, otherwise the fitSoon at the end would take this frame for a pending one and
    // the loop would stop.
    request = 0;
    const drawn = drawnOnStage(canvas);
    const next = drawn && fitOverlay(sizeOf(frame), size, drawn);
    // With nothing measurable the last transform stays.
    if (next) apply(canvas, next);
    // Measures again on each frame until the entrance is over, since the overlay may still be
    // moving.
    if (performance.now() < settledAt) fitSoon();
  }
  function fitSoon() {
    // However many changes arrive before the next frame, they share one measurement.
    request ||= requestAnimationFrame(fit);
  }

  const sizes = new ResizeObserver(fitSoon);
  sizes.observe(frame);
  const leave = observeOverlay(canvas, () => {
    // Its place is where its entrance ends.
    settledAt = performance.now() + ENTRANCE_MS;
    fitSoon();
  });
  return () => {
    cancelAnimationFrame(request);
    sizes.disconnect();
    leave();
  };
}

/** In stage pixels. */
function drawnOnStage(canvas: HTMLElement): Rect | null {
  // The measured place already contains the current transform, which is taken out again; otherwise
  // each fit would build on the last. With the canvas at x 10 and a scale of 0.5, a measured x of
  // 110 becomes (110 - 10) / 0.5 = 200.
  const drawn = measureOverlay(canvas);
  const { x, y, width } = canvas.getBoundingClientRect();
  const scale = width / canvas.offsetWidth;
  return (
    drawn && { x: (drawn.x - x) / scale, y: (drawn.y - y) / scale, w: drawn.w / scale, h: drawn.h / scale }
  );
}

function sizeOf({ clientWidth: w, clientHeight: h }: HTMLElement): StageBox {
  return { w, h };
}

function apply(canvas: HTMLElement, { scale, x, y }: StageFit): void {
  // The translation stands before the scale, so its px are not scaled; fitOverlay has already
  // multiplied them.
  const move = x !== 0 || y !== 0 ? `translate(${x}px, ${y}px) ` : '';
  canvas.style.transform = `${move}scale(${scale})`;
  canvas.style.setProperty('--ovl-raster-scale', String(scale));
  // Never below 1, even where the canvas is shrunk.
  canvas.style.setProperty('--ovl-blur-k', String(Math.max(1, scale)));
}
