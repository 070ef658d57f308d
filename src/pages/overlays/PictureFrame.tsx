import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react';
import { type CanvasSize, defaultCanvas } from '#common/document/format/canvas.ts';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay, observeOverlay } from '../core/edit/measureOverlayBox.ts';
import { ENTRANCE_MS } from '../core/page/OverlayStage.tsx';
import { fitPicture, isOtherView } from './fitPicture.ts';
import { watchNear } from './watchNear.ts';
import './pictureFrame.css';

interface Props {
  label: string;
  /** Only the part that is drawn in. */
  zoomed?: boolean;
  canvas?: CanvasSize;
  children: ReactNode;
}

/** A picture of what could be on air, as wide as its place. It is drawn only while it is near the visible part. */
export function PictureFrame({ label, zoomed = false, canvas = defaultCanvas, children }: Props) {
  const frame = useRef<HTMLDivElement>(null);
  const [isNear, setNear] = useState(false);
  /** Stays while nothing is drawn, so that it comes back at the same size. */
  const [view, setView] = useState<Rect | null>(null);
  useEffect(
    () =>
      frame.current ? watchNear(frame.current, (near) => startTransition(() => setNear(near))) : undefined,
    [],
  );
  return (
    <div ref={frame} className="picture-frame" role="img" aria-label={label}>
      {isNear && (
        <PictureCanvas canvas={canvas} view={zoomed ? view : null} onView={zoomed ? setView : null}>
          {children}
        </PictureCanvas>
      )}
    </div>
  );
}

interface CanvasProps {
  canvas: CanvasSize;
  /** The part that is seen; null: all of it. */
  view: Rect | null;
  /** Hears where the graphic stands; null: nobody asks. */
  onView: ((view: Rect) => void) | null;
  children: ReactNode;
}

function PictureCanvas({ canvas: { w, h }, view, onView, children }: CanvasProps) {
  const plane = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const frame = plane.current?.parentElement;
    if (!frame) return;
    const fit = () => {
      if (!plane.current) return;
      const room = { w: frame.clientWidth, h: frame.clientHeight };
      const { scale, x, y } = fitPicture(room, { w, h }, view);
      plane.current.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
    };
    fit();
    const sizes = new ResizeObserver(fit);
    sizes.observe(frame);
    return () => sizes.disconnect();
  }, [w, h, view]);
  useEffect(() => (plane.current && onView ? followView(plane.current, onView) : undefined), [onView]);
  return (
    <div
      ref={plane}
      className="picture-canvas"
      style={{ width: w, height: h, visibility: onView && !view ? 'hidden' : undefined }}
      inert
    >
      {children}
    </div>
  );
}

/** How often an entrance is looked at: where two looks agree, the graphic stands still. */
const LOOK_MS = 120;

/** Tells where the graphic stands: as soon as it rests, and again when it has changed. During an entrance it is elsewhere. */
function followView(plane: HTMLElement, onView: (view: Rect) => void): () => void {
  let shown: Rect | null = null;
  let seen: Rect | null = null;
  let restsAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function look() {
    timer = undefined;
    const now = drawnOn(plane);
    const isLast = performance.now() >= restsAt;
    const rests = now !== null && seen !== null && !isOtherView(seen, now);
    seen = now;
    if (now && (isLast || (rests && !shown)) && (!shown || isOtherView(shown, now))) {
      shown = now;
      onView(now);
    }
    if (!isLast) lookSoon();
  }
  function lookSoon() {
    timer ??= setTimeout(look, shown ? Math.max(LOOK_MS, restsAt - performance.now()) : LOOK_MS);
  }

  const leave = observeOverlay(plane, () => {
    restsAt = performance.now() + ENTRANCE_MS;
    lookSoon();
  });
  return () => {
    clearTimeout(timer);
    leave();
  };
}

/** In pixels of the canvas; null while nothing is drawn. */
function drawnOn(plane: HTMLElement): Rect | null {
  const drawn = measureOverlay(plane);
  const { x, y, width } = plane.getBoundingClientRect();
  const scale = width / plane.offsetWidth;
  if (!drawn || !(scale > 0)) return null;
  return { x: (drawn.x - x) / scale, y: (drawn.y - y) / scale, w: drawn.w / scale, h: drawn.h / scale };
}
