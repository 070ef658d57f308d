import { useState } from 'react';
import { TAKEOVER_QUIET_MS } from './takeoverSchedule.ts';

/** Wall clock, ms: until then viewers look at what has changed. The first value is no news; `isNews` judges the others. */
export function useQuietAfter<T>(value: T, isNews: (now: T, before: T) => boolean): number {
  const [seen, setSeen] = useState({ value, untilMs: 0 });
  if (value === seen.value) return seen.untilMs;
  const untilMs = isNews(value, seen.value) ? Date.now() + TAKEOVER_QUIET_MS : seen.untilMs;
  setSeen({ value, untilMs });
  return untilMs;
}
