// When the parts of a graphic come and go, in ms from its start, and changes of that.
import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Edit, Refusal } from './edit.ts';

/** Of one element of the graphic itself: lists and stacks are one each. */
export interface LayerTiming {
  readonly id: string;
  /** In the order in which they are drawn. */
  readonly index: number;
  /** Before that the stagger of the graphic doesn't let it begin. */
  readonly minimumStart: number;
  readonly start: number;
  readonly duration: number;
  /** From when the graphic leaves. */
  readonly exitDelay: number;
  readonly exitDuration: number;
}

export interface MotionTimeline {
  readonly rows: readonly LayerTiming[];
  readonly enterEnd: number;
  readonly exitStart: number;
  readonly total: number;
}

const LONGEST_HOLD_MS = 10_000;

export function layerTimings({ elements, stagger }: GraphicDoc): LayerTiming[] {
  const step = stagger?.stepMs ?? 0;
  return elements.map(({ id, enter, exit }, index) => ({
    id,
    index,
    minimumStart: index * step,
    start: moves(enter) ? (enter.delayMs ?? 0) + index * step : 0,
    duration: moves(enter) ? enter.durationMs : 0,
    exitDelay: moves(exit) ? (exit.delayMs ?? 0) : 0,
    exitDuration: moves(exit) ? exit.durationMs : 0,
  }));
}

/** `holdMs`: how long the graphic stays between its way in and its way out. */
export function docMotionLength(doc: GraphicDoc, holdMs: number): MotionTimeline {
  const rows = layerTimings(doc);
  const lists = doc.elements.flatMap((element) =>
    element.type === 'repeater' ? [listEnd(element, doc.stagger?.stepMs ?? 0)] : [],
  );
  const enterEnd = Math.max(0, ...rows.map(({ start, duration }) => start + duration), ...lists);
  const exitStart = enterEnd + clamp(holdMs, 0, LONGEST_HOLD_MS);
  const leaving = Math.max(0, ...rows.map(({ exitDelay, exitDuration }) => exitDelay + exitDuration));
  return { rows, enterEnd, exitStart, total: Math.max(1, exitStart + leaving) };
}

function listEnd(list: RepeaterElement, step: number): number {
  const last = Math.max(0, repeaterRowCount(list) - 1);
  const end = (motion: MotionSpec | undefined, late: number) =>
    moves(motion) ? (motion.delayMs ?? 0) + late + motion.durationMs : 0;
  return Math.max(
    end(list.rowEnter, last * (list.rowStagger?.stepMs ?? 0)),
    ...[...list.row, ...(list.groupHeader ?? [])].map(({ enter }) => end(enter, last * step)),
  );
}

export type RetimeChange =
  /** One earlier or later among the layers that come in. */
  | { readonly type: 'order'; readonly direction: -1 | 1 }
  /** In ms. */
  | { readonly type: 'start' | 'duration' | 'exitDuration'; readonly value: number };

/** Between two layers whose order was changed, ms. */
const LEAST_DISTANCE_MS = 100;
/** How a layer moves that didn't until now. */
const usual: MotionSpec = { kind: 'fade', durationMs: 420 };

/** Says why in a text when it can't be: a layer that is locked keeps its times. */
export const retimeLayer =
  (layerId: string, change: RetimeChange): Edit =>
  (doc) => {
    const timing = layerTimings(doc).find(({ id }) => id === layerId);
    if (!timing) return refused('missingLayer');
    const elements =
      change.type === 'order' ? reordered(doc, timing, change.direction) : timed(doc, timing, change);
    if ('refused' in elements) return elements;
    const touchesLocked = doc.elements.some(
      (element, index) => element.locked && !equal(element, elements[index]),
    );
    if (touchesLocked) return refused('locked');
    return equal(elements, doc.elements) ? doc : { ...doc, elements };
  };

type Retimed = readonly GraphicElement[] | Refusal;

function timed(
  { elements }: GraphicDoc,
  timing: LayerTiming,
  { type, value }: Exclude<RetimeChange, { type: 'order' }>,
): Retimed {
  if (!Number.isFinite(value) || value < 0) return refused('negative');
  const ms = Math.round(value);
  if (type === 'start') {
    const started = startingAt(elements, timing, ms);
    return started ?? refused('minimumStart', { seconds: Number((timing.minimumStart / 1000).toFixed(1)) });
  }
  if (ms > motionLimits.durationMs[1]) return refused('tooLong');
  const side = type === 'duration' ? 'enter' : 'exit';
  return elements.map((element) =>
    element.id === timing.id
      ? { ...element, [side]: { ...(moves(element[side]) ? element[side] : usual), durationMs: ms } }
      : element,
  );
}

/** The moments at which layers begin stay; who begins when changes. */
function reordered(doc: GraphicDoc, { id }: LayerTiming, direction: -1 | 1): Retimed {
  const order = layerTimings(doc).toSorted((a, b) => a.start - b.start || a.index - b.index);
  const at = order.findIndex((timing) => timing.id === id);
  const [moved, other] = [order[at], order[at + direction]];
  if (!moved || !other) return doc.elements;
  const slots = order.map(({ start }) => start);
  const next = order.with(at, other).with(at + direction, moved);
  let elements = doc.elements;
  let previous = -LEAST_DISTANCE_MS;
  for (const [index, timing] of next.entries()) {
    previous = Math.max(slots[index] ?? 0, previous + LEAST_DISTANCE_MS, timing.minimumStart);
    const started = startingAt(elements, timing, previous);
    if (!started) return refused('orderTooLong');
    elements = started;
  }
  return elements;
}

/** Null when the stagger or the longest delay don't allow it. */
function startingAt(
  elements: readonly GraphicElement[],
  { id, minimumStart }: LayerTiming,
  start: number,
): readonly GraphicElement[] | null {
  const delayMs = Math.round(start - minimumStart);
  const [least, most] = motionLimits.delayMs;
  if (delayMs < least || delayMs > most) return null;
  return elements.map((element) => {
    const { enter } = element;
    if (element.id !== id || (moves(enter) && (enter.delayMs ?? 0) === delayMs)) return element;
    return { ...element, enter: { ...(moves(enter) ? enter : usual), delayMs } };
  });
}

function refused(text: string, vars?: Refusal['vars']): Refusal {
  return { refused: `control.builder.motionTiming.err.${text}`, ...(vars && { vars }) };
}

function moves(motion: MotionSpec | undefined): motion is MotionSpec {
  return motion !== undefined && motion.kind !== 'none';
}
