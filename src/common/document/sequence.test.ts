/*
 * Runs the planner and the checker of sequences on a graphic of three elements, two of them in a
 * group. The planner tests compare times that can be added up by hand; the last test feeds the
 * checker whole sequences and compares fault codes. Helpers at the top supply everything but the
 * detail under test.
 */
import { expect, test } from 'vitest';
import type { GraphicSequence } from './format/document.ts';
import { planSequenceSteps, validateSequence } from './sequence.ts';

const elementIds = new Set(['a', 'b', 'c']);
const groups = [{ id: 'g', elementIds: ['b', 'c'] }];
/**
 * The same for every element, so a step of 1000 ms lasts 300 + 1000 + 200 = 1500 ms, whatever it
 * targets.
 */
const animMs = () => ({ enterMs: 300, exitMs: 200 });
/**
 * What is in "more" comes last and wins over the defaults, even when it is undefined.
 */
const step = (id: string, more = {}) => ({ id, targets: ['a'], holdMs: 1000, ...more });
const plan = (...steps: GraphicSequence['steps']) => planSequenceSteps({ steps }, animMs, elementIds, groups);
const times = (...steps: GraphicSequence['steps']) =>
  plan(...steps).steps.map(({ startMs, shownMs, exitMs, endMs }) => [startMs, shownMs, exitMs, endMs]);

test('a step begins after the one before, or with it', () => {
  expect(times(step('1'), step('2'))).toEqual([
    [0, 300, 1300, 1500],
    [1500, 1800, 2800, 3000],
  ]);
  // The first step can't begin before 0, so its -500 has no effect. The second counts from that
  // start: 0 + 250.
  expect(times(step('1', { offsetMs: -500 }), step('2', { start: 'with', offsetMs: 250 }))[1]?.[0]).toBe(250);
});

test('what stays, stays to the end; a group plays each of its members once', () => {
  const { steps, totalMs, targeted } = plan(
    step('1', { stay: true, targets: ['g', 'b', 'gone'] }),
    step('2'),
  );
  // The first step has no exit, so the second begins at 1300 and ends at 1300 + 300 + 1000 + 200 =
  // 2800. The first is then stretched to that end.
  expect(steps[0]).toMatchObject({ elementIds: ['b', 'c'], exitMs: 2800, endMs: 2800 });
  expect(totalMs).toBe(2800);
  expect([...targeted]).toEqual(['b', 'c', 'a']);
});

test('an unchecked sequence is brought into range', () => {
  expect(times(step('1', { offsetMs: Number.NaN, holdMs: -5 }))).toEqual([[0, 300, 300, 500]]);
  expect(planSequenceSteps(undefined, animMs, elementIds, groups)).toMatchObject({ steps: [], totalMs: 0 });
});

const place = { elementIds, groups, groupIds: new Set(['g']), sessionTriggerIds: new Set(['t']), animMs };
test.each<[string | null, unknown]>([
  [null, undefined],
  [
    null,
    { steps: [step('1', { targets: ['a', 'g'] })], loop: true, loopGapMs: 5, startOn: { trigger: 't' } },
  ],
  ['sequence_invalid', { steps: [] }],
  ['sequence_invalid', { steps: [step('1'), step('1')] }],
  ['sequence_invalid', { steps: [step('1', { targets: ['a', 'a'] })] }],
  ['sequence_invalid', { steps: [step('1', { targets: ['d'] })] }],
  ['sequence_invalid', { steps: [step('1', { holdMs: undefined })] }],
  ['sequence_invalid', { steps: [step('1')], startOn: { trigger: 'car' } }],
  ['sequence_too_long', { steps: Array.from({ length: 7 }, (_, i) => step(`${i}`, { holdMs: 600_000 })) }],
])('%s: %j', (error, sequence) => expect(validateSequence(sequence, place)).toBe(error));
