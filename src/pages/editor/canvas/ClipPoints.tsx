/*
 * Draws a grip on each corner of a polygon mask or, without one, of the clip path, and writes a
 * dragged corner back to whichever it came from. Corners are kept in percent of the element's
 * frame. While the pointer moves, the edit is only tried out; letting go makes it a change, and a
 * cancelled drag drops it.
 */
import type { PointerEvent } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { drag } from '../../core/ui/drag.ts';
import type { Edit } from '../doc/edit.ts';
import { patchElements, patchStyle } from '../doc/elements.ts';
import { drawnMatrix } from '../doc/place/drawn.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';

/** The corners of the shape in which an element is cut out, to be dragged. Stands in the line around the element. */
export function ClipPoints({ element, margin }: { element: GraphicElement; margin: number }) {
  const builder = useBuilder();
  const { scale, toStage } = useCanvasView();
  const { frame, style = {}, mask } = element;
  const isMask = mask?.kind === 'polygon';
  const points = isMask ? mask.points : style.clipPath?.points;
  if (!points) return null;

  const withPoints = (next: readonly Point[]): Edit =>
    isMask ? patchElements({ mask: { ...mask, points: next } }) : patchStyle({ clipPath: { points: next } });
  const startDrag = (event: PointerEvent<Element>, index: number) => {
    // Undoes the turn and slant of the drawn element, so that the pointer can be measured against
    // its plain frame.
    const toFrame = drawnMatrix(frame, style).inverse();
    let edit: Edit | undefined;
    drag(event, {
      move(_dx, _dy, { clientX, clientY }) {
        const { x, y } = toFrame.transformPoint(toStage({ x: clientX, y: clientY }));
        // Whole percents, held within the frame: in a frame 200 wide, 50 from the left is 25, and
        // 230 is 100.
        const share = (at: number, size: number) => Math.round(clamp((at / size) * 100, 0, 100));
        const point = { x: share(x - frame.x, frame.w), y: share(y - frame.y, frame.h) };
        edit = withPoints(points.with(index, point));
        builder.tryOut(edit);
      },
      // A press without a move leaves no edit, so nothing is written.
      end: () => edit && builder.change(edit),
      cancel: () => builder.tryOut(null),
    });
  };
  return points.map(({ x, y }, index) => (
    <i
      key={index}
      className="cv-point"
      style={{
        left: margin + (x / 100) * frame.w * scale,
        top: margin + (y / 100) * frame.h * scale,
      }}
      onPointerDown={(event) => startDrag(event, index)}
    />
  ));
}
