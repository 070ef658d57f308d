/*
 * Covers how a driver's name is taken apart and written again. The split into first name, surname
 * and core comes first, since the short form and the three-letter code are built from it. Lists
 * written surname first and the split into lead and surname have tables of their own.
 */
import { expect, test } from 'vitest';
import {
  formatDriverName,
  shortDriverName,
  splitDriverName,
  spokenNames,
  surnameApart,
} from './driverNames.ts';

// Columns are the name, then first, last, core and the short form. Of several parts round a "|"
// the longest wins, unless a word like "Racing" marks it as a team; at equal length "Bo" beats
// "TTR", which is all capitals. A "#16" is dropped only while two other words remain, else it goes
// to the end: "#16 Racer" gives "Racer #16".
test.each([
  ['Kim van der Molen', 'Kim', 'van der Molen', 'Molen', 'K.van der Molen'],
  [' Lee  Ray Stone Jr. ', 'Lee', 'Stone Jr.', 'Stone', 'L.Stone Jr.'],
  ['Sr. Pike', 'Sr.', 'Pike', 'Pike', 'S.Pike'],
  ['De Lune', 'De', 'Lune', 'Lune', 'D.Lune'],
  ['Ann St. Clair III', 'Ann', 'St. Clair III', 'Clair', 'A.St. Clair III'],
  ['"Quote" O\'Neil', '"Quote"', "O'Neil", "O'Neil", "Q.O'Neil"],
  ['de la Cruz', '', 'de la Cruz', 'Cruz', 'de la Cruz'],
  ['山田 太郎', '', '山田 太郎', '山田', '山田 太郎'],
  ['Moss', '', 'Moss', 'Moss', 'Moss'],
  ['K.van der Molen', 'K.', 'van der Molen', 'Molen', 'K.van der Molen'],
  ['J.P.Stone Jr.', 'J.P.', 'Stone Jr.', 'Stone', 'J.Stone Jr.'],
  ['Racer 99', '', 'Racer 99', 'Racer 99', 'Racer 99'],
  ['Sim Racer 99', 'Sim', 'Racer 99', 'Racer 99', 'S.Racer 99'],
  ['Max Power [TTR]', 'Max', 'Power', 'Power', 'M.Power'],
  ['[TTR] Max de Power (GER)', 'Max', 'de Power', 'Power', 'M.de Power'],
  ['Leo Brandt | TTR', 'Leo', 'Brandt', 'Brandt', 'L.Brandt'],
  ['TTR | Leo Brandt', 'Leo', 'Brandt', 'Brandt', 'L.Brandt'],
  ['TTR | Bo', '', 'Bo', 'Bo', 'Bo'],
  ['Bo | TTR', '', 'Bo', 'Bo', 'Bo'],
  ['Leo Brandt | TTR Racing Team', 'Leo', 'Brandt', 'Brandt', 'L.Brandt'],
  ['Till Sommer #16 🏁', 'Till', 'Sommer', 'Sommer', 'T.Sommer'],
  ['Racer #16', '', 'Racer #16', 'Racer #16', 'Racer #16'],
  ['#16 Racer', '', 'Racer #16', 'Racer #16', 'Racer #16'],
  ['[TTR]', '', '[TTR]', '[TTR]', '[TTR]'],
  ['  ', '', '', '', ''],
])('splits "%s"', (name, first, last, core, short) => {
  expect(splitDriverName(name)).toEqual({ first, last, core });
  expect(shortDriverName(name)).toBe(short);
});

// At most two final digits are kept and letters fill up to three: "Racer 312" gives "12" and one
// letter. Without any letter or digit the name itself is the code.
test.each([
  ['Racer 1', 'RA1'],
  ['Sim Racer 12', 'R12'],
  ['Racer 312', 'R12'],
  ['Bo Li', 'LI'],
  ["Pat O'Neil", 'ONE'],
  ['Ann Al-Amin', 'ALA'],
  ['***', '***'],
])('the code of "%s" is %s', (name, code) => {
  expect(formatDriverName(name, 'surname3')).toBe(code);
});

test.each([
  ['fullname', 'Kim van der Molen Jr'],
  ['shortname', 'K.van der Molen Jr'],
  ['surname', 'van der Molen Jr'],
  ['surname3', 'MOL'],
] as const)('names in the format %s: %s', (format, text) => {
  expect(formatDriverName(' Kim van der Molen Jr ', format)).toBe(text);
});

// One name with a single word after its comma marks the whole list as sorted: "von Hohenberg, Max"
// is why "García López, Juan Carlos" is turned too. In the last row two words or two commas
// follow, so nothing is turned.
test.each([
  [
    'sorted by surname',
    ['von Hohenberg, Max', 'García López, Juan Carlos', 'Bo Li', 'Lee Stone, Jr.', ''],
    ['Max von Hohenberg', 'Juan Carlos García López', 'Bo Li', 'Lee Stone, Jr.', ''],
  ],
  [
    'crews sorted by surname',
    ['Weiß, Max / van Dam, Bo', 'Stone, Lee & Ek, Jo', 'R&D Racing'],
    ['Max Weiß / Bo van Dam', 'Lee Stone & Jo Ek', 'R&D Racing'],
  ],
  ['crews', ['Max Weiß, Bo Li', 'Ann Ek, Jo Ek, Al Ek'], ['Max Weiß, Bo Li', 'Ann Ek, Jo Ek, Al Ek']],
])('names in a list, %s', (_, list, spoken) => {
  expect(list.map(spokenNames(list))).toEqual(spoken);
});

// A suffix is only stepped over from the third word on, so "Molen Jr" has the surname "Jr". Unlike
// the first name above, the lead keeps every word before the surname.
test.each([
  ['Kim van der Molen', 'Kim', 'van der Molen'],
  ['Dale Earnest Jr.', 'Dale', 'Earnest Jr.'],
  ['Molen Jr', 'Molen', 'Jr'],
  ['É.Molen', 'É.', 'Molen'],
  ['K.van der Molen', 'K.', 'van der Molen'],
  ['D.Earnest Jr.', 'D.', 'Earnest Jr.'],
  ["P.O'Molen", 'P.', "O'Molen"],
  ['J.R.Molen', 'J.R.', 'Molen'],
  ['J.R. Molen', 'J.R.', 'Molen'],
  ['K.M.', 'K.', 'M.'],
  [' Molen ', '', 'Molen'],
  ['K.', '', 'K.'],
  ['', '', ''],
])('"%s" splits into "%s" and "%s"', (name, lead, surname) => {
  expect(surnameApart(name)).toEqual({ lead, surname });
});
