/*
 * Checks which numbers are exchanged for display and that whatever needs no change comes back as
 * the same object, not as an equal copy.
 */
import { expect, test } from 'vitest';
import { remapDisplayNumbers } from './remapNumbers.ts';

const numbers = { byCust: { 7: '99' }, bySim: { '12': '112', '4': '4' } };

// Member 8 keeps '12' although `bySim` has it: a positive `custId` is looked up in `byCust` alone.
// 'constructor' exists on every plain object by inheritance, so it would be found if other than
// own entries counted.
test.each([
  ['a member by id', { custId: 7, carNumber: '12' }, { custId: 7, carNumber: '99', simCarNumber: '12' }],
  ['a member without a league number', { custId: 8, carNumber: '12' }, null],
  ['no member id', { custId: 0, carNumber: '12' }, { custId: 0, carNumber: '112', simCarNumber: '12' }],
  ['no id at all', { carNumber: '12' }, { carNumber: '112', simCarNumber: '12' }],
  ['the same number', { carNumber: '4' }, null],
  ['a number like a word of the language', { carNumber: 'constructor' }, null],
  ['numbers named in events', { attackerCarNumber: '12' }, { attackerCarNumber: '112' }],
  ['numbers that are meant so', { displayCarNumber: '12', rosterCarNumber: '12', simCarNumber: '12' }, null],
  ['the operator’s choices', { theme: { carNumber: '12' }, sceneConfig: { carNumber: '12' } }, null],
])('%s', (_, payload, expected) => {
  const shown = remapDisplayNumbers(payload, numbers);
  if (expected) expect(shown).toEqual(expected);
  else expect(shown).toBe(payload);
});

test('only the branches that hold a changed number are copied', () => {
  const payload = { cars: [{ custId: 7, carNumber: '12', team: { id: 1 } }, { custId: 8 }], leaders: [1] };
  const shown = remapDisplayNumbers(payload, numbers);
  expect(shown.cars[0]).toEqual({ ...payload.cars[0], carNumber: '99', simCarNumber: '12' });
  // `toBe` compares identity; `toEqual` would also pass for a needless copy.
  expect(shown.cars[0]?.team).toBe(payload.cars[0]?.team);
  expect(shown.cars[1]).toBe(payload.cars[1]);
  expect(shown.leaders).toBe(payload.leaders);
});
