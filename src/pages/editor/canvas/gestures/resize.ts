/*
 * Resizes the last selected element by one of its grips. What a drag needs is read at the press;
 * each move then derives a frame from the starting one, holds it to lines if allowed, and tries it
 * out. Releasing commits the last edit, cancelling discards it, and a press without a drag can be
 * handed to what lies below.
 */
import type { PointerEvent } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Grip } from '../../../core/edit/editGeometry.ts';
import { drag } from '../../../core/ui/drag.ts';
import { transformCss } from '../../../overlays/custom/look/effects.ts';
import { setFrames } from '../../doc/arrange.ts';
import type { Edit } from '../../doc/edit.ts';
import { drawnBounds } from '../../doc/place/drawn.ts';
import { noGuides, resizeByGrip, snapResize } from '../../doc/place/snap.ts';
import { resizeInShape } from '../../doc/place/snapShape.ts';
import { resizeTurned } from '../../doc/place/turned.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { DRAG_FROM, endDragged, groundOf, type Hand, holdsToLines, showDragged, targetsOf } from './hand.ts';
import { pressBelow } from './pressBelow.ts';

/** The active element alone; the edge that is opposite of the grip stays. */
export function startResize(event: PointerEvent<Element>, grip: Grip, hand: Hand): void {
  const { builder, scale } = hand;
  const { ids, listId } = builder.get().selection;
  const ground = groundOf(builder.draft, listId);
  const element = ground.elements.find(({ id }) => id === ids.at(-1));
  if (!element || element.locked) return;
  const { id, frame, style = {} } = element;
  // Others that are selected don't change, so they serve as targets too.
  const targets = targetsOf(ground, hand, (other) => other === element);
  const isTurned = transformCss(style).transform !== '';
  // The frame of a picture that is shown whole would get empty strips.
  const isPicture = grip.length === 2 && element.type === 'image' && element.fit !== 'cover';
  // Read now, as React sets `currentTarget` only while the event is handled and the release comes
  // later.
  const { clientX, clientY, shiftKey } = event;
  const isOutside = (event.currentTarget as HTMLElement).dataset.outside !== undefined;
  let edit: Edit | undefined;
  drag(event, {
    scale,
    from: DRAG_FROM,
    move(dx, dy, pointer) {
      // Asked anew on each move, so Shift can be pressed or let go in the middle of a drag.
      const keepsShape = canvasShows.get().keepsAspect || pointer.shiftKey || isPicture;
      // From the frame at the press, so the ratio doesn't drift: 800 by 400 stays at 2 throughout.
      const aspect = frame.w / frame.h;
      const limits = { box: ground.box, ...leastSize(element), ...(keepsShape && { aspect }) };
      const wanted = isTurned
        ? resizeTurned(grip, dx, dy, frame, style, limits)
        : resizeByGrip(grip, dx, dy, frame, limits);
      // A turned element takes no lines. With a fixed ratio, snapping must go through
      // `resizeInShape`, since moving one edge alone would break the shape.
      const next =
        isTurned || !holdsToLines(pointer)
          ? { frame: wanted, guides: noGuides }
          : keepsShape
            ? resizeInShape(grip, wanted, frame, { ...limits, aspect }, targets)
            : snapResize(grip, wanted, targets);
      edit = setFrames(new Map([[id, next.frame]]));
      builder.tryOut(edit);
      const { w, h } = next.frame;
      const text = `${Math.round(w)} × ${Math.round(h)}`;
      showDragged(new Map([[id, next.frame]]), ground, drawnBounds(next.frame, style), text, next.guides);
    },
    end(isDragged) {
      endDragged();
      if (edit) builder.change(edit);
      // Only handles marked as outside pass a press on; a drag, even a short one past the
      // threshold, doesn't.
      if (!isDragged && isOutside) pressBelow({ clientX, clientY, shiftKey });
    },
    cancel() {
      endDragged();
      builder.tryOut(null);
    },
  });
}

/** A stack is at least as large as what lies in it. */
function leastSize(element: GraphicElement): { minW?: number; minH?: number } {
  if (element.type !== 'stack') return {};
  const frames = element.children.map(({ frame }) => frame);
  // Width and height are taken separately: children of 100 by 20 and 40 by 60 need 100 by 60.
  return { minW: Math.max(...frames.map(({ w }) => w)), minH: Math.max(...frames.map(({ h }) => h)) };
}
