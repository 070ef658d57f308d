/*
 * Checks whom findEntries takes each driver for, with a table of short texts in place of objects.
 * Each case has the entries, the drivers who race and, for each driver in turn, the index of the
 * entry expected or null for none. The texts go through list and read into records, which the test
 * body turns into entries and drivers before it compares the answer by index. Because several
 * drivers stand in one case, it also shows that an entry which one of them has taken is closed to
 * the others.
 */
import { expect, test } from 'vitest';
import { findEntries } from './findEntries.ts';

/** "7 Kim Lee", with "@4711" for the number at the simulator and "GT3:" for a class; below 0 it is an entry without one. */
function read(text: string, index: number) {
  // "GT4:12 Bob" gives class GT4, car 12 and name Bob; "12" alone leaves the name empty. The name
  // matches as little as it can, so the space before "@" stays out of it, while double spaces
  // inside it are kept for findEntries to deal with.
  const [, carClass, car = '', name = '', custId] =
    /^(?:(\w+):)?(\d*) ?([^@]*?) ?(?:@(\d+))?$/.exec(text) ?? [];
  // Counts from -1 downwards, as 0 would mean that no number is given: the first entry gets -1,
  // the second -2.
  return { custId: Number(custId ?? 0), carNumber: car, name, carClass, made: -index - 1 };
}
/**
 * The index that map hands to read is what keeps the made numbers of one list apart.
 */
const list = (text: string) => text.split(', ').map(read);

// biome-ignore format: one case a line
test.each<[string, string, string, (number | null)[]]>([
  ['two entries of one car: the name decides', '12 Łukasz Wiśniewski, 12 Zora Beck', '12 Łukasz Wiśniewski', [0]],
  ['… in another spelling, too', '12 Łukasz Wiśniewski, 12 Zora Beck', '12 L. Wisniewski', [0]],
  ['… with the surname first', '12 Łukasz Wiśniewski, 12 Zora Beck', '12 Beck Zora, 12 WISNIEWSKI Lukasz', [1, 0]],
  ['… and without a name the newest has the car', '12 Łukasz Wiśniewski, 12 Zora Beck', '12', [1]],
  ['classes with the same numbers', 'GT3:12 Ann, GT4:12 Bob, GT5:12 Cid', 'GT4:12', [1]],
  ['father and son', '5 Jan van der Bergh, 5 Jan van der Bergh Jr.', '5 Jan van der Bergh Jr., 5 Jan van der Bergh', [1, 0]],
  ['who races now was entered without his number', '7 Kim Lee, 8 Ann', '8 Ann @12, 7 Kim Lee @11', [1, 0]],
  ['… in another car', '7 Kim Lee', '9 Kim Lee @11', [0]],
  ['… with a tag, in another car', '007 Kim Lee [TTR], 8 Ann', '7 Kim Lee @11', [0]],
  ['… under the name with the simulator’s number', '7 Kim Lee2, 8 Kim Lee3', '8 Kim Lee @12, 7 Kim Lee @11', [1, 0]],
  ['… but not a guest in his car, nor a namesake in another', '7 Kim Lee, 8 Max Berg', '7 Ann Ek @11, 8 Max Berg @12, 9 Max Berg @13', [null, 1, null]],
  ['… nor his brother, though the short form of his name will do', '7 Michael Lee, 8 Jan Ek', '7 Mike Lee @11, 8 Tom Ek @12', [0, null]],
  ['… nor whoever has another number', '7 Kim Lee @11', '7 Kim Lee @12', [null]],
  ['two drivers of one car, one of them new', '7 A. Lee', '7 Bob Lee, 7 Ann Lee', [null, 0]],
  ['… both new', '7 Kim Berg', '7 Bob Lee, 7 Ann Lee', [null, null]],
  ['a renamed driver alone in his car', '7 Kim Berg', '7 Kim Lee', [0]],
  ['two rows of a driver, one without his number', '7 Kim Lee', '7 Kim Lee, 7 Kim Lee @11', [0, 0]],
  ['a driver who had but a number', '7', '7 Kim Lee @11', [0]],
  ['a renamed driver whose number is known', '7 Kim Berg @11, 8 Kim Lee', '8 Kim Lee @11', [0]],
  ['a driver in somebody else’s car', '7 Kim Lee, 8 Ann Ek', '8 Kim Lee', [0]],
  ['cars 7 and 07', '7 Kim Lee', '07', [null]],
  ['father and son, whom the simulator tells apart by a number', '5 Jan Berg Jr., 6 Jan Berg', '5 Jan Berg2 @12, 6 Jan Berg @11', [0, 1]],
  ['… or doesn’t tell apart, as long as the car is his', '5 Jan Berg Jr., 6 Al Ek', '5 Jan Berg @12, 6 Al Ek III @11', [0, 1]],
  ['… as long as his father stays at home', '5 Jan Berg Jr., 6 Jan Berg', '5 Jan Berg @12', [0]],
  ['… who drive one car, the son for the first time', '5 Jan Berg', '5 Jan Berg Jr. @12, 5 Jan Berg @11', [null, 0]],
  ['… who follows his father into the car', '5 Jan Berg Sr.', '5 Jan Berg Jr. @12', [null]],
  ['no car, only initials and surnames', '7 Kim Lee, 8 Ann Ek, 9 Bob Ek', 'Lee, B. Ek', [0, 2]],
  ['… which could be two', '8 Ann Ek, 9 Bob Ek', 'Ek', [null]],
  ['no car, only names', '7 Kim Lee, 8 Ann Ek', 'ann  ek, Bob', [1, null]],
])('%s', (_, entered, raced, expected) => {
  // An entry without a name is shown as "#7", which isNameless takes for no name. One without "@"
  // gets its negative number here, whereas a driver below keeps his 0.
  const entries = list(entered).map(({ custId, made, name, ...entry }) => ({
    ...entry,
    custId: custId || made,
    displayName: name || `#${entry.carNumber}`,
  }));
  const found = findEntries(entries, list(raced).map(({ name, ...driver }) => ({ ...driver, driverName: name })));
  // indexOf looks for the same object, so this holds only as long as findEntries returns the
  // entries themselves and not copies.
  expect(found.map((entry) => (entry ? entries.indexOf(entry) : null))).toEqual(expected);
});
