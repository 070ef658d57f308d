/*
 * Checks the step function of triggers by feeding it readings at made-up times, in milliseconds,
 * and looking at which fires are live afterwards. State passes from step to step: each returned
 * state is the input of the next, since memory of past values, settling values, queue and end
 * times live there. The table covers triggers of the session through one helper, and the tests
 * after it cover cars, wake-up times, edits, session resets and periods. No real clock runs, so
 * end times can be checked to the millisecond.
 */
import { expect, test } from 'vitest';
import {
  firedTriggersOf,
  initialTriggerStates,
  nextPeriodDelay,
  reconcileTriggerStates,
  resetTriggerStates,
  type TriggerRules,
} from './triggerStates.ts';
import { stepSequenceTriggers, type TriggerSample } from './triggerStep.ts';

/** Plays readings through one trigger; each entry of the result lists the values on air after that reading. */
function play(
  rules: Partial<TriggerRules>,
  readings: [ms: number, value: TriggerSample['value'], patch?: Partial<TriggerSample>][],
) {
  // A hold of 1000 ms unless a row sets its own, which keeps the sums easy: a fire at 2 ends at
  // 1002.
  const trigger = { id: 'a', holdMs: 1000, ...rules };
  let states = initialTriggerStates([trigger]);
  return readings.map(([now, value, patch]) => {
    // The patch comes last, so a row can override the reading's defaults, for instance `armed` or
    // `burst`.
    const sample = { carIdx: null, value, armed: true, holding: false, ...patch };
    const step = stepSequenceTriggers(states, [trigger], { a: [sample] }, now);
    // Without carrying the state over, each reading would count as the first one, and changes
    // could not be seen.
    states = step.state;
    return (
      firedTriggersOf(states)
        .a?.instances.map((instance) => instance.value)
        .join() ?? ''
    );
  });
}

// A fire is gone at its end time itself, not after it: in "restarts", 2 goes live at 1, 3 replaces
// it at 900 and moves the end to 1900, so 1500 still shows 3 and 1900 shows nothing. Settling is
// due at its time: in "waits until a value has settled", 2 appears at 600 but 1 is back at 900,
// which drops it, while 3 from 1300 is still waiting at 1799 and fires at 1800.
test.each<[string, Partial<TriggerRules>, Parameters<typeof play>[1], string[]]>([
  [
    'fires on a change, not on the first value',
    {},
    [
      [0, 1],
      [1, '1'],
      [2, 2],
      [1002, 2],
    ],
    ['', '', '2', ''],
  ],
  ['fires on the first value when asked to', { initial: 'fire' }, [[0, 1]], ['1']],
  [
    'fires for what comes after nothing, also for the same again',
    {},
    [
      [0, undefined],
      [1, 4],
      [2, null],
      [3, 4],
      [1500, null],
      [1501, 5],
    ],
    ['', '', '', '4', '', '5'],
  ],
  [
    'that waits for values to settle takes no notice of a gap',
    { settleMs: 500 },
    [
      [0, 1],
      [500, 1],
      [600, null],
      [700, 1],
      [1300, 1],
    ],
    ['', '', '', '', ''],
  ],
  [
    'fires on certain values only',
    { fireOn: ['2'] },
    [
      [0, 1],
      [1, 3],
      [2, 2],
    ],
    ['', '', '2'],
  ],
  [
    'passes over ignored values',
    { ignore: [0] },
    [
      [0, 1],
      [1, 0],
      [2, 1],
      [3, 2],
    ],
    ['', '', '', '2'],
  ],
  [
    'stays silent while not armed',
    {},
    [
      [0, 1],
      [1, 2, { armed: false }],
      [2, 2],
      [3, 3],
    ],
    ['', '', '', '3'],
  ],
  [
    'fires once a session',
    { once: 'session' },
    [
      [0, 1],
      [1, 2],
      [2, 3],
    ],
    ['', '2', '2'],
  ],
  [
    'restarts',
    {},
    [
      [0, 1],
      [1, 2],
      [900, 3],
      [1500, 3],
      [1900, 3],
    ],
    ['', '2', '3', '3', ''],
  ],
  [
    'keeps the first',
    { retrigger: 'ignore' },
    [
      [0, 1],
      [1, 2],
      [900, 3],
      [1001, 3],
    ],
    ['', '2', '2', ''],
  ],
  [
    'queues',
    { retrigger: 'queue' },
    [
      [0, 1],
      [1, 2],
      [2, 3],
      [1001, 3],
      [2001, 3],
    ],
    ['', '2', '2', '3', ''],
  ],
  [
    'waits until a value has settled',
    { settleMs: 500 },
    [
      [0, 1],
      [500, 1],
      [600, 2],
      [900, 1],
      [1200, 1],
      [1300, 3],
      [1799, 3],
      [1800, 3],
    ],
    ['', '', '', '', '', '', '', '3'],
  ],
  [
    'fires for a settled value that is gone since',
    { settleMs: 500, initial: 'fire' },
    [
      [0, 1],
      [100, null],
      [500, null],
    ],
    ['', '', '1'],
  ],
  [
    'fires for a settled value that an ignored one has followed',
    { settleMs: 500, initial: 'fire', ignore: [0] },
    [
      [0, 1],
      [100, 0],
      [500, 0],
    ],
    ['', '', '1'],
  ],
  [
    'stays while it is held, and its time after that',
    { holdWhile: {} },
    [
      [0, 1],
      [1, 2, { holding: true }],
      [5000, 2, { holding: true }],
      [5001, 2],
      [6000, 2],
      [6001, 2],
    ],
    ['', '2', '2', '2', '2', ''],
  ],
  [
    'takes each event of a burst',
    { retrigger: 'queue' },
    [
      [0, 1],
      [1, 3, { burst: [{ value: 2 }, { value: 3 }] }],
      [1001, 3],
    ],
    ['', '2', '3'],
  ],
])('a trigger %s', (_, rules, readings, onAir) => expect(play(rules, readings)).toEqual(onAir));

