// Zoom, scrolling and the place of the graphic on the canvas.
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { useElementSize } from '../../control/monitor/useElementSize.ts';
import { seenOf } from '../doc/place/screenPlace.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasPlace } from '../graphic/canvasPlace.ts';
import { canvasScale, canvasTools, isUnfitted } from '../graphic/canvasTools.ts';
import { useFitRequest } from '../graphic/useFitRequest.ts';
import { useWheelZoom } from '../graphic/useWheelZoom.ts';
import { openPanel } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { boundsOf, type Fit, grownSince, isSmallerNow, nextFit, type Placing, placeStage } from './fit.ts';

/** A point of the graphic that stays where it is in the window, seen from the corner of the canvas. */
interface Anchor {
  readonly stage: Point;
  readonly x: number;
  readonly y: number;
}

/** Null until the canvas has a size. */
export function useStagePlace(viewport: HTMLElement | null): Placing | null {
  const builder = useBuilder();
  const { width, height } = useElementSize(viewport);
  const zoom = useStore(canvasTools, (tools) => tools.zoom);
  const request = useFitRequest();
  const doc = useGraphic((draft) => draft);
  const [fit, setFit] = useState<Fit | null>(null);
  const { hiddenIds } = builder.get();
  // Keyed by the document object itself, so only the return of the very same object finds its
  // earlier fit.
  const [fits] = useState(() => new WeakMap<GraphicDoc, Fit>());
  const asked = nextFit(fit, { doc, hidden: hiddenIds, zoom, request });
  // Undone, it is where it was seen before.
  const known = asked === fit && zoom === 'graphic' ? fits.get(doc) : undefined;
  // The earlier bounds come back only if they differ and the document has outgrown the present
  // ones.
  const isLost = known && known.bounds !== asked.bounds && grownSince(asked, doc, hiddenIds) !== null;
  const next = isLost ? { ...asked, bounds: known.bounds, maxScale: known.maxScale } : asked;
  // Set while rendering, so React renders again at once. With the earlier bounds taken over,
  // isLost is then false, which ends the repetition.
  if (next !== fit) setFit(next);
  useEffect(() => void fits.set(doc, next), [fits, doc, next]);

  const room = { w: width, h: height };
  const place = placeStage(zoom, room, doc, next);
  const anchor = useRef<Anchor | null>(null);
  const last = useRef<(Placing & Point) | null>(null);
  // Where centring wanted the scroll to be; its distance from the real scroll is what the operator
  // has scrolled.
  const target = useRef<(Point & { fit: Rect; scale: number }) | null>(null);

  const noteGrowth = useEffectEvent(() => {
    if (!last.current) return;
    const isFollowed = zoom === 'graphic';
    const grown = isFollowed ? grownSince(next, doc, hiddenIds) : null;
    const seen = grown && seenPart(last.current, room, grown);
    // One pixel of the graphic is allowed for rounding before a grown part counts as cut off.
    const isCut = grown !== null && (!seen || seen.w < grown.w - 1 || seen.h < grown.h - 1);
    isUnfitted.set(isCut || (isFollowed && isSmallerNow(next, doc, hiddenIds)));
  });
  const noteView = () => {
    if (!viewport || !last.current) return;
    last.current = { ...last.current, x: viewport.scrollLeft, y: viewport.scrollTop };
    // A panel over the left edge narrows the view: 300 covered of 1000 leaves 700, beginning 300
    // further right.
    const covered = coveredBy(document.querySelector('.studio-side'), viewport);
    const free = { ...last.current, x: last.current.x + covered };
    const view = seenPart(free, { ...room, w: room.w - covered }, seenOf(doc));
    canvasPlace.set({ ...canvasPlace.get(), view });
  };

  /** Where the picture is scrolled to after it has taken another place. */
  const scroll = (): Point => {
    const before = last.current;
    if (zoom === 'fit') return { x: 0, y: 0 };
    if (zoom === 'graphic') {
      const { bounds } = next;
      const to = {
        x: Math.max(0, place.left + (bounds.x + bounds.w / 2) * place.scale - room.w / 2),
        y: Math.max(0, place.top + (bounds.y + bounds.h / 2) * place.scale - room.h / 2),
      };
      const old = target.current;
      target.current = { ...to, fit: bounds, scale: place.scale };
      // What the operator has scrolled by himself stays.
      const isSame = before && old?.fit === bounds && old.scale === place.scale;
      // The operator's own offset is carried over: wanted 100, scrolled to 130, now wanted 120
      // gives 150. With other bounds or another scale it is centred anew.
      return isSame ? { x: before.x + to.x - old.x, y: before.y + to.y - old.y } : to;
    }
    // The held point keeps its place in the window. Point 60 seen at 60, with left 40, needs
    // scroll 100 at scale 2 and 220 at scale 4.
    const held = anchor.current ?? (before && middleOf(before, room, builder));
    if (!held) return { x: place.left, y: place.top };
    return {
      x: place.left + held.stage.x * place.scale - held.x,
      y: place.top + held.stage.y * place.scale - held.y,
    };
  };

  const { scale, left, top } = place;
  // The order counts: scroll() reads the last place, the target and the anchor, so these may be
  // replaced only after it. The anchor serves a single settling; a kept one would pull later
  // changes back to an old pointer position.
  const settle = useEffectEvent(() => {
    if (!viewport || width === 0) return;
    const { x, y } = scroll();
    if (zoom !== 'graphic') target.current = null;
    anchor.current = null;
    viewport.scrollTo({ left: x, top: y, behavior: 'instant' });
    // Read back because the browser limits scrolling to what the content allows.
    const reached = { x: viewport.scrollLeft, y: viewport.scrollTop };
    last.current = { ...place, ...reached };
    // Wanted 200 but stopped at 150, the target becomes 150, so the missing 50 aren't taken for
    // the operator's scrolling next time.
    const to = target.current;
    // Where a large window ends the scrolling, nobody has scrolled.
    if (to) target.current = { ...to, x: to.x + reached.x - x, y: to.y + reached.y - y };
    noteView();
    canvasScale.set(scale);
  });
  // A layout effect, so the scroll is corrected before the browser paints the new scale.
  useLayoutEffect(() => settle(), [viewport, scale, left, top, next.bounds, zoom]);
  useEffect(() => noteGrowth(), [doc, next, width, height]);
  useEffect(() => () => isUnfitted.set(false), []);

  const onScroll = useEffectEvent(noteView);
  // In a narrow window it comes over the canvas, which stays as wide as it is.
  useEffect(() => {
    let frame = 0;
    // Measured a frame later, when the panel's change can have reached the page; several changes
    // within one frame are measured once.
    const leave = openPanel.subscribe(() => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => onScroll());
    });
    return () => {
      cancelAnimationFrame(frame);
      leave();
    };
  }, []);
  useWheelZoom(viewport, scale, ({ x, y }) => {
    if (!viewport) return;
    // Turns the pointer's place into a point of the graphic with the scale still shown; the next
    // settling holds that point under the pointer.
    const stage = {
      x: (viewport.scrollLeft + x - left) / scale,
      y: (viewport.scrollTop + y - top) / scale,
    };
    anchor.current = { stage, x, y };
  });
  useEffect(() => {
    if (!viewport) return;
    const scrolled = () => onScroll();
    viewport.addEventListener('scroll', scrolled, { passive: true });
    return () => viewport.removeEventListener('scroll', scrolled);
  }, [viewport]);

  return width > 0 ? place : null;
}

