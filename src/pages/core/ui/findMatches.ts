export interface Match<O> {
  readonly option: O;
  /** Where the found letters stand in the label; -1 when they don't. */
  readonly at: number;
  readonly length: number;
}

/**
 * The options whose label or mark holds the text, accents and case aside. Those whose mark or one of whose words begins
 * with it come first.
 */
export function findMatches<O extends { readonly label: string; readonly mark?: string }>(
  options: readonly O[],
  text: string,
): Match<O>[] {
  const wanted = plain(text.trim());
  const first: Match<O>[] = [];
  const rest: Match<O>[] = [];
  for (const option of options) {
    const label = plain(option.label);
    const at = wanted === '' ? -1 : label.indexOf(wanted);
    const byMark = option.mark !== undefined && plain(option.mark).startsWith(wanted);
    if (at < 0 && !byMark && wanted !== '') continue;
    const isFront = byMark || at === 0 || /[^\p{L}\p{N}]/u.test(label[at - 1] ?? '');
    (isFront ? first : rest).push({ option, at, length: wanted.length });
  }
  return [...first, ...rest];
}

/** As many letters as before, so that places found in it hold for the original. */
function plain(text: string): string {
  return [...text]
    .map((letter) => {
      const bare = letter.normalize('NFD').charAt(0).toLowerCase();
      return bare.length === letter.length ? bare : letter;
    })
    .join('');
}
