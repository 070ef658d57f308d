import equal from 'fast-deep-equal';
import { useLayoutEffect, useRef } from 'react';
import type { RowSubject } from './RowContexts.tsx';

interface Strip {
  readonly items: readonly RowSubject[];
  /** Width of an item with its gap, px. */
  readonly step: number;
  readonly cycle: number;
  readonly durationMs: number;
  readonly toRight: boolean;
}

/**
 * For the node that moves: a running strip whose items become more or fewer would jump, as its movement is as long as they
 * are. Here it goes on from where it is, and what is being read keeps its place when a newer record comes before it.
 */
export function useSteadyStrip(strip: Strip) {
  const node = useRef<HTMLDivElement>(null);
  const last = useRef(strip);
  const { items, cycle, durationMs, toRight } = strip;
  useLayoutEffect(() => {
    const before = last.current;
    last.current = strip;
    const isSame = cycle === before.cycle && durationMs === before.durationMs;
    if (isSame && items.every((item, index) => recordOf(item) === recordOf(before.items[index]))) return;
    const run = node.current?.getAnimations()[0];
    if (typeof run?.currentTime !== 'number') return;
    const passed = (run.currentTime / before.durationMs) % 1;
    const left = (before.toRight ? 1 - passed : passed) * before.cycle;
    const part = (keptEdge(before, strip, left) / cycle) % 1;
    run.currentTime = (toRight ? 1 - part : part) * durationMs;
  }, [items, cycle, durationMs, toRight]);
  return node;
}

/** Cars and drivers have none: they change places within the strip. */
function recordOf(subject: RowSubject | undefined) {
  return subject?.item?.item;
}

/** Where the record at the left edge of the frame stands now, with as much of it in the picture. All in px. */
function keptEdge(before: Strip, { items, step }: Strip, left: number): number {
  const record = recordOf(before.items[Math.floor(left / before.step) % before.items.length]);
  const place = record ? items.findIndex((item) => equal(recordOf(item), record)) : -1;
  return place < 0 ? left : place * step + (left % before.step);
}
