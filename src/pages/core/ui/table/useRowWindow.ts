import { useLayoutEffect, useRef, useState } from 'react';
import { scrollerOf } from '../scrollerOf.ts';

/** Fewer rows are all drawn: that costs less than to follow the scroll. */
const MANY = 200;
/** Drawn above and below what can be seen. */
const SPARE = 20;
const USUAL_HEIGHT = 24;

export interface RowWindow {
  readonly from: number;
  readonly to: number;
  /** In px, of each row. */
  readonly height: number;
}

/** Which rows of a long table are drawn. All have the height of the first. */
export function useRowWindow(body: HTMLElement | null, count: number): RowWindow {
  const isLong = count > MANY;
  const [seen, setSeen] = useState<RowWindow>({ from: 0, to: MANY, height: USUAL_HEIGHT });
  const last = useRef(seen);
  useLayoutEffect(() => {
    if (!body || !isLong) return;
    const scroller = scrollerOf(body);
    const follow = () => {
      const height = body.querySelector<HTMLElement>('tr[data-key]')?.offsetHeight || last.current.height;
      const above = -topInside(body.closest('table') ?? body, scroller);
      // An even first row keeps the stripes where they are.
      const first = Math.max(0, Math.floor(above / height / 2) * 2 - SPARE);
      const to = first + Math.ceil(scroller.clientHeight / height) + 2 * SPARE + 2;
      const { from: before, to: beforeTo, height: beforeHeight } = last.current;
      const isNear = Math.abs(first - before) < SPARE / 2 && Math.abs(to - beforeTo) < SPARE / 2;
      if (isNear && height === beforeHeight) return;
      last.current = { from: first, to, height };
      setSeen(last.current);
    };
    follow();
    const size = new ResizeObserver(follow);
    size.observe(scroller);
    const target = scroller === document.documentElement ? document : scroller;
    target.addEventListener('scroll', follow, { passive: true });
    return () => {
      size.disconnect();
      target.removeEventListener('scroll', follow);
    };
  }, [body, isLong]);
  if (!isLong) return { from: 0, to: count, height: seen.height };
  const to = Math.min(count, seen.to);
  return { ...seen, from: Math.min(seen.from, Math.max(0, to - 2 * SPARE)) & ~1, to };
}

/** How far below the upper edge of the scroller, in px. */
export function topInside(element: Element, scroller: Element): number {
  return element.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
}