/** How much of the canvas lies under a panel at its left, px of the screen. Where hardly anything is free, all counts. */
function coveredBy(panel: Element | null, canvas: Element): number {
  const { left, width } = canvas.getBoundingClientRect();
  // Without a panel, right falls back to the canvas's own left and the width to 0, so nothing is
  // covered. On a canvas 900 wide, 300 covered count, but 600 give 0.
  const { right = left, width: own = 0 } = panel?.getBoundingClientRect() ?? {};
  const covered = own > 0 ? right - left : 0;
  return covered > 0 && covered < (2 / 3) * width ? covered : 0;
}

/** The middle of what is selected, while it is seen, else that of the canvas. */
function middleOf(
  { scale, left, top, x, y }: Placing & Point,
  room: { w: number; h: number },
  builder: ReturnType<typeof useBuilder>,
): Anchor {
  const { ids } = builder.get().selection;
  const chosen = boundsOf(builder.draft.elements.filter(({ id }) => ids.includes(id)));
  if (chosen) {
    const stage = { x: chosen.x + chosen.w / 2, y: chosen.y + chosen.h / 2 };
    // Where that middle stood in the window before the change, by the old scale and scroll.
    // Outside the window it is no use as a fixed point, and the canvas's middle takes over.
    const at = { x: left + stage.x * scale - x, y: top + stage.y * scale - y };
    if (at.x >= 0 && at.y >= 0 && at.x <= room.w && at.y <= room.h) return { stage, ...at };
  }
  const [middleX, middleY] = [room.w / 2, room.h / 2];
  const stage = { x: (x + middleX - left) / scale, y: (y + middleY - top) / scale };
  return { stage, x: middleX, y: middleY };
}

/** In pixels of the graphic; null when it is out of sight. */
function seenPart(
  { scale, left, top, x, y }: Placing & Point,
  room: { w: number; h: number },
  part: Rect,
): Rect | null {
  // The window's edges are brought into pixels of the graphic and cut with the part. Scroll 100,
  // left 40 and scale 2 put the left edge at 30, so a part from 0 to 200 is seen from 30, 170
  // wide.
  const from = { x: Math.max(part.x, (x - left) / scale), y: Math.max(part.y, (y - top) / scale) };
  const w = Math.min(part.x + part.w, (x + room.w - left) / scale) - from.x;
  const h = Math.min(part.y + part.h, (y + room.h - top) / scale) - from.y;
  return w > 0 && h > 0 ? { ...from, w, h } : null;
}
