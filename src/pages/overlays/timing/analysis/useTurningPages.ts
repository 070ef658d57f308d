/*
 * Keeps the page together with the key and count it belongs to, while one timer at a time moves it
 * on.
 */
import { useEffect, useState } from 'react';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';

/** Pages that go round, from 0. Another `key` begins with the first; `everySec` 0 stays there. */
export function useTurningPages(count: number, everySec: number, key: string): number {
  const timers = usePausableTimers();
  const [shown, setShown] = useState({ key, count, page: 0 });
  const isSame = shown.key === key && shown.count === count;
  // Set during rendering, with `page` read as 0 in the same pass, so an old page number never
  // meets a new list.
  if (!isSame) setShown({ key, count, page: 0 });
  const page = isSame ? shown.page : 0;
  useEffect(() => {
    if (everySec <= 0 || count < 2) return;
    const timer = timers.setTimeout(
      () => setShown({ key, count, page: (page + 1) % count }),
      everySec * 1000,
    );
    return () => timers.clearTimeout(timer);
  }, [timers, key, count, everySec, page]);
  return page;
}
