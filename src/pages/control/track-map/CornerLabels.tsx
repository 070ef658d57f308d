import { type PointerEvent, useState } from 'react';
import type { TrackCorner } from '#common/domain/tracks.ts';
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

interface Drag {
  readonly index: number;
  /** From the pointer to the label's offset. */
  readonly grip: Point;
  readonly offset: Point;
}

/** The names of the corners beside the track. */
export function CornerLabels({ corners: { corners, change }, pointAt, px, font, isEditing }: Props) {
  const [drag, setDrag] = useState<Drag | null>(null);
  const offsetOf = (corner: TrackCorner, index: number): Point => {
    if (drag?.index === index) return drag.offset;
    // Until it is dragged a label stands just above its point.
    return corner.dx || corner.dy ? { x: corner.dx, y: corner.dy } : { x: 0, y: -8 * px };
  };
  const move = (event: PointerEvent<SVGElement>) => {
    const at = drag && pointerIn(event);
    if (at) setDrag({ ...drag, offset: { x: at.x + drag.grip.x, y: at.y + drag.grip.y } });
  };
  const drop = () => {
    if (!drag) return;
    const [dx, dy] = [Math.round(drag.offset.x), Math.round(drag.offset.y)];
    setDrag(null);
    change(corners.map((corner, index) => (index === drag.index ? { ...corner, dx, dy } : corner)));
  };
  return (
    <g className={`tm-corners ${isEditing ? 'editing' : ''}`} fontSize={font * px} strokeWidth={3 * px}>
      {corners.map((corner, index) => {
        const at = pointAt(corner.lapPct);
        if (!at) return null;
        const offset = offsetOf(corner, index);
        return (
          <text
            key={index}
            x={at.x + offset.x}
            y={at.y + offset.y}
            onPointerDown={(event) => {
              const pointer = isEditing && event.button === 0 && pointerIn(event);
              if (!pointer) return;
              event.currentTarget.setPointerCapture(event.pointerId);
              setDrag({ index, offset, grip: { x: offset.x - pointer.x, y: offset.y - pointer.y } });
            }}
            onPointerMove={move}
            onPointerUp={drop}
            onPointerCancel={() => setDrag(null)}
          >
            {cornerLabel(corner, index)}
          </text>
        );
      })}
    </g>
  );
}

/** Where the pointer is, in units of the drawing. */
function pointerIn({ currentTarget, clientX, clientY }: PointerEvent<SVGElement>): Point | null {
  const toScreen = currentTarget.ownerSVGElement?.getScreenCTM();
  return toScreen ? new DOMPoint(clientX, clientY).matrixTransform(toScreen.inverse()) : null;
}
