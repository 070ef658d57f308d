/*
 * Draws the corner names as SVG text and, while editing, lets each one be dragged to a new offset
 * from its point on the track. During a drag the offset lives in local state; the list of corners
 * is changed once, at the end. Positions and offsets are in units of the drawing, and `px` turns
 * sizes meant for the screen into them.
 */
import { type PointerEvent, useState } from 'react';
import type { TrackCorner } from '#common/domain/tracks.ts';
import { drag } from '../../core/ui/drag.ts';
import type { Point } from '../../logic/trackMap/ovalPoint.ts';
import { cornerLabel } from './corners.ts';
import type { TrackCorners } from './useTrackCorners.ts';

interface Props {
  corners: TrackCorners;
  pointAt: (lapPct: number) => Point | null;
  /** Units of the drawing in one px. */
  px: number;
  /** Height of the letters, in px. */
  font: number;
  /** The labels can be dragged. */
  isEditing: boolean;
}

/** The names of the corners beside the track. */
export function CornerLabels({ corners: { corners, change }, pointAt, px, font, isEditing }: Props) {
  const [dragged, setDragged] = useState<{ readonly index: number; readonly offset: Point } | null>(null);
  const offsetOf = (corner: TrackCorner, index: number): Point => {
    if (dragged?.index === index) return dragged.offset;
    // Until it is dragged a label stands just above its point.
    return corner.dx || corner.dy ? { x: corner.dx, y: corner.dy } : { x: 0, y: -8 * px };
  };
  const startDrag = (event: PointerEvent<SVGGraphicsElement>, index: number, { x, y }: Point) => {
    // Kept beside the state because `end` needs the last offset, and `dragged` as seen from here
    // stays what it was at the press.
    let offset = { x, y };
    drag(event, {
      scale: event.currentTarget.getScreenCTM()?.a,
      move(dx, dy) {
        offset = { x: x + dx, y: y + dy };
        setDragged({ index, offset });
      },
      end(isDragged) {
        setDragged(null);
        // Whole units are stored: a label at 0, -8 moved by 12.4, -3.7 ends at 12, -12.
        const [dx, dy] = [Math.round(offset.x), Math.round(offset.y)];
        if (isDragged) change(corners.map((corner, at) => (at === index ? { ...corner, dx, dy } : corner)));
      },
      cancel: () => setDragged(null),
    });
  };
  return (
    <g className={`tm-corners ${isEditing ? 'editing' : ''}`} fontSize={font * px} strokeWidth={3 * px}>
      {corners.map((corner, index) => {
        // A corner without a place gets no label, but still counts, so the numbers of the others
        // hold.
        const at = pointAt(corner.lapPct);
        if (!at) return null;
        const offset = offsetOf(corner, index);
        return (
          <text
            key={index}
            x={at.x + offset.x}
            y={at.y + offset.y}
            onPointerDown={isEditing ? (event) => startDrag(event, index, offset) : undefined}
          >
            {cornerLabel(corner, index)}
          </text>
        );
      })}
    </g>
  );
}
