/*
 * Plays races against the flag sequence on a fake clock and compares what stands over the tower
 * with short texts. A small driver keeps the inputs between steps, so a test names only what
 * changes and how much time passes. The cue of the race's state and the motion of the cloth are
 * plain functions and are checked without the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { clothMotion } from './clothRenderer.ts';
import { createFlagSequence, type WipeInputs, type WipeState } from './flagSequence.ts';
import { pylonStateCue } from './pylonStateCue.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Without kinds only the flags can play, and speed 1 leaves the times as they are: a plain wipe
 * enters in 450 ms.
 */
const calm: WipeInputs = {
  flag: 'green',
  enabled: true,
  reduced: false,
  speed: 1,
  holdSec: 0,
  variant: 'plain',
};

/** Tells after each step what runs over the tower: "yellow hold", "green enter restart", "" for nothing. */
function tower(first: Partial<WipeInputs> = {}) {
  let wipe: WipeState | null = null;
  let inputs = { ...calm, ...first };
  const sequence = createFlagSequence((next) => {
    wipe = next;
  });
  // The first update is only the baseline: there is nothing before it to compare with, so what is
  // given to tower() plays no wipe.
  sequence.update(inputs);
  // Changes stay for later steps. The update comes before the time, so ms counts from the change,
  // and an empty change only lets time pass.
  const step = (change: Partial<WipeInputs>, ms = 0) => {
    inputs = { ...inputs, ...change };
    sequence.update(inputs);
    vi.advanceTimersByTime(ms);
    if (!wipe) return '';
    // The cast is needed because TypeScript doesn't follow the assignment in the callback and
    // takes the variable to be null still.
    const { kind, phase, n, ...marks } = wipe as WipeState;
    return [kind, phase, n, ...Object.keys(marks)].filter((part) => part !== undefined).join(' ');
  };
  return { step, reset: sequence.reset };
}

// The green comes at 450 ms, before the caution's 900 are over. The exit takes 500 ms and the
// restart waits 650 from the same moment, so the tower is bare for 150 ms between them.
test('a caution runs over the tower; cut short by the green, it makes room for the restart', () => {
  const { step } = tower();
  expect(step({ flag: 'caution' }, 449)).toBe('yellow enter');
  expect(step({}, 1)).toBe('yellow hold');
  expect(step({ flag: 'green' })).toBe('yellow exit cut');
  expect(step({}, 500)).toBe('');
  expect(step({}, 150)).toBe('green enter restart');
  expect(step({}, 1700)).toBe('green exit restart');
  expect(step({}, 500)).toBe('');
});

// The caution's wipe is gone after 900 + 500 ms; the restart keeps its 650 ms all the same.
test('a caution that has long been over the tower leaves nothing to cut, and the restart still comes', () => {
  const { step } = tower();
  step({ flag: 'caution' }, 60_000);
  expect(step({ flag: 'green' })).toBe('');
  expect(step({}, 650)).toBe('green enter restart');
});

// Each row holds the inputs when the page opens, the change, and what stands right after it,
// before time passes.
test.each<[string, Partial<WipeInputs>, Partial<WipeInputs>, string]>([
  ['the flag at the start plays nothing', { flag: 'caution' }, {}, ''],
  ['a race that is stopped', {}, { flag: 'red' }, 'yellow enter red'],
  ['… under caution', { flag: 'caution' }, { flag: 'red' }, 'yellow enter red'],
  ['the safety car after that is no new caution', { flag: 'red' }, { flag: 'caution' }, ''],
  ['the finish', {}, { flag: 'checkered' }, 'checkered enter'],
  ['the finish of practice is none', { nonRace: true }, { flag: 'checkered' }, ''],
  ['a kind that is off', { kinds: { green: true } }, { flag: 'caution' }, ''],
  ['flags that are held back', { holdFlagEdges: true }, { flag: 'caution' }, ''],
  ['the simulator’s green is left out', { flag: 'white', suppressSimGreen: true }, { flag: 'green' }, ''],
  [
    'a call by hand',
    { manual: { yellow: 1, green: 1 } },
    { manual: { yellow: 2, green: 1 } },
    'yellow enter manual',
  ],
  ['calls by hand that were not known before', {}, { manual: { yellow: 2, green: 1 } }, ''],
  [
    'a rehearsal, whatever is on',
    { enabled: false },
    { rehearse: { kind: 'stage', nonce: 1 } },
    'stage enter 1 rehearsal',
  ],
  ['reduced motion', { reduced: true }, { rehearse: { kind: 'stage', nonce: 1 } }, ''],
])('%s', (_, first, change, expected) => {
  expect(tower(first).step(change)).toBe(expected);
});

