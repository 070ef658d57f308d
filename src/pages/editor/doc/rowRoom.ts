// How the height of a list goes with its rows.
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { listLimits } from '#common/document/format/limits.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { patched } from '#common/lib/patched.ts';

/** Rounding may have cut so much off the last row. */
const ROUNDED_PX = 1;

const stepOf = ({ rowHeight, rowGap = 0 }: RepeaterElement) => rowHeight + rowGap;

/** Rows side by side are one line. */
const linesOf = (list: RepeaterElement) =>
  Math.max(1, Math.ceil(repeaterRowCount(list) / (list.columns ?? 1)));

/** Below its last row, px; null for a frame that wasn't made for its rows. */
function roomBelow(list: RepeaterElement): number | null {
  const room = list.frame.h - linesOf(list) * stepOf(list) + (list.rowGap ?? 0);
  return room < -ROUNDED_PX || room >= stepOf(list) ? null : room;
}

/** After other rows: a frame that ended with the last one, or had less room below it than one more takes, does so again. */
export function withFittingFrame(before: RepeaterElement, next: RepeaterElement): RepeaterElement {
  const room = next === before ? null : roomBelow(before);
  if (room === null) return next;
  const h = linesOf(next) * stepOf(next) - (next.rowGap ?? 0) + room;
  return patched(next, { frame: { ...next.frame, h } });
}

/** After its frame was pulled: it has as many rows as go into it, if it had before. */
export function withFittingRows(before: RepeaterElement, next: RepeaterElement): RepeaterElement {
  const { list, columns = 1, frame, groupBy } = next;
  const room = frame.h === before.frame.h ? null : roomBelow(before);
  // What these show is counted otherwise: around a car, by class, or while something happens.
  const isCounted = list.type !== 'focusedNeighbours' && list.type !== 'triggered' && !groupBy;
  if (room === null || !isCounted) return next;
  const more = Math.floor((frame.h - before.frame.h + Math.max(0, room) + ROUNDED_PX) / stepOf(next));
  const rowCount = Math.min(listLimits.rows, Math.max(1, linesOf(before) + more) * columns);
  if (more === 0) return next;
  return patched(next, { rowCount, ...(list.type === 'topN' && { list: { ...list, n: rowCount } }) });
}
