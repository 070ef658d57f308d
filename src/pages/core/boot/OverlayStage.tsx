import { createContext, type ReactNode, use, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { rectOf } from '../frame/covers.tsx';
import { ENTRANCE_MS } from './constants.ts';
import { fitCanvas, fitOverlay, type StageBox, type StageFit } from './stageFit.ts';
import './stage.css';

const StageBoxContext = createContext<(box: StageBox | null) => void>(() => {});

/** For a graphic that is made for another canvas than 1920 × 1080; null = the usual one. */
export function useStageBox(box: StageBox | null): void {
  const setBox = use(StageBoxContext);
  const { w, h } = box ?? { w: 0, h: 0 };
  useLayoutEffect(() => {
    if (w > 0 && h > 0) setBox({ w, h });
    return () => setBox(null);
  }, [setBox, w, h]);
}

const usualBox: StageBox = { w: 1920, h: 1080 };

interface Props {
  /** The whole canvas, or the one overlay on it, over the width of the window. */
  mode: 'canvas' | 'overlay';
  children: ReactNode;
}

/** Everything on air is drawn on it in stage pixels, whatever the size of the source in OBS. */
export function OverlayStage({ mode, children }: Props) {
  const [ownBox, setBox] = useState<StageBox | null>(null);
  const box = ownBox ?? usualBox;
  const outer = useRef<HTMLDivElement>(null);
  const inner = useRef<HTMLDivElement>(null);
  useFit(outer, inner, mode, box);
  return (
    <StageBoxContext value={setBox}>
      <div ref={outer} className="overlay-stage">
        <div ref={inner} className="overlay-stage-canvas" style={{ width: box.w, height: box.h }}>
          {children}
        </div>
      </div>
    </StageBoxContext>
  );
}

type Element = { readonly current: HTMLElement | null };

function useFit(outer: Element, inner: Element, mode: Props['mode'], box: StageBox): void {
  const last = useRef<StageFit>({ scale: 1, x: 0, y: 0 });
  useEffect(() => {
    const frame = outer.current;
    const canvas = inner.current;
    if (!frame || !canvas) return;
    let request = 0;
    let shown: globalThis.Element | null = null;
    let settledAt = 0;

    function fit() {
      request = 0;
      if (!frame || !canvas) return;
      const room = { w: frame.clientWidth, h: frame.clientHeight };
      const next = mode === 'canvas' ? fitCanvas(room, box) : overlayFit(canvas, room, last.current);
      if (!next) return;
      last.current = next;
      apply(canvas, next);
      if (performance.now() < settledAt) fitSoon();
    }
    const fitSoon = () => {
      request ||= requestAnimationFrame(fit);
    };

    fit();
    const sizes = new ResizeObserver(fitSoon);
    const children = new MutationObserver(watch);
    function watch() {
      sizes.disconnect();
      children.disconnect();
      if (!frame || !canvas) return;
      sizes.observe(frame);
      if (mode === 'overlay') {
        children.observe(canvas, { childList: true });
        const root = layoutRoot(canvas);
        if (root) children.observe(root, { childList: true });
        const overlay = shownOverlay(canvas);
        if (overlay) sizes.observe(overlay);
        // Its place is where its entrance ends.
        if (overlay !== shown) settledAt = performance.now() + ENTRANCE_MS;
        shown = overlay;
      }
      fitSoon();
    }
    watch();
    return () => {
      cancelAnimationFrame(request);
      sizes.disconnect();
      children.disconnect();
    };
  }, [outer, inner, mode, box]);
}

function apply(canvas: HTMLElement, { scale, x, y }: StageFit): void {
  const move = x !== 0 || y !== 0 ? `translate(${x}px, ${y}px) ` : '';
  canvas.style.transform = `${move}scale(${scale})`;
  canvas.style.setProperty('--ovl-raster-scale', String(scale));
  canvas.style.setProperty('--ovl-blur-k', String(Math.max(1, scale)));
}

function overlayFit(canvas: HTMLElement, room: StageBox, { scale }: StageFit): StageFit | null {
  const overlay = rectOf(shownOverlay(canvas));
  if (!overlay) return null;
  const stage = canvas.getBoundingClientRect();
  const x = (overlay.x - stage.x) / scale;
  const y = (overlay.y - stage.y) / scale;
  return fitOverlay(room, { x, y, w: overlay.w / scale, h: overlay.h / scale });
}

function layoutRoot(canvas: HTMLElement): Element['current'] {
  return canvas.querySelector<HTMLElement>(':scope > .layout-root');
}

function shownOverlay(canvas: HTMLElement): globalThis.Element | null {
  return (layoutRoot(canvas) ?? canvas).firstElementChild;
}
