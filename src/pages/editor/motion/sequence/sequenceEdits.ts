// Changes of a sequence: which layers show one after another, and for how long.
import type { GraphicDoc, GraphicSequence, SequenceStep } from '#common/document/format/document.ts';
import { sequenceLimits as limits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { newId } from '../../doc/newId.ts';

/** Long enough to read a name and a few figures. */
const USUAL_HOLD_MS = 3000;

const newStep = (targets: readonly string[]): SequenceStep => ({
  id: newId('step'),
  targets,
  holdMs: USUAL_HOLD_MS,
});

export const setSequence =
  (sequence: GraphicSequence | undefined) =>
  (doc: GraphicDoc): GraphicDoc =>
    patched(doc, { sequence });

export const newSequence = (ids: readonly string[]): GraphicSequence => ({ steps: [newStep(ids)] });

export function addStep(sequence: GraphicSequence, ids: readonly string[]): GraphicSequence {
  return { ...sequence, steps: [...sequence.steps, newStep(ids)] };
}

export function moveStep(sequence: GraphicSequence, id: string, by: -1 | 1): GraphicSequence {
  const { steps } = sequence;
  const index = steps.findIndex((step) => step.id === id);
  const [moved, other] = [steps[index], steps[index + by]];
  return moved && other ? { ...sequence, steps: steps.with(index, other).with(index + by, moved) } : sequence;
}

/** With its last step the sequence is gone. */
export function removeStep(sequence: GraphicSequence, id: string): GraphicSequence | undefined {
  const steps = sequence.steps.filter((step) => step.id !== id);
  return steps.length > 0 ? { ...sequence, steps } : undefined;
}

/** What says nothing more than usual isn't stored. */
export function patchStep(
  sequence: GraphicSequence,
  id: string,
  change: Partial<Omit<SequenceStep, 'id'>>,
): GraphicSequence {
  const steps = sequence.steps.map((step) => {
    if (step.id !== id) return step;
    const { holdMs, offsetMs = 0, start, stay, ...others } = { ...step, ...change };
    const offset = clamp(Math.round(offsetMs), -limits.offsetMs, limits.offsetMs);
    return {
      ...others,
      holdMs: clamp(Math.round(holdMs), ...limits.holdMs),
      ...(offset !== 0 && { offsetMs: offset }),
      ...(start === 'with' && { start }),
      ...(stay === true && { stay }),
    };
  });
  return { ...sequence, steps };
}
