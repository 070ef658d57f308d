import { type CSSProperties, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { lerpPoint, type Point } from './ovalPoint.ts';

/** Farther than this at once, a car was towed or the picture jumped: it isn't seen to fly there. */
const JUMP_LAPS = 0.05;
/** After a silence, in which the map was hidden or the service away, cars are at once where they are now. */
const SILENCE_MS = 1500;
const JUMP_LAPS_AFTER_SILENCE = 0.02;

interface Way {
  readonly from: Point;
  readonly to: Point;
  readonly lapPct: number;
  readonly since: number;
  readonly ms: number;
}

/**
 * Lets a part of a map run evenly to its next place, from wherever it is. A transition would tell the page of each start
 * and end, and a `style` that changes would be worked out anew: for sixty cars that costs more than all the rest.
 */
export function useGliding(
  at: Point,
  lapPct: number,
  seconds: number,
): { ref: RefObject<SVGGElement | null>; style: CSSProperties } {
  const ref = useRef<SVGGElement>(null);
  const way = useRef<Way>(undefined);
  const run = useRef<Animation>(undefined);
  const [style] = useState(() => ({ transform: translation(at) }));
  useLayoutEffect(() => {
    const before = way.current;
    if (before && before.to.x === at.x && before.to.y === at.y) return;
    const since = Number(document.timeline.currentTime);
    const from = before && !isJump(before, lapPct, since) ? placeOn(before, since) : at;
    const ms = 1000 * seconds;
    if (before && ref.current) {
      run.current ??= new Animation(new KeyframeEffect(ref.current, null, { fill: 'forwards' }));
      const effect = run.current.effect as KeyframeEffect;
      effect.setKeyframes({ transform: [translation(from), translation(at)] });
      effect.updateTiming({ duration: ms });
      // Else it would begin with the next picture, and the car would stand until then.
      run.current.startTime = since;
    }
    way.current = { from, to: at, lapPct, since, ms };
  });
  return { ref, style };
}

function placeOn({ from, to, since, ms }: Way, now: number): Point {
  return now < since + ms ? lerpPoint(from, to, (now - since) / ms) : to;
}

function translation({ x, y }: Point): string {
  return `translate(${x.toFixed(1)}px, ${y.toFixed(1)}px)`;
}

function isJump(before: Way, lapPct: number, now: number): boolean {
  const way = Math.abs(lapPct - before.lapPct) % 1;
  return Math.min(way, 1 - way) > (now - before.since > SILENCE_MS ? JUMP_LAPS_AFTER_SILENCE : JUMP_LAPS);
}
