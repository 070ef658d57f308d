/*
 * Pins the fault codes that conditions, motions and emphasis give, with null for input that must
 * pass. The expected code stands first in each table row, so the title of a failing case shows
 * code and input together. Bindings are tested through validateVisibility, which covers the
 * operand rules on the way. The rows share one context, as none of them looks at the counts that
 * pile up in it.
 */
import { expect, test } from 'vitest';
import { validateVisibility } from './condition.ts';
import { docContext, rowContext } from './context.ts';
import { validateAnim, validateEmphasis } from './motion.ts';

/**
 * Has no assets and no triggers, so the trigger id `none` below is unknown.
 */
const context = docContext({});
/**
 * Both contexts are in a row, but only `carLaps` is a list of items; in `standingsAll` an `item`
 * binding is out of place.
 */
const inLaps = rowContext(context, { type: 'carLaps' });
const inCars = rowContext(context, { type: 'standingsAll' });

/**
 * The operators below depend on the kinds: position is a number, driverName a text and onPitRoad a
 * boolean.
 */
const position = { scope: 'car', selector: { type: 'focused' }, field: 'position' };
const name = { ...position, field: 'driverName' };
const inPits = { ...position, field: 'onPitRoad' };
const session = (field: string) => ({ scope: 'session', field });

// `gt` with '3' gives condition_op_type although only the value is wrong, because operators that
// compare by size have a single code for both faults. `__proto__` must be unknown like any other
// wrong name, though plain objects inherit it.
test.each<[string | null, unknown, string, unknown]>([
  [null, position, 'between', [1, 5]],
  [null, position, 'in', [1, 2]],
  [null, name, 'contains', 'a'],
  [null, name, 'isSet', undefined],
  [null, inPits, 'eq', true],
  [null, session('flag'), 'neq', 'green'],
  ['condition_op_invalid', name, 'matches', 'a'],
  ['condition_op_type', name, 'between', [1, 2]],
  ['condition_value_type', position, 'between', [5, 3]],
  ['condition_op_type', inPits, 'in', [true]],
  ['condition_value_type', name, 'in', Array(33).fill('a')],
  ['condition_value_type', name, 'in', ['a'.repeat(201)]],
  ['condition_op_type', position, 'contains', '1'],
  ['condition_value_type', name, 'contains', ''],
  ['condition_op_type', position, 'gt', '3'],
  ['condition_value_type', inPits, 'eq', 'true'],
  ['condition_value_type', name, 'isEmpty', []],
  ['binding_invalid', null, 'eq', 1],
  ['binding_unknown', session('__proto__'), 'eq', 1],
  ['selector_required', { ...position, selector: {} }, 'eq', 1],
  ['selector_unsupported', { ...position, selector: { type: 'any' } }, 'eq', 1],
  ['selector_row_outside_repeater', { ...position, selector: { type: 'row' } }, 'eq', 1],
  [
    'championship_selector_unexpected',
    { scope: 'championship', field: 'championshipName', selector: {} },
    'eq',
    1,
  ],
  ['selector_required', { scope: 'championship', field: 'points' }, 'eq', 1],
  ['item_binding_outside_list', { scope: 'item', field: 'lap' }, 'eq', 1],
  ['list_row_outside_list', { scope: 'listRow', field: 'even' }, 'eq', true],
  ['trigger_ref_unknown', { scope: 'trigger', field: 'active', trigger: 'none' }, 'eq', true],
])('%s: %j %s %j', (error, binding, op, value) => {
  expect(validateVisibility({ all: [{ binding, op, value }] }, context)).toBe(error);
});

test.each([
  [null, { scope: 'item', field: 'timeSec' }, inLaps],
  ['item_field_wrong_kind', { scope: 'item', field: 'stint' }, inLaps],
  ['binding_unknown', { scope: 'item', field: 'nothing' }, inLaps],
  ['item_binding_outside_list', { scope: 'item', field: 'lap' }, inCars],
  [null, { scope: 'listRow', field: 'number' }, inCars],
  [null, { ...position, selector: { type: 'row' } }, inCars],
])('in a row %s: %j', (error, binding, place) => {
  // `isSet` needs no value, so only the binding and its place can cause a fault.
  expect(validateVisibility({ all: [{ binding, op: 'isSet' }] }, place)).toBe(error);
});

// An empty `all` passes, which leaves match and holdMs to be tested alone; 10,000 ms is still
// allowed.
test.each([
  ['condition_invalid', []],
  ['condition_invalid', { all: [], match: 'none' }],
  ['visibility_hold_invalid', { all: [], holdMs: 10_001 }],
  [null, { all: [], match: 'any', holdMs: 10_000 }],
])('%s: %j', (error, condition) => expect(validateVisibility(condition, context)).toBe(error));

// The row with `from: 'up'` has no duration either, so it also pins that the direction is judged
// first.
test.each<[string | null, unknown]>([
  [null, { kind: 'slide', from: 'top', durationMs: 0, delayMs: 10_000, easing: 'overshoot' }],
  ['anim_invalid', 'fade'],
  ['anim_kind_invalid', { kind: 'spin', durationMs: 1 }],
  ['anim_direction_invalid', { kind: 'fade', from: 'up' }],
  ['anim_duration_invalid', { kind: 'fade' }],
  ['anim_delay_invalid', { kind: 'fade', durationMs: 1, delayMs: -1 }],
  ['anim_easing_invalid', { kind: 'fade', durationMs: 1, easing: [0, 0, 1, 1] }],
])('motion %s: %j', (error, motion) => expect(validateAnim(motion)).toBe(error));

// Blinking has a stricter floor than the rest: 499 ms is too fast for `blink`, while `pulse`
// passes at 100.
test.each<[string | null, unknown]>([
  [null, { kind: 'blink', durationMs: 500 }],
  [null, { kind: 'pulse', durationMs: 100, strength: 3, color: { token: 'live' } }],
  ['emphasis_invalid', null],
  ['emphasis_kind_invalid', { kind: 'shake' }],
  ['emphasis_blink_too_fast', { kind: 'blink', durationMs: 499 }],
  ['emphasis_duration_invalid', { kind: 'blink', durationMs: 10_001 }],
  ['emphasis_duration_invalid', { kind: 'drift', durationMs: 99 }],
  ['emphasis_invalid', { kind: 'glow', strength: 0.2 }],
])('emphasis %s: %j', (error, emphasis) => expect(validateEmphasis(emphasis, context)).toBe(error));
