/*
 * Checks the edits of a sequence: changing, moving and removing steps, and putting layers into
 * one. The first tests share two steps and a sequence, which is possible because the edits return
 * new objects and leave these alone. The last one needs a document, as showLayers may add a group
 * to it.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc, GraphicSequence, SequenceStep } from '#common/document/format/document.ts';
import { moveStep, newSequence, patchStep, removeStep, showLayers } from './sequenceEdits.ts';

/**
 * Has no optional field, so any that turns up in a result was added by the edit.
 */
const step: SequenceStep = { id: 'a', targets: ['x'], holdMs: 1000 };
/**
 * Has every optional field set to something unusual, so that it shows when one is lost or dropped.
 */
const other: SequenceStep = { ...step, id: 'b', start: 'with', offsetMs: -500, stay: true };
const sequence: GraphicSequence = { steps: [step, other], loop: true };

// Times are rounded, then limited: 2234.6 gives 2235, -1 gives 0. In the last row the usual values
// make their keys disappear.
test.each<[change: Parameters<typeof patchStep>[2], expected: object]>([
  [{ holdMs: 2234.6 }, { ...other, holdMs: 2235 }],
  [{ holdMs: -1 }, { ...other, holdMs: 0 }],
  [{ holdMs: 1e9 }, { ...other, holdMs: 600_000 }],
  [{ offsetMs: -1e9 }, { ...other, offsetMs: -60_000 }],
  [
    { offsetMs: 0, start: 'after', stay: false },
    { id: 'b', targets: ['x'], holdMs: 1000 },
  ],
])('a step with %j', (change, expected) => {
  const next = patchStep(sequence, 'b', change);
  // Strict, because a key set to undefined would pass toEqual, but here it has to be gone.
  expect(next.steps).toStrictEqual([step, expected]);
});

test('steps change places, and the last one takes the sequence with it', () => {
  // Without its shift, which the first step has no field for.
  expect(moveStep(sequence, 'b', -1).steps).toStrictEqual([{ ...step, id: 'b', stay: true }, step]);
  // The last step has no neighbour to change with, so the same object comes back.
  expect(moveStep(sequence, 'b', 1)).toBe(sequence);
  expect(removeStep(sequence, 'a')).toEqual({ steps: [other], loop: true });
  expect(removeStep({ steps: [step] }, 'a')).toBeUndefined();
});

// 24 layers still fit as single targets; 29 are too many and become one group. Its id is made at
// run time, so `shown` gets it from the result.
test.each<[layers: number, shown: (groupId: string | undefined) => unknown]>([
  [24, () => Array.from({ length: 24 }, (_, at) => `e${at}`)],
  [29, (group) => [group]],
])('a step shows %i layers', (layers, shown) => {
  const elements = Array.from({ length: layers }, (_, at) => ({ id: `e${at}`, type: 'panel' }));
  const doc = { elements } as unknown as GraphicDoc;
  const ids = elements.map(({ id }) => id);
  const next = showLayers(ids, newSequence)(doc, { ids }) as GraphicDoc;
  expect(next.sequence?.steps[0]?.targets).toEqual(shown(next.groups?.[0]?.id));
  // A whole group is one target.
  const again = showLayers(ids, newSequence)(next, { ids }) as GraphicDoc;
  // The selection now covers the whole group, so no second one may be made.
  expect(again.groups).toEqual(next.groups);
  expect(again.sequence?.steps[0]?.targets).toEqual(next.sequence?.steps[0]?.targets);
});
