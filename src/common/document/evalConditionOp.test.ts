/*
 * Runs `evalConditionOp` over a table of value, operator, operand and expected result, mostly at
 * the edges: a range with one bound, blank text, a null value, an empty search text.
 */
import { expect, test } from 'vitest';
import { evalConditionOp } from './evalConditionOp.ts';

test.each<[unknown, string, unknown, boolean]>([
  [5, 'between', [1, 5], true],
  [5, 'between', [1], false],
  ['5', 'gt', 4, true],
  [' ', 'gt', -1, false],
  [' ', 'isEmpty', undefined, true],
  [0, 'isSet', undefined, true],
  [null, 'neq', 'x', false],
  [3, 'in', ['3'], true],
  [3, 'eq', ['3'], false],
  ['Hoshikawa', 'contains', 'KAWA', true],
  ['Hoshikawa', 'contains', '', false],
  [true, 'eq', 'true', true],
])('%j %s %j: %s', (value, op, operand, holds) => {
  expect(evalConditionOp(value as number, op, operand as number)).toBe(holds);
});
