/*
 * Gives lists of triggers to validateTriggerList and compares the code it returns, null for a
 * valid list. Two valid triggers, one of the session and one of single cars, are set up once, and
 * many rows spread one of them with a field added or changed, so that the fault lies there. The
 * last test goes on with the result: it puts the refs into a context and reads through
 * validateBinding what a trigger keeps.
 */
import { expect, test } from 'vitest';
import { validateBinding } from './binding.ts';
import { docContext } from './context.ts';
import { validateTriggerList } from './triggers.ts';

const flag = { scope: 'session', field: 'flag' };
/**
 * Names no car. That suits a snapshot of a trigger of single cars, but as the source of a session
 * trigger it gives selector_required.
 */
const number = { scope: 'car', field: 'carNumber' };
const colour = { scope: 'car', field: 'classColor' };
/**
 * Has no scope, which counts as session: it may have every, which is refused for the trigger
 * below.
 */
const session = { id: 'yellow', source: flag };
const car = { id: 'stop', scope: 'car', source: { scope: 'car', field: 'onPitRoad' } };
/**
 * Asks whether the named trigger is active. As the armedWhile of that same trigger it gives
 * trigger_cycle.
 */
const active = (trigger: string) => ({
  all: [{ binding: { scope: 'trigger', trigger, field: 'active' }, op: 'eq', value: true }],
});

// In the first list yellow refers to stop, which comes after it, so the row also shows that names
// are gathered before conditions are read. For every, 10 seconds pass and 9 fail.
test.each<[string | null, unknown]>([
  [null, undefined],
  [null, [{ ...session, armedWhile: active('stop'), fireOn: ['yellow', 1, true], every: { sec: 10 } }, car]],
  ['triggers_invalid', {}],
  ['too_many_triggers', Array(17).fill(session)],
  ['trigger_invalid', [null]],
  ['trigger_id_invalid', [session, session]],
  ['trigger_id_invalid', [{ ...session, id: '__proto__' }]],
  ['trigger_scope_invalid', [{ ...session, scope: 'class' }]],
  ['trigger_snapshot_invalid', [{ ...session, snapshot: [] }]],
  [
    'trigger_snapshot_key_invalid',
    [
      {
        ...car,
        snapshot: [
          { key: 'a', binding: number },
          { key: 'a', binding: number },
        ],
      },
    ],
  ],
  ['trigger_source_invalid', [{ ...session, source: { scope: 'session', field: 'x' } }]],
  ['selector_required', [{ ...session, source: number }]],
  [
    'trigger_source_invalid',
    [session, { ...session, id: 'b', source: { scope: 'trigger', trigger: 'yellow', field: 'active' } }],
  ],
  ['trigger_source_invalid', [{ ...car, source: { ...number, selector: { type: 'focused' } } }]],
  ['trigger_source_invalid', [{ ...car, source: flag }]],
  [
    'trigger_snapshot_binding_invalid',
    [{ ...car, snapshot: [{ key: 'a', binding: { scope: 'car', field: 'x' } }] }],
  ],
  // Refers to a value whose own binding is no binding.
  [
    'trigger_snapshot_binding_invalid',
    [
      {
        ...session,
        holdWhile: { all: [{ binding: { scope: 'trigger', trigger: 'b', field: 'snap.a' }, op: 'isSet' }] },
      },
      { ...session, id: 'b', snapshot: [{ key: 'a', binding: { scope: 'session', field: 'x' } }] },
    ],
  ],
  ['trigger_values_invalid', [{ ...session, ignore: Array(9).fill('a') }]],
  ['trigger_hold_invalid', [{ ...session, holdMs: 120_001 }]],
  ['trigger_settle_invalid', [{ ...session, settleMs: -1 }]],
  ['trigger_retrigger_invalid', [{ ...session, retrigger: 'stack' }]],
  ['trigger_initial_invalid', [{ ...session, initial: true }]],
  ['trigger_once_invalid', [{ ...session, once: 'ever' }]],
  ['trigger_session_change_invalid', [{ ...session, onSessionChange: 'stop' }]],
  ['trigger_every_invalid', [{ ...session, every: { sec: 9 } }]],
  ['trigger_every_invalid', [{ ...car, every: { sec: 10 } }]],
  ['trigger_max_cars_invalid', [{ ...session, maxCars: 2 }]],
  ['trigger_max_cars_invalid', [{ ...car, maxCars: 9 }]],
  ['trigger_cycle', [{ ...session, armedWhile: active('yellow') }]],
])('%s: %j', (error, triggers) => expect(validateTriggerList(triggers, docContext({})).error).toBe(error));

test('the rest of the document may read what a trigger keeps', () => {
  const context = docContext({});
  const snapshot = [
    { key: 'who', binding: number },
    { key: 'colour', binding: colour },
  ];
  const result = validateTriggerList([{ ...car, snapshot }], context);
  if (result.error !== null) throw new Error(result.error);
  // The source is one binding and each of the two snapshot entries another: 1 + 2 = 3.
  expect(context.counts.bindings).toBe(3);
  expect([...result.refs.carScoped]).toEqual(['stop']);
  // The refs have to be put into a context by the caller, as validateTriggerList returns them and
  // leaves context.triggers as it was.
  const read = (key: string) =>
    validateBinding(
      { scope: 'trigger', trigger: 'stop', field: `snap.${key}` },
      { ...context, triggers: result.refs },
    );
  // A kept value is still a colour if its source is one: classColor is, carNumber isn't.
  expect(read('colour')).toMatchObject({ point: { colorValued: true } });
  expect(read('who')).not.toHaveProperty('point.colorValued');
  expect(read('where')).toEqual({ error: 'trigger_snapshot_ref_unknown' });
});
