// By itself: pages on air ask it, and don't need the record's parser.
import type { NorvaneCard, NorvaneCardPart, NorvaneCards } from './cards.ts';

export function norvaneCardPartOn<C extends NorvaneCard>(
  cards: NorvaneCards,
  card: C,
  part: NorvaneCardPart<C>,
): boolean {
  return !cards.off.includes(`${card}.${part}`);
}
