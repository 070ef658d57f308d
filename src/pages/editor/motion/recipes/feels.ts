// How quickly the layers of a graphic come and go, all together.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import type { MotionFeel } from '#common/domain/themes/scales.ts';
import { patched } from '#common/lib/patched.ts';
import { LONG_ENTRANCE_MS } from '../../checks/limits.ts';

export interface FeelTiming {
  readonly enterMs: number;
  readonly exitMs: number;
  /** From the beginning of one layer to that of the next. */
  readonly stepMs: number;
}

/** They have the names of the looks' paces, and hold before the look on air adds its own. */
export const feelTimings: Readonly<Record<MotionFeel, FeelTiming>> = {
  calm: { enterMs: 620, exitMs: 400, stepMs: 90 },
  broadcast: { enterMs: 420, exitMs: 280, stepMs: 60 },
  punchy: { enterMs: 280, exitMs: 180, stepMs: 40 },
};
export const feels = Object.keys(feelTimings) as MotionFeel[];

/** A graphic of many layers has to be in the picture in time, too. */
export function stepFor({ elements }: GraphicDoc, feel: MotionFeel): number {
  const { enterMs, stepMs } = feelTimings[feel];
  return Math.min(stepMs, Math.floor((LONG_ENTRANCE_MS - enterMs) / Math.max(1, elements.length - 1)));
}

/** That of all motions of the graphic; null without one. */
export function detectFeel({ elements }: GraphicDoc): MotionFeel | null {
  const [enters, exits] = (['enter', 'exit'] as const).map((side) =>
    elements.flatMap((element) => (moves(element[side]) ? element[side].durationMs : [])),
  );
  if (!enters?.length && !exits?.length) return null;
  const fits = ({ enterMs, exitMs }: FeelTiming) =>
    !!enters?.every((ms) => ms === enterMs) && !!exits?.every((ms) => ms === exitMs);
  return feels.find((feel) => fits(feelTimings[feel])) ?? null;
}

/** What moves goes on as it did, at another pace. */
export const applyFeel =
  (feel: MotionFeel) =>
  (doc: GraphicDoc): GraphicDoc => {
    const { enterMs, exitMs } = feelTimings[feel];
    const stepMs = stepFor(doc, feel);
    const lasting = (motion: MotionSpec | undefined, durationMs: number) =>
      moves(motion) ? patched(motion, { durationMs }) : motion;
    const elements = doc.elements.map((element): GraphicElement => {
      const paced = patched(element, {
        enter: lasting(element.enter, enterMs),
        exit: lasting(element.exit, exitMs),
      });
      if (paced.type !== 'repeater') return paced;
      const { rowEnter, rowExit, rowStagger } = paced;
      return patched(paced, {
        rowEnter: lasting(rowEnter, enterMs),
        rowExit: lasting(rowExit, exitMs),
        rowStagger: rowStagger && { ...rowStagger, stepMs: feelTimings[feel].stepMs },
      });
    });
    return patched(doc, { elements, stagger: doc.stagger && { stepMs } });
  };

export function moves(motion: MotionSpec | undefined): motion is MotionSpec {
  return motion !== undefined && motion.kind !== 'none';
}
