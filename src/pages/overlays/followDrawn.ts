import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay, observeOverlay } from '../core/edit/measureOverlayBox.ts';
import { ENTRANCE_MS } from '../core/page/OverlayStage.tsx';
import { isOtherView } from './fitPicture.ts';

/** How often an entrance is looked at: where two looks agree, the graphic stands still. */
const LOOK_MS = 120;

/** Tells where the graphic stands: as soon as it rests, and again when it has changed. During an entrance it is elsewhere. */
export function followDrawn(plane: HTMLElement, onView: (view: Rect) => void): () => void {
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
