// How the driver's cards tell a place.
import { englishOrdinal, packOrdinal } from '#common/lib/ordinals.ts';

/** "2nd", as it stands in a sentence. */
export function storyOrdinal(n: number, language: string): string {
  return language === 'en' ? englishOrdinal(n) : packOrdinal(n, language);
}
