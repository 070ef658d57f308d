import { expect, test } from 'vitest';
import { formThatFits, longestThatFits, nameForms, surnameThatFits } from './nameForms.ts';

const name = 'Maximilian von Hohenberg-Westerwald';

test.each([
  [38, name, name],
  [34, 'M. von Hohenberg-Westerwald', 'M. von Hohenberg-Westerwald'],
  [26, 'von Hohenberg-Westerwald', 'M. Hohenberg-Westerwald'],
  [22, 'Hohenberg-Westerwald', 'M. Hohenberg-W.'],
  [10, 'Hohenberg-W.', 'M. Hohenberg-W.'],
])('with room for %i letters: %s, beside a namesake %s', (letters, alone, besideNamesake) => {
  expect(longestThatFits(name, letters)).toBe(alone);
  expect(longestThatFits(name, letters, true)).toBe(besideNamesake);
});

test.each([
  ['Anders van Dijk', 0],
  ['Maximilian Hohenstein-Westermann', 2],
  [name, 3],
])(
  'beside %s all names stand in form %i: a title goes only where that makes a name shorter',
  (longest, form) => {
    expect(formThatFits(nameForms(longest).slice(0, -1), ({ length }) => length <= 16)).toBe(form);
  },
);

test('smaller letters come before a shorter surname', () => {
  expect(longestThatFits(name, 10, true, 30)).toBe('M. Hohenberg-Westerwald');
  expect(longestThatFits('Ada Molen', 2, false, 5)).toBe('Molen');
});

test.each([
  [name, false, 'Hohenberg-W.'],
  [name, true, 'M. Hohenberg-W.'],
  ['Ada Molen', true, 'A. Molen'],
  ['Jo Papadimitrakopoulos', true, 'J. Papadimitrak…'],
  ['Lo', true, 'Lo'],
  ['Lo [TTR]', true, 'Lo'],
  ['Omar Al-Papadimitrakopoulos', false, 'Al-Papadimitrak…'],
])('the surname of %s in a narrow column, beside a namesake %s: %s', (driverName, hasNamesake, shown) => {
  expect(surnameThatFits(driverName, 16, hasNamesake)).toBe(shown);
});
