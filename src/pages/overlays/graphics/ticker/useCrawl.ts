import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { retimedCurrentTimeMs } from './retime.ts';

const PX_PER_SEC = 62;
/** So long before the end of a loop only the empty edge of its last entry is still in the picture. */
const PASSED_MS = 300;
/** What is to come into the picture is settled so long before. */
const SETTLED_MS = 500;

interface Measured {
  readonly animation: Animation;
  /** Of the first copy, which one loop moves out of the picture, px. */
  readonly width: number;
  readonly durationMs: number;
  /** Where each entry begins, by its key. */
  readonly starts: ReadonlyMap<string, number>;
}

/**
 * Keeps the run, which holds two copies, at its speed whatever they say: when a text gets longer, the first whole entry
 * in the picture stays where it is. Gives the seconds of a loop until the run is measured, and how many times a copy
 * must hold the field to be as wide as the strip.
 */
export function useCrawl(
  run: RefObject<HTMLElement | null>,
  count: number,
  { onBegin, onNext, onPassed }: { onBegin: () => void; onNext: () => void; onPassed: () => void },
): { firstSec: number; rounds: number } {
  const [rounds, setRounds] = useState(1);
  const [firstSec] = useState(() => Math.max(18, 2.2 * count));
  const known = useRef<Measured>(null);
  const begun = useEffectEvent(onBegin);
  const settled = useEffectEvent(onNext);
  const passed = useEffectEvent(onPassed);
  useEffect(() => {
    const element = run.current;
    const copy = element?.firstElementChild;
    if (!element || !copy) return;
    let timers: ReturnType<typeof setTimeout>[] = [];
    /** The loop for whose end the next order is settled already. */
    let settledLoop = -1;
    function awaitEnd(): void {
      timers.forEach(clearTimeout);
      timers = [];
      if (!element || !known.current) return;
      const { animation, durationMs } = known.current;
      const time = Number(animation.currentTime ?? 0);
      const loop = Math.floor(time / durationMs);
      const leftMs = durationMs - (time % durationMs);
      const stripMs = ((element.parentElement?.clientWidth ?? 0) / PX_PER_SEC) * 1000;
      const settle = () => {
        settledLoop = loop;
        settled();
      };
      if (settledLoop !== loop) timers.push(setTimeout(settle, Math.max(0, leftMs - stripMs - SETTLED_MS)));
      if (leftMs > PASSED_MS) timers.push(setTimeout(passed, leftMs - PASSED_MS));
    }
    let wasHidden = copy.getBoundingClientRect().width === 0;
    /** The run comes into sight: no entry has a place to keep yet. */
    function begin({ target }: AnimationEvent): void {
      if (!element || !copy || target !== element || !wasHidden) return;
      wasHidden = false;
      settledLoop = -1;
      flushSync(begun);
      known.current = retime(element, copy, null);
      awaitEnd();
    }
    /** A busy page can have missed the moment before. */
    function beginLoop(): void {
      passed();
      awaitEnd();
    }
    // Told after each layout and before it is painted, so nobody sees the run in between.
    const observer = new ResizeObserver(([entry]) => {
      wasHidden ||= entry?.contentRect.width === 0;
      known.current = retime(element, copy, known.current) ?? known.current;
      setRounds((before) => roundsToFill(element, before));
      awaitEnd();
    });
    observer.observe(copy);
    element.addEventListener('animationstart', begin);
    element.addEventListener('animationiteration', beginLoop);
    return () => {
      timers.forEach(clearTimeout);
      observer.disconnect();
      element.removeEventListener('animationstart', begin);
      element.removeEventListener('animationiteration', beginLoop);
    };
  }, [run]);
  return { firstSec, rounds };
}

function roundsToFill(run: HTMLElement, rounds: number): number {
  const strip = run.parentElement?.clientWidth ?? 0;
  const copy = Math.min(...[...run.children].map(({ clientWidth }) => clientWidth));
  return strip > 0 && copy > 0 ? Math.ceil((strip * rounds) / copy) : rounds;
}

function retime(run: HTMLElement, copy: Element, before: Measured | null): Measured | null {
  const width = Number.parseFloat(getComputedStyle(copy).width);
  const [animation] = run.getAnimations();
  if (!animation || !(width > 0)) return null;
  const starts = startsOf(run);
  const durationMs = (width / PX_PER_SEC) * 1000;
  const old = before?.animation === animation ? before : null;
  const time = Number(animation.currentTime ?? 0);
  run.style.setProperty('--copy', `${width}px`);
  animation.effect?.updateTiming({ duration: durationMs });
  if (old) {
    const px = ((time % old.durationMs) / 1000) * PX_PER_SEC;
    const pushedPx = shiftAt(px, old.starts, starts);
    animation.currentTime = retimedCurrentTimeMs(
      time,
      old.durationMs,
      old.width,
      width,
      durationMs,
      pushedPx,
    );
  }
  return { animation, width, durationMs, starts };
}

function startsOf(run: HTMLElement): Map<string, number> {
  const entries = [...run.querySelectorAll<HTMLElement>('[data-entry]')];
  const origin = entries[0]?.offsetLeft ?? 0;
  return new Map(entries.map((entry) => [entry.dataset.entry ?? '', entry.offsetLeft - origin]));
}

/** How far the first entry that begins in the picture has been pushed. */
function shiftAt(px: number, before: Measured['starts'], after: Measured['starts']): number {
  for (const [key, start] of before) {
    if (start >= px) return (after.get(key) ?? start) - start;
  }
  return 0;
}
