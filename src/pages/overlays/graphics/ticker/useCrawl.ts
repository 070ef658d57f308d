import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { retimedCurrentTimeMs } from './retime.ts';

const PX_PER_SEC = 62;
/** So long before the end of a loop only the empty edge of its last entry is still in the picture. */
const PASSED_MS = 300;
/** What comes next is looked at so often, and settled a little longer before it comes into the picture. */
const LOOK_MS = 1000;
const SETTLED_PX = (1.5 * LOOK_MS * PX_PER_SEC) / 1000;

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
  { onBegin, onLook, onPassed }: { onBegin: () => void; onLook: (seen: Seen) => void; onPassed: () => void },
): { firstSec: number; rounds: number } {
  const [rounds, setRounds] = useState(1);
  const [firstSec] = useState(() => Math.max(18, 2.2 * count));
  const known = useRef<Measured>(null);
  const begun = useEffectEvent(onBegin);
  const look = useEffectEvent(onLook);
  const passed = useEffectEvent(onPassed);
  useEffect(() => {
    const element = run.current;
    const copy = element?.firstElementChild;
    if (!element || !copy) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function awaitEnd(): void {
      clearTimeout(timer);
      if (!known.current) return;
      const { animation, durationMs } = known.current;
      const leftMs = durationMs - (Number(animation.currentTime ?? 0) % durationMs) - PASSED_MS;
      if (leftMs > 0) timer = setTimeout(passed, leftMs);
    }
    const looks = setInterval(() => {
      const { current } = known;
      if (!current) return;
      flushSync(() => look(seenOf(element, current)));
      // The second copy may have changed without the first: its entries must keep their places when they take over.
      known.current = { ...current, starts: startsOf(element) };
    }, LOOK_MS);
    let wasHidden = copy.getBoundingClientRect().width === 0;
    /** A busy page can have missed the moment before. */
    function beginLoop(): void {
      passed();
      awaitEnd();
    }
    // Told after each layout and before it is painted, so nobody sees the run in between.
    const observer = new ResizeObserver(([entry]) => {
      const isHidden = entry?.contentRect.width === 0;
      // It comes into sight: no entry has a place to keep yet.
      if (wasHidden && !isHidden) {
        flushSync(begun);
        known.current = null;
      }
      wasHidden = isHidden;
      known.current = retime(element, copy, known.current) ?? known.current;
      setRounds((before) => roundsToFill(element, before));
      awaitEnd();
    });
    observer.observe(copy);
    element.addEventListener('animationiteration', beginLoop);
    return () => {
      clearTimeout(timer);
      clearInterval(looks);
      observer.disconnect();
      element.removeEventListener('animationiteration', beginLoop);
    };
  }, [run]);
  return { firstSec, rounds };
}

/** How many entries of each copy have come into the picture, or are about to. */
export type Seen = readonly [first: number, second: number];

function seenOf(run: HTMLElement, { animation, durationMs }: Measured): Seen {
  const px = ((Number(animation.currentTime ?? 0) % durationMs) / 1000) * PX_PER_SEC;
  const edge = px + (run.parentElement?.clientWidth ?? 0) + SETTLED_PX;
  const entries = [...run.querySelectorAll<HTMLElement>('[data-entry]')];
  const origin = entries[0]?.offsetLeft ?? 0;
  const seen = entries.filter((entry) => entry.offsetLeft - origin < edge);
  const first = seen.filter((entry) => entry.parentElement === run.firstElementChild).length;
  return [first, seen.length - first];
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
