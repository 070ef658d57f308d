/*
 * Checks how a test is carried over when its operator or its live value is changed, so that the
 * comparison value still fits.
 */
import { expect, test } from 'vitest';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { type ConditionTest, withBinding, withOperator } from './conditionTests.ts';

const ofCar = (field: string): DataBinding => ({ scope: 'car', selector: { type: 'focused' }, field });
const place = ofCar('position');
const name = ofCar('driverName');
const flag: DataBinding = { scope: 'session', field: 'flag' };

// A range of whole numbers is written out, 3 to 7 as five values, but 0.5 to 2 and 0 to 900 keep
// only their low end. Back to a range, [5, 2] is put in order; a single value takes the first of
// the list.
test.each<[DataBinding, string, ConditionTest['value'], string, ConditionTest['value']]>([
  [place, 'between', [3, 7], 'in', [3, 4, 5, 6, 7]],
  [ofCar('intervalSec'), 'between', [0.5, 2], 'in', [0.5]],
  [place, 'between', [0, 900], 'in', [0]],
  [place, 'in', [5, 2], 'between', [2, 5]],
  [place, 'in', [2, 5], 'eq', 2],
  [ofCar('onPitRoad'), 'isSet', true, 'eq', true],
  [name, 'isSet', true, 'eq', ''],
  [name, 'eq', '', 'in', ['']],
  [flag, 'isEmpty', true, 'in', ['none']],
])('%j %s %j asked with %s is compared with %j', (binding, op, value, next, expected) => {
  expect(withOperator({ binding, op, value }, next)).toEqual({ binding, op: next, value: expected });
});

// The operator may have to change too: 'contains' becomes 'eq' for the flag, and a logo is left
// with 'isSet'. 'Smith' can't be a position and becomes 0.
test.each<[ConditionTest, DataBinding, string, ConditionTest['value']]>([
  [{ binding: place, op: 'gte', value: 3 }, name, 'eq', '3'],
  [{ binding: name, op: 'contains', value: 'Yellow' }, flag, 'eq', 'yellow'],
  [{ binding: name, op: 'eq', value: 'Smith' }, place, 'eq', 0],
  [{ binding: place, op: 'lte', value: 3 }, ofCar('teamLogo'), 'isSet', true],
])('%j fits another value', (before, binding, op, value) => {
  expect(withBinding(before, binding)).toEqual({ binding, op, value });
});
