/*
 * Turns a drag into one edit of the selected elements. The first move past the threshold prepares
 * bounds and snap targets; from then on each move works out an edit, tries it out on the builder
 * and shows its readout. Letting go commits the last edit, while cancelling drops the trial and
 * brings back the selection from before.
 */
import type { PointerEvent } from 'react';
import { drag } from '../../../core/ui/drag.ts';
import { moveSelected } from '../../doc/arrange.ts';
import { elementsIn } from '../../doc/elements.ts';
import { noGuides, snapMove } from '../../doc/place/snap.ts';
import { dragSelected } from '../../doc/place/swapRowClusters.ts';
import { boundsOf } from '../fit.ts';
import { DRAG_FROM, endDragged, groundOf, type Hand, holdsToLines, showDragged, targetsOf } from './hand.ts';

interface Options {
  /** Selected in place of what is, once the drag begins. */
  readonly takes?: readonly string[] | undefined;
  /**
   * Called on release if the pointer never travelled far enough for a drag.
   */
  readonly onPress?: (() => void) | undefined;
}

/** All that is selected goes the same way, and holds to lines with its outer edges. */
export function startMove(event: PointerEvent<Element>, hand: Hand, { takes, onPress }: Options): void {
  const { builder, scale, toStage } = hand;
  const from = toStage({ x: event.clientX, y: event.clientY });
  // Read before the drag can change it, as `cancel` needs it.
  const { selection } = builder.get();
  let step: ReturnType<typeof begin> | undefined;

  function begin() {
    if (takes) builder.select([...takes.filter((id) => !selection.ids.includes(id)), ...selection.ids]);
    const { ids, listId } = builder.get().selection;
    const ground = groundOf(builder.draft, listId);
    const chosen = new Set(ids);
    // Also decides what can be snapped to: a locked element that is selected stays put and serves
    // as a target for the others.
    const moves = ({ id, locked }: { readonly id: string; readonly locked?: true }) =>
      chosen.has(id) && !locked;
    const bounds = boundsOf(ground.elements.filter(moves));
    // Nothing to move, as when all that is selected is locked.
    if (!bounds) return null;
    const targets = targetsOf(ground, hand, moves);
    return (pointer: globalThis.PointerEvent) => {
      const to = toStage({ x: pointer.clientX, y: pointer.clientY });
      // Measured from the press and the first bounds, not from the last move, so rounding doesn't
      // add up.
      const wanted = { ...bounds, x: bounds.x + to.x - from.x, y: bounds.y + to.y - from.y };
      const held = holdsToLines(pointer) ? snapMove(wanted, targets) : { frame: wanted, guides: noGuides };
      const dx = Math.round(held.frame.x - bounds.x);
      const dy = Math.round(held.frame.y - bounds.y);
      const edit = (holdsToLines(pointer) ? dragSelected : moveSelected)(dx, dy);
      builder.tryOut(edit);

      // Read back only after `tryOut`, because the edit may bring the elements elsewhere than
      // asked.
      const now = elementsIn(builder.get().tried ?? builder.draft, listId).filter(moves);
      const frames = new Map(now.map(({ id, frame }) => [id, frame]));
      const came = boundsOf(now) ?? bounds;
      // Of one that is turned the panels tell the place of its frame, too.
      const { x, y } = now.length === 1 && now[0] ? now[0].frame : came;
      // At the edge of the picture it may not have come as far as the line.
      const { v, h, gaps } = held.guides;
      // If `dx` is 12 but the bounds came only 10 further, the vertical guides are left out: the
      // element doesn't stand on them.
      const cameX = Math.abs(came.x - bounds.x - dx) < 0.5;
      const cameY = Math.abs(came.y - bounds.y - dy) < 0.5;
      showDragged(frames, ground, { x, y }, `${Math.round(x)}, ${Math.round(y)}`, {
        v: cameX ? v : [],
        h: cameY ? h : [],
        gaps: gaps.filter(({ axis }) => (axis === 'h' ? cameX : cameY)),
      });
      return edit;
    };
  }

  let edit: ReturnType<typeof moveSelected> | undefined;
  drag(event, {
    scale,
    from: DRAG_FROM,
    move(_dx, _dy, pointer) {
      // Begun here rather than on the press, so a mere press leaves the selection alone.
      step ??= begin();
      edit = step?.(pointer);
    },
    end(isDragged) {
      endDragged();
      if (edit) builder.change(edit);
      if (!isDragged) onPress?.();
    },
    cancel() {
      endDragged();
      builder.tryOut(null);
      // Without a step the selection was never touched.
      if (step) builder.select(selection.ids, selection.listId);
    },
  });
}
