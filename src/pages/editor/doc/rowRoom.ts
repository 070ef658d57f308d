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

/** Below its last row, px; less than nothing where that is cut. */
const roomBelow = (list: RepeaterElement) => list.frame.h - linesOf(list) * stepOf(list) + (list.rowGap ?? 0);

/** The frame was made for its rows. */
const fits = (list: RepeaterElement) => roomBelow(list) >= -ROUNDED_PX && roomBelow(list) < stepOf(list);
/** The last row stays, however low the frame gets. */
const isSqueezed = (list: RepeaterElement) => linesOf(list) === 1 && roomBelow(list) < -ROUNDED_PX;

/** After other rows: a frame that ended with the last one, or had less room below it than one more takes, does so again. */
export function withFittingFrame(before: RepeaterElement, next: RepeaterElement): RepeaterElement {
  if (next === before || !fits(before)) return next;
  const h = linesOf(next) * stepOf(next) - (next.rowGap ?? 0) + roomBelow(before);
  return patched(next, { frame: { ...next.frame, h } });
}

/** After its frame was pulled: it has as many rows as go into it, if it had before. */
export function withFittingRows(before: RepeaterElement, next: RepeaterElement): RepeaterElement {
  const { list, columns = 1, frame, groupBy } = next;
  // What these show is counted otherwise: around a car, by class, or while something happens.
  const isCounted = list.type !== 'focusedNeighbours' && list.type !== 'triggered' && !groupBy;
  const isMade = fits(before) || isSqueezed(before);
  if (frame.h === before.frame.h || !isCounted || !isMade) return next;
  const room = isSqueezed(before) ? roomBelow(before) : Math.max(0, roomBelow(before));
  const more = Math.floor((frame.h - before.frame.h + room + ROUNDED_PX) / stepOf(next));
  const rowCount = Math.min(listLimits.rows, Math.max(1, linesOf(before) + more) * columns);
  if (more === 0) return next;
  return patched(next, { rowCount, ...(list.type === 'topN' && { list: { ...list, n: rowCount } }) });
}