test('states of the race play when they come, not when the page opens; overtime only once', () => {
  const kinds = { white: true, stage: true, overtime: true, green: true };
  const { step, reset } = tower({ kinds, cue: { kind: 'stage', n: 1 } });
  expect(step({})).toBe('');
  expect(step({ cue: { kind: 'overtime' } })).toBe('overtime enter');
  expect(step({ cue: null }, 5000)).toBe('');
  expect(step({ cue: { kind: 'overtime' } })).toBe('');
  // Yellow isn't among the kinds, so the caution stays silent and the cue of the same update
  // plays.
  expect(step({ cue: { kind: 'white' }, flag: 'caution' })).toBe('white enter');
  // White is no flag kind, so the restart takes its place at once, without the usual 650 ms.
  expect(step({ flag: 'green' })).toBe('green enter restart');
  reset();
  // After a reset the first cue is only noted. Were it overtime, it would count as played and the
  // next step would show nothing.
  step({ cue: null });
  expect(step({ cue: { kind: 'overtime' } })).toBe('overtime enter');
});

test('a stage that ended before a red flag doesn’t end again after it', () => {
  const { step } = tower({ kinds: { stage: true }, flag: 'caution' });
  const cue = { kind: 'stage', n: 1 } as const;
  expect(step({ cue }, 5000)).toBe('');
  // Under red the cue isn't noted, so the null here doesn't wipe out "stage:1", and the same stage
  // afterwards is no news.
  step({ cue: null, flag: 'red' }, 5000);
  expect(step({ cue, flag: 'caution' })).toBe('');
});

test('the operator’s speed shortens a wipe, and a video makes it as long as itself', () => {
  // Half of 450 is 225 ms for the entrance, half of 1700 is 850 until the exit; both count from
  // the start of the wipe.
  const half = tower({ speed: 0.5, flag: 'white' }).step;
  expect([half({ flag: 'green' }, 224), half({}, 1), half({}, 624), half({}, 1)]).toEqual([
    'green enter',
    'green hold',
    'green hold',
    'green exit',
  ]);
  // The video's 9000 ms replace the caution's 900 and include the entrance.
  const long = tower({ dwellMs: { yellow: 9000 } }).step;
  expect([long({ flag: 'caution' }, 8999), long({}, 1)]).toEqual(['yellow hold', 'yellow exit']);
});

// On lap 61 the leader has done 60, which is the end of stage 1. On lap 122 it is 121, still
// within two laps of 120, so stage 2.
test.each([
  [{ state: 'stagecomplete', sub: null }, 61, { kind: 'stage', n: 1 }],
  [{ state: 'stagecomplete', sub: null }, 122, { kind: 'stage', n: 2 }],
  [{ state: 'racing', sub: 'overtime' }, 201, { kind: 'overtime' }],
  [{ state: 'racing', sub: null }, 30, null],
] as const)('the head %o on lap %i asks for %o', (header, leaderLap, cue) => {
  const race = { header, leaderLap, flag: 'green', racePhase: 'racing', stageEnds: [60, 120] } as const;
  expect(pylonStateCue(race, true)).toEqual(cue);
});

// The shift runs from 1 over 0 to -1, and the cloth is calmer while it stands than at either end.
test('the cloth comes from the right, covers the board and leaves to the left', () => {
  const lengths = { enterMs: 450, exitMs: 500 };
  expect(clothMotion('enter', 0, lengths)).toEqual({ shift: 1, agitation: 1.5 });
  expect(clothMotion('hold', 600, lengths)).toEqual({ shift: 0, agitation: 1 });
  expect(clothMotion('exit', 900, lengths)).toEqual({ shift: -1, agitation: 1.5 });
});
