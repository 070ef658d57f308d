/** "2ND" in the writing of the language. */
export function packOrdinal(n: number, language: string): string {
  return ordinalText(n, language).toUpperCase();
}

/** "2nd" in the writing of the language; a number that is no place stays as it is. */
export function ordinalText(n: number, language: string): string {
  if (!Number.isFinite(n) || n <= 0) return String(n);
  if (language === 'de') return `${n}.`;
  if (language === 'es') return `${n}.º`;
  if (language === 'pt-BR') return `${n}º`;
  return englishOrdinal(n);
}

/** "1st", "112th". */
export function englishOrdinal(n: number): string {
  const size = Math.abs(n);
  const isTeen = size % 100 >= 11 && size % 100 <= 13;
  return `${n}${(!isTeen && ['th', 'st', 'nd', 'rd'][size % 10]) || 'th'}`;
}
