import { useEffect, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';

const MIN_PAGE_MS = 1000;

/** Turns the pages of a tower, from 0; stands still with one page and while `homed` on that of the followed car. */
export function useTowerPageRotation(pageCount: number, intervalMs: number, homed: boolean): number {
  const [page, setPage] = useState(0);
  useSessionReset(() => setPage(0));
  useEffect(() => {
    if (homed || pageCount <= 1) return;
    const turn = setInterval(
      () => setPage((shown) => (shown + 1) % pageCount),
      Math.max(MIN_PAGE_MS, intervalMs),
    );
    return () => clearInterval(turn);
  }, [pageCount, intervalMs, homed]);
  return page;
}
