import { useEffect, useRef, useState } from 'react';

/** Times the way between two messages: a dot that arrived before the next one came would stop and set off again. */
const SPARE = 1.2;
/** News that come later follow a pause or a lost connection, and tell nothing of the pace. */
const LONGEST_SEC = 1;
const STEP_SEC = 0.05;

/** Seconds that the dots of a map take to their next places. `news` changes with every message that moves them. */
export function usePace(news: unknown): number {
  const pace = useRef({ at: Number.NEGATIVE_INFINITY, apart: 0.25 });
  const [seconds, setSeconds] = useState(SPARE * pace.current.apart);
  useEffect(() => {
    const now = performance.now() / 1000;
    const { at, apart } = pace.current;
    const isLate = now - at > LONGEST_SEC;
    pace.current = { at: now, apart: isLate ? apart : apart + (now - at - apart) / 3 };
    setSeconds(Math.ceil((SPARE * pace.current.apart) / STEP_SEC) * STEP_SEC);
  }, [news]);
  return seconds;
}
