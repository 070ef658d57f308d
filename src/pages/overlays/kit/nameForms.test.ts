/*
 * Pins which form of a name is chosen for a given room, alone and beside a namesake. Room is
 * counted in usual letters as `lettersWide` measures them, not in characters.
 */
import { expect, test } from 'vitest';
import { listForms, longestThatFits, nameForms, surnameThatFits } from './nameForms.ts';

const name = 'Maximilian von Hohenberg-Westerwald';

// "Hohenberg-W." is about 12.9 wide, so with room for 10 nothing fits and the last form comes back
// all the same.
test.each([
  [38, name, name],
  [34, 'M. von Hohenberg-Westerwald', 'M. von Hohenberg-Westerwald'],
  [26, 'von Hohenberg-Westerwald', 'M. Hohenberg-Westerwald'],
  [22, 'Hohenberg-Westerwald', 'M. Hohenberg-W.'],
  [10, 'Hohenberg-W.', 'M. Hohenberg-W.'],
])('with room for %i letters: %s, beside a namesake %s', (letters, alone, besideNamesake) => {
  expect(longestThatFits(nameForms(name), letters)).toBe(alone);
  expect(longestThatFits(nameForms(name, true), letters)).toBe(besideNamesake);
});

// With 10 to read easily and 30 at most, the last two forms get a second try, and the full surname
// at about 23.9 wins over "Hohenberg-W.".
test('smaller letters come before a shorter surname', () => {
  expect(longestThatFits(nameForms(name, true), 10, 30)).toBe('M. Hohenberg-Westerwald');
  expect(longestThatFits(nameForms('Ada Molen'), 2, 5)).toBe('Molen');
});

// "Al-" has fewer than three letters before its hyphen, so that surname isn't shortened to an
// initial but cut with dots.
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

test('in a list whose longest name loses its "von", the others keep theirs', () => {
  const forms = listForms(name, true).length;
  const [first] = listForms('Jo de la Reguera', true).at(forms - 1) ?? [];
  expect([forms, first]).toEqual([3, 'J. de la Reguera']);
  expect(listForms(name, true).at(-1)).toContain('M. Hohenberg-W.');
});
