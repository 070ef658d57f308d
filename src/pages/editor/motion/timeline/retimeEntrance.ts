import type { GraphicDoc } from '#common/document/format/document.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { clamp } from '#common/lib/clamp.ts';
import { docMotionLength } from '../../doc/timing.ts';

/** "move": earlier or later. "stretch": shorter or longer. */
export type RetimeMode = 'move' | 'stretch';

/** Shorter, nobody sees that anything moves, ms. */
const SHORTEST_MS = 50;
/** Times stay as round as they were, ms. */
const STEP_MS = 10;

/** The very same entrance when nothing changes. */
export function retimeEntrance(enter: MotionSpec, mode: RetimeMode, byMs: number): MotionSpec {
  const by = Math.round(byMs / STEP_MS) * STEP_MS;
  const { delayMs = 0, durationMs } = enter;
  if (mode === 'move') {
    const delay = clamp(delayMs + by, ...motionLimits.delayMs);
    return delay === delayMs ? enter : { ...enter, delayMs: delay };
  }
  const duration = clamp(durationMs + by, Math.min(SHORTEST_MS, durationMs), motionLimits.durationMs[1]);
  return duration === durationMs ? enter : { ...enter, durationMs: duration };
}

/** Between two marks of the scale, ms. */
const scales = [100, 200, 500, 1000, 2000, 5000];
const MOST_MARKS = 5;

/** How much time the timeline shows: all that moves, and room to drag it later. */
export function timelineScale(doc: GraphicDoc): {
  readonly spanMs: number;
  readonly marks: readonly number[];
} {
  const keys = doc.elements.flatMap(({ keyframes = [] }) => keyframes.flatMap((track) => track.keys));
  const end = Math.max(docMotionLength(doc, 0).enterEnd, ...keys.map(({ t }) => t), 500);
  const spanMs = Math.ceil((end * 1.25) / 100) * 100;
  const step = scales.find((one) => spanMs / one <= MOST_MARKS) ?? spanMs;
  // A mark near the end would stand under the heading of the exits.
  const count = Math.ceil((spanMs * 0.76) / step);
  return { spanMs, marks: Array.from({ length: count }, (_, index) => index * step) };
}
