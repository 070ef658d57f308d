import { expect, test } from 'vitest';
import type { GraphicSequence, SequenceStep } from '#common/document/format/document.ts';
import { moveStep, patchStep, removeStep } from './sequenceEdits.ts';

const step: SequenceStep = { id: 'a', targets: ['x'], holdMs: 1000 };
const other: SequenceStep = { ...step, id: 'b', start: 'with', offsetMs: -500, stay: true };
const sequence: GraphicSequence = { steps: [step, other], loop: true };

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
  expect(next.steps).toStrictEqual([step, expected]);
});

test('steps change places, and the last one takes the sequence with it', () => {
  expect(moveStep(sequence, 'b', -1).steps).toEqual([other, step]);
  expect(moveStep(sequence, 'b', 1)).toBe(sequence);
  expect(removeStep(sequence, 'a')).toEqual({ steps: [other], loop: true });
  expect(removeStep({ steps: [step] }, 'a')).toBeUndefined();
});
