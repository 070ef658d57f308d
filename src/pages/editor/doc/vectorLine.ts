// The lines of a drawing: all of them together.
import equal from 'fast-deep-equal';
import type { VectorElement, VectorPath } from '#common/document/format/elements.ts';
import { vectorLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';

/** Dashes and gaps, in widths of the line. */
const patterns = { solid: [], dashed: [4, 3], dotted: [1, 2], dashDot: [4, 2, 1, 2] } as const;
export type VectorDash = keyof typeof patterns;
export const vectorDashes = Object.keys(patterns) as VectorDash[];

type Stroke = NonNullable<VectorPath['stroke']>;

export interface VectorLine {
  /** "custom" also when its lines differ. */
  readonly dash: VectorDash | 'custom';
  /**
   * That of the first visible line, even if others differ.
   */
  readonly cap: NonNullable<Stroke['cap']>;
  readonly hasLines: boolean;
}

export function vectorLine({ paths }: VectorElement): VectorLine {
  const strokes = paths.flatMap(({ stroke }) => (stroke && stroke.width > 0 ? [stroke] : []));
  const [first] = strokes;
  // Each line is compared with the pattern at its own width: "dashed" is [8, 6] at width 2 and [4,
  // 3] at width 1, and both together still read as "dashed". Without any visible line the first
  // name, "solid", matches.
  const dash = vectorDashes.find((name) =>
    strokes.every((stroke) => equal(stroke.dash ?? [], dashOf(name, stroke))),
  );
  return { dash: dash ?? 'custom', cap: first?.cap ?? 'butt', hasLines: first !== undefined };
}

export const withVectorDash = (element: VectorElement, dash: VectorDash): VectorElement =>
  withStrokes(element, (stroke) => {
    const pattern = dashOf(dash, stroke);
    // Solid is stored as no dash at all, which vectorLine reads as an empty pattern.
    return patched(stroke, { dash: pattern.length > 0 ? pattern : undefined });
  });

export const withVectorCap = (element: VectorElement, cap: VectorLine['cap']): VectorElement =>
  withStrokes(element, (stroke) => patched(stroke, { cap: cap === 'butt' ? undefined : cap }));

/**
 * Used for writing and for reading, so a pattern cut off at the longest dash allowed is still
 * recognised afterwards.
 */
const dashOf = (dash: VectorDash, { width }: Stroke): readonly number[] =>
  patterns[dash].map((times) => Math.min(vectorLimits.dash[1], times * width));

/**
 * Shapes without a stroke stay as they are: a change of dash or cap doesn't give them a line.
 */
const withStrokes = (element: VectorElement, change: (stroke: Stroke) => Stroke): VectorElement =>
  patched(element, {
    paths: element.paths.map((path) => (path.stroke ? patched(path, { stroke: change(path.stroke) }) : path)),
  });
