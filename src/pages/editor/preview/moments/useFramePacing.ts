import { useEffect, useState } from 'react';

/** While graphics are still being fetched and drawn for the first time. */
const WARM_UP_MS = 1500;
/** Some two seconds. */
const KEPT = 120;
const LOOK_EVERY = 30;
/** At 60 pictures a second the next one comes after 17 ms: this one was missed. */
const SLOW_MS = 26;
const AT_RISK = 0.15;

/** Whether the page drops so many pictures that movements are seen to stutter. */
export function useFramePacing(isActive: boolean): boolean {
  const [isAtRisk, setAtRisk] = useState(false);
  useEffect(() => {
    if (!isActive) return;
    const intervals: number[] = [];
    let began = 0;
    let last = 0;
    let count = 0;
    let request = requestAnimationFrame(function see(now) {
      began ||= now;
      if (last > 0 && now - began > WARM_UP_MS) {
        intervals.push(now - last);
        if (intervals.length > KEPT) intervals.shift();
      }
      last = now;
      count += 1;
      if (count % LOOK_EVERY === 0 && intervals.length >= LOOK_EVERY) {
        const slow = intervals.filter((interval) => interval > SLOW_MS).length;
        setAtRisk(slow / intervals.length > AT_RISK);
      }
      request = requestAnimationFrame(see);
    });
    return () => {
      cancelAnimationFrame(request);
      setAtRisk(false);
    };
  }, [isActive]);
  return isAtRisk;
}
