/*
 * Turns a press on a row into a move within its list. While the pointer is down, a loop on
 * animation frames scrolls near the edges and works out the landing place, which the caller can
 * draw from the dragged state. The drop reports old and new index through onMove; the order itself
 * is the caller's to change.
 */
import { type PointerEvent, type RefObject, useState } from 'react';
import { scrollerOf } from './scrollerOf.ts';

/** So near to the edge of what scrolls, in px, the rows come along. */
const EDGE_PX = 28;
const SCROLL_PX = 6;

export interface DraggedRow {
  readonly from: number;
  /** It lands before the row that stands there now. */
  readonly before: number;
}

/** Rows of a list that are dragged to another place. Escape leaves all as it was. */
export function useDragOrder(
  list: RefObject<HTMLElement | null>,
  onMove: (from: number, to: number) => void,
) {
  const [dragged, setDragged] = useState<DraggedRow | null>(null);

  const start = (event: PointerEvent<HTMLElement>, from: number) => {
    const { current: rows } = list;
    const isControl = (event.target as Element).closest('button, input, select, textarea, a, label');
    if (!rows || isControl || event.button !== 0) return;
    event.preventDefault();
    const handle: HTMLElement = event.currentTarget;
    const scroller = scrollerOf(rows);
    const { top, bottom } = scroller.getBoundingClientRect();
    let y = event.clientY;
    let before = from;
    let frame = 0;
    const follow = () => {
      if (y < top + EDGE_PX) scroller.scrollTop -= SCROLL_PX;
      if (y > bottom - EDGE_PX) scroller.scrollTop += SCROLL_PX;
      // Counts the rows whose middle lies above the pointer, the dragged one included. They are
      // measured anew in each frame, because scrolling moves them under a still pointer.
      const passed = [...rows.children].filter((row) => {
        const box = row.getBoundingClientRect();
        return box.top + box.height / 2 < y;
      });
      if (passed.length !== before) setDragged({ from, before: passed.length });
      before = passed.length;
      frame = requestAnimationFrame(follow);
    };
    const end = (isDropped: boolean) => {
      cancelAnimationFrame(frame);
      // Comes before onMove, so that the loss of the capture after a pointerup can't end the drag
      // twice.
      own.abort();
      setDragged(null);
      // Taking the row out moves those after it up by one: from 1 with before 3 gives 2, while
      // before 1 or 2 gives 1 and moves nothing.
      const to = before > from ? before - 1 : before;
      if (isDropped && to !== from) onMove(from, to);
    };
    const own = new AbortController();
    const { signal } = own;
    handle.setPointerCapture(event.pointerId);
    handle.addEventListener('pointermove', ({ clientY }) => (y = clientY), { signal });
    handle.addEventListener('pointerup', () => end(true), { signal });
    handle.addEventListener('lostpointercapture', () => end(false), { signal });
    addEventListener(
      'keydown',
      (press) => {
        if (press.key !== 'Escape') return;
        press.stopPropagation();
        end(false);
      },
      { signal, capture: true },
    );
    follow();
  };
  return { dragged, start };
}
