import { type RefObject, useEffect, useRef, useState } from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { retimedCurrentTimeMs } from './retime.ts';

const PX_PER_SEC = 62;

interface Measured {
  readonly animation: Animation;
  /** Of one of the two copies that the run holds, px. */
  readonly width: number;
  readonly durationMs: number;
  /** Where each entry begins, by its key. */
  readonly starts: ReadonlyMap<string, number>;
}

/**
 * Keeps the run at its speed whatever it holds. When a text in it gets longer, the entry at the left edge of the
 * picture stays where it is. Gives the seconds of a loop until the run is measured.
 */
export function useCrawl(run: RefObject<HTMLElement | null>, count: number): number {
  const [firstSec] = useState(() => Math.max(18, 2.2 * count));
  const known = useRef<Measured>(null);
  useEffect(() => {
    const element = run.current;
    if (!element) return;
    // Told after each layout and before it is painted, so nobody sees the run in between.
    const observer = new ResizeObserver(() => {
      known.current = retime(element, known.current) ?? known.current;
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [run]);
  return firstSec;
}

function retime(run: HTMLElement, before: Measured | null): Measured | null {
  const width = run.scrollWidth / 2;
  const [animation] = run.getAnimations();
  if (!animation || width <= 0) return null;
  const starts = new Map(
    [...run.querySelectorAll<HTMLElement>('[data-entry]')].map((entry) => [
      entry.dataset.entry ?? '',
      entry.offsetLeft,
    ]),
  );
  const durationMs = (width / PX_PER_SEC) * 1000;
  const old = before?.animation === animation ? before : null;
  const time = Number(animation.currentTime ?? 0);
  animation.effect?.updateTiming({ duration: durationMs });
  if (old) {
    const kept = retimedCurrentTimeMs(time, old.durationMs, old.width, width, durationMs);
    const loop = Math.floor(kept / durationMs) * durationMs;
    const moved = (shiftAt(((kept - loop) / 1000) * PX_PER_SEC, old.starts, starts) / PX_PER_SEC) * 1000;
    animation.currentTime = clamp(kept + moved, loop, loop + 0.999 * durationMs);
  }
  return { animation, width, durationMs, starts };
}

/** How far the entry that stands at this place has been pushed. */
function shiftAt(px: number, before: Measured['starts'], after: Measured['starts']): number {
  let shift = 0;
  for (const [key, start] of before) {
    if (start > px) break;
    shift = (after.get(key) ?? start) - start;
  }
  return shift;
}
