/*
 * Rotates or skews the last selected element while its handle is dragged. A move works out the
 * angle from the frame and style at the start of the drag and tries it out as a style patch. The
 * end commits the last patch, and cancelling withdraws it. A press that didn't become a drag goes
 * on to pressBelow instead.
 */
import type { PointerEvent } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { drag } from '../../../core/ui/drag.ts';
import type { Edit } from '../../doc/edit.ts';
import { patchStyle } from '../../doc/elements.ts';
import { rotateFromDrag, skewFromDrag } from '../../doc/place/turned.ts';
import { DRAG_FROM, endDragged, groundOf, type Hand, showDragged } from './hand.ts';
import { pressBelow } from './pressBelow.ts';

/** Turns or slants the active element by one of its handles. Shift holds to steps. */
export function startTurn(
  event: PointerEvent<Element>,
  kind: 'rotate' | 'skewX' | 'skewY',
  hand: Hand,
): void {
  const { builder, scale, toStage } = hand;
  const { selection } = builder.get();
  const ground = groundOf(builder.draft, selection.listId);
  const element = ground.elements.find(({ id }) => id === selection.ids.at(-1));
  if (!element || element.locked) return;
  const { id, frame, style = {} } = element;
  const { x, y } = ground.origin;
  // The frame counts from the origin of its ground, the pointer from that of the stage. Turning
  // compares the two, so the frame is brought to the stage first; the label below goes the other
  // way.
  const seen = { ...frame, x: frame.x + x, y: frame.y + y };
  const from = toStage({ x: event.clientX, y: event.clientY });
  // Kept from the press, as the end is told only whether there was a drag.
  const { clientX, clientY, shiftKey } = event;
  let edit: Edit | undefined;
  drag(event, {
    scale,
    from: DRAG_FROM,
    move(dx, dy, pointer) {
      const to = toStage({ x: pointer.clientX, y: pointer.clientY });
      const angle =
        kind === 'rotate'
          ? rotateFromDrag(from, to, seen, style, pointer.shiftKey)
          : skewFromDrag(kind === 'skewX' ? 'x' : 'y', dx, dy, frame, style, pointer.shiftKey);
      // An angle of 0 goes into the patch as undefined, not as a number; the label still reads 0°.
      const patch: { [K in keyof StyleSpec]: StyleSpec[K] | undefined } = { [kind]: angle || undefined };
      // Aims at this one element even when several are selected, and keeps the list it belongs to.
      edit = (doc) => patchStyle(patch)(doc, { ...selection, ids: [id] });
      builder.tryOut(edit);
      showDragged(new Map(), ground, { x: to.x - x, y: to.y - y }, `${String(angle).replace('-', '−')}°`);
    },
    end(isDragged) {
      endDragged();
      if (edit) builder.change(edit);
      if (!isDragged) pressBelow({ clientX, clientY, shiftKey });
    },
    cancel() {
      endDragged();
      builder.tryOut(null);
    },
  });
}
