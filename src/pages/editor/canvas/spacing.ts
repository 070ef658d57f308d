/*
 * Measures the free room on both sides of a frame, horizontally and vertically. Both directions
 * share one routine with the axes swapped, which looks only at neighbours that overlap the frame
 * across the measured direction.
 */
import type { Size } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { type Axis, type GapMark, spanOf } from '../doc/place/snap.ts';

/** How far the frame is from its next neighbour on each side, or from the edge of the picture. */
export function spacingToNeighbours(frame: Rect, others: readonly Rect[], box: Size): GapMark[] {
  return (['h', 'v'] as const).flatMap((axis) => along(frame, others, axis, axis === 'h' ? box.w : box.h));
}

function along(frame: Rect, others: readonly Rect[], axis: Axis, room: number): GapMark[] {
  const cross = axis === 'h' ? 'v' : 'h';
  const own = spanOf(frame, axis);
  const band = spanOf(frame, cross);
  const beside = others
    .filter((other) => spanOf(other, cross).from < band.to && band.from < spanOf(other, cross).to)
    .map((other) => spanOf(other, axis));
  // The picture's edge counts as a neighbour too. For a frame from 100 to 200, others ending at 60
  // and 110 give 60: the second overlaps it and is skipped.
  const before = Math.max(0, ...beside.map(({ to }) => to).filter((to) => to <= own.from));
  const after = Math.min(room, ...beside.map(({ from }) => from).filter((from) => from >= own.to));
  const at = (band.from + band.to) / 2;
  return [
    { axis, at, from: before, to: own.from, gap: Math.round(own.from - before) },
    { axis, at, from: own.to, to: after, gap: Math.round(after - own.to) },
  ].filter(({ gap }) => gap > 0);
}
