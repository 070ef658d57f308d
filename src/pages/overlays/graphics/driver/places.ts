// How the driver's cards tell a place.
import { englishOrdinal, packOrdinal } from '../../../../common/lib/ordinals.ts';

/** No field is larger. */
const LAST_PLACE = 65;

export function isCardPlace(place: number): boolean {
  return place >= 1 && place <= LAST_PLACE;
}

/** "2nd", as it stands in a sentence. */
export function storyOrdinal(n: number, language: string): string {
  return language === 'en' ? englishOrdinal(n) : packOrdinal(n, language);
}