// All five cars fire in the same step, in the order of the samples, and the list is cut from the
// front to `maxCars`, so 0 and 1 fall out.
test('a trigger of cars keeps the newest of them and asks to be woken at the first end', () => {
  const trigger: TriggerRules = { id: 'a', scope: 'car', maxCars: 3, holdMs: 1000, initial: 'fire' };
  const sample = (carIdx: number) => ({ carIdx, value: 1, armed: true, holding: false });
  const states = initialTriggerStates([trigger]);
  const first = stepSequenceTriggers(states, [trigger], { a: [0, 1, 2, 3, 4].map(sample) }, 10);
  expect(first.state.a?.instances.map(({ carIdx }) => carIdx)).toEqual([2, 3, 4]);
  // The wake-up is the earliest end: fired at 10 and held for 1000 gives 1010.
  expect(first).toMatchObject({ changed: true, nextWakeMs: 1010 });
  // The same values again are no news, not even for cars 0 and 1 that were cut: memory holds all
  // five, so they don't push their way back in.
  const second = stepSequenceTriggers(first.state, [trigger], { a: [0, 1, 2, 3, 4].map(sample) }, 20);
  expect(second).toMatchObject({ changed: false, nextWakeMs: 1010 });
  // A card that is up keeps its place when there is news of its car.
  const news = { a: [{ ...sample(2), value: 'dsq' }, sample(3), sample(4)] };
  // Car 2 goes from 1 to "dsq", which counts as a change and replaces its instance. Cars 3 and 4
  // bring the value already known and stay as they were.
  const third = stepSequenceTriggers(second.state, [trigger], news, 30).state.a?.instances;
  expect(third?.map(({ carIdx, value }) => [carIdx, value])).toEqual([
    [2, 'dsq'],
    [3, 1],
    [4, 1],
  ]);
});

// The value seen at 0 is due at 500, and that due time is what the first step asks to be woken
// for.
test('a car that leaves before its value has settled keeps no page awake', () => {
  const trigger: TriggerRules = { id: 'a', scope: 'car', settleMs: 500, initial: 'fire' };
  const sample = { carIdx: 4, value: 'out', armed: true, holding: false };
  const first = stepSequenceTriggers(initialTriggerStates([trigger]), [trigger], { a: [sample] }, 0);
  expect(first.nextWakeMs).toBe(500);
  // At 500 the value is due but its car has no sample, so it is dropped. Left in place, its past
  // due time would be returned by every later step.
  expect(stepSequenceTriggers(first.state, [trigger], { a: [] }, 500).nextWakeMs).toBeNull();
});

// Both triggers are live at the start. The edit gives b another source and a just another hold
// time; the new session finds a set to keep its fire and b not.
test('an edit and a new session keep what they should', () => {
  const triggers: TriggerRules[] = [
    { id: 'a', source: { field: 'flag' }, initial: 'fire', once: 'session', onSessionChange: 'keep' },
    { id: 'b', source: { field: 'flag' }, initial: 'fire' },
  ];
  const sample = [{ carIdx: null, value: 1, armed: true, holding: false }];
  const { state } = stepSequenceTriggers(
    initialTriggerStates(triggers),
    triggers,
    { a: sample, b: sample },
    0,
  );
  // Ids of the triggers that have at least one live fire.
  const live = (states: typeof state) =>
    Object.keys(states).filter((id) => (states[id]?.instances.length ?? 0) > 0);
  const edited = triggers.map((trigger) =>
    trigger.id === 'b' ? { ...trigger, source: { field: 'lap' } } : { ...trigger, holdMs: 1 },
  );
  // A changed hold time leaves the live fire of a alone, while a changed source ends that of b,
  // whose value came from what it no longer watches.
  expect(live(reconcileTriggerStates(state, triggers, edited))).toEqual(['a']);
  const reset = resetTriggerStates(state, triggers);
  expect(live(reset)).toEqual(['a']);
  // The fire survives the reset but the mark of having fired doesn't, so a trigger with `once:
  // 'session'` can fire again in the new session.
  expect(reset.a?.spent).toBe(false);
});

// Periods start at multiples of their length on the wall clock, not when a page was opened. At 123
// s the period of 10 s changes next at 130 s and that of 60 s at 180 s; the nearer one counts,
// hence 7000 ms.
test('periods change at the same moment on all pages', () => {
  const triggers = [{ id: 'a' }, { id: 'b', every: { sec: 60 } }, { id: 'c', every: { sec: 10 } }];
  expect(nextPeriodDelay(triggers, 123_000)).toBe(7000);
  // Without any period there is nothing to wait for, and null says so.
  expect(nextPeriodDelay([{ id: 'a' }], 123_000)).toBeNull();
});
