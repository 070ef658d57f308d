/*
 * Passes a drag on the canvas to the gesture for its kind: moving, turning or slanting, scaling,
 * or resizing. Scaling needs Alt, a grip of two letters, which is a corner, and a selection
 * outside a list's row; otherwise the same grip resizes.
 */
import type { CanvasView } from '../../graphic/canvasView.ts';
import type { Hand } from './hand.ts';
import { startMove } from './move.ts';
import { startResize } from './resize.ts';
import { startScale } from './scale.ts';
import { startTurn } from './turn.ts';

type Drag = Parameters<CanvasView['startDrag']>;

export function startDrag(hand: Hand, ...[event, kind, onPress, takes]: Drag): void {
  const inRow = hand.builder.get().selection.listId !== undefined;
  if (kind === 'move') startMove(event, hand, { takes, onPress });
  else if (kind === 'rotate' || kind === 'skewX' || kind === 'skewY') startTurn(event, kind, hand);
  else if (event.altKey && kind.length === 2 && !inRow) startScale(event, kind, hand);
  else startResize(event, kind, hand);
}
