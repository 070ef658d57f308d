export interface SplitName {
  /** Drawn before the surname, and quieter; empty for a single name. */
  lead: string;
  surname: string;
}

const suffix = /^(jr|sr|ii|iii|iv|v)\.?$/i;

/** The last word stands out, with "Jr." and the like the last two. */
export function splitSpotlightName(name: string): SplitName {
  const words = name.split(/\s+/).filter(Boolean);
  const [only = '', ...more] = words;
  if (more.length === 0) {
    // An initial written against the name: "K.Molen".
    const [, lead = '', surname = only] = /^(\p{L}\.)(.+)$/u.exec(only) ?? [];
    return { lead, surname };
  }
  const hasSuffix = words.length >= 3 && suffix.test(words.at(-1) ?? '');
  const start = words.length - (hasSuffix ? 2 : 1);
  return { lead: words.slice(0, start).join(' '), surname: words.slice(start).join(' ') };
}
