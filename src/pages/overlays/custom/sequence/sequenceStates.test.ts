/*
 * Checks the timetable of sequences in plain numbers, without a page or real timers. `play` plans
 * a sequence, then hops from one boundary to the next and notes the phases at each, so a missing
 * or superfluous boundary fails a test just as a wrong phase does. The last test covers what
 * remains of a sequence after deletions.
 */
import { expect, test } from 'vitest';
import type { GraphicSequence } from '#common/document/format/document.ts';
import { planSequenceSteps } from '#common/document/sequence.ts';
import { nextSequenceBoundary, pruneSequenceTargets, sequenceStates } from './sequenceStates.ts';

/**
 * `more` is spread last, so a test can replace the single target that is taken from the id.
 */
const step = (id: string, holdMs: number, more = {}) => ({ id, targets: [id], holdMs, ...more });

/** Everything comes in 100 ms and goes in 50. */
function play(sequence: GraphicSequence, untilMs: number) {
  const ids = new Set(sequence.steps.flatMap(({ targets }) => targets));
  const plan = planSequenceSteps(sequence, () => ({ enterMs: 100, exitMs: 50 }), ids, []);
  const seen: string[] = [];
  let now: number | null = 0;
  while (now !== null && now <= untilMs) {
    const states = [...sequenceStates(plan, now)].map(([id, phase]) => `${id} ${phase}`).join(', ');
    seen.push(`${now}: ${states}`.trim());
    // Null ends the walk once a sequence without a loop is over; a loop has no end, so `untilMs`
    // stops it.
    now = nextSequenceBoundary(plan, now);
  }
  return seen;
}

test('parts come one after another; what stays is there when all is over', () => {
  // The hold counts from the end of the entrance: b is shown at 100, leaves at 400 and is gone at
  // 450.
  expect(play({ steps: [step('a', 200, { stay: true }), step('b', 300, { start: 'with' })] }, 5000)).toEqual([
    '0: a entering, b entering',
    '100: a shown, b shown',
    '400: a shown, b exiting',
    '450: a shown',
  ]);
});

test('a loop begins again after its gap, also with what stays', () => {
  const steps = [step('a', 100), step('b', 100, { stay: true })];
  // One round takes 450 ms and the gap 200, so a returns at 650. In the gap even b is absent,
  // although it stays.
  expect(play({ steps, loop: true, loopGapMs: 200 }, 700)).toEqual([
    '0: a entering',
    '100: a shown',
    '200: a exiting',
    '250: b entering',
    '350: b shown',
    '450:',
    '650: a entering',
  ]);
});

test('an element that one step takes out while another brings it in is there', () => {
  // The first step takes a out from 200 to 250, the second brings it in from 210; in the overlap
  // entering wins.
  const steps = [step('a', 100), step('again', 100, { targets: ['a'], start: 'with', offsetMs: 210 })];
  expect(play({ steps }, 230)).toContain('210: a entering');
});

test('what was deleted leaves the sequence, and the sequence goes with its last part', () => {
  const sequence: GraphicSequence = {
    steps: [step('a', 1), { id: 'both', targets: ['a', 'b'], holdMs: 1 }],
    startOn: { trigger: 't' },
  };
  const parts = (elements: string[], triggers: string[]) => ({
    elementIds: new Set(elements),
    groupIds: new Set<string>(),
    sessionTriggerIds: new Set(triggers),
  });
  // The very same object, not a copy, tells the caller that nothing changed.
  expect(pruneSequenceTargets(sequence, parts(['a', 'b'], ['t']))).toBe(sequence);
  expect(pruneSequenceTargets(sequence, parts(['b'], []))).toEqual({
    steps: [{ id: 'both', targets: ['b'], holdMs: 1 }],
  });
  expect(pruneSequenceTargets(sequence, parts([], ['t']))).toBeUndefined();
});
