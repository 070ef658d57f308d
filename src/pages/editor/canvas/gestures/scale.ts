/*
 * Scales the unlocked part of the selection while a corner grip is dragged. A pointer move is
 * turned into one factor, snapping may adjust it, and the resulting edit is tried out on the
 * builder without being committed. Each move replaces the edit of the move before, and the bounds
 * are measured once at the start, so factors don't pile up. Releasing commits the last edit;
 * cancelling takes the trial back.
 */
import type { PointerEvent } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import type { Grip } from '../../../core/edit/editGeometry.ts';
import { drag } from '../../../core/ui/drag.ts';
import type { Edit } from '../../doc/edit.ts';
import { noGuides, sideOf } from '../../doc/place/snap.ts';
import { snapShape } from '../../doc/place/snapShape.ts';
import { scaleSelected } from '../../doc/scale.ts';
import { typeInfo } from '../../doc/typeInfo.ts';
import { notify } from '../../state/notice.ts';
import { boundsOf } from '../fit.ts';
import { DRAG_FROM, endDragged, groundOf, type Hand, holdsToLines, showDragged, targetsOf } from './hand.ts';

/** As a group is scaled, too: beyond, letters and lines can't be drawn any more. */
const factorLimits = [0.1, 10] as const;

/** Everything that is selected grows from the corner that is opposite of the grip, with its letters and lines. */
export function startScale(event: PointerEvent<Element>, grip: Grip, hand: Hand): void {
  const { builder, scale } = hand;
  const { ids, listId } = builder.get().selection;
  const ground = groundOf(builder.draft, listId);
  const chosen = ground.elements.filter(({ id, locked }) => ids.includes(id) && !locked);
  const [only, ...others] = chosen;
  // Several have their grips around what is seen of them.
  const bounds = others.length > 0 ? boundsOf(chosen) : only?.frame;
  // No unlocked element is selected, so no drag begins.
  if (!bounds) return;
  const [sideX, sideY] = [sideOf(grip, 'w', 'e'), sideOf(grip, 'n', 's')];
  // The corner that stays put. For the grip nw on a frame at 100, 100 of 300 by 40 it is the lower
  // right one: 400, 140.
  const origin: Point = {
    x: sideX < 0 ? bounds.x + bounds.w : bounds.x,
    y: sideY < 0 ? bounds.y + bounds.h : bounds.y,
  };
  const targets = targetsOf(ground, hand, (element) => chosen.includes(element));
  let edit: Edit | undefined;
  drag(event, {
    scale,
    from: DRAG_FROM,
    move(dx, dy, pointer) {
      // As far as the pointer went along the diagonal.
      const { w, h } = bounds;
      // Projects the movement on the diagonal, so movement across it counts for nothing. With 300
      // by 100, pulling se by 30, 10 gives (9000 + 1000) / 100000 = 0.1, a factor of 1.1.
      const way = (sideX * dx * w + sideY * dy * h) / (w * w + h * h);
      const wanted = clamp(1 + way, ...factorLimits);
      const { by, guides } = holdsToLines(pointer)
        ? snapShape(grip, scaledFrom(origin, bounds, wanted), targets)
        : { by: 1, guides: noGuides };
      // Snapping multiplies the wanted factor and may lead out of the limits again: 9.8 * 1.05 is
      // more than 10.
      const factor = clamp(wanted * by, ...factorLimits);
      // Back at the starting size there is nothing to commit, and the end only withdraws the
      // trial.
      edit = factor === 1 ? undefined : scaleSelected(origin, factor);
      builder.tryOut(edit ?? null);
      showDragged(new Map(), ground, bounds, Math.round(factor * 100), guides);
    },
    end() {
      endDragged();
      // The trial is also withdrawn when the builder doesn't take the change, and then no notice
      // follows.
      if (!edit || !builder.change(edit)) return builder.tryOut(null);
      if (chosen.some(({ type }) => typeInfo(type).fitsItself)) notify('control.builder.scale.selfFit');
    },
    cancel() {
      endDragged();
      builder.tryOut(null);
    },
  });
}

/**
 * The distance from the fixed corner is scaled along with the size, so that corner stays where it
 * is.
 */
const scaledFrom = ({ x, y }: Point, rect: Rect, by: number): Rect => ({
  x: x + (rect.x - x) * by,
  y: y + (rect.y - y) * by,
  w: rect.w * by,
  h: rect.h * by,
});
