/*
 * Measures the tower from a hidden span that stands inside it and posts the result to the parent
 * window, but only when the page is framed. A resize posts a report only if it differs from the
 * last one told, while the timer repeats it every two seconds regardless, so that a parent that
 * starts to listen late still gets one.
 */
import equal from 'fast-deep-equal';
import { useEffect, useRef } from 'react';
import { measureTowerSize, TOWER_SIZE_SOURCE, type TowerSize, type TowerSizeReport } from './towerSize.ts';

const REPEAT_MS = 2000;

/** Tells the page around this one how large the tower is. */
export function TowerSizeProbe() {
  const probe = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    const element = probe.current;
    if (!element || window.parent === window) return;
    let told: TowerSize | null = null;
    const tell = (again: boolean) => {
      const report = measureTowerSize(element);
      if (!report || (!again && equal(report, told))) return;
      told = report;
      postSize({ source: TOWER_SIZE_SOURCE, report });
    };
    const sizes = new ResizeObserver(() => tell(false));
    for (const part of [element.closest('.pylon-rows'), element.closest('.pylon-tower')]) {
      if (part) sizes.observe(part);
    }
    tell(false);
    const repeat = setInterval(() => tell(true), REPEAT_MS);
    return () => {
      sizes.disconnect();
      clearInterval(repeat);
    };
  }, []);
  return <span ref={probe} hidden />;
}

function postSize(message: TowerSizeReport): void {
  try {
    // A page opened from a file has no origin that could be named as the target, so the message
    // then goes to any parent; elsewhere only a parent of the same origin receives it.
    window.parent.postMessage(message, location.protocol === 'file:' ? '*' : location.origin);
  } catch {
    // The page around is gone.
  }
}
