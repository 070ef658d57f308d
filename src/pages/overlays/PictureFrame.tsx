import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { type CanvasSize, defaultCanvas } from '#common/document/format/canvas.ts';
import type { Rect } from '#common/lib/rects.ts';
import { fitPicture } from './fitPicture.ts';
import { followDrawn } from './followDrawn.ts';
import { watchNear } from './watchNear.ts';
import './pictureFrame.css';

interface Props {
  label: string;
  /** Only the part that is drawn in. */
  zoomed?: boolean;
  canvas?: CanvasSize;
  /** Where on the canvas it probably stands: then it needn't wait until it is measured. */
  likely?: Rect | null;
  children: ReactNode;
}

/** A picture of what could be on air, as wide as its place. It is drawn only while it is near the visible part. */
export function PictureFrame({
  label,
  zoomed = false,
  canvas = defaultCanvas,
  likely = null,
  children,
}: Props) {
  const frame = useRef<HTMLDivElement>(null);
  const [isNear, setNear] = useState(false);
  /** Stays while nothing is drawn, so that it comes back at the same size. */
  const [view, setView] = useState(likely);
  useEffect(() => {
    // At once, so that whoever gives out the time sees how long it took.
    const draw = (near: boolean) => flushSync(() => setNear(near));
    return frame.current ? watchNear(frame.current, draw) : undefined;
  }, []);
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
  // Before it is seen: else it would flash up at another size.
  useLayoutEffect(() => {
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
  useEffect(() => (plane.current && onView ? followDrawn(plane.current, onView) : undefined), [onView]);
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
