// Changes of a sequence: which layers show one after another, and for how long.
import type { GraphicDoc, GraphicSequence, SequenceStep } from '#common/document/format/document.ts';
import { isGroupableType } from '#common/document/format/elementTypes.ts';
import { sequenceLimits as limits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../../doc/edit.ts';
import { createGroup } from '../../doc/groups.ts';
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

/**
 * Puts layers into a step, whole groups as such. More than a step takes become a group, too: else no card could be one.
 * `has`: what the step shows already.
 */
export const showLayers =
  (
    ids: readonly string[],
    place: (targets: readonly string[]) => GraphicSequence,
    has: readonly string[] = [],
  ): Edit =>
  (doc) => {
    const groups = (doc.groups ?? []).filter(({ repeaterId }) => repeaterId === undefined);
    const whole = groups.filter(({ elementIds }) => elementIds.every((id) => ids.includes(id)));
    const loose = ids.filter((id) => !whole.some(({ elementIds }) => elementIds.includes(id)));
    const targets = [...has, ...whole.map(({ id }) => id), ...loose];
    if (targets.length <= limits.targets) return setSequence(place(targets))(doc);
    const isFree = (id: string) =>
      !groups.some(({ elementIds }) => elementIds.includes(id)) &&
      doc.elements.some((element) => element.id === id && isGroupableType(element.type));
    const members = loose.filter(isFree);
    const grouped = createGroup()(doc, { ids: members });
    const group = 'groups' in grouped ? grouped.groups?.at(-1) : undefined;
    if (!group || !('groups' in grouped)) return grouped;
    return setSequence(place([...targets.filter((id) => !members.includes(id)), group.id]))(grouped);
  };

export const newSequence = (ids: readonly string[]): GraphicSequence => ({ steps: [newStep(ids)] });

export function addStep(sequence: GraphicSequence, ids: readonly string[]): GraphicSequence {
  return { ...sequence, steps: [...sequence.steps, newStep(ids)] };
}

export function moveStep(sequence: GraphicSequence, id: string, by: -1 | 1): GraphicSequence {
  const index = sequence.steps.findIndex((step) => step.id === id);
  const [moved, other] = [sequence.steps[index], sequence.steps[index + by]];
  if (!moved || !other) return sequence;
  const [first, ...others] = sequence.steps.with(index, other).with(index + by, moved);
  // The first begins with the sequence, and has no field for a shift.
  return {
    ...sequence,
    steps: first ? [patched(first, { start: undefined, offsetMs: undefined }), ...others] : [],
  };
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
