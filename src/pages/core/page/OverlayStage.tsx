import { createContext, type ReactNode, use, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay, observeOverlay } from '../edit/measureOverlayBox.ts';
import { fitCanvas, fitOverlay, type StageBox, type StageFit, usualBox } from './stageFit.ts';
import './stage.css';

/** No graphic takes longer to come in, at the calmest pace. */
export const ENTRANCE_MS = 1500;

interface GraphicBoxes {
  /** It is made for another canvas than 1920 × 1080. */
  readonly canvas: StageBox | null;
  /** Its own size, in a source that shows it alone. */
  readonly alone: StageBox | null;
}

const noBoxes: GraphicBoxes = { canvas: null, alone: null };
const GraphicBoxesContext = createContext<(boxes: GraphicBoxes) => void>(() => {});

/** For an operator's graphic, whose sizes are known once its document is here. */
export function useGraphicBoxes({ canvas, alone }: GraphicBoxes): void {
  const setBoxes = use(GraphicBoxesContext);
  useLayoutEffect(() => {
    setBoxes({ canvas, alone });
    return () => setBoxes(noBoxes);
  }, [setBoxes, canvas, alone]);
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
  const [graphic, setBoxes] = useState(noBoxes);
  const { w, h } = graphic.canvas ?? usualBox;
  const outer = useRef<HTMLDivElement>(null);
  const inner = useRef<HTMLDivElement>(null);
  const size = graphic.canvas ? null : (graphic.alone ?? alone);
  const sourceW = size?.w ?? 0;
  const sourceH = size?.h ?? 0;
  useEffect(() => {
    if (!outer.current || !inner.current) return;
    return sourceW > 0 && sourceH > 0
      ? keepOverlayFitted(outer.current, inner.current, { w: sourceW, h: sourceH })
      : keepCanvasFitted(outer.current, inner.current, { w, h });
  }, [w, h, sourceW, sourceH]);
  return (
    <GraphicBoxesContext value={setBoxes}>
      <div ref={outer} className={`overlay-stage ${grounded ? 'grounded' : ''}`}>
        <div ref={inner} className="overlay-stage-canvas" style={{ width: w, height: h }}>
          {children}
        </div>
      </div>
    </GraphicBoxesContext>
  );
}

function keepCanvasFitted(frame: HTMLElement, canvas: HTMLElement, box: StageBox): () => void {
  const fit = () => apply(canvas, fitCanvas(sizeOf(frame), box));
  fit();
  const sizes = new ResizeObserver(fit);
  sizes.observe(frame);
  return () => sizes.disconnect();
}

function keepOverlayFitted(frame: HTMLElement, canvas: HTMLElement, size: StageBox): () => void {
  let request = 0;
  let settledAt = 0;

  function fit() {
    request = 0;
    const drawn = drawnOnStage(canvas);
    const next = drawn && fitOverlay(sizeOf(frame), size, drawn);
    if (next) apply(canvas, next);
    if (performance.now() < settledAt) fitSoon();
  }
  function fitSoon() {
    request ||= requestAnimationFrame(fit);
  }

  const sizes = new ResizeObserver(fitSoon);
  sizes.observe(frame);
  const follow = () => {
    // Its place is where its entrance ends.
    settledAt = performance.now() + ENTRANCE_MS;
    fitSoon();
  };
  // The operator or another theme may put it elsewhere, as large as it was.
  const places = new MutationObserver(follow);
  const leave = observeOverlay(canvas, () => {
    for (const root of canvas.querySelectorAll('.layout-root'))
      places.observe(root, { attributeFilter: ['style', 'data-theme', 'data-theme-id'] });
    follow();
  });
  return () => {
    cancelAnimationFrame(request);
    sizes.disconnect();
    places.disconnect();
    leave();
  };
}

/** In stage pixels, with the frame that the theme draws around its cards. */
function drawnOnStage(canvas: HTMLElement): Rect | null {
  const drawn = measureOverlay(canvas);
  if (!drawn) return null;
  const { x, y, width } = canvas.getBoundingClientRect();
  const scale = width / canvas.offsetWidth;
  const frame = frameAround(canvas);
  return {
    x: (drawn.x - x) / scale - frame,
    y: (drawn.y - y) / scale - frame,
    w: drawn.w / scale + 2 * frame,
    h: drawn.h / scale + 2 * frame,
  };
}

/** Nobody misses a hairline, px. */
const LEAST_FRAME = 2;

/** Operators' own graphics have none. */
function frameAround(canvas: HTMLElement): number {
  if (canvas.querySelector('.custom-overlay')) return 0;
  const themed = canvas.querySelector('.lay-themed');
  const shades = themed ? getComputedStyle(themed).getPropertyValue('--shade') : '';
  const spreads = [...shades.matchAll(/\b0 0 0 ([\d.]+)px/g)].map(([, px]) => Number(px));
  return Math.max(0, ...spreads.filter((px) => px >= LEAST_FRAME));
}

function sizeOf({ clientWidth: w, clientHeight: h }: HTMLElement): StageBox {
  return { w, h };
}

function apply(canvas: HTMLElement, { scale, x, y }: StageFit): void {
  const move = x !== 0 || y !== 0 ? `translate(${x}px, ${y}px) ` : '';
  canvas.style.transform = `${move}scale(${scale})`;
  canvas.style.setProperty('--ovl-raster-scale', String(scale));
  canvas.style.setProperty('--ovl-blur-k', String(Math.max(1, scale)));
}
