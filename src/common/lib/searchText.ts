/** Letters that are no others with an accent. */
const plainLetters: Readonly<Record<string, string>> = {
  ß: 'ss',
  ł: 'l',
  ø: 'o',
  đ: 'd',
  ð: 'd',
  þ: 'th',
  ı: 'i',
  æ: 'ae',
  œ: 'oe',
};

/** Lower case, without accents and signs, its words parted by single blanks. */
export function normalizeSearchText(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[ßłøđðþıæœ]/g, (letter) => plainLetters[letter] ?? letter)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}

/** Whether one of the texts has the searched words in it; without any, all have. */
export function matchesSearch(query: string, ...texts: readonly string[]): boolean {
  const wanted = normalizeSearchText(query);
  return wanted === '' || texts.some((text) => normalizeSearchText(text).includes(wanted));
}
