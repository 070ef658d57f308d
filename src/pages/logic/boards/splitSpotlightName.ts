import { nameWords, surnameApart } from '#common/race/driverNames.ts';

export interface SplitName {
  /** Drawn before the surname, and quieter; empty for a single name. */
  lead: string;
  surname: string;
}

/** The surname stands out, also behind an initial written against it: "K.Molen". */
export function splitSpotlightName(name: string): SplitName {
  const words = nameWords(name);
  const [, lead, surname] = (words.length === 1 && /^(\p{L}\.)(.+)$/u.exec(words[0] ?? '')) || [];
  return lead && surname ? { lead, surname } : surnameApart(name);
}
