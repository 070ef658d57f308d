// Layers come in one after another.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { docLimits, motionLimits } from '#common/document/format/limits.ts';
import type { Frame } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { moves } from './feels.ts';

/** "layers": as they lie on each other, the lowest first. */
export const cascadeOrders = ['layers', 'topDown', 'bottomUp', 'centreOut'] as const;
export type CascadeOrder = (typeof cascadeOrders)[number];

/** The first in the picture has the smallest key. */
const keys: Readonly<Record<Exclude<CascadeOrder, 'layers'>, (frame: Frame, height: number) => number>> = {
  topDown: ({ y }) => y,
  bottomUp: ({ y, h }) => -(y + h),
  centreOut: ({ y, h }, height) => Math.abs(y + h / 2 - height / 2),
};

/** A step of 0 in the order of the layers: all at once. */
export const cascadeEntrances =
  (order: CascadeOrder, wantedMs: number) =>
  (doc: GraphicDoc): GraphicDoc => {
    const stepMs = clamp(Math.round(wantedMs), 0, docLimits.staggerMs);
    const { elements, box } = doc;
    const late = (index: number, delayMs: number) => {
      const element = elements[index];
      if (!element?.enter) return element;
      return patched(element, { enter: patched(element.enter, { delayMs: delayMs || undefined }) });
    };
    if (order === 'layers')
      return patched(doc, {
        elements: elements.map((_, index) => late(index, 0)),
        stagger: stepMs > 0 ? { stepMs } : undefined,
      });
    const keyOf = keys[order];
    const slots = elements
      .map(({ frame }, index) => ({ index, key: keyOf(frame, box.h) }))
      .toSorted((a, b) => a.key - b.key)
      .map(({ index }) => index);
    return patched(doc, {
      elements: elements.map((element, index) =>
        moves(element.enter)
          ? late(index, Math.min(slots.indexOf(index) * stepMs, motionLimits.delayMs[1]))
          : element,
      ),
      stagger: undefined,
    });
  };

/** Whether any layer waits for another one. */
export function hasCascade({ elements, stagger }: GraphicDoc): boolean {
  return stagger !== undefined || elements.some(({ enter }) => (enter?.delayMs ?? 0) > 0);
}
