import { nameWords, splitDriverName } from '#common/race/driverNames.ts';

export interface SplitName {
  /** Drawn before the surname, and quieter; empty for a single name. */
  lead: string;
  surname: string;
}

/** The surname stands out, with all that belongs to it: "von Hohenberg", "Earnest Jr." */
export function splitSpotlightName(name: string): SplitName {
  const words = nameWords(name);
  const [only = '', ...more] = words;
  if (more.length === 0) {
    // An initial written against the name: "K.Molen".
    const [, lead = '', surname = only] = /^(\p{L}\.)(.+)$/u.exec(only) ?? [];
    return { lead, surname };
  }
  const surname = splitDriverName(name).last;
  return { lead: words.slice(0, words.length - surname.split(' ').length).join(' '), surname };
}
