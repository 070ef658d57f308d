// What a driver is called where the whole name has no room.
import { initialOf, splitDriverName } from '#common/race/driverNames.ts';
import { initialDotSurname } from '../../core/drivers/names.ts';
import { cutAfter, lettersWide, type Ruler } from './lettersWide.ts';

/**
 * From the whole name to the least that tells who it is, as many for each driver: "M. von Hohenberg-Westerwald",
 * "von Hohenberg-Westerwald", "Hohenberg-Westerwald", "Hohenberg-W.". Beside a namesake the initial stays to the last.
 */
export function nameForms(name: string, hasNamesake = false): readonly string[] {
  const { first, last, core } = splitDriverName(name);
  const initial = initialOf(first);
  const withInitial = (surname: string) =>
    hasNamesake && initial && surname !== name.trim() ? `${initial}. ${surname}` : surname;
  return [name, initialDotSurname(name), ...[last, core, shortened(core)].map(withInitial)];
}

/**
 * What a driver can be called in each form that a whole list can take on: as such, or with a double surname cut short. Who
 * has no room for his "von" loses it alone: the others are called as elsewhere on the picture.
 */
export function listForms(name: string, hasNamesake: boolean): readonly (readonly string[])[] {
  const [whole = '', withInitial = '', ...surnames] = nameForms(name, hasNamesake).slice(0, -1);
  const orShortened = (form: string) => [form, shortened(form)];
  return [[whole], orShortened(withInitial), surnames.flatMap(orShortened)];
}

/** "Hohenberg-W."; but "Al-A." would tell nobody that it is Al-Attiyah. */
export const shortened = (surname: string) => surname.replace(/(?<=\p{L}{3})-(\p{L})[^-]*$/u, '-$1.');

/** For columns too narrow for first names. A single word that is too long ends in dots. */
export function surnameThatFits(
  name: string,
  letters: number,
  hasNamesake: boolean,
  wide: Ruler = lettersWide,
): string {
  const surnames = nameForms(name, hasNamesake).slice(2);
  const fits = surnames.find((surname) => wide(surname) <= letters);
  return fits ?? cutAfter(letters, surnames.at(-1) ?? name, wide);
}

/** The longest form that is easy to read in room for so many letters. `most`: as many can just be read. */
export function longestThatFits(
  forms: readonly string[],
  letters: number,
  most = letters,
  wide: Ruler = lettersWide,
): string {
  const fits = (room: number) => (text: string) => wide(text) <= room;
  return forms.slice(0, -1).find(fits(letters)) ?? forms.slice(-2).find(fits(most)) ?? forms.at(-1) ?? '';
}
