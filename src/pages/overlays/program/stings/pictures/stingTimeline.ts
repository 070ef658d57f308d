// All that moves in a sting. Each property of an element gets one animation over the whole length: two of them, in and
// out, would take it off the compositor, and every frame would be painted.
import { type Ease, linear, partOfCurve } from './easing.ts';

/** `offset`: share of the way, as for the browser's own keyframes. */
export type Frame = Readonly<Record<string, string | number | undefined>>;

export interface StingTimeline {
  /** A stretch of an element's way, in ms from the sting's start. What runs later on takes over. */
  run(element: Element, frames: readonly Frame[], atMs: number, ms: number, ease?: Ease): void;
  /** Stands at its first frame. */
  build(): readonly Animation[];
}

interface Point {
  readonly at: number;
  readonly value: string | number;
  /** Of the way to the next point. */
  readonly easing: string;
}

type Stretch = readonly [Point, ...Point[]];

export function createStingTimeline(): StingTimeline {
  const ways = new Map<Element, Map<string, Stretch[]>>();
  return {
    run(element, frames, atMs, ms, ease = linear) {
      const properties = ways.get(element) ?? new Map<string, Stretch[]>();
      ways.set(element, properties);
      const names = new Set(frames.flatMap((frame) => Object.keys(frame)));
      names.delete('offset');
      for (const name of names) {
        const stretch = pointsOf(frames, name, Math.max(0, atMs), Math.max(1, ms), ease);
        properties.set(name, [...(properties.get(name) ?? []), stretch]);
      }
    },
    build() {
      const all = [...ways].flatMap(([element, properties]) =>
        [...properties].map(([name, stretches]) => ({ element, name, points: joined(stretches) })),
      );
      const duration = Math.max(1, ...all.map(({ points }) => points.at(-1)?.at ?? 0));
      return all.map(({ element, name, points }) => {
        const last = points.slice(-1).map((point) => ({ ...point, at: duration }));
        // Without one at the end the browser moves back to where the element stood before.
        const frames = [...points, ...last].map(({ at, value, easing }) => ({
          [name]: value,
          offset: Math.min(1, at / duration),
          easing,
        }));
        const animation = element.animate(frames, { duration, fill: 'both' });
        animation.pause();
        animation.currentTime = 0;
        return animation;
      });
    },
  };
}

function pointsOf(frames: readonly Frame[], name: string, at: number, ms: number, ease: Ease): Stretch {
  const last = frames.length - 1;
  const shares = frames.flatMap((frame, index) => {
    const value = frame[name];
    return value === undefined ? [] : [{ value, share: Number(frame.offset ?? index / last) }];
  });
  if ('steps' in ease && shares.length > 2) return steppedPoints(shares, ease.steps, at, ms);
  const points = shares.map(({ value, share }, index): Point => {
    const next = shares[index + 1];
    if ('steps' in ease) return { at: at + ms * share, value, easing: `steps(${ease.steps})` };
    const part = partOfCurve(ease, share, next?.share ?? 1);
    return { at: at + ms * part.startsAt, value, easing: next ? part.css : 'linear' };
  });
  return points as unknown as Stretch;
}

interface Share {
  readonly value: string | number;
  readonly share: number;
}

/** Only for numbers: what the frames come to at each jump. */
function steppedPoints(shares: readonly Share[], steps: number, at: number, ms: number): Stretch {
  const valueAt = (share: number) => {
    const next = Math.max(
      1,
      shares.findIndex((one) => one.share >= share),
    );
    const [from, to] = [shares[next - 1], shares[next]];
    if (!from || !to) return 0;
    const way = (share - from.share) / (to.share - from.share || 1);
    return Number(from.value) + (Number(to.value) - Number(from.value)) * way;
  };
  const points = Array.from({ length: steps + 1 }, (_, step) => ({
    at: at + (ms * step) / steps,
    value: valueAt(step / steps),
    easing: 'steps(1)',
  }));
  return points as unknown as Stretch;
}

/** From 0 on: before the first stretch and between two the element stays as it is. */
function joined(stretches: readonly Stretch[]): readonly Point[] {
  const points: Point[] = [];
  for (const stretch of stretches.toSorted(([a], [b]) => a.at - b.at)) {
    const [first] = stretch;
    while ((points.at(-1)?.at ?? -1) > first.at) points.pop();
    const before = points.pop();
    if (before) points.push({ ...before, easing: before.at < first.at ? 'steps(1)' : before.easing });
    else if (first.at > 0) points.push({ at: 0, value: first.value, easing: 'steps(1)' });
    points.push(...stretch);
  }
  return points;
}
