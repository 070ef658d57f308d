/*
 * Turns a preset's id into an edit of the selected elements. The edit looks the preset up and has
 * `changeElements` pass each element through `withPreset`; an unknown id leaves the graphic as it
 * is.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type MotionPresetId, type MotionSpec, motionPresets } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from './edit.ts';
import { changeElements } from './elements.ts';
import { exitFor } from './exits.ts';

interface Motions {
  readonly id: string;
  readonly enter?: MotionSpec;
  readonly exit?: MotionSpec;
  readonly emphasis?: GraphicElement['emphasis'];
}

/** Gives the selected elements the entrance of the preset, with an exit that goes with it, or else its emphasis. */
export const applyMotionPreset =
  (id: MotionPresetId): Edit =>
  (doc, selection) => {
    const preset: Motions | undefined = motionPresets.find((one) => one.id === id);
    return preset ? changeElements(doc, selection, (element) => withPreset(element, preset)) : doc;
  };

/**
 * An entrance goes first: the emphasis of a preset that has both is not used.
 */
export function withPreset(element: GraphicElement, { enter, exit, emphasis }: Motions): GraphicElement {
  if (!enter) return emphasis ? patched(element, { emphasis }) : element;
  const { enter: before, exit: left } = element;
  // The element's own delay outlasts the preset's, so layers staggered by 0, 100 and 200 ms stay
  // so. Without an exit in the preset, an existing one is matched to the new entrance at its old
  // duration, and none is added.
  return patched(element, {
    enter: { ...enter, ...(before?.delayMs && { delayMs: before.delayMs }) },
    exit: exit ?? (left && exitFor(enter, 'match', left.durationMs)),
  });
}
