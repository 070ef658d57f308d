/** As the lockup writes them; none without a name. */
export function wordsOf(leagueName: unknown): string[] {
  return typeof leagueName === 'string' ? leagueName.toUpperCase().split(/\s+/).filter(Boolean) : [];
}
