/*
 * Finds codes that tell drivers apart whose usual three letters clash. Names are grouped by those
 * letters, and a group of two or more tries the forms in turn before it falls back on numbers.
 * Drivers without a namesake are absent from the result.
 */
import { formatDriverName, initialOf, lettersOf, nameWords, splitDriverName } from './driverNames.ts';

type Codes = ReadonlyMap<string, string>;

/** For drivers of one field whose three letters would be the same: "CCO" and "SCO" for Carlos and Sofia Costa. */
export function sharedCodes(names: readonly string[]): Codes {
  // Sorted and without duplicates, so the order of the field changes no code and a name listed
  // twice is no namesake of itself.
  const byCode = Map.groupBy(new Set(names.map((name) => name.trim()).sort()), (name) =>
    formatDriverName(name, 'surname3'),
  );
  // Holds the usual codes of all groups from the start: "JCO" is refused to Jan Costa while Li
  // Jcolm is in the field.
  const taken = new Set(byCode.keys());
  const own = new Map<string, string>();
  for (const drivers of byCode.values()) {
    if (drivers.length < 2) continue;
    const isFree = (codes: readonly string[]) =>
      new Set(codes).size === codes.length && codes.every((code) => code.length > 1 && !taken.has(code));
    // One form has to suit the whole group. Carla and Carlos Costa fail all three with CCO, CAC
    // and COA twice each, so they become CO1 and CO2.
    const codes =
      forms.map((form) => drivers.map(form)).find(isFree) ??
      drivers.map((name, index) => counted(name, index + 1));
    drivers.forEach((name, index) => {
      const code = codes[index] ?? '';
      own.set(name, code);
      taken.add(code);
    });
  }
  return own;
}

/** As championships write them, the most usual one first. */
const forms = [
  (name: string) => joined(initialOf(nameWords(name).join('')), surnameOf(name).slice(0, 2)),
  (name: string) => joined(lettersOf(splitDriverName(name).first).slice(0, 2), surnameOf(name).slice(0, 1)),
  (name: string) => joined(surnameOf(name).slice(0, 2), surnameOf(name).slice(-1)),
];

const surnameOf = (name: string) => lettersOf(splitDriverName(name).core);
const joined = (...parts: readonly (string | readonly string[])[]) =>
  parts
    .flatMap((part) => [...part])
    .join('')
    .toUpperCase();

/**
 * Digits take the place of letters: the first Costa is "CO1", the tenth "C10".
 */
const counted = (name: string, count: number) =>
  joined(surnameOf(name).slice(0, 3 - String(count).length), String(count));
